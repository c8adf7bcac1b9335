/*
 * Checks the request text of an account registration and then whole attempts against a server on
 * loopback. The constructor of an attempt starts it, and the tests poll result() until it holds a
 * value.
 */
#include <gtest/gtest.h>

#include "net/Peer.h"
#include "net/Waiting.h"
#include "older/windows/unused/AccountRegistration.h"

namespace {

TEST(AccountRegistration, SendsDigestsInsteadOfPasswords) {
  EXPECT_EQ(AccountRegistration::request("Abc1", "a1", "a1"),
            "SEND MSGAbc1 8A8BB7CD343AA2AD99B7D762030857A2 8A8BB7CD343AA2AD99B7D762030857A2 ENDMSG ");
}

// Answers below seven bytes are followed by a hang-up: "ACK MS" has six and ends incomplete.
// Longer ones leave the connection open, so the result must come from the bytes themselves.
AccountRegistration::Result answerTo(Peer& server, const std::string& answer) {
  AccountRegistration attempt("127.0.0.1", server.port(), "an", "a1", "a1");
  server.accept();
  if (!answer.empty()) server.send(answer);
  if (answer.size() < 7) server.hangUp();
  std::optional<AccountRegistration::Result> result;
  EXPECT_TRUE(soon([&] { return (result = attempt.result()).has_value(); }));
  return result.value_or(AccountRegistration::Unclear);
}

TEST(AccountRegistration, TellsWhatTheServerSays) {
  Peer server;
  const std::pair<std::string, AccountRegistration::Result> cases[] = {
      {"ACK MSG and more", AccountRegistration::Registered},
      {"YCK MSG", AccountRegistration::Exists},
      {"IGNORED", AccountRegistration::Refused},
      {"NONSENSE", AccountRegistration::Unclear},
      {"ACK MS", AccountRegistration::Failed},
      {"", AccountRegistration::Failed}};
  for (const auto& [answer, result] : cases) EXPECT_EQ(answerTo(server, answer), result) << answer;
}

TEST(AccountRegistration, ReportsAMissingServer) {
  // The assertion on the wait must stop the test, since reading an empty optional is undefined.
  AccountRegistration attempt("", 1, "an", "a1", "a1");
  std::optional<AccountRegistration::Result> result;
  ASSERT_TRUE(soon([&] { return (result = attempt.result()).has_value(); }));
  EXPECT_EQ(*result, AccountRegistration::Unreachable);
}

}  // namespace
