/*
 * Compares digests, checksums and ciphers with known results, some computed by OpenSSL during the
 * test and others fixed here. Bytes are converted to hexadecimal text by hex, so that a failed
 * check is readable. The DES functions get their table as an argument, while the pack cipher's
 * index table comes from the settings, so that test calls setSettings first.
 */
#include <gtest/gtest.h>
#include <openssl/evp.h>

#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

#include "core/settings/DesTable.h"
#include "res/DataFolder.h"
#include "res/archives/PackCipher.h"
#include "res/ciphers/Des.h"
#include "res/ciphers/Digest.h"
#include "res/ciphers/Rc5.h"
#include "res/unused/Scrambler.h"

namespace {
using Buffer = std::vector<uint8_t>;

// Two digits make a byte; a single digit left at the end is dropped.
Buffer unhex(const std::string& text) {
  Buffer out;
  for (size_t i = 0; i + 1 < text.size(); i += 2)
    out.push_back(static_cast<uint8_t>(std::stoi(text.substr(i, 2), nullptr, 16)));
  return out;
}

std::string hex(const void* data, size_t size) {
  std::string out;
  char two[3];
  for (size_t i = 0; i < size; ++i) {
    std::snprintf(two, sizeof two, "%02X", static_cast<const uint8_t*>(data)[i]);
    out += two;
  }
  return out;
}

// The ciphers work in place on two words, which hold the bytes in memory order. The text has to
// have 16 digits, as eight bytes are copied.
struct Block {
  uint32_t words[2];
  explicit Block(const std::string& text) { std::memcpy(words, unhex(text).data(), 8); }
  std::string text() const { return hex(words, 8); }
};

DES_ks schedule(const std::string& key) {
  DES_ks ks;
  DES_set_key(unhex(key).data(), &ks);
  return ks;
}
}  // namespace

TEST(Md5, MatchesOpenSslAcrossBlockBoundaries) {
  Buffer data(300);
  for (size_t i = 0; i < data.size(); ++i) data[i] = static_cast<uint8_t>(i * 37);
  // MD5 adds at least 9 bytes to fill a multiple of 64. So 55 is the longest message for one block
  // and 56 needs a second; 119 and 120 are the same step a block later.
  for (int length : {0, 1, 55, 56, 57, 63, 64, 65, 119, 120, 128, 300}) {
    uint8_t expected[16], one[16], other[16];
    EVP_Digest(data.data(), length, expected, nullptr, EVP_md5(), nullptr);

    md5_state_s state;
    md5_init(&state);
    // Two pieces, for 300 bytes 100 and 200, meet inside a block. The negative length between them
    // must not change the digest.
    md5_append(&state, data.data(), length / 3);
    md5_append(&state, data.data(), -5);
    md5_append(&state, data.data() + length / 3, length - length / 3);
    md5_finish(&state, one);
    EXPECT_EQ(hex(one, 16), hex(expected, 16)) << length;

    EXPECT_EQ(MD5Data(data.data(), length, other), 1);
    EXPECT_EQ(hex(other, 16), hex(expected, 16)) << length;
  }
  uint8_t digest[16];
  MD5String("abc", digest);
  EXPECT_EQ(hex(digest, 16), "900150983CD24FB0D6963F7D28E17F72");
}

TEST(Md5, OfAFile) {
  const DataFolder data;
  const std::string path = data.path("file");
  // The first bytes are a marker: a missing file has to leave the digest as it was.
  uint8_t digest[16] = {1, 2, 3}, expected[16];
  EXPECT_FALSE(MD5File(path.c_str(), digest));
  EXPECT_EQ(hex(digest, 4), "01020300");

  const std::string text(20000, 'x');
  data.write("file", text);
  EXPECT_TRUE(MD5File(path.c_str(), digest));
  MD5Data(text.data(), static_cast<uint32_t>(text.size()), expected);
  EXPECT_EQ(hex(digest, 16), hex(expected, 16));

  data.write("file", "");
  EXPECT_TRUE(MD5File(path.c_str(), digest));
  EXPECT_EQ(hex(digest, 16), "D41D8CD98F00B204E9800998ECF8427E");
}

