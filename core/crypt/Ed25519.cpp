#include "core/crypt/Ed25519.h"

#include <openssl/evp.h>

#include <memory>

#include "core/encode/Base64.h"

namespace core {

bool Ed25519::verify(std::string_view publicKey, std::string_view text, std::string_view signature) {
  auto bytes = [](const std::string& data) { return reinterpret_cast<const unsigned char*>(data.data()); };
  const std::string keyBytes = Base64::decodeBytes(publicKey).value_or("");
  const std::string signBytes = Base64::decodeBytes(signature).value_or("");
  const std::string message(text);
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, bytes(keyBytes), keyBytes.size()), EVP_PKEY_free);
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  return key && check && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(check.get(), bytes(signBytes), signBytes.size(), bytes(message), message.size()) == 1;
}

}  // namespace core
