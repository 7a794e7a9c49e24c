#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/social/photo/PhotoAlbum.h"

namespace social {

// What a photo loader can do.
struct PhotoLoaderType {
  PhotoLoaderType() = delete;

  static constexpr const char* GET_ALBUMS = "getAlbums";
  static constexpr const char* GET_PHOTOS = "getPhotos";
  static constexpr const char* CREATE_ALBUM = "createAlbum";
  static constexpr const char* CREATE_PHOTO = "createPhoto";

  static bool checkType(std::string_view type) {
    return type == GET_ALBUMS || type == GET_PHOTOS || type == CREATE_ALBUM || type == CREATE_PHOTO;
  }
};

// One task of a photo loader. Throws for an unknown type, and where album or picture are missing.
class PhotoLoaderMakeData {
 public:
  explicit PhotoLoaderMakeData(std::string operation, rt::Ref<PhotoAlbum> target = nullptr, std::string bytes = {},
                               std::string name = {}, std::string group = {}, bool isExtended = false);

  const std::string type;           // a `PhotoLoaderType`
  const rt::Ref<PhotoAlbum> album;  // to list, to create or to fill
  const std::string photoBytes;     // a picture as a file
  const std::string photoName;
  const std::string groupID;  // whose album it is, where it isn't the player's own
  const bool extended;        // photos with their likes
};

// What an `APILoader` for pictures adds. It can be prepared and started again and again; its listeners stay.
class IPhotoLoader {
 public:
  virtual const std::string& type() const = 0;                                      // empty without a task
  virtual void setLoadingData(const std::optional<PhotoLoaderMakeData>& task) = 0;  // forgets the former one
  virtual bool isRunning() const = 0;

  // After the completion: what the task was about. Null or empty where the network gave nothing.
  virtual const rt::Ref<PhotoAlbum>& album() const = 0;  // the new one
  virtual const rt::Ref<Photo>& photo() const = 0;       // the new one
  virtual const std::vector<rt::Ref<PhotoAlbum>>& albums() const = 0;
  virtual const std::vector<rt::Ref<Photo>>& photos() const = 0;

 protected:
  ~IPhotoLoader() = default;
};

}  // namespace social
