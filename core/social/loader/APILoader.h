#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/loader/JSONLoader.h"
#include "core/social/loader/APILoaderChunked.h"
#include "core/social/loader/APILoaderError.h"

namespace social {

// Calls the programming interface of a social network. What the network answers is read before anybody else hears of
// the completion: into `response`, or into `error` where it refused. Only a lost load ends in `LOAD_FAILED`.
//
// Subclasses prepare a request with `setAPIRequest`, mostly in `prepareAPI`, and read the replies in `handleResponse`.
class APILoader : public core::JSONLoader {
  RT_CLASS(APILoader, core::JSONLoader)
 public:
  static inline std::string API_SERVER;  // the base address of the player's network

  explicit APILoader(int severity = SEVERITY_NORMAL, double retryDelay = 0);

  // A method of the network's interface with its fields. Networks whose interface has no methods throw.
  virtual void prepareAPI(const std::string& method, const rt::Value& params = {});
  void callAPI(const std::string& method, const rt::Value& params = {});  // prepares and starts
  // Runs when the call has ended. What was lost has neither response nor error.
  void onEnd(const std::function<void()>& done);

  void start() override;
  // Without arguments only.
  void load(const rt::Value& source = {}, const rt::Value& query = {}) override;

  static constexpr const char* CHUNK_COMPLETE = "chunkComplete";

  // ---- The answer

  rt::Value response;
  const std::vector<APILoaderError>& errors() const { return errors_; }
  const APILoaderError* error() const { return errors_.empty() ? nullptr : &errors_.front(); }
  void setError(std::optional<APILoaderError> error);
  void addError(APILoaderError error) { errors_.push_back(std::move(error)); }

  // ---- Answers that come another way. These complete at once.

  void completeCustomData(const rt::Value& data);
  void completeCustomJSON(std::string_view json);  // throws for what is no JSON
  void completeCustomResponse(const rt::Value& value, std::optional<APILoaderError> error = std::nullopt);
  void completeFromAPILoader(const APILoader& other);
  void completeFromPage(const rt::Value& reply);  // of a function of the network's page
  void completeLost();                            // there is nobody to ask

  std::string toString() const override { return "APILoader"; }

 protected:
  void assemble() override;

  // Fields or a whole body. Fields that are nothing or no number are left out.
  void setAPIRequest(const std::string& url, const rt::Value& fields, const rt::Value& attributes = {});
  // Several requests for one answer.
  void chunkedLoad(std::unique_ptr<APILoaderChunked> pager) { pager_ = std::move(pager); }
  bool isPrepared() const { return request || pager_; }
  // Fills the response or the error. False keeps the completion back, since more is to come.
  virtual bool handleResponse(const rt::Value& data);

  rt::Value decode() override;

 private:
  void onComplete(rt::Event& event);
  void onFinished(rt::Event& event);
  bool read(const rt::Value& reply);
  bool isAnswerWhole();
  void customComplete();

  std::vector<APILoaderError> errors_;
  std::unique_ptr<APILoaderChunked> pager_;
  bool isPaging_ = false;
  bool goesOn_ = false;  // the completion was kept back
};

}  // namespace social
