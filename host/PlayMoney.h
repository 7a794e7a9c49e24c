#pragma once

#include "host/Host.h"

namespace host {

// Takes what players bought for play money, each receipt once, and tells `Host::onPurchase`. Real receipts are refused.
void servePlayMoney(Host& host);

}  // namespace host
