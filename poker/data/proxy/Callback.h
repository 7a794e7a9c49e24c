#pragma once

#include <functional>
#include <string>

#include "core/event/DataEvent.h"
#include "core/utils/Changes.h"

namespace poker {

// The end of one request to the game servers. The requester attaches functions and listeners, before or after sending;
// the sender completes it once, in one of three ways: answered, refused, or lost with its connection.
//
//   auto callback = rt::make<Callback>([this](Callback& answer) { show(answer.data()); });
//   callback->errorFunction = [this](Callback& answer) { showError(answer.error()); };
//   universe()->proxy()->call(HTTPCommand::GIFT_LIST, rt::map(), callback);
//
// A lost request has neither succeeded nor an error: only `completeFunction` and the event hear of it.
class Callback : public rt::EventDispatcher {
  RT_CLASS(Callback, rt::EventDispatcher)
 public:
  using Function = std::function<void(Callback& answer)>;

  explicit Callback(Function onAnswer = nullptr, Function onError = nullptr)
      : callFunction(std::move(onAnswer)), errorFunction(std::move(onError)) {}

  Function callFunction;
  Function errorFunction;
  Function completeFunction;  // in any case, after the other two; then comes `rt::Event::COMPLETE`

  core::Changes::Mark asked = core::Changes::now();  // what has been noted since is newer than the answer

  // ---- The answer

  bool completed() const { return completed_; }
  bool success() const { return success_ && error_.empty(); }
  const std::string& error() const { return error_; }  // the code of a refusal
  void setError(std::string code) { error_ = std::move(code); }
  const rt::Value& data() const { return data_; }      // the reply; nothing before and after a failure
  const rt::Value& output() const { return output_; }  // what was sent

  // ---- For senders

  void setOutput(rt::Value message) { output_ = std::move(message); }
  void call(const rt::Value& reply);
  void fail(const rt::Value& failure = {});  // its "code", else its "type", is the error, unless one is set already
  void lose();

 protected:
  // Before the functions. An answer that makes no sense is a refusal: `call_` sets an error then.
  virtual void call_(const rt::Value& reply) { data_ = reply; }
  virtual void fail_(const rt::Value&) {}

 private:
  bool begin();
  void run(const Function& function);
  void complete();

  std::string error_;
  rt::Value data_;
  rt::Value output_;
  bool completed_ = false;
  bool success_ = false;
};

// A record that must not ask twice watches its request: this is the one that still runs, or null.
template <class T>
rt::Ref<T> running(const rt::Weak<T>& request) {
  rt::Ref<T> last = request.lock();
  return last && !last->completed() ? last : nullptr;
}

}  // namespace poker
