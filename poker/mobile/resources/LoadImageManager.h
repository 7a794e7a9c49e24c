#pragma once

#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/loader/UniLoader.h"
#include "runtime/Bitmap.h"
#include "runtime/Callback.h"
#include "ui/core/SubTexture.h"

namespace poker {

// Packs the pictures that come while the client runs (players' photos, pictures named by URL) into one square GPU
// texture and hands out parts of it. Each picture is fetched once; when the texture is full the oldest ones make room.
// One that failed is loaded again when somebody wants it a minute later, since the line may have been broken.
// New pictures are uploaded together, at most every half second, and are there from then on.
//
// A picture's id is its URL, with the size where one was asked for. A callback gets the URL (null for pictures from
// bytes), the sub-texture or null, and whether it failed; it may run before the call that asked returns. A picture that
// had to go says so through its sub-texture's "DISPOSE"; one that moved says "change".
//
// After a lost context everything comes back from the copy that the manager keeps.
class LoadImageManager : public rt::Object {
 public:
  static constexpr int wait_before_load_avatar = 500;  // milliseconds for which avatars hold back their first request
  static constexpr int FAILURE_TIME = 60000;           // milliseconds until a failed picture is loaded again
  static const std::map<double, rt::Point> AVATAR_SIZES;
  static const std::map<double, int> MAX_AREAS;
  static constexpr int GAP = 1;  // pixels between pictures

  using Size = std::optional<rt::Point>;  // pictures are cropped to a square as wide as this

  static const rt::Point& getAvatarSize();
  static std::string getId(const std::string& url, const Size& size);

  ~LoadImageManager() override;

  void loadFromURL(const std::string& url, const Size& size, const rt::Callback& callback);
  void loadFromByteArray(const std::string& bytes, const std::string& key, const Size& size,
                         const rt::Callback& callback);
  void stopLoadID(const std::string& imageId);  // unless the picture has come already

  bool getError(const std::string& url, const Size& size) const;
  // Null where there is no such picture.
  rt::Ref<ui::SubTexture> getTexture(const std::string& url, const Size& size) const;

  // Lets go of everything; from then on there are no pictures.
  void dispose();
  bool disposed() const { return disposed_; }
  void test();  // puts the pictures into another order and places

 private:
  enum class State : uint8_t {
    Loading,  // until its pixels are there
    Placed,   // until they are uploaded
    Shown,
    Failed,
    Gone  // this record is no longer the manager's
  };
  struct Picture : rt::Object {
    Picture(std::string name, rt::Value address, const Size& target)
        : id(std::move(name)), url(std::move(address)), size(target) {}

    const std::string id;
    const rt::Value url;
    const Size size;
    State state = State::Loading;
    int64_t failedAt = 0;
    std::vector<rt::Callback> waiting;  // until it is shown
    rt::Ref<core::UniLoader> loader;    // until its file is there
    rt::Ref<rt::Bitmap> pixels;         // once it is placed
    int x = 0;
    int y = 0;
    rt::Ref<ui::SubTexture> texture;  // once it is shown
  };
  using Pictures = std::vector<rt::Ref<Picture>>;

  void assemble() override;

  // Loading
  void load(const rt::Value& source, const rt::Value& url, const std::string& id, const Size& size,
            const rt::Callback& callback);
  rt::Ref<Picture> loadedBy(const rt::Object* loader) const;
  void onComplete(rt::Event& event);
  void onLoadFailed(rt::Event& event);
  void dropLoader(Picture& picture);
  void fail(Picture& picture);
  static bool hasFailed(const Picture& picture);
  static void answer(Picture& picture);

  // Places in the atlas
  void place(const rt::Ref<Picture>& picture, const rt::Ref<rt::Bitmap>& pixels);
  bool findPlace(Picture& picture);
  void repack(Pictures& gone);
  void forget(const rt::Ref<Picture>& picture);

  // Uploading
  void onExitFrame();
  void onContextRestored();
  void updateAtlas();
  rt::Ref<rt::GpuTexture> uploaded();
  void show();

  bool disposed_ = false;
  std::unordered_map<std::string, rt::Ref<Picture>> pictures_;  // by id
  Pictures placed_;                                             // those with a place, the oldest first

  int atlasSize_ = 0;
  rt::Ref<rt::Bitmap> atlasBitmap_;  // what the GPU is to show
  rt::Ref<ui::AtlasTexture> atlas_;
  int lastX_ = 0;  // where the next picture goes
  int lastY_ = 0;
  int maxHeight_ = 0;  // of the current row
  int64_t lastUpdateTime_ = 0;
  bool isChanged_ = false;   // since the last upload
  bool isRepacked_ = false;  // since then, too
};

}  // namespace poker
