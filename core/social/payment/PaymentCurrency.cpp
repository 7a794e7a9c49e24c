#include "core/social/payment/PaymentCurrency.h"

#include "core/social/Social.h"
#include "runtime/Utf.h"

namespace social {

std::string PaymentCurrency::image() const {
  return hasImage ? "/m/i/social/sns/" + rt::lowerCase(Social().name()) + "/currency.png" : "";
}

}  // namespace social
