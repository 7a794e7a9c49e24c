#pragma once

#include "core/application/Version.h"
#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// For whom a thing of the servers is meant: an item reads its condition from the same object as itself.
//
//   "env": "Android"                                       the device
//   "env": ["Android", "IOS"]                              one of them
//   "env": {"ver": [">=", "2.1.0"], "lang": "ru_RU"}       all of these
//   "environment": [["Android", "2.1.0"], "IOS"]           the older form, here from a version on
//
// Behind a token several values may stand: any of them for "=", all of them for the others. The keys are "env", "sub",
// "ver", "lang", "dlang" and "social".
class EnvironmentData : public UniverseAssetData {
  RT_CLASS(EnvironmentData, UniverseAssetData)
 public:
  bool isValid() const { return isValid_; }  // true without a condition

  // A copy of the object in which each value that comes in variants, {"web": …, "mobile": …} or
  // ["switchEnv", condition, value, …, otherwise], is the one for this client. Those without one are left out.
  static rt::Value switchInput(const rt::Value& object);

  // ---- This client. The service sets it before anything is read.

  static inline std::string ENVIROMENT;     // a `social::EnvType`
  static inline std::string SUBENVIROMENT;  // the edition; empty for the standard one
  static inline core::Version VERSION;
  static inline std::string LANGUAGE;
  static inline std::string DEFAULT_LANGUAGE;
  static inline std::string SOCIAL;
  static inline bool DEV = false;  // conditions that make no sense throw; otherwise they are reported

 protected:
  void deserialize(const In& in) override;

 private:
  bool isValid_ = true;
};

}  // namespace poker
