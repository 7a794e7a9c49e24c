#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "runtime/Bitmap.h"
#include "runtime/Event.h"
#include "ui/core/AtlasTexture.h"
#include "ui/text/BitmapFont.h"
#include "ui/text/Graphemizer.h"
#include "ui/text/ZeltoTextFormat.h"

namespace ui {

class ZeltoUI;

// A character that no bitmap font holds, drawn by the device. It has no atlas until the end of the frame in which it
// was first asked for.
class NativeChar : public rt::Object {
 public:
  NativeChar(const Grapheme& grapheme, double size);

  BitmapChar bitmapChar;
  rt::Ref<rt::Bitmap> picture;  // until it is copied into the atlas
  rt::Ref<AtlasTexture> atlas;  // from then on
};

// Draws characters that the fonts lack, once for each size, and keeps them in atlases of its own.
//
// New characters are uploaded when a frame has ended. When the atlas is full, it starts over with the characters of the
// texts that are shown at that time; a further page is added only when these alone need it.
class NativeCharRender : public rt::EventDispatcher {
  RT_CLASS(NativeCharRender, EventDispatcher)
 public:
  static constexpr const char* UPLOADED = "uploaded";  // characters got their pictures: draw again
  static constexpr const char* RESET = "reset";        // all characters are outdated: parse again

  static constexpr int ATLAS_SIZE = 1024;

  // That of the present framework root.
  static NativeCharRender& instance();

  // The format gives the size, its font and colour play no part: characters are white.
  const rt::Ref<NativeChar>& getBitmapChar(const Grapheme& grapheme, const ZeltoTextFormat* format);

  size_t pageCount() const { return pages_.size(); }

 private:
  struct Page {
    rt::Ref<rt::Bitmap> picture;
    rt::Ref<AtlasTexture> atlas;
    // Where the next character goes, and how high the row is.
    int x = 0;
    int y = 0;
    int row = 0;
    bool changed = false;
  };

  void assemble() override;
  void onExitFrame();
  void onLostContext();
  void addPage();
  bool place(NativeChar& character);
  void upload(Page& page);
  void reset();

  std::vector<Page> pages_;
  std::unordered_map<std::u16string, rt::Ref<NativeChar>> cache_;  // by size and text
  std::vector<rt::Ref<NativeChar>> waiting_;                       // for their place
  bool startedOver_ = false;                                       // since the last complete upload
};

}  // namespace ui
