#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/social/base/User.h"
#include "core/social/viral/ViralAttachment.h"
#include "core/social/viral/ViralLink.h"
#include "core/social/viral/ViralResult.h"

namespace social {

// One post, invitation or request to friends. Fill it, listen to it and hand it to `Social().viral`; how it ends comes
// as an event of `Viral` on the request, with the details in `result`.
class ViralRequest : public RefDataContainer {
  RT_CLASS(ViralRequest, RefDataContainer)
 public:
  explicit ViralRequest(std::vector<std::string> channels = {}) : flow(std::move(channels)) {}

  // ---- Where it goes

  std::vector<std::string> flow;  // channels, the preferred one first; see `Viral`
  std::string type;               // the channel that was chosen
  std::vector<std::string> targetUserIDs;
  std::string targetUserID() const { return targetUserIDs.empty() ? "" : targetUserIDs.front(); }
  void setTargetUserID(const std::string& id);  // nobody for an empty one
  void setTargetUser(const User* user) { setTargetUserID(user ? user->id() : ""); }
  void setTargetUsers(const std::vector<rt::Ref<User>>& users);
  static constexpr const char* FILTER_APP_NON_USERS = "app_non_users";
  std::vector<std::string> targetUserFilter;

  // ---- What it says

  std::string title;
  std::string text;
  std::string shortTitle;  // in place of what is too long
  std::string shortText;
  std::vector<rt::Ref<ViralLink>> links;
  std::vector<rt::Ref<ViralAttachment>> attachments;
  std::string actionType;  // done to an object; sent only together with it
  std::string objectID;

  rt::Ref<ViralLink> createLink(const std::string& words, const rt::Value& payload = {},
                                const std::string& shorter = {});
  rt::Ref<ViralLink> addLink(const std::string& words, const rt::Value& payload = {}, const std::string& shorter = {},
                             const std::string& customURL = {});
  void addLinksFromArray(const rt::Value& list);  // of {"text": …, "href": the payload}
  rt::Ref<ViralAttachment> createAttachment(const std::string& source, const rt::Value& payload = {},
                                            const std::string& caption = {},
                                            const std::string& kind = ViralAttachment::TYPE_IMAGE);
  rt::Ref<ViralAttachment> addAttachment(const std::string& source, const rt::Value& payload = {},
                                         const std::string& caption = {},
                                         const std::string& kind = ViralAttachment::TYPE_IMAGE);
  rt::Ref<ViralLink> link() const { return links.empty() ? nullptr : links.front(); }
  void setLink(const rt::Ref<ViralLink>& only) { links = {only}; }
  rt::Ref<ViralAttachment> attachment() const { return attachments.empty() ? nullptr : attachments.front(); }
  void setAttachment(const rt::Ref<ViralAttachment>& only) { attachments = {only}; }

  // ---- What it says within a network's limit

  enum class Form : bool { Full, Short };
  std::string combinedText(const std::string& separator = " ", Form form = Form::Full) const;  // title and text
  std::string normalizedTitle(int maximum) const;
  std::string normalizedText(int maximum) const;
  std::string normalizedCombinedText(int maximum, const std::string& separator = " ") const;
  std::string normalizedCombinedTextInBytes(int maximum, const std::string& separator = " ") const;

  // The text, the short one where it is too long, or a part of it that ends in "...".
  static std::string truncate(const std::string& text, const std::string& shorter, int characters);
  static std::string truncateBytes(const std::string& text, const std::string& shorter, int bytes);

  // ---- How it ends

  std::string ident;  // the kind of post, for the statistics
  std::optional<ViralResult> result;

  // ---- For the posting component and the networks

  rt::Value internalData;

  // The longest referral data by type, "any" for all others.
  static constexpr const char* ANY = "any";
  static inline std::map<std::string, size_t, std::less<>> REFDATA_MAXLEN;
  size_t maxRefDataLength() const override;

  // Encodes the referral data, perhaps with the game host's help. Ends in one of these, at once where it can.
  static constexpr const char* PREPARED = "requestPrepared";
  static constexpr const char* PREPARE_FAILED = "requestPrepareFailed";
  void prepare();

  virtual rt::Ref<ViralRequest> clone() const;

 protected:
  void copyTo(ViralRequest& copy) const;

 private:
  void onPrepared(bool isStored);
  std::string within(int maximum, const std::string& whole, const std::string& shorter) const;

  bool prepared_ = false;
  bool prepareStarted_ = false;
};

}  // namespace social
