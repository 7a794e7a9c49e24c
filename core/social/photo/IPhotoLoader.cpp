#include "core/social/photo/IPhotoLoader.h"

#include <stdexcept>

namespace social {

PhotoLoaderMakeData::PhotoLoaderMakeData(std::string operation, rt::Ref<PhotoAlbum> target, std::string bytes,
                                         std::string name, std::string group, bool isExtended)
    : type(std::move(operation)),
      album(type == PhotoLoaderType::GET_ALBUMS ? nullptr : std::move(target)),
      photoBytes(type == PhotoLoaderType::CREATE_PHOTO ? std::move(bytes) : ""),
      photoName(type == PhotoLoaderType::CREATE_PHOTO ? std::move(name) : ""),
      groupID(std::move(group)),
      extended(isExtended) {
  if (!PhotoLoaderType::checkType(type)) throw std::invalid_argument("type");
  if (!album && type != PhotoLoaderType::GET_ALBUMS) throw std::invalid_argument("album");
  if (photoBytes.empty() && type == PhotoLoaderType::CREATE_PHOTO) throw std::invalid_argument("photoBytes");
}

}  // namespace social
