#include "core/social/photo/PhotoAlbum.h"

namespace social {

void PhotoAlbum::setData(const rt::Value& data) {
  BaseUnit::setData(data);
  name = rt::fromValue<std::string>(data["name"]);
  description = rt::fromValue<std::string>(data["description"]);
  isDefault = data["isDefault"].toBool();
}

void Photo::setData(const rt::Value& data) {
  BaseUnit::setData(data);
  name = rt::fromValue<std::string>(data["name"]);
  photo = rt::fromValue<std::string>(data["photo"]);
  photoMedium = rt::fromValue<std::string>(data["photo_medium"]);
  photoBig = rt::fromValue<std::string>(data["photo_big"]);
  album = rt::Ref(data["album"].as<PhotoAlbum>());
  if (!data["likes"].isEmpty()) likes = data["likes"].toNumber();
}

}  // namespace social
