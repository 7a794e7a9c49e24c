#pragma once

#include <gtest/gtest.h>
#include <sqlite3.h>

#include "runtime/files/File.h"

// Undoes what is written to the stores during its lifetime. Phones end programs without telling them, so a program that
// relies on its end to store something loses it.
class SuddenEnd {
 public:
  SuddenEnd() {
    sqlite3_open(rt::File::storage().resolve("stores.db").path().c_str(), &database_);
    run("CREATE TEMP TABLE kept AS SELECT * FROM store");
  }
  ~SuddenEnd() {
    run("BEGIN IMMEDIATE; DELETE FROM store; INSERT INTO store SELECT * FROM kept; COMMIT");
    sqlite3_close(database_);
  }
  SuddenEnd(const SuddenEnd&) = delete;
  SuddenEnd& operator=(const SuddenEnd&) = delete;

 private:
  void run(const char* sql) {
    EXPECT_EQ(sqlite3_exec(database_, sql, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database_);
  }

  sqlite3* database_ = nullptr;
};
