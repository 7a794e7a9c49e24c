#pragma once

#include "poker/data/referral/ReferralData.h"

namespace poker {

// A button of a popup that servers describe. It finds its action when it joins the universe, and anew each time.
class ButtonData : public UniverseAssetDataContainer {
  RT_CLASS(ButtonData, UniverseAssetDataContainer)
 public:
  std::string getLocalization() const;  // its label; empty outside of any content
  bool hasLocalization() const;
  const rt::Ref<ReferralData>& referral() const { return referral_; }  // what it does; null for nothing but closing
  const std::string& bgIdent() const { return bgIdent_; }              // its look; empty for the usual one
  bool closeOnClick() const { return closeOnClick_; }

 protected:
  void deserialize(const In& in) override;
  void addedToUniverse() override;

 private:
  std::string textName() const;

  rt::Value description_;
  rt::Ref<ReferralData> referral_;
  std::string bgIdent_;
  bool closeOnClick_ = false;
};

}  // namespace poker
