#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/l10n/CharacterSet.h"
#include "runtime/Value.h"

namespace core {

struct LanguageRules;  // a row of the table in Language.cpp

// What a language knows about its words: how a count chooses among their forms, how digits are grouped and which
// characters its fonts can show. Dictionary texts call these functions by name: "[quant, _1, chip, chips]".
class Language {
 public:
  // Null for a language without a row in the table. There is one object a language, for good.
  static const Language* find(std::string_view language);
  static const std::vector<Language>& all();

  const std::string& locale() const { return id_; }  // such as "pt_BR"
  const std::string defaultDigitDelimiter;

  // ---- For texts. Forms come as they are written, with the blank in front of them.

  using Forms = rt::Arguments;
  std::string quant(const rt::Value& count, Forms forms) const;  // "5 chips"; "_@" in a form takes the count's place
  std::string quant_pretty(const rt::Value& count, Forms forms) const;
  std::string quant_word(const rt::Value& count, Forms forms) const;  // the form alone
  std::string quant_opt(const rt::Value& count, Forms forms) const;   // empty for nothing and 0
  std::string opt(const rt::Value& value, std::string_view suffix = {}, std::string_view alternative = {}) const;
  std::string sex(const rt::Value& sex, std::string_view form, std::string_view womansForm) const;
  std::string pretty(const rt::Value& number) const { return pretty(number, defaultDigitDelimiter); }
  std::string pretty(const rt::Value& number, std::string_view delimiter) const;

  // The function that a text names, with its argument and literals. Nothing when it gives no value; throws for a name
  // that isn't one of theirs and for literals that it misses.
  std::optional<std::string> call(std::string_view function, rt::Arguments arguments) const;

  // ---- Characters

  std::vector<CharacterSet::Range> unicodeRange() const;

  // ---- The languages' positions in the records that the server keeps

  static const std::vector<std::string>& locales();
  static std::string index2locale(int index);    // empty outside the table
  static int locale2index(std::string_view id);  // 0 for a language that isn't in the table
  int ilocale() const { return locale2index(id_); }

 private:
  explicit Language(const LanguageRules& rules);
  std::optional<std::string_view> pick(double count, Forms forms) const;
  std::string counted(const std::string& count, double number, Forms forms) const;

  const LanguageRules* rules_;
  std::string id_;
};

}  // namespace core
