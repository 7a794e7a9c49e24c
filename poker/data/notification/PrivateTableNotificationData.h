#pragma once

#include "poker/data/notification/NotificationData.h"

namespace poker {

class RoomData;
class TableData;

// A private table, with those who are there. Room and table are null while they are unknown.
class PrivateTableNotificationData : public NotificationData {
  RT_CLASS(PrivateTableNotificationData, NotificationData)
 public:
  PrivateTableNotificationData();
  ~PrivateTableNotificationData() override;

  rt::Ref<RoomData> room() const;
  const rt::Ref<TableData>& table() const;
  const std::vector<rt::Ref<PokerUser>>& users() const;

 protected:
  void deserialize(const In& in) override;
  void removedFromUniverse() override;

 private:
  std::string holder() const { return "privateTable" + id(); }  // of its users

  std::string roomID_;
  mutable rt::Ref<TableData> table_;
  mutable std::vector<rt::Ref<PokerUser>> users_;
};

}  // namespace poker
