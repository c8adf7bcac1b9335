/*
 * Drives the realm's web server over real HTTPS, with a client set up from the packaged files, and
 * checks update lists, downloads, game pages and injected faults. An order goes to the running
 * servers through tell(), then a request shows its effect. The answers are folded into one string:
 * the body, a status such as "(404)", or "(broken)" when no usable reply came, so that a fault and
 * a success compare alike. Orders stay in force until they are used up or cleared by "behave".
 */
#include <httplib.h>

#include <future>

#include "app/UpdateList.h"
#include "login/WebReply.h"
#include "sandbox/RealmFixture.h"

namespace {

class RealmWeb : public RealmFixture {
 protected:
  // Connects as the client does: with the address and the certificate from its packaged files.
  httplib::Client browser() {
    const Settings given(realm::readFile(servers->packaged() / "client.ini"));
    httplib::Client client(given.webAddress);
    client.set_ca_cert_path(servers->packaged() / given.trust);
    // From a whole second on, newer httplibs look up the address in a thread of the C library, where the
    // thread sanitizer crashes.
    client.set_connection_timeout(0, 900'000);
    return client;
  }

  std::string get(const std::string& path, const httplib::Headers& headers = {}) {
    // A new client for each request, so no connection opened before a fault or a changed
    // certificate is used again.
    const auto reply = browser().Get(path, headers);
    if (!reply) return "(broken)";
    // Any 2xx counts as success, so the 206 of a resumed download gives its body, while 416
    // becomes "(416)".
    return reply->status / 100 == 2 ? reply->body : "(" + std::to_string(reply->status) + ")";
  }

  std::optional<UpdateList> list() {
    const std::string text = get("/updatemobile/install.xml");
    return UpdateList::read({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
  }
};

TEST_F(RealmWeb, ListsItsFilesWithTheirDigestsAlsoAfterAChange) {
  const UpdateList first = list().value_or(UpdateList{});
  ASSERT_EQ(first.names(),
            (std::vector<std::string>{"data/first.pak", "second.txt", "update10/Fsqarnivox.ini"}));
  // The MD5 of "abc", which is what the fault tests below receive as this file's content.
  EXPECT_EQ(first.files[1].MD5, "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(first.address, "https://127.0.0.1:" + std::to_string(servers->webPort()) + "/files/");
  EXPECT_EQ(get("/updatemobile/update.xml"), get("/autoupdate/install.xml"));

  tell("changed-update on");
  const UpdateList second = list().value_or(UpdateList{});
  ASSERT_EQ(second.names(), first.names());
  EXPECT_EQ(second.files[0].MD5, first.files[0].MD5);
  EXPECT_EQ(second.files[1].MD5, "f96b697d7cb7938d525a2f31aaf161d0");
  EXPECT_EQ(get("/files/second.txt"), "message digest");
}

TEST_F(RealmWeb, ServesOnlyItsOwnFilesWholeOrFromAnOffset) {
  EXPECT_EQ(browser().Head("/files/data/first.pak")->get_header_value("Content-Length"), "10");
  EXPECT_EQ(get("/files/data/first.pak"), "0123456789");
  EXPECT_EQ(get("/files/data/first.pak", {{"Range", "bytes=6-"}}), "6789");
  // HEAD, one whole GET and one GET from an offset have been sent. Each counter stands at "1", so
  // the strings join to "11".
  EXPECT_EQ(tell("count file") + tell("count resume"), "11");
  // The file has 10 bytes, at offsets 0 to 9, so offset 10 is the first that can't be served.
  EXPECT_EQ(get("/files/data/first.pak", {{"Range", "bytes=10-"}}), "(416)");
  EXPECT_EQ(get("/files/../packaged/client.ini"), "(404)");
}

TEST_F(RealmWeb, NamesServersForcesUpdatesAndGivesTips) {
  const auto running = [&] {
    // An unreadable list counts as 0 running servers, so the 4 expected first also demands a list
    // that can be read.
    return std::ranges::count(serverList(get("/game/mobile/")).value_or(std::vector<ServerInfo>{}), 1,
                              &ServerInfo::status);
  };
  EXPECT_EQ(running(), 4);
  EXPECT_FALSE(forcedUpdate(get("/game/mobile/"), 100, false));
  tell("maintenance on");
  tell("forced-update on");
  EXPECT_EQ(running(), 0);
  EXPECT_TRUE(forcedUpdate(get("/game/mobile/"), 100, false));
  EXPECT_EQ(get("/slides/mobile/loading.xml"), "<loading/>");
}

TEST_F(RealmWeb, InjectsAFaultTheRequestedNumberOfTimes) {
  const std::pair<const char*, const char*> cases[] = {
      {"file refuse", "(503)"},         {"file refuse 404", "(404)"}, {"file cut", "(broken)"},
      {"file garbage", "\x9E\x9D\x9C"}, {"file slow 40", "abc"},
  };
  for (const auto& [order, answer] : cases) {
    // One request passes, the next meets the fault and the third passes again, hence "abc",
    // answer, "abc".
    tell(order + std::string(" after 1 times 1"));
    for (const char* expected : {"abc", answer, "abc"})
      EXPECT_EQ(get("/files/second.txt"), expected) << order;
  }
  tell("list outside");
  EXPECT_FALSE(list());
  tell("untrusted on");
  EXPECT_EQ(get("/files/second.txt"), "(broken)");
  tell("behave");
  EXPECT_TRUE(list());
}

TEST_F(RealmWeb, StaysSilentUntilTheFaultIsCleared) {
  tell("file silent");
  // The request blocks until the fault is cleared, so it needs its own thread while this one sends
  // "behave".
  auto answer = std::async(std::launch::async, [&] { return get("/files/second.txt"); });
  EXPECT_EQ(answer.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
  tell("behave");
  EXPECT_EQ(answer.get(), "abc");
}

TEST_F(RealmWeb, RejectsInvalidCommands) {
  for (const char* order :
       {"", "dance", "login", "login loudly", "file cut times", "count sheep", "maintenance 1"})
    EXPECT_THROW(tell(order), std::runtime_error) << order;
  realm::FaultInjector none;
  EXPECT_THROW(realm::Web({"", servers->webPort()}, none), std::runtime_error);
  // Both port checks need the servers still running, as they fail because the ports are taken.
  // They must come before the reset.
  EXPECT_THROW(realm::Listener{servers->loginPort()}, std::runtime_error);
  servers.reset();
  EXPECT_THROW(tell("behave"), std::runtime_error);
  folder.write("home/accounts.xml", "<accounts");
  EXPECT_THROW(restart(), std::runtime_error);
}

}  // namespace
