#include "tests/support/Support.h"

namespace {

std::vector<std::string> uncaught;

void keep(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    uncaught.emplace_back(e.what());
  } catch (...) {
    uncaught.emplace_back("unknown");
  }
}

class NoneLeft : public testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override {
    for (const std::string& message : takeUncaught()) ADD_FAILURE() << "Uncaught error: " << message;
  }
};

}  // namespace

std::vector<std::string> takeUncaught() { return std::exchange(uncaught, {}); }

// The font library keeps what it found until the program ends.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new NoneLeft);
  rt::onUncaught(keep);
  return RUN_ALL_TESTS();
}
