#include "core/crypt/MD5.h"

#include <gtest/gtest.h>

using core::MD5;

TEST(MD5, AgreesWithThePublishedDigests) {
  const struct {
    const char* text;
    const char* digest;
  } cases[] = {
      {"", "d41d8cd98f00b204e9800998ecf8427e"},
      {"a", "0cc175b9c0f1b6a831c399e269772661"},
      {"abc", "900150983cd24fb0d6963f7d28e17f72"},
      {"message digest", "f96b697d7cb7938d525a2f31aaf161d0"},
      {"abcdefghijklmnopqrstuvwxyz", "c3fcd3d76192e4007dfb496cca67e13b"},
      {"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", "d174ab98d277d9f5a5611c2c9f419d9f"},
      {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
       "57edf4a22be3c955ac49da2e2107b67a"},
  };
  for (const auto& c : cases) EXPECT_EQ(MD5::encrypt(c.text), c.digest) << c.text;
  EXPECT_TRUE(MD5::md5_vm_test());
}

TEST(MD5, SignsWithKeysOfAnyLength) {
  const struct {
    std::string key;
    std::string data;
    const char* digest;
  } cases[] = {
      {std::string(16, '\x0b'), "Hi There", "9294727a3638bb1c13f48ef8158bfc9d"},
      {"Jefe", "what do ya want for nothing?", "750c783e6ab0b503eaa86e310a5db738"},
      {std::string(16, '\xaa'), std::string(50, '\xdd'), "56be34521d144c88dbb8c733f0e8b3f6"},
      {std::string(80, '\xaa'), "Test Using Larger Than Block-Size Key - Hash Key First",
       "6b1ab7fe4bd7bf8f0b62e6ce61b9d0cd"},
  };
  for (const auto& c : cases) EXPECT_EQ(MD5::hex_hmac_md5(c.key, c.data), c.digest);
  std::string longKey(65, 'k');
  EXPECT_EQ(MD5::hex_hmac_md5(longKey, "x"), MD5::hex_hmac_md5(MD5::rstr_md5(longKey), "x"));
  EXPECT_NE(MD5::hex_hmac_md5(longKey.substr(1), "x"), MD5::hex_hmac_md5(MD5::rstr_md5(longKey.substr(1)), "x"));
}

TEST(MD5, WritesDigestsInOtherAlphabets) {
  EXPECT_EQ(MD5::b64_md5("abc"), "kAFQmDzST7DWlj99KOF/cg");
  EXPECT_EQ(MD5::any_md5("abc", "0123456789abcdef"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(MD5::rstr2any(std::string(16, '\0'), "01"), "0");
  EXPECT_EQ(MD5::rstr2any({"\x01\x00", 2}, "0123456789"), "256");
  EXPECT_EQ(MD5::str2rstr_utf16le("aя"), std::string("a\0\x4f\x04", 4));
}
