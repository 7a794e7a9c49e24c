#include "poker/data/location/ChaseVocabulary.h"

#include "core/l10n/Locale.h"
#include "core/utils/ArrayUtils.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

bool ChaseEntryPointType::isInvitation(std::string_view entryPoint) {
  return core::setOf(INVITATION, INVITATION_PAGING, INVITATION_CALL).has(entryPoint);
}

bool ChaseEntryPointType::isJump(std::string_view entryPoint) {
  return core::setOf(JUMP, JUMP_UNDO, JUMP_UP, JUMP_DOWN).has(entryPoint);
}

bool ChaseProgressType::needsManualResume(std::string_view progress) {
  return core::setOf(TABLE_CREATING, TABLE_PASSWORD, TABLE_VIP, TABLE_CLOSE).has(progress);
}

std::string ChasePossibilityType::getLocalization(std::string_view code, const DataValueObject* asset) {
  std::string prefix = dynamic_cast<const IUserAsset*>(asset) ? "user." : "";
  for (const std::string& key : {prefix + std::string(code), std::string(code)}) {
    if (core::hasLocale("chasePossibility." + key)) return core::getLocale("chasePossibility." + key);
  }
  return core::getLocale(code == POSSIBLE ? "chasePossibility.possible" : "chasePossibility.defaultFail");
}

std::string ChaseErrorType::getLocalization(std::string_view code, std::string_view context) {
  for (const std::string& key : {std::string(context) + std::string(code), std::string(code)}) {
    if (core::hasLocale("chaseError." + key)) return core::getLocale("chaseError." + key);
  }
  return core::getLocale("chaseError.fatal");
}

}  // namespace poker
