#include "core/xclient/XPacket.h"

namespace core {

void XPacket::makeCompatibleErrorData() {
  if (!data) data = rt::map();
  data->set("fatal", fatal);
  data->set("type", name);
  data->set("descr", descr);
}

}  // namespace core
