/*
 * Pins hashing, keyed hashing, encryption and Base64 to fixed results and round trips, and checks
 * which inputs are refused. Decryption and Base64 decoding answer bad input by returning no value,
 * whereas encryption throws on a key of the wrong length.
 */
#include "engine/data/crypto.h"

#include <gtest/gtest.h>

namespace {

// Gives consecutive byte values that wrap around after 255, so that long results contain zero and
// non-ASCII bytes too.
std::string Bytes(int from, int count) {
  std::string bytes;
  for (int i = 0; i < count; ++i) bytes += char(from + i);
  return bytes;
}

// Published test vectors: files must stay readable if the library is replaced.
TEST(Crypto, AgreesWithPublishedVectors) {
  EXPECT_EQ(Crypto::ComputeSha256Hex("abc"),
            "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(Crypto::ComputeSha256Hex({}), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  EXPECT_EQ(Crypto::ToHex(Crypto::HmacSha256("Jefe", "what do ya want for nothing?")),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  EXPECT_EQ(Crypto::ToHex(Crypto::HmacSha256({}, {})),
            "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
  std::string key =
      "\x60\x3d\xeb\x10\x15\xca\x71\xbe\x2b\x73\xae\xf0\x85\x7d\x77\x81"
      "\x1f\x35\x2c\x07\x3b\x61\x08\xd7\x2d\x98\x10\xa3\x09\x14\xdf\xf4";
  std::string plain = "\x6b\xc1\xbe\xe2\x2e\x40\x9f\x96\xe9\x3d\x7e\x11\x73\x93\x17\x2a";
  // The plain text fills its block exactly, so padding adds a second one. The expected value
  // covers the first block alone: 16 bytes, or 32 hex digits.
  EXPECT_EQ(Crypto::ToHex(Crypto::EncryptAes256Cbc(key, Bytes(0, 16), plain)).substr(0, 32),
            "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
}

TEST(Crypto, DecryptsWhatItEncryptedAndRefusesTheRest) {
  std::string key = Bytes(1, 32), iv = Bytes(100, 16);
  for (int size : {0, 1, 15, 16, 17, 1000}) {
    std::string plain = Bytes(7, size), cipher = Crypto::EncryptAes256Cbc(key, iv, plain);
    // Padding adds 1 to 16 bytes: 15 bytes become 16, 16 become 32 and 1000 become 1008.
    EXPECT_EQ(cipher.size(), size_t(size / 16 + 1) * 16);
    EXPECT_EQ(Crypto::DecryptAes256Cbc(key, iv, cipher), plain);
    // Dropping one byte leaves a length that isn't a multiple of 16. The next two lines shorten
    // the IV and the key by a byte instead.
    EXPECT_FALSE(Crypto::DecryptAes256Cbc(key, iv, cipher.substr(1)));
    EXPECT_FALSE(Crypto::DecryptAes256Cbc(key, iv.substr(1), cipher));
    EXPECT_FALSE(Crypto::DecryptAes256Cbc(key.substr(1), iv, cipher));
  }
  // Even an empty text encrypts to one full block, so empty input can't have come from encryption.
  EXPECT_FALSE(Crypto::DecryptAes256Cbc(key, iv, {}));
  EXPECT_THROW(Crypto::EncryptAes256Cbc("short", iv, "x"), std::invalid_argument);
}

TEST(Crypto, Base64IsStrict) {
  for (const auto& [bytes, text] : {std::pair<std::string, std::string>{"", ""},
                                    {"f", "Zg=="},
                                    {"fo", "Zm8="},
                                    {"foo", "Zm9v"},
                                    {std::string("\0\xff\xfe", 3), "AP/+"}}) {
    EXPECT_EQ(Crypto::ToBase64(bytes), text);
    EXPECT_EQ(Crypto::FromBase64(text), bytes);
  }
  // "Zh==" has the same leading bits as "Zg==", the code for "f", but its last digit sets bits
  // that belong to no byte. Others have missing, surplus or misplaced padding, white space, or the
  // "-" of the URL alphabet.
  for (const char* text : {"Zg", "Zg=", "Zg===", "Zh==", "Zm9v\n", " Zm9v", "Zm9v    ", "Zm-v",
                           "Z===", "====", "Zg==Zg==", "Zm9v\n\n\n\n", "=m9v"})
    EXPECT_FALSE(Crypto::FromBase64(text)) << text;
}

TEST(Crypto, ComparisonSeesEveryByte) {
  EXPECT_TRUE(Crypto::FixedTimeEquals({}, {}));
  EXPECT_TRUE(Crypto::FixedTimeEquals("abc", "abc"));
  EXPECT_FALSE(Crypto::FixedTimeEquals("abc", "abd"));
  // Here the shorter text is a prefix of the longer, so the lengths must count as well.
  EXPECT_FALSE(Crypto::FixedTimeEquals("abc", "ab"));
}

}  // namespace
