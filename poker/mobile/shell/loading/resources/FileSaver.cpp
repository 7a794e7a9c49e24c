#include "poker/mobile/shell/loading/resources/FileSaver.h"

#include <memory>

#include "core/utils/Console.h"
#include "runtime/Loop.h"
#include "runtime/files/File.h"
#include "runtime/net/LoadEvents.h"

namespace poker {

void FileSaver::save() {
  if (++tries_ == 1) core::log("FileSaver: " + path_);
  const auto error = std::make_shared<std::string>();
  rt::Loop::get().background(
      [file = rt::File::storage().resolve(path_), bytes = bytes_, error] {
        if (const std::error_code code = file.write(bytes)) *error = code.message();
      },
      [saver = rt::Ref<FileSaver>(this), error] { saver->onWritten(*error); });
}

void FileSaver::onWritten(const std::string& error) {
  if (error.empty()) {
    core::log("FileSaver: complete " + path_);
    dispatch(rt::Event::COMPLETE);
  } else if (tries_ < MAX_TRIES) {
    save();
  } else {
    core::Console::catchError("FileSaver: can't write " + path_ + ": " + error);
    dispatch<rt::ErrorEvent>(rt::ErrorEvent::IO_ERROR, error);
  }
}

}  // namespace poker
