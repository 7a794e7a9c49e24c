#include "ui/core/VertexDataFormat.h"

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <stdexcept>

#include "ui/core/ZeltoUI.h"

namespace ui {

namespace {

struct Element {
  std::string_view name;
  rt::VertexFormat format;
  int size;
};
constexpr std::array ELEMENTS = {
    Element{"bytes4", rt::VertexFormat::Bytes4, 4},  Element{"float1", rt::VertexFormat::Float1, 4},
    Element{"float2", rt::VertexFormat::Float2, 8},  Element{"float3", rt::VertexFormat::Float3, 12},
    Element{"float4", rt::VertexFormat::Float4, 16},
};

const Element& elementOf(std::string_view name) {
  for (const Element& element : ELEMENTS) {
    if (element.name == name) return element;
  }
  throw std::invalid_argument("Invalid attribute format: " + std::string(name) +
                              ". Use one of the following: 'float1'-'float4', 'bytes4'");
}

}  // namespace

const VertexDataFormat& VertexDataFormat::fromString(std::string_view text) {
  static auto* formats = new std::map<std::string, std::shared_ptr<const VertexDataFormat>, std::less<>>;
  if (auto known = formats->find(text); known != formats->end()) return *known->second;
  std::shared_ptr<const VertexDataFormat> made(new VertexDataFormat(text));
  auto same = formats->emplace(made->formatString(), made).first->second;
  return *formats->emplace(text, same).first->second;
}

std::string_view VertexDataFormat::trim(std::string_view text) {
  auto isBlank = [](char c) { return static_cast<unsigned char>(c) <= 32; };
  while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
  return text;
}

const VertexDataFormat& VertexDataFormat::extend(std::string_view text) const {
  return fromString(formatString_ + ", " + std::string(text));
}

VertexDataFormat::VertexDataFormat(std::string_view text) {
  if (text.empty()) return;
  for (size_t start = 0; start <= text.size();) {
    size_t end = std::min(text.find(',', start), text.size());
    std::string_view part = text.substr(start, end - start);
    start = end + 1;
    size_t colon = part.find(':');
    if (colon == part.npos || part.find(':', colon + 1) != part.npos) {
      throw std::invalid_argument("Missing colon: " + std::string(part));
    }
    std::string name(trim(part.substr(0, colon)));
    std::string_view format = trim(part.substr(colon + 1));
    if (name.empty() || format.empty()) throw std::invalid_argument("Invalid format string: " + std::string(part));
    const Element& element = elementOf(format);
    bool isColor = name.find("color") != name.npos || name.find("Color") != name.npos;
    formatString_ += (attributes_.empty() ? "" : ", ") + name + ":" + std::string(format);
    attributes_.push_back({std::move(name), std::string(format), element.format, vertexSize_, element.size, isColor});
    vertexSize_ += element.size;
  }
}

const VertexDataAttribute* VertexDataFormat::find(std::string_view name) const {
  for (const VertexDataAttribute& attribute : attributes_) {
    if (attribute.name == name) return &attribute;
  }
  return nullptr;
}

const VertexDataAttribute& VertexDataFormat::getAttribute(std::string_view name) const {
  const VertexDataAttribute* attribute = find(name);
  if (!attribute) throw std::out_of_range("No vertex attribute " + std::string(name));
  return *attribute;
}

void VertexDataFormat::setVertexBufferAt(int slot, rt::GpuVertexBuffer& buffer, std::string_view name) const {
  const VertexDataAttribute& attribute = getAttribute(name);
  ZeltoUI::instance->context3D()->setVertexInput(slot, &buffer, attribute.offset, attribute.element);
}

}  // namespace ui
