#include "core/application/Application.h"
#include "poker/mobile/Features.h"
#include "poker/mobile/console/ConsoleController.h"

namespace poker {

void installConsole(Features& features) {
  if (core::Application::DEV()) features.controller<ConsoleController>();
}

}  // namespace poker
