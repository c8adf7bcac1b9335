/*
 * Builds scrambled addresses with a small encoder of its own and checks that SimplyDecrypt gets
 * them back or refuses them. The places, mask and key lengths come from the global settings, so
 * the fixture installs its own before each test and restores the old ones after. The last tests
 * split host from port and try the single steps.
 */
#include "core/files/dataChecksum.h"

#include <gtest/gtest.h>

#include "core/settings/Settings.h"

namespace {

// No place occurs twice, so the swaps don't affect each other and a second pass undoes them.
constexpr std::array<std::array<uint8_t, 2>, 7> kPlaces{
    {{0, 31}, {1, 17}, {3, 20}, {5, 9}, {8, 30}, {11, 25}, {13, 22}}};
constexpr uint8_t kMask = 0x15;

class DataChecksum : public testing::Test {
 protected:
  DataChecksum() : m_before(settings()) {
    Settings own = m_before;
    own.swappedPlaces = kPlaces;
    own.lengthMask = kMask;
    own.shortestKey = 3;
    own.longestKey = 30;
    setSettings(own);
  }
  ~DataChecksum() override { setSettings(m_before); }

  Settings m_before;
};

// The shift binds tighter than the or: for 3, 3 ^ 0x15 is 0x16, shifted 0x2C, and with 0x40 it
// gives 0x6C.
char lengthChar(size_t number) { return static_cast<char>(0x40 | (number ^ kMask) << 1); }

std::string scramble(const std::string& plain, const std::string& key) {
  std::string text = lengthChar(key.size()) + key + lengthChar(plain.size());
  // Sums wrap within the 95 printable characters: '2' is 18 and '~' is 94, so 112 % 95 = 17
  // becomes '1'.
  for (size_t i = 0; i < plain.size(); ++i)
    text += static_cast<char>((plain[i] - 32 + key[i % key.size()] - 32) % 95 + 32);
  text.resize(32, '#');
  for (const auto& pair : kPlaces) std::swap(text[pair[0]], text[pair[1]]);
  return text;
}

TEST_F(DataChecksum, DescramblesAddresses) {
  const struct Case {
    std::string plain, key;
  } cases[] = {
      {"127.0.0.1:8080", "k~ 9"}, {"update.test/~ ", "abc"}, {std::string(20, 'z'), "q8Z"}, {"", "abc"}};
  for (const auto& c : cases) {
    char out[21] = "before";
    EXPECT_EQ(dataChecksum::SimplyDecrypt(out, scramble(c.plain, c.key).c_str()), 1);
    EXPECT_EQ(out, c.plain);
  }
}

TEST_F(DataChecksum, RefusesWhatDoesNotFit) {
  const std::string good = scramble("127.0.0.1", "abcd");
  // A text must have 32 characters, a key 3 to 30 and an address at most 20. The 12 letters with a
  // key of 19 need 1 + 19 + 1 + 12 = 33 places. Texts of one repeated character are unchanged by
  // the swaps.
  for (const std::string& text :
       {good.substr(1), good + "a", std::string(), scramble("a", "ab"), scramble(std::string(21, 'a'), "abc"),
        scramble(std::string(12, 'a'), std::string(19, 'k')), std::string(32, lengthChar(31)),
        std::string(32, lengthChar(2))}) {
    char out[21] = "before";
    EXPECT_EQ(dataChecksum::SimplyDecrypt(out, text.c_str()), 0) << text;
    EXPECT_STREQ(out, "before");
  }
}

TEST_F(DataChecksum, SplitsAddresses) {
  const struct Case {
    std::string address, host;
    int port;
  } cases[] = {{"game.test:8080", "game.test", 8080},
               {"game.test", "game.test", 56722},
               {"a: 12x", "a", 12},
               {"a:+80", "a", 80},
               {"a:", "a", 56722}};
  for (const auto& c : cases) {
    std::string host;
    int port = 0;
    dataChecksum::extractIpAndPort(c.address, host, port);
    EXPECT_EQ(host, c.host);
    EXPECT_EQ(port, c.port);
  }
}

TEST_F(DataChecksum, Steps) {
  char out[5];
  dataChecksum::pgDecrypt("!\"#", 0, out, "abc", 3);
  EXPECT_STREQ(out, "```");
  dataChecksum::pgDecrypt("!\"#", -1, out, "abc", 3);
  EXPECT_STREQ(out, "`ab");
  // Eight bits turned by 9 are turned by 1.
  EXPECT_EQ(dataChecksum::__rol(0x81, 9), 0x03);
}

}  // namespace
