#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace rt {

// Something that a program can be told at its start, as it is written: "--port NUMBER" takes a value, "--store [NAME]"
// may have one, and "--dev" has none.
struct Option {
  using Take = std::function<bool(const std::string& value)>;  // false where the value makes no sense

  Option(std::string_view itsForm, Take itsTake) : form(itsForm), take(std::move(itsTake)) {}
  Option(std::string_view itsForm, std::string& text);
  Option(std::string_view itsForm, bool& isGiven);

  std::string_view form;
  Take take;
};

// Whatever else somebody writes ends in an exception that names them all. Where he asks for help, the program only does
// that.
//
//   rt::readOptions(argc, argv, {{"--folder FOLDER", folder}, {"--dev", isDevelopment}});
void readOptions(int argc, char** argv, const std::vector<Option>& options);

}  // namespace rt
