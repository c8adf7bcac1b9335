/*
 * Runs the HTTP client against a local TLS server whose answers the fixture defines. The fixture
 * writes the server's certificate to a file and has the client trust it before a test begins.
 * fetch() blocks and returns the reply, while send() delivers it to a callback during a frame, so
 * tests that use send() run frames in waitFor(). The later tests cover threads, shutdown and
 * stopping.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "engine/backend/curl/CurlHttp.h"
#include "engine/engine.h"
#include "engine/system/TlsServer.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

#ifdef ZEL_EMULATED
constexpr int kMostFrames = 20'000;  // encryption is slow in the emulator
#else
constexpr int kMostFrames = 2000;
#endif

std::vector<uint8_t> bytes(const std::string& text) { return {text.begin(), text.end()}; }
std::string text(const HttpReply& reply) { return {reply.body.begin(), reply.body.end()}; }

struct HttpThreads : testing::Test {
  HttpThreads() {
    auto& answers = server.server();
    answers.Get("/file name", [](const httplib::Request&, httplib::Response& response) {
      response.set_content("0123456789", "text/plain");  // the server cuts ranges out of it
    });
    answers.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.method + request.get_header_value("X-Name") + "," + request.body,
                           "text/plain");
    });
    answers.Get("/refused", [](const httplib::Request&, httplib::Response& response) {
      response.status = 403;
      response.set_content("no", "text/plain");
    });
    answers.Get("/moved", [](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("/file%20name");
    });
    answers.Get("/unprotected", [this](const httplib::Request&, httplib::Response& response) {
      // Cuts off "https" and puts "http" in its place, so the redirect leads from an encrypted
      // address to an unencrypted one.
      response.set_redirect("http" + server.url("/file%20name").substr(5));
    });
    answers.Get("/local", [](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("file:///etc/hostname");
    });
    answers.Get("/slow", [this](const httplib::Request&, httplib::Response&) {
      // Counted before the wait, so a test can tell that its request is being held. The handler
      // gives up after 500 * 10 ms = 5 s.
      ++slowRequests;
      for (int i = 0; i < 500 && !leave; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    });
    answers.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
      // Announces 100 bytes, sends 4 and then breaks off, so the client gets less than it was
      // promised.
      response.set_content_provider(100, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
        sink.write("half", 4);
        return false;
      });
    });
    server.start();
    EXPECT_TRUE(app().files.write("own.pem", bytesOf(server.certificate())));
    http->trust("own.pem");
  }
  // Runs before the members are destroyed and releases handlers that still wait in /slow, which
  // could otherwise hold up the end of the server.
  ~HttpThreads() override { leave = true; }

  void waitFor(const std::function<bool()>& done) {
    // Sleeps 5 ms in each round, so it gives up after 10 s or a little more, or 100 s in the
    // emulator. done is called again at the end and must bear being asked repeatedly.
    for (int i = 0; i < kMostFrames && !done(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      test.frame();
    }
    EXPECT_TRUE(done());
  }

  // The order matters: the server's handlers use the two atomics, and the client uses the app, so
  // each is declared before its user and destroyed after it.
  std::atomic<bool> leave = false;
  std::atomic<int> slowRequests = 0;
  TlsServer server;
  TestApp test;
  std::unique_ptr<Http> http = makeHttp();
};

TEST_F(HttpThreads, ReturnsTheServersReply) {
  const std::string file = server.url("/file name");
  // A failed request has status 0, length -1 and no body. Starting at byte 7 of 10 leaves 3,
  // "789". HEAD still reports the length 10. The echo has 16 bytes: 4 for POST, 8 for the name (ễ
  // takes 3), 1 for the comma and 3 for the body with its zero byte.
  const struct Case {
    HttpRequest request;
    int status;
    int64_t length;
    std::string body;
  } cases[] = {{{.url = file}, 200, 10, "0123456789"},
               {{.url = file, .from = 7}, 206, 3, "789"},
               {{.url = file, .method = "HEAD"}, 200, 10, ""},
               {{.url = server.url("/moved")}, 200, 10, "0123456789"},
               {{.url = server.url("/refused")}, 403, 2, "no"},
               {{.url = server.url("/echo"),
                 .method = "POST",
                 .headers = {"X-Name: Nguyễn"},
                 .body = bytes(std::string("a\0b", 3))},
                200,
                16,
                std::string("POSTNguyễn,a\0b", 16)},
               {{.url = server.url("/echo"), .method = "POST"}, 200, 5, "POST,"},
               {{.url = server.url("/unprotected")}, 0, -1, ""},
               {{.url = server.url("/local")}, 0, -1, ""},
               {{.url = server.url("/cut")}, 0, -1, ""},
               {{.url = server.url("/slow"), .seconds = 0.05f}, 0, -1, ""},
               {{.url = "file:///etc/hostname"}, 0, -1, ""},
               {{.url = "https://127.0.0.1:1/"}, 0, -1, ""},
               {{.url = file, .headers = {"X: a\r\nHost: other"}}, 0, -1, ""},
               {{.url = ""}, 0, -1, ""}};
  for (const auto& c : cases) {
    const HttpReply reply = http->fetch(c.request);
    EXPECT_EQ(reply.status, c.status) << c.request.url;
    // Integer division leaves the class of the status: 206 gives 2 and is ok, 403 gives 4 and
    // isn't.
    EXPECT_EQ(reply.ok, c.status / 100 == 2) << c.request.url;
    EXPECT_EQ(text(reply), c.body) << c.request.url;
    EXPECT_EQ(reply.length, c.length) << c.request.url;
  }
}

TEST_F(HttpThreads, TheSinkGetsOnlySuccessfulBodies) {
  std::string taken;
  int64_t last = 0;
  HttpRequest request{.url = server.url("/file name"), .sink = [&](Bytes piece) {
                        taken += textOf(piece);
                        return true;
                      }};
  request.progress = [&](int64_t now, int64_t) { last = now; };
  // What went to the sink isn't kept in the reply as well.
  EXPECT_TRUE(http->fetch(request).body.empty());
  EXPECT_EQ(taken, "0123456789");
  EXPECT_EQ(last, 10);
  request.url = server.url("/refused");
  // The text of an error goes to the reply, so a sink that writes a download never receives it.
  EXPECT_EQ(text(http->fetch(request)), "no");
  EXPECT_EQ(taken, "0123456789");
  request.url = server.url("/file name");
  // A sink that returns false makes the request fail.
  request.sink = [](Bytes) { return false; };
  EXPECT_FALSE(http->fetch(request).ok);
}

TEST_F(HttpThreads, RefusesAnUnknownCertificateAndAWrongName) {
  // This client hasn't been told to trust any file yet, so it has to refuse the fixture's server.
  const auto strict = makeHttp();
  EXPECT_EQ(strict->fetch({.url = server.url("/file name")}).status, 0);

  TlsServer other("127.0.0.2");
  other.start();
  ASSERT_TRUE(app().files.write("other.pem", bytesOf(other.certificate())));
  // The certificate is trusted from here on, so the refusal that follows can't come from its being
  // unknown.
  strict->trust("other.pem");
  EXPECT_EQ(strict->fetch({.url = other.url("/")}).status, 0);
  strict->trust("own.pem");
  EXPECT_EQ(strict->fetch({.url = server.url("/file name")}).status, 200);
}

TEST_F(HttpThreads, ParallelRequestsCallBackOnTheMainThreadEvenIfTheCallerIsGone) {
  class Caller : public Node {
   public:
    int answers = 0;
  };
  const RefPtr<Caller> stays = make<Caller>();
  RefPtr<Caller> goes = make<Caller>();
  const auto main = std::this_thread::get_id();
  int answered = 0;
  // The ten even requests hold a weak pointer to goes and the ten odd ones to stays. All 20
  // callbacks must run, but only the odd ones still find their caller, hence 10 answers.
  for (int i = 0; i < 20; ++i)
    http->send({.url = server.url("/file name"), .tag = std::to_string(i)},
               [&, i, caller = WeakPtr<Caller>(i % 2 ? stays.get() : goes.get())](const HttpReply& reply) {
                 EXPECT_EQ(std::this_thread::get_id(), main);
                 EXPECT_EQ(reply.tag, std::to_string(i));
                 EXPECT_TRUE(reply.ok);
                 ++answered;
                 if (caller) ++caller->answers;
               });
  // No frame has run since the requests were sent, so no callback can have come before the caller
  // is gone.
  goes = nullptr;
  test.frame();
  std::atomic<int> fetched = 0;
  std::vector<std::thread> workers;
  workers.reserve(3);
  for (int i = 0; i < 3; ++i)
    workers.emplace_back([&] {
      // Blocking fetches share the client with the pending requests: 3 threads * 5 = 15 successes.
      for (int j = 0; j < 5; ++j) fetched += http->fetch({.url = server.url("/file name")}).ok;
    });
  for (auto& worker : workers) worker.join();
  waitFor([&] { return answered == 20; });
  EXPECT_EQ(stays->answers, 10);
  EXPECT_EQ(fetched, 15);
}

TEST_F(HttpThreads, ShutsDownAtOnceWithPendingRequests) {
  // The server's library sets up its statics in the first request, unseen by the thread sanitizer.
  ASSERT_TRUE(http->fetch({.url = server.url("/file name")}).ok);
  bool answered = false;
  http->send({.url = server.url("/slow")}, [&](const HttpReply&) { answered = true; });
  // Starts at 1, so the 0 at the end shows that fetch() did return a failure.
  HttpReply reply{.status = 1};
  // The worker gets a plain pointer of its own, because the main thread resets http while the
  // fetch is running.
  std::thread worker([&, client = http.get()] { reply = client->fetch({.url = server.url("/slow")}); });
  // One request comes from send() and one from the worker; both must be at the server before the
  // client is destroyed.
  waitFor([&] { return slowRequests == 2; });
  const auto before = std::chrono::steady_clock::now();
  http = nullptr;
  worker.join();
  // Less than the 5 s for which the handler holds a request, so waiting for the server's answer
  // would fail.
  EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(3));
  // A callback left in the queue would run now.
  test.frame();
  EXPECT_FALSE(answered);
  EXPECT_EQ(reply.status, 0);
}

TEST_F(HttpThreads, AStoppedRequestEndsSoon) {
  std::atomic<bool> stop = false;
  HttpReply reply{.status = 1};
  std::thread worker([&] { reply = http->fetch({.url = server.url("/slow"), .stop = &stop}); });
  waitFor([&] { return slowRequests == 1; });
  const auto before = std::chrono::steady_clock::now();
  // Set from another thread while fetch() is blocked, which has to notice it long before the
  // server answers.
  stop = true;
  worker.join();
  EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(3));
  EXPECT_EQ(reply.status, 0);
}

}  // namespace
}  // namespace engine
