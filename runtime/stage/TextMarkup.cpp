#include "runtime/stage/TextMarkup.h"

#include <algorithm>
#include <charconv>

#include "runtime/Number.h"
#include "runtime/Utf.h"

namespace rt {

namespace {

constexpr std::string_view SPACE = " \t\r\n";

std::string lower(std::string_view text) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
  return result;
}

// The name at the start, which is taken off.
std::string_view takeWord(std::string_view& rest, std::string_view ends) {
  const size_t end = std::min(rest.find_first_of(ends), rest.size());
  const std::string_view word = rest.substr(0, end);
  rest.remove_prefix(end);
  return word;
}

void skipSpace(std::string_view& rest) { rest.remove_prefix(std::min(rest.find_first_not_of(SPACE), rest.size())); }

std::string attribute(std::string_view rest, std::string_view wanted) {
  while (true) {
    skipSpace(rest);
    if (rest.empty()) return {};
    const std::string name = lower(takeWord(rest, "= \t\r\n"));
    skipSpace(rest);
    if (!rest.starts_with('=')) {
      if (name.empty()) return {};
      continue;
    }
    rest.remove_prefix(1);
    skipSpace(rest);
    std::string_view value;
    if (rest.starts_with('"') || rest.starts_with('\'')) {
      const std::string_view quote = rest.substr(0, 1);
      rest.remove_prefix(1);
      value = takeWord(rest, quote);
      rest.remove_prefix(std::min<size_t>(1, rest.size()));
    } else {
      value = takeWord(rest, SPACE);
    }
    if (name == wanted) return std::string(value);
  }
}

// The character of a reference such as "&amp;", which is taken off; without one the "&" stands for itself.
char32_t takeReference(std::string_view& rest) {
  constexpr std::pair<std::string_view, char32_t> NAMED[] = {{"amp", '&'},  {"lt", '<'},    {"gt", '>'},
                                                             {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xA0}};
  const size_t end = rest.find(';');
  if (end != std::string_view::npos && end < 10) {
    std::string_view name = rest.substr(1, end - 1);
    char32_t found = 0;
    if (name.starts_with('#')) {
      const bool hexadecimal = name.starts_with("#x") || name.starts_with("#X");
      name.remove_prefix(hexadecimal ? 2 : 1);
      uint32_t code = 0;
      const auto read = std::from_chars(name.data(), name.data() + name.size(), code, hexadecimal ? 16 : 10);
      if (read.ptr == name.data() + name.size() && code > 0) found = code;
    } else {
      for (const auto& [known, character] : NAMED) {
        if (name == known) found = character;
      }
    }
    if (found) {
      rest.remove_prefix(end + 1);
      return found;
    }
  }
  rest.remove_prefix(1);
  return '&';
}

void applyFont(TextFormat& format, std::string_view attributes) {
  if (const std::string face = attribute(attributes, "face"); !face.empty()) format.font = face;
  if (const std::string size = attribute(attributes, "size"); !size.empty()) {
    const double number = textNumber(size.starts_with('+') ? size.substr(1) : size);
    const bool relative = size.starts_with('+') || size.starts_with('-');
    if (number == number) format.size = relative ? format.size.value_or(12) + number : number;
  }
  if (const std::string color = attribute(attributes, "color"); color.starts_with('#')) {
    uint32_t value = 0;
    std::from_chars(color.data() + 1, color.data() + color.size(), value, 16);
    format.color = value;
  }
}

void applyAlignment(TextFormat& format, std::string_view attributes) {
  const std::string align = lower(attribute(attributes, "align"));
  if (align == "left") format.align = TextAlign::Left;
  if (align == "center") format.align = TextAlign::Center;
  if (align == "right") format.align = TextAlign::Right;
  if (align == "justify") format.align = TextAlign::Justify;
}

}  // namespace

TextMarkup::TextMarkup(std::string_view rest, const TextFormat& format) {
  struct Open {
    std::string tag;
    TextFormat outside;
  };
  std::vector<Open> open;
  TextFormat present = format;
  bool newLine = false;  // after a paragraph, once more text follows
  const auto closeRun = [&] {
    if (runs.empty() ? !text.empty() : runs.back().end < text.size()) runs.push_back({text.size(), present});
  };
  const auto append = [&](std::string_view more) {
    if (newLine) text += '\n';
    newLine = false;
    text += more;
  };

  while (!rest.empty()) {
    if (rest.front() == '&') {
      std::string character;
      appendUtf8(character, takeReference(rest));
      append(character);
      continue;
    }
    const size_t end = rest.front() == '<' ? rest.find('>') : std::string_view::npos;
    if (end == std::string_view::npos) {
      append(rest.substr(0, 1));
      rest.remove_prefix(1);
      append(takeWord(rest, "&<"));
      continue;
    }
    std::string_view inside = rest.substr(1, end - 1);
    rest.remove_prefix(end + 1);
    const bool closing = inside.starts_with('/');
    if (closing) inside.remove_prefix(1);
    const bool alone = inside.ends_with('/');
    if (alone) inside.remove_suffix(1);
    const std::string tag = lower(takeWord(inside, SPACE));

    if (tag == "br") {
      append("\n");
      continue;
    }
    if (tag == "p") newLine = newLine || (!text.empty() && !text.ends_with('\n'));
    if (closing) {
      const auto opened = std::ranges::find(open.rbegin(), open.rend(), tag, &Open::tag);
      if (opened == open.rend()) continue;
      closeRun();
      present = opened->outside;
      open.erase(opened.base() - 1, open.end());
    } else if (!alone) {
      closeRun();
      open.push_back({tag, present});
      if (tag == "b") present.bold = true;
      if (tag == "i") present.italic = true;
      if (tag == "u") present.underline = true;
      if (tag == "font") applyFont(present, inside);
      if (tag == "p") applyAlignment(present, inside);
    }
  }
  closeRun();
  if (runs.empty()) runs.push_back({0, format});
}

}  // namespace rt
