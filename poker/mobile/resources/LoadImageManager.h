#pragma once

#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/loader/UniLoader.h"
#include "runtime/Bitmap.h"
#include "runtime/Callback.h"
#include "ui/core/SubTexture.h"

namespace poker {

// Packs the pictures that come while the client runs (players' photos, pictures named by URL) into one square GPU
// texture and hands out parts of it. Each picture is fetched once; when the texture is full the oldest ones make room.
// New pictures are uploaded together, at most every half second.
//
// A picture's id is its URL, with the size where one was asked for. A callback gets the URL (null for pictures from
// bytes), the sub-texture or null, and whether it failed; it may run before the call that asked returns. A picture that
// had to go says so through its sub-texture's "DISPOSE"; one that moved says "change".
//
// After a lost context everything comes back from the copy that the manager keeps.
class LoadImageManager : public rt::Object {
 public:
  static constexpr int wait_before_load_avatar = 500;  // milliseconds for which avatars hold back their first request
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
  void stopLoadID(const std::string& imageId);

  bool getError(const std::string& url, const Size& size) const { return errors_.contains(getId(url, size)); }
  // Null where there is no such picture.
  rt::Ref<ui::SubTexture> getTexture(const std::string& url, const Size& size) const;

  // Lets go of everything; from then on there are no pictures.
  void dispose();
  bool disposed() const { return disposed_; }
  void test();  // puts the pictures into another order and places

 private:
  struct Picture {  // one that has its place
    int x;
    int y;
    rt::Value url;
    rt::Ref<rt::Bitmap> pixels;
    rt::Ref<ui::SubTexture> texture;
    bool draw = true;  // still to be uploaded, and to be answered
  };
  struct Load {
    rt::Ref<core::UniLoader> loader;
    std::string id;
    rt::Value url;
    Size size;
  };
  enum class Places : uint8_t { Kept, Changed };

  void assemble() override;
  void load(const rt::Value& source, const rt::Value& url, const std::string& id, const Size& size,
            const rt::Callback& callback);
  void onComplete(rt::Event& event);
  void onLoadFailed(rt::Event& event);
  std::optional<Load> take(const rt::Object* loader);
  void drop(const Load& load);
  void finish(const Load& load);
  void fail(const Load& load);
  void answer(const std::string& id, const rt::Value& url, const rt::Ref<ui::SubTexture>& texture, bool isError);

  void addBitmapToTexture(const rt::Bitmap& bitmap, const Load& load);
  bool isCanAdd(int width, int height) const;
  void placeNext(int width, int height, int& x, int& y);
  void freeSubTextures(double share = 0.3);
  void reFill();
  void remove(const std::string& id);

  void onExitFrame();
  void updateAtlas();
  void onNativeAtlasTextureCreated(const rt::Ref<rt::GpuTexture>& texture);
  void onContextRestored();

  bool disposed_ = false;
  int atlasSize_ = 0;
  rt::Ref<rt::Bitmap> atlasBitmap_;  // what the GPU is to show
  rt::Ref<ui::AtlasTexture> atlas_;
  int lastX_ = 0;  // where the next picture goes
  int lastY_ = 0;
  int maxHeight_ = 0;  // of the current row
  int64_t lastUpdateTime_ = 0;
  bool isChanged_ = false;
  Places places_ = Places::Kept;  // since the last upload

  std::unordered_map<std::string, std::vector<rt::Callback>> callbacks_;
  std::unordered_set<std::string> errors_;
  std::vector<Load> loads_;
  std::vector<Load> loadsOfLostContext_;
  std::unordered_map<std::string, Picture> pictures_;
  std::vector<std::string> order_;  // their ids, the oldest first
};

}  // namespace poker
