#include <algorithm>

#include "host/Host.h"
#include "host/Services.h"
#include "runtime/DeviceText.h"
#include "runtime/picture/Picture.h"

namespace host {

namespace {

constexpr int SIZE = 200;
constexpr uint32_t COLORS[] = {0xFF8C3B3B, 0xFF3B6E8C, 0xFF3B8C5A, 0xFF8C6E3B, 0xFF6A3B8C, 0xFF3B8C8C, 0xFF8C3B6E};

// Draws the label on a coloured square, smaller if it would be too wide.
rt::Ref<rt::Bitmap> drawLabel(const std::string& label) {
  auto picture = rt::make<rt::Bitmap>(SIZE, SIZE, COLORS[std::hash<std::string>()(label) % std::size(COLORS)]);
  double widest = SIZE * 0.8;
  double size = SIZE * 0.5;
  size *= std::min(1.0, widest / rt::DeviceText(label, "sans-serif", size, 0).width);
  rt::DeviceText text(label, "sans-serif", size, 0xFFFFFFFF);
  const rt::Bitmap& letters = *text.picture;
  picture->copy(letters, {0, 0, double(letters.width()), double(letters.height())},
                {(SIZE - letters.width()) / 2.0, (SIZE - letters.height()) / 2.0}, rt::Bitmap::Copy::Over);
  return picture;
}

}  // namespace

void servePictures(Host& host) {
  host.web.onMissing = [](const WebRequest& request) -> std::optional<WebReply> {
    const std::string& path = request.path;
    bool isPicture = path.ends_with(".png") || path.ends_with(".jpg");
    bool isForeign = !path.starts_with("/m/") && !path.starts_with("/s/i/") && !path.starts_with("/s/client/");
    if (!isPicture || isForeign) return {};
    std::string label = path.substr(path.rfind('/') + 1);
    label.erase(label.rfind('.'));
    if (size_t mark = label.find_last_not_of("0123456789"); mark != label.npos && label[mark] == '_') label.erase(mark);
    const std::vector<uint8_t> file = rt::Picture::encodePng(*drawLabel(label));
    return WebReply{.body = {file.begin(), file.end()}, .type = "image/png"};
  };
}

}  // namespace host
