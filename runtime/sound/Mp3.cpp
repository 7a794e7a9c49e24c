#include "runtime/sound/Mp3.h"

#include <mpg123.h>

#include <memory>

namespace rt {

std::vector<int16_t> readMp3(std::string_view file) {
  std::unique_ptr<mpg123_handle, decltype(&mpg123_delete)> decoder(mpg123_new(nullptr, nullptr), mpg123_delete);
  if (!decoder) return {};
  mpg123_param(decoder.get(), MPG123_ADD_FLAGS, MPG123_QUIET, 0);
  mpg123_param(decoder.get(), MPG123_FORCE_RATE, SAMPLE_RATE, 0);
  mpg123_format_none(decoder.get());
  mpg123_format(decoder.get(), SAMPLE_RATE, MPG123_STEREO, MPG123_ENC_SIGNED_16);
  if (mpg123_open_feed(decoder.get()) != MPG123_OK ||
      mpg123_feed(decoder.get(), reinterpret_cast<const unsigned char*>(file.data()), file.size()) != MPG123_OK) {
    return {};
  }
  std::vector<int16_t> samples;
  for (int result = MPG123_OK; result == MPG123_OK || result == MPG123_NEW_FORMAT;) {
    unsigned char* frame = nullptr;
    size_t size = 0;
    result = mpg123_decode_frame(decoder.get(), nullptr, &frame, &size);
    const auto* decoded = reinterpret_cast<const int16_t*>(frame);
    samples.insert(samples.end(), decoded, decoded + size / sizeof(int16_t));
  }
  return samples;
}

}  // namespace rt
