#pragma once

#include "poker/data/requirement/RequirementData.h"

namespace poker {

class OfferData;

// The task of an offer: one requirement, counted from what the player had when the offer began. To win 20 hands means
// 20 more than then.
class OfferRequirementData : public RequirementData {
  RT_CLASS(OfferRequirementData, RequirementData)
 public:
  OfferData* offer() const;  // that it belongs to, or null

  double startValue() const { return startValue_; }
  virtual void setStartValue(double value) { startValue_ = value; }

  // In percent. More than 100 behind the goal, less than 0 where he has less than at the start.
  int32_t getUserProgress(const UserData& user) const;

  // ---- Texts

  std::string getText(const UserData& user) const override;
  std::string getMediumText(const UserData& user) const override;
  std::string getShortText(const UserData& user) const override;         // "7/20"
  virtual rt::Ref<rt::Map> getL10NArgsData(const UserData& user) const;  // for the texts of the offer

 protected:
  double current(const UserData& user) const { return getUserValue(user).value_or(0); }
  double done(const UserData& user) const;
  double goal() const;

 private:
  double startValue_ = 0;
};

}  // namespace poker
