#pragma once

#include <string>

#include "poker/data/proxy/Callback.h"

namespace poker {

// Sends the commands that are paths to the game host's HTTP interface.
struct XProxyHTTP {
  // "attrs" among the parameters are options of the loader, such as its severity. A request ends also when whoever sent
  // it is gone.
  static rt::Ref<Callback> call(const std::string& path, const rt::Value& parameters = {},
                                const rt::Ref<Callback>& callback = nullptr);
};

}  // namespace poker
