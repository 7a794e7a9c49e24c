#pragma once

#include <optional>
#include <vector>

#include "core/social/base/Component.h"
#include "core/social/loader/APILoader.h"
#include "core/social/photo/IPhotoLoader.h"
#include "runtime/stage/DisplayObject.h"

namespace social {

// What the player's network lets the game do with his pictures.
struct PhotosAbilities {
  bool canGetAlbums = false;
  bool canGetPhotos = false;
  bool canCreateAlbum = false;
  bool canCreatePhoto = false;
  bool canSaveScreenshot = false;
};

// How a screenshot is taken.
struct ScreenshotOptions {
  std::optional<rt::Rectangle> bounds = std::nullopt;  // all of it where none are given
  std::string name = {};
  int quality = 80;
};

// The player's albums in his network.
//
//   rt::Ref<APILoader> saving = Social().photos->saveScreenshot(album, table);
//   saving->listen(rt::Event::COMPLETE, this, &Post::showPicture);   // dynamic_cast<IPhotoLoader&>(*event.target())
//   saving->start();
//
// Each method prepares a loader, a new one unless the caller hands his own. It throws for what the network can't do
// and for arguments that are missing.
class Photos : public Component {
  RT_CLASS(Photos, Component)
 public:
  // The class of the network's photo loaders: an `APILoader` and `IPhotoLoader`.
  explicit Photos(const rt::Class* loaderType = nullptr, PhotosAbilities able = {})
      : loaderClass(loaderType), abilities(able) {}
  void destroy() override;

  const rt::Class* const loaderClass;
  const PhotosAbilities abilities;

  using Loader = rt::Ref<APILoader>;
  Loader getAlbums(const Loader& loader = nullptr);
  Loader getPhotos(const rt::Ref<PhotoAlbum>& album, const Loader& loader = nullptr);
  Loader createAlbum(const std::string& name, const std::string& description = {}, const Loader& loader = nullptr);
  Loader createPhoto(const rt::Ref<PhotoAlbum>& album, const std::string& bytes, const std::string& name = {},
                     const Loader& loader = nullptr);

  // What an object shows, or a part of that, as a JPEG on white. The album is found by its id or name, and made where
  // it is missing. Null where there is nothing to see.
  Loader saveScreenshot(const rt::Ref<PhotoAlbum>& album, const rt::DisplayObject* source,
                        const ScreenshotOptions& how = {}, const Loader& loader = nullptr);
  Loader saveScreenshot(const rt::Ref<PhotoAlbum>& album, const rt::Bitmap* source, const ScreenshotOptions& how = {},
                        const Loader& loader = nullptr);

  void destroyLoader(const Loader& loader);  // also in the middle of saving

 protected:
  void assemble() override;

 private:
  struct Saving {
    Loader loader;
    rt::Ref<PhotoAlbum> album;
    std::string name;
    std::string bytes;
  };

  static void require(bool isAble);  // throws where the network can't
  Loader prepare(const PhotoLoaderMakeData& task, const Loader& loader) const;
  template <class Draw>
  Loader save(const rt::Ref<PhotoAlbum>& album, rt::Rectangle area, const ScreenshotOptions& how, const Loader& loader,
              const Draw& draw);
  void onComplete(rt::Event& event);
  void onFailed(rt::Event& event);
  Saving forget(const rt::Object* loader);

  std::vector<Saving> savings_;
};

}  // namespace social
