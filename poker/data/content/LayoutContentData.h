#pragma once

#include <optional>

#include "poker/data/content/ContentData.h"
#include "runtime/Geometry.h"

namespace poker {

class ReferralCollectionData;
class ReferralData;

// How a popup looks: entries by name, which only the views understand.
class LayoutData : public DataValueObject {
  RT_CLASS(LayoutData, DataValueObject)
 public:
  const rt::Value& getDataByIdent(std::string_view name) const { return entries_[name]; }  // nothing without one
  rt::Point getPointByIdent(std::string_view name) const;                                  // [x, y]; 0, 0 without one

 protected:
  void deserialize(const In& in) override { entries_ = in.value(); }

 private:
  rt::Value entries_;
};

// A button of such a popup. It finds its action when it joins the universe, and anew each time.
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

// Content with a layout, buttons and actions of its own.
class LayoutContentData : public ContentData {
  RT_CLASS(LayoutContentData, ContentData)
 public:
  using ContentData::ContentData;

  const rt::Ref<LayoutData>& layout() const { return layout_; }                  // or null
  const rt::Ref<ReferralCollectionData>& referral() const { return referral_; }  // what it leads to; or null
  bool closeButton() const { return closeButton_; }
  using Buttons = std::vector<rt::Ref<ButtonData>>;
  const Buttons& buttons() const { return buttons_; }

 protected:
  void readContent(const In& in) override;

 private:
  void readReferral(const In& in);
  void readButtons(const In& in);

  rt::Ref<LayoutData> layout_;
  rt::Ref<ReferralCollectionData> referral_;
  bool closeButton_ = false;
  Buttons buttons_;
};

}  // namespace poker
