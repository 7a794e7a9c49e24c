#pragma once

#include "poker/data/referral/ReferralData.h"

namespace poker {

// To a picture on the screenshot service. The href holds the four parts of its address that differ.
class ZeltoScreenReferralData : public ReferralData {
  RT_CLASS(ZeltoScreenReferralData, ReferralData)
 public:
  explicit ZeltoScreenReferralData(std::string_view text = {});  // takes the first such address in it

  const std::string& url() const { return url_; }
  void setUrl(std::string url) { url_ = std::move(url); }

 protected:
  void deserializeHref(const Arguments& arguments) override;
  Arguments serializeHref() const override;

 private:
  std::string url_;
};

}  // namespace poker
