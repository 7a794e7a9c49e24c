#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Bitmap.h"
#include "runtime/Loop.h"
#include "ui/core/AtlasTexture.h"
#include "ui/core/BitmapDataTexture.h"
#include "ui/core/SubTexture.h"

namespace ui {

class BitmapFont;

// The registry of atlases, their named rectangles, bitmap fonts and bitmaps. It also holds GPU work back while the
// application is inactive, or blocked by the app.
//
// An atlas is described first and loaded then; its sub-textures exist from the load on, also while the GPU texture is
// still on its way. Loading an atlas again, after a lost context for instance, replaces only the GPU texture.
class AssetManager : public rt::Object {
 public:
  using Ready = std::function<void()>;

  AssetManager();
  ~AssetManager() override;

  // ---- Atlases. A line of a descriptor reads: name, x, y, width, height, frameX, frameY.

  void addAtlasDescriptor(const std::string& name, std::vector<std::string> lines);
  // The picture's sides must be powers of two.
  void loadAtlas(const std::string& name, const rt::Ref<rt::Bitmap>& picture, Ready ready = {});
  void loadAtlas(const std::string& name, std::string compressedTexture, Ready ready = {});  // takes the file
  AtlasTexture* getAtlas(std::string_view name) const;                                       // null where there is none

  // ---- Sub-textures, by one flat table of names

  void addTexture(const std::string& name, const rt::Ref<SubTexture>& texture);
  bool hasTexture(std::string_view name) const { return textures_.find(name) != textures_.end(); }
  const rt::Ref<SubTexture>& getTexture(std::string_view name) const;  // throws where there is none
  // Those whose names begin so, in ascending order of character codes: "a10" comes before "a2".
  std::vector<std::string> getTexturesNames(std::string_view prefix) const;
  std::vector<rt::Ref<SubTexture>> getTextures(std::string_view prefix) const;
  // A part of a sub-texture; the numbers are cut toward zero.
  static rt::Ref<SubTexture> cropTexture(const SubTexture& texture, double left = 0, double top = 0,
                                         double widthCut = 0, double heightCut = 0);

  // ---- Fonts and bitmaps. Null where there is none.

  // A font that exists gains the descriptor's glyphs.
  void addBitmapFont(const std::string& name, const rt::Ref<SubTexture>& texture, const rt::Value& descriptor,
                     double scale = 1);
  const rt::Ref<BitmapFont>& getBitmapFont(std::string_view name) const;
  void addBitmapData(const std::string& name, const rt::Ref<rt::Bitmap>& bitmap);
  const rt::Ref<rt::Bitmap>& getBitmapData(std::string_view name) const;

  // ---- Letting go

  // Frees a GPU texture now, or when the application is active again.
  void disposeTexture(const rt::Ref<rt::GpuTexture>& texture);
  void unloadAtlasTextures();  // atlases and sub-textures stay
  bool isUnload = false;       // set by that until the root restores the textures
  void dispose();              // frees the textures and forgets the atlases

  // ---- GPU work of the whole program

  static bool isApplicationActive();
  static void blockTextures(bool blocked);
  // Calls now, or 17 ms after the application is active and unblocked again, in order.
  static void executeWhenApplicationIsActive(std::function<void()> run);

 private:
  void assemble() override;
  void onActivate();
  void onDeactivate();
  AtlasTexture& prepareAtlas(const std::string& name, int width, int height, rt::TextureFormat format,
                             bool premultiplied);
  void parseAtlasSubTextures(const rt::Ref<AtlasTexture>& atlas);
  // `create` uploads the source and hands the GPU texture to the completion.
  static void upload(AtlasTexture& atlas, Ready ready, std::function<void(const BitmapDataTexture::Completed&)> create);

  template <class T>
  using Table = std::map<std::string, T, std::less<>>;
  Table<rt::Ref<SubTexture>> textures_;
  Table<rt::Ref<AtlasTexture>> atlases_;
  Table<std::vector<std::string>> descriptors_;
  Table<rt::Ref<BitmapFont>> fonts_;
  Table<rt::Ref<rt::Bitmap>> bitmaps_;
};

}  // namespace ui
