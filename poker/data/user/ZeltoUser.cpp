#include "poker/data/user/ZeltoUser.h"

#include "core/data/In.h"
#include "core/utils/Hash.h"
#include "poker/data/user/UserData.h"
#include "poker/events/UserDataEvent.h"

using core::In;

namespace poker {

void ZeltoUser::setData(const rt::Value& data) {
  User::setData(data);
  initData_ = data;
  In in(data);
  Photos photos = ownPhotos_;
  in("photo", photos[0]);
  in("photo_medium", photos[1]);
  in("photo_big", photos[2]);
  if (photos != ownPhotos_) {
    ownPhotos_ = photos;
    announce(UserDataEvent::AVATAR_CHANGED);
  }
  in("friend_count", friendCount_);
  in("friends_count", friendCount_);
}

rt::Value ZeltoUser::initData() const {
  return initData_.map() ? core::Hash::merge(nullptr, {initData_, export_()}) : export_();
}

void ZeltoUser::setName(const std::string& value) {
  if (value == ownName_) return;
  ownName_ = value;
  User::setName(value);
  announce(UserDataEvent::NAME_CHANGED);
}

void ZeltoUser::setPhotos(const Url& photo, const Url& medium, const Url& big) {
  bool isChanged = false;
  auto take = [&](const Url& url, std::string& own, void (User::*set)(Url)) {
    if (!url || own == *url) return;
    own = *url;
    (this->*set)(own.empty() ? std::nullopt : url);
    isChanged = true;
  };
  take(photo, ownPhotos_[0], &User::setPhoto);
  take(medium, ownPhotos_[1], &User::setPhotoMedium);
  take(big, ownPhotos_[2], &User::setPhotoBig);
  if (isChanged) announce(UserDataEvent::AVATAR_CHANGED);
}

bool ZeltoUser::isReady() const {
  return !name().empty() && (!photo().empty() || !photoMedium().empty() || !photoBig().empty());
}

int ZeltoUser::level() const { return user_ ? user_->level() : -1; }

void ZeltoUser::announce(std::string_view type) {
  if (user_) user_->dispatch<UserDataEvent>(type);
}

}  // namespace poker
