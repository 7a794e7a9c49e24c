#pragma once

#include "poker/data/proxy/Callback.h"
#include "poker/data/tree/DataValueObject.h"

namespace poker {

// Has a record read the reply, with the message's name beside it as the note "$actionName". A refusal goes to the
// record, too, where it is an `IErrorHandler`.
class DataCallback : public Callback {
  RT_CLASS(DataCallback, Callback)
 public:
  explicit DataCallback(rt::Ref<DataValueObject> record = nullptr, Function onAnswer = nullptr,
                        Function onError = nullptr)
      : Callback(std::move(onAnswer), std::move(onError)), target(std::move(record)) {}

 protected:
  const rt::Ref<DataValueObject> target;
  bool targetIsErrorHandlerOnly = false;  // it reads no reply

  void call_(const rt::Value& reply) override;
  void fail_(const rt::Value& failure) override;
};

}  // namespace poker
