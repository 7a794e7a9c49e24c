#include "core/social/viral/ViralAttachment.h"

#include "core/application/Application.h"
#include "core/net/URI.h"
#include "core/social/viral/ViralRequest.h"

namespace social {

std::string ViralAttachment::source() const { return core::Application::staticURL(asIsSource); }
std::string ViralAttachment::relativeSource() const { return core::URI(asIsSource).relative(); }

std::string ViralAttachment::mimeType() const {
  std::string_view extension = std::string_view(asIsSource).substr(asIsSource.rfind('.') + 1);
  if (extension == "jpg" || extension == "jpeg") return "image/jpeg";
  return extension == "png" || extension == "gif" ? "image/" + std::string(extension) : "";
}

size_t ViralAttachment::maxRefDataLength() const { return request_ ? request_->maxRefDataLength() : 0; }

}  // namespace social
