#include "core/social/viral/ViralLink.h"

#include "core/social/viral/ViralRequest.h"

namespace social {

std::string ViralLink::normalizedText(int maximum) const { return ViralRequest::truncate(text, shortText, maximum); }

size_t ViralLink::maxRefDataLength() const {
  if (!request_) return 0;
  for (std::string_view type : {std::string_view(request_->type), std::string_view(ViralRequest::ANY)}) {
    if (auto found = REFDATA_MAXLEN.find(type); found != REFDATA_MAXLEN.end()) return found->second;
  }
  return request_->maxRefDataLength();
}

}  // namespace social
