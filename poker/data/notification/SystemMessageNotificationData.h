#pragma once

#include "poker/data/config/EnvironmentData.h"
#include "poker/data/content/LayoutContentData.h"
#include "poker/data/notification/NotificationData.h"

namespace poker {

// A message of the servers, which the player reads in a popup.
class SystemMessageNotificationData : public NotificationData, public IContentDataProvider {
  RT_CLASS(SystemMessageNotificationData, NotificationData)
 public:
  LayoutContentData* content() const override { return content_.get(); }
  std::string context() const override { return "misc"; }
  const EnvironmentData& enviroment() const { return *enviroment_; }  // for whom it is meant

  // As they came in the player's language or another one, else those of the content; empty where nobody has any.
  std::string title() const;
  std::string text() const;
  bool removeOnClose() const { return In(data()).get("remove_on_close", false); }  // once read it is gone

 protected:
  void deserialize(const In& in) override;

 private:
  const rt::Ref<LayoutContentData> content_ = link<LayoutContentData>("systemMessage");
  const rt::Ref<EnvironmentData> enviroment_ = link<EnvironmentData>();
};

}  // namespace poker
