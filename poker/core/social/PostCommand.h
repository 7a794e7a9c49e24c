#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/social/viral/ViralRequest.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// One message that the game puts on the player's network in his name. The publish factory makes it, texts, picture and
// all; where the network has no way for it, nothing is posted.
//
//   core().post()->publish().levelUp()->publish();
class PostCommand : public rt::Object {
  RT_CLASS(PostCommand, rt::Object)
 public:
  // What the texts of a post are made of. A key that ends in "_" has several, of which one is drawn.
  struct Texts {
    std::string key;
    std::vector<rt::Value> arguments = {};
    bool hasShortText = true;
  };

  PostCommand(const std::string& ident, std::vector<std::string> flow, const std::string& targetID = {});
  PostCommand(const std::string& ident, rt::Ref<social::ViralRequest> request);
  void setTexts(const Texts& texts);
  void setPicture(const std::string& path);

  const rt::Ref<social::ViralRequest>& request() const { return request_; }
  std::string channel() const;  // by which it would go now; empty for none
  // Whether it would reach its target himself, and so speaks to him. Else it tells the player's friends of him.
  bool wallU2U() const { return isSentTo("wall"); }
  bool frU2U() const { return isSentTo("friendRequest"); }
  bool anyU2U() const { return wallU2U() || frU2U(); }

  // What needn't be posted has gone well. The answer comes once, perhaps before this returns.
  using Done = std::function<void(bool isFine)>;
  virtual void publish(Done done = nullptr);

  // The key with the number of one of its texts, or the key itself where there are none.
  static std::string random(const std::string& key);

 protected:
  void hearEnd(Done done) const;

 private:
  bool isSentTo(std::string_view way) const;

  rt::Ref<social::ViralRequest> request_;
};

using PostRef = rt::Ref<PostCommand>;

// Invites friends by the network's own dialog. Whoever is invited isn't asked again for a while.
class Post_SystemInvite : public PostCommand {
  RT_CLASS(Post_SystemInvite, PostCommand)
 public:
  explicit Post_SystemInvite(const std::vector<std::string>& userIDs);
  void publish(Done done = nullptr) override;
};

}  // namespace poker
