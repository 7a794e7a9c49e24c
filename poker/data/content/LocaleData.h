#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "poker/data/tree/DataValueObject.h"

namespace poker {

// Whatever has texts of its own under short names, such as "title".
class ILocale {
 public:
  // The text with its arguments filled in. A list in front counts as all of the arguments.
  template <class... T>
  std::string getLocalization(std::string_view name, const T&... arguments) const {
    const rt::Value list[] = {rt::Value(arguments)..., rt::Value()};
    return makeText(name, {list, sizeof...(T)});
  }
  virtual std::string makeText(std::string_view name, rt::Arguments arguments = {}) const = 0;
  virtual std::string getLocalizationKey(std::string_view name) const = 0;  // the plain name where there is no text
  bool hasLocalization(std::string_view name) const { return getLocalizationKey(name) != name; }

 protected:
  ~ILocale() = default;
};

// Finds the texts of a thing that servers describe. Which texts it has is decided by the dictionaries alone: whoever
// shows it asks for "title", and of all keys that could be meant, the most telling one counts that there is, such as
// "offer.sale17.title.complete".
//
// A key is made of levels, in a fixed order around the name: base, pre, pre2, pre3, NAME, post, post2, post3. A level
// names variables, the weightiest first. Each stands for its value, without one for its own name, and for nothing when
// it is switched off. Levels may be left out, but the first.
class LocaleData : public DataValueObject, public ILocale {
  RT_CLASS(LocaleData, DataValueObject)
 public:
  static constexpr const char* MARKUP_BASE = "base";
  static constexpr const char* MARKUP_PRE = "pre";
  static constexpr const char* MARKUP_PRE2 = "pre2";
  static constexpr const char* MARKUP_PRE3 = "pre3";
  static constexpr const char* MARKUP_POST = "post";
  static constexpr const char* MARKUP_POST2 = "post2";
  static constexpr const char* MARKUP_POST3 = "post3";

  explicit LocaleData(const std::string& base = {});

  std::string makeText(std::string_view name, rt::Arguments arguments = {}) const override;
  std::string getLocalizationKey(std::string_view name) const override;

  // ---- Structure

  using Variables = std::vector<std::string>;
  void l10n_mapDefiniion(const std::string& level, const Variables& variables);  // known ones keep their values
  // Nothing takes the value away, null switches the variable off. One that no level names is passed over.
  void l10n_setOverride(std::string_view variable, const rt::Value& value);
  std::string l10n_getOverride(std::string_view variable) const;  // empty without a value

  // ---- Arguments of every text

  std::vector<rt::Value> l10nArgs;  // behind those of the call
  // By name: in the dictionaries "[$$prize]" stands where another text has "[_1]". Names that are known already get the
  // new value, the others stay.
  void setL10nArgsHash(const rt::Value& arguments);

  static inline bool devTrace = false;  // logs each key that is tried, and remembers none

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  std::optional<std::string> search(std::string_view name) const;
  std::string nameArguments(const std::string& key, std::vector<rt::Value>& arguments) const;
  std::string numberArguments(std::string text) const;

  std::map<std::string, Variables, std::less<>> levels_;
  std::map<std::string, rt::Value, std::less<>> variables_;
  mutable std::map<std::string, std::string, std::less<>> found_;  // keys by name
  std::optional<std::map<std::string, rt::Value, std::less<>>> l10nArgsHash_;
  mutable std::string hashOfNames_;  // of these; empty while it isn't known
};

}  // namespace poker
