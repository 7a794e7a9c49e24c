#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "runtime/Value.h"

struct sqlite3;
struct sqlite3_stmt;

namespace host {

// One SQLite file. What fails throws.
class Database {
 public:
  // Nothing more can be done with this file.
  struct Damage : std::runtime_error {
    using runtime_error::runtime_error;
  };

  explicit Database(const std::string& file);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Texts and whole numbers for the question marks; the rows that come back hold the same.
  using Row = std::vector<rt::Value>;
  std::vector<Row> run(const std::string& sql, const Row& values = {});

  // All of it happens or, when it throws or the machine stops, nothing.
  void atOnce(const std::function<void()>& work);

 private:
  sqlite3_stmt* prepare(const std::string& sql);
  void check(int result) const;

  sqlite3* database_ = nullptr;
  std::map<std::string, sqlite3_stmt*> statements_;
};

}  // namespace host
