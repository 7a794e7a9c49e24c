#pragma once

#include <string>

#include "core/data/In.h"
#include "core/loader/JSONLoader.h"

namespace poker {

// One request to the game host's HTTP interface that is made again and again, each time forgetting the former answer.
// After each load, a failed one too, it dispatches `rt::Event::COMPLETE`. Subclasses read the reply.
class ServerDataLoader : public rt::EventDispatcher {
  RT_CLASS(ServerDataLoader, rt::EventDispatcher)
 public:
  // The options are those of a `UniLoader`. Without a path the subclass makes its request later, by `makeLoader`.
  explicit ServerDataLoader(const std::string& path = {}, const rt::Value& fields = {}, const rt::Value& options = {});

  void start();  // nothing while a load is running
  void reset();  // stops it

  bool started() const { return started_; }  // and still running
  bool finished() const { return finished_; }
  bool inProgress() const { return started_ && !finished_; }
  bool success() const { return success_ && errorCode_.empty() && (!loader_ || loader_->loaded()); }
  void setSuccess(bool value) { success_ = value; }
  const std::string& errorCode() const { return errorCode_; }
  void setErrorCode(std::string code) { errorCode_ = std::move(code); }

 protected:
  void makeLoader(const std::string& path, const rt::Value& fields, const rt::Value& options);
  virtual void deserialize(const core::In&) {}

 private:
  void onLoaded();

  rt::Ref<core::JSONLoader> loader_;
  std::string errorCode_;
  bool success_ = true;
  bool started_ = false;
  bool finished_ = false;
};

}  // namespace poker
