/*
 * Compares chat requests with their exact bytes: a request is made through ask() and read back
 * with newlySent().
 */
#include "older/world/player/ChatRequests.h"

#include "older/world/WorldTest.h"

namespace {

using Bytes = std::vector<std::string>;

TEST_F(WorldTest, ChannelsAreFoundAndListenedTo) {
  ask(request::FindChannel{"Nearby"});
  // The length 0x24 leaves out the first byte: 11 + 26 is 37. The name fills 32 bytes, padded with
  // zeros.
  EXPECT_EQ(newlySent(), Bytes{std::string("\xFA\x24\0\4\x21Nearby", 11) + std::string(26, '\0')});
  ask(request::ListenToChannel{.channel = 7, .on = true});
  EXPECT_EQ(newlySent(), Bytes{std::string("\xFA\x0C\0\4\x24\7\0\0\0\1\0\0\0", 13)});
}

TEST_F(WorldTest, ALineTellsItsChannelItsItemAndItsCost) {
  ask(request::Say{.channel = 7, .text = "chao", .link = 9, .cost = 3});
  EXPECT_EQ(newlySent(),
            Bytes{std::string("\xFB\x18\0\x21\x15\0\xFF\xFF\xFF\xFF\1\7\0\0\0\x09\0\0\0\3\4", 21) + "chao"});
}

TEST_F(WorldTest, APrivateLineTellsItsReceiver) {
  ask(request::SayTo{.player = "Mai", .text = "chao", .link = 9});
  // The receiver's name takes 64 bytes, 3 + 61.
  EXPECT_EQ(newlySent(), Bytes{std::string("\xFB\x52\0\x20\x4F\0\xFF\xFF\xFF\xFFMai", 13) +
                               std::string(61, '\0') + std::string("\x09\0\0\0\4", 5) + "chao"});
}

}  // namespace
