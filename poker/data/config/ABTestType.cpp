#include "poker/data/config/ABTestType.h"

#include "core/utils/zelto/StringUtils.h"

namespace poker {

int32_t ABTestType::calcGroup(std::string_view test, int32_t groups) {
  if (auto group = forced_.find(test); group != forced_.end()) return group->second;
  if (groups == -1) groups = test == SLOTS_TIMING ? 2 : test == FINGERPRINT ? 4 : 0;
  if (groups <= 0) return 0;
  return static_cast<int32_t>(core::zelto::StringUtils::hash(std::string(test) + userID) %
                              static_cast<uint32_t>(groups));
}

bool ABTestType::holds(const rt::Value& condition) {
  if (!condition.list()) return true;
  int32_t group = calcGroup(condition.at(0).toText(), condition.at(1).toInt());
  int32_t wanted = condition.at(2).toInt();
  std::string comparison = condition.at(3).isEmpty() ? "=" : condition.at(3).toText();
  if (comparison == "=") return group == wanted;
  if (comparison == "!=") return group != wanted;
  if (comparison == ">") return group > wanted;
  return comparison != "<" || group < wanted;
}

void ABTestType::forceGroup(const std::string& test, int32_t group) { forced_[test] = group; }

}  // namespace poker
