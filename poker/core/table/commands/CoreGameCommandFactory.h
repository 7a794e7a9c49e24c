#pragma once

namespace poker {

// Makes every command of a hand, so that a screen can bring commands of its own.
class CoreGameCommandFactory {
 public:
  virtual ~CoreGameCommandFactory() = default;
};

}  // namespace poker
