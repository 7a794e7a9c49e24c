#include "core/xclient/XParams.h"

#include "core/utils/Hash.h"

namespace core {

void XParams::merge(const XParams& other) {
  if (!other.connectAuth.empty()) connectAuth = other.connectAuth;
  Hash::merge(connectExtra, {other.connectExtra});
  if (other.selectBackendQuery) selectBackendQuery = other.selectBackendQuery;
  if (other.clientClass) clientClass = other.clientClass;
  if (other.requestRecoverOnAuthSet_) setRequestRecoverOnAuth(other.requestRecoverOnAuth_);
}

}  // namespace core
