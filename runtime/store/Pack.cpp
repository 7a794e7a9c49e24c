#include "runtime/store/Pack.h"

#include <bit>
#include <cstring>

#include "runtime/Bytes.h"
#include "runtime/Date.h"

namespace rt {

namespace {

constexpr int DEEPEST = 100;

// Stored on devices: never change the letters.
enum class Tag : char {
  Nothing = 'u',
  Null = 'n',
  True = 't',
  False = 'f',
  Number = 'd',
  Text = 's',
  List = 'l',
  Map = 'm',
  Date = 'D',
  Bytes = 'B'
};

static_assert(std::endian::native == std::endian::little, "numbers are stored with their lowest byte first");

class Packer {
 public:
  bool pack(const Value& value, int depth) {
    if (depth > DEEPEST) return false;
    switch (value.type()) {
      case Value::Type::Null:
        return put(Tag::Null);
      case Value::Type::Boolean:
        return put(value.toBool() ? Tag::True : Tag::False);
      case Value::Type::Number:
        return put(Tag::Number) && putNumber(value.toNumber());
      case Value::Type::Text:
        return put(Tag::Text) && putText(*value.text());
      case Value::Type::List:
        put(Tag::List);
        putSize(value.size());
        for (const Value& item : value.list()->items) {
          if (!pack(item, depth + 1)) return false;
        }
        return true;
      case Value::Type::Map:
        put(Tag::Map);
        for (const auto& entry : *value.map()) {
          if (!canKeep(entry.value)) continue;
          put(Tag::Text);
          putText(entry.key);
          if (!pack(entry.value, depth + 1)) return false;
        }
        return put(Tag::Null);
      case Value::Type::Object:
        if (auto* date = value.as<Date>()) return put(Tag::Date) && putNumber(date->time);
        if (auto* data = value.as<Bytes>()) return put(Tag::Bytes) && putText(data->data);
        return put(Tag::Null);
      default:
        return put(value.isNothing() ? Tag::Nothing : Tag::Null);
    }
  }

  std::string bytes;

 private:
  static bool canKeep(const Value& value) {
    if (value.type() == Value::Type::Object) return value.as<Date>() || value.as<Bytes>();
    return value.type() != Value::Type::Function && value.type() != Value::Type::Class;
  }
  bool put(Tag tag) {
    bytes += static_cast<char>(tag);
    return true;
  }
  bool putNumber(double number) {
    char raw[sizeof number];
    std::memcpy(raw, &number, sizeof number);
    bytes.append(raw, sizeof number);
    return true;
  }
  void putSize(size_t size) {
    for (; size >= 0x80; size >>= 7) bytes += static_cast<char>(0x80 | (size & 0x7F));
    bytes += static_cast<char>(size);
  }
  bool putText(const std::string& text) {
    putSize(text.size());
    bytes += text;
    return true;
  }
};

class Unpacker {
 public:
  explicit Unpacker(std::string_view bytes) : rest(bytes) {}

  std::optional<Value> unpack(int depth) {
    if (rest.empty() || depth > DEEPEST) return {};
    switch (take()) {
      case Tag::Nothing:
        return Value();
      case Tag::Null:
        return Value(nullptr);
      case Tag::True:
        return Value(true);
      case Tag::False:
        return Value(false);
      case Tag::Number:
        return as([](double number) { return Value(number); }, takeNumber());
      case Tag::Date:
        return as([](double time) { return Value(make<Date>(time)); }, takeNumber());
      case Tag::Text:
        return as([](std::string_view text) { return Value(text); }, takeText());
      case Tag::Bytes:
        return as([](std::string_view text) { return Value(make<Bytes>(std::string(text))); }, takeText());
      case Tag::List:
        return unpackList(depth);
      case Tag::Map:
        return unpackMap(depth);
    }
    return {};
  }

  std::string_view rest;

 private:
  template <class F, class T>
  static std::optional<Value> as(F make, const std::optional<T>& read) {
    return read ? std::optional<Value>(make(*read)) : std::nullopt;
  }
  std::optional<Value> unpackList(int depth) {
    Ref<List> items = list();
    auto size = takeSize();
    if (!size) return {};
    for (size_t i = 0; i < *size; ++i) {
      auto item = unpack(depth + 1);
      if (!item) return {};
      items->items.push_back(std::move(*item));
    }
    return Value(items);
  }
  std::optional<Value> unpackMap(int depth) {
    Ref<Map> entries = map();
    while (!rest.empty()) {
      if (take() == Tag::Null) return Value(entries);
      auto key = takeText();
      auto value = key ? unpack(depth + 1) : std::nullopt;
      if (!value) return {};
      entries->set(*key, std::move(*value));
    }
    return {};
  }
  Tag take() {
    Tag tag = static_cast<Tag>(rest.front());
    rest.remove_prefix(1);
    return tag;
  }
  std::optional<double> takeNumber() {
    double number = 0;
    if (rest.size() < sizeof number) return {};
    std::memcpy(&number, rest.data(), sizeof number);
    rest.remove_prefix(sizeof number);
    return number;
  }
  std::optional<size_t> takeSize() {
    size_t size = 0;
    for (int shift = 0; shift < 35 && !rest.empty(); shift += 7) {
      auto byte = static_cast<unsigned char>(rest.front());
      rest.remove_prefix(1);
      size |= static_cast<size_t>(byte & 0x7F) << shift;
      if (byte < 0x80) return size;
    }
    return {};
  }
  std::optional<std::string_view> takeText() {
    auto size = takeSize();
    if (!size || *size > rest.size()) return {};
    std::string_view text = rest.substr(0, *size);
    rest.remove_prefix(*size);
    return text;
  }
};

}  // namespace

std::optional<std::string> packValue(const Value& value) {
  Packer packer;
  if (!packer.pack(value, 0)) return {};
  return std::move(packer.bytes);
}

std::optional<Value> unpackValue(std::string_view bytes) {
  Unpacker unpacker(bytes);
  auto value = unpacker.unpack(0);
  return unpacker.rest.empty() ? value : std::nullopt;
}

}  // namespace rt