TEST(Crc, LeavesInversionToTheCaller) {
  // The usual CRC-32 of this text is 352441C2, and this is its complement. Without the last
  // inversion, one result can serve as the start for the next piece, as in the following check.
  EXPECT_EQ(calculateCRC("abc", 3, kCrcStart), 0xCADBBE3D);
  EXPECT_EQ(calculateCRC("bc", 2, calculateCRC("a", 1, kCrcStart)), 0xCADBBE3D);
  EXPECT_EQ(calculateCRC("abc", 0, kCrcStart), kCrcStart);
  EXPECT_EQ(calculateCRC("abc", -1, kCrcStart), kCrcStart);
}

TEST(Des, PublishedTableIsTheStandardCipher) {
  struct Case {
    const char *key, *plain, *enciphered;
  } const cases[] = {{"133457799BBCDFF1", "0123456789ABCDEF", "85E813540F0AB405"},
                     {"0000000000000000", "0000000000000000", "8CA64DE9C1B123A7"},
                     {"FFFFFFFFFFFFFFFF", "FFFFFFFFFFFFFFFF", "7359B2163E4EDC58"},
                     {"3000000000000000", "1000000000000001", "958E6E627A05557B"},
                     {"0123456789ABCDEF", "1111111111111111", "17668DFC7292532D"},
                     {"7CA110454A1A6E57", "01A1D6D039776742", "690F5B0D9A26939B"}};
  for (const auto& c : cases) {
    const DES_ks ks = schedule(c.key);
    Block block(c.plain);
    // The last argument is 1 to encipher and 0 to decipher. The block changes in place, so the
    // second call has to restore it.
    DES_encrypt1(block.words, &ks, kPublishedDesTable, 1);
    EXPECT_EQ(block.text(), c.enciphered) << c.key;
    DES_encrypt1(block.words, &ks, kPublishedDesTable, 0);
    EXPECT_EQ(block.text(), c.plain) << c.key;
  }
}

// Tables come from servers and packs, so index and word order must be the conventional ones.
TEST(Des, TablesHaveTheConventionalOrder) {
  EXPECT_EQ(kPublishedDesTable[0][0], 0x02080800u);
  EXPECT_EQ(kPublishedDesTable[0][1], 0x00080000u);
  DesTable reversed;
  // Table 0 changes places with 7, 1 with 6 and so on. In the published order the same key and
  // block give 85E813540F0AB405.
  for (int i = 0; i < 8; ++i) reversed[i] = kPublishedDesTable[7 - i];
  const DES_ks ks = schedule("133457799BBCDFF1");
  Block block("0123456789ABCDEF");
  DES_encrypt1(block.words, &ks, reversed, 1);
  EXPECT_EQ(block.text(), "600302F84FC962AF");
}

TEST(Des, ThreeKeys) {
  const DES_ks a = schedule("0123456789ABCDEF"), b = schedule("23456789ABCDEF01"),
               c = schedule("456789ABCDEF0123");
  Block block("5468652071756663");  // the standard's example for triple DES
  DES_encrypt3(block.words, &a, &b, &c, kPublishedDesTable);
  EXPECT_EQ(block.text(), "A826FD8CE53B855F");
  DES_decrypt3(block.words, &a, &b, &c, kPublishedDesTable);
  EXPECT_EQ(block.text(), "5468652071756663");

  // Triple DES enciphers, deciphers and enciphers again; with three equal keys the first two steps
  // cancel out.
  Block once = block;
  DES_encrypt3(block.words, &a, &a, &a, kPublishedDesTable);
  DES_encrypt1(once.words, &a, kPublishedDesTable, 1);
  EXPECT_EQ(block.text(), once.text());

  DES_encrypt2(block.words, &a, kPublishedDesTable, 1);
  DES_encrypt2(block.words, &a, kPublishedDesTable, 0);
  EXPECT_EQ(block.text(), once.text());
}

TEST(PackCipher, IsTripleDesWithKeysFromThePasswordsDigest) {
  const DataFolder data;
  Settings own = settings();
  std::reverse(own.packHeaderTable.begin(), own.packHeaderTable.end());
  setSettings(own);
  PackKeys k;
  PasswordToDesKey("abc", k.key1, k.key2, k.key3);
  // The three keys lie in a row. The first two are the halves of the MD5 digest, the third repeats
  // its bytes 4 to 11.
  ASSERT_EQ(hex(&k, 24),
            "900150983CD24FB0"
            "D6963F7D28E17F72"
            "3CD24FB0D6963F7D");

  // With the published table it is the standard cipher; a short last block is filled up with zeros.
  const Buffer plain = unhex(
      "0123456789ABCDEF"
      "1122334455"
      "000000");
  // OpenSSL gets 16 bytes, already filled up with zeros, while EncryptData gets 13 and has to
  // complete the second block itself.
  Buffer expected(16), bytes(plain.begin(), plain.begin() + 13);
  int length = 0;
  EVP_CIPHER_CTX* other = EVP_CIPHER_CTX_new();
  EVP_EncryptInit(other, EVP_des_ede3_ecb(), unhex(hex(&k, 24)).data(), nullptr);
  // Whole blocks come out at once; the final call, which would add a padding block, is not needed.
  EVP_EncryptUpdate(other, expected.data(), &length, plain.data(), 16);
  EVP_CIPHER_CTX_free(other);
  EncryptData(bytes.data(), 13, k.key1, k.key2, k.key3);
  EXPECT_EQ(hex(bytes.data(), 13), hex(expected.data(), 13));
  // A block can't be deciphered from a part of it, hence all 16 bytes.
  DecryptData(expected.data(), 16, k.key1, k.key2, k.key3);
  EXPECT_EQ(expected, plain);

  // The index has a table of its own. With three equal keys that is single DES.
  const Buffer key = unhex("133457799BBCDFF1");
  bytes = unhex("0123456789ABCDEF");
  // The same result as for the reversed tables in the DES test, this time through packHeaderTable.
  EncryptHeaderData(bytes.data(), 8, key.data(), key.data(), key.data());
  EXPECT_EQ(hex(bytes.data(), 8), "600302F84FC962AF");
  DecryptHeaderData(bytes.data(), 8, key.data(), key.data(), key.data());
  EXPECT_EQ(hex(bytes.data(), 8), "0123456789ABCDEF");
}

TEST(Rc5, KnownBlocks) {
  const uint8_t zero[16] = {};
  // A count of 10 gives the same block as 16 rounds, so it isn't used as it stands.
  struct Case {
    int rounds;
    const char* enciphered;
  } const cases[] = {{12, "21A5DBEE154B8F6D"}, {16, "94612D0C3D764FC8"}, {10, "94612D0C3D764FC8"}};
  for (const auto& c : cases) {
    rc5_key_st key;
    RC5_32_set_key(&key, 16, zero, c.rounds);
    Block block("0000000000000000");
    RC5_32_encrypt(block.words, &key);
    EXPECT_EQ(block.text(), c.enciphered) << c.rounds;
    RC5_32_decrypt(block.words, &key);
    EXPECT_EQ(block.text(), "0000000000000000") << c.rounds;
  }
}

TEST(Scrambler, UndoesItself) {
  // The bytes are combined by XOR with the key's, lowest first and starting again after four: 01
  // with D4 gives D5, and 05 with D4 gives D1.
  uint8_t data[7] = {1, 2, 3, 4, 5, 6, 7};
  uint32_t key = 0xA1B2C3D4;
  EXPECT_TRUE(ZRT_DecodeEncode(7, data, &key));
  EXPECT_EQ(hex(data, 7), "D5C1B1A5D1C5B5");
  EXPECT_NE(key, 0xA1B2C3D4);
  // The call has changed the key, so the way back needs the first value again.
  key = 0xA1B2C3D4;
  ZRT_DecodeEncode(7, data, &key);
  EXPECT_EQ(hex(data, 7), "01020304050607");

  key = 0xA1B2C3D4;
  // This variant leaves the first three bytes alone, but the last three come out as above.
  EXPECT_TRUE(ZRT_DecodeEncode_New(7, data, &key));
  EXPECT_EQ(hex(data, 7), "010203D5D1C5B5");
}
