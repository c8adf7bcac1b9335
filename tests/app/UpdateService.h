/*
 * Serves files from memory over TLS and starts a client that updates itself from there, so a test
 * can compare the requests with what the player gets. UpdateService keeps the files and, by name,
 * the faults to act out; its handler runs on the server's threads, hence the lock and the atomic
 * flags. OnlineApp swaps the app of TestApp for one with a real Http, and StartedClient adds
 * settings and texts and launches the game. A test fills the service, constructs the client and
 * then runs frames with until().
 */
#pragma once
// A local update service, and a client that starts against it as it does for a player.
#include <gtest/gtest.h>

#include <atomic>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "app/GameApplication.h"
#include "app/KUpdateLayer.h"
#include "app/downloadFile.h"
#include "core/files/Paths.h"
#include "core/settings/Settings.h"
#include "engine/backend/curl/CurlHttp.h"
#include "engine/engine.h"
#include "engine/scene/Loop.h"
#include "engine/system/TlsServer.h"
#include "engine/test/TestApp.h"
#include "res/ResFile.h"
#include "res/ciphers/Digest.h"

class UpdateService {
 public:
  UpdateService() {
    // The group takes in everything behind /data/, slashes included, and becomes the name of the
    // file.
    m_server.server().Get("/data/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      answer(request, response);
    });
    m_server.start();
  }

  // Replaces an earlier file of that name. Names are compared exactly, so the letter case of a
  // request matters here.
  void offer(const std::string& name, const std::string& bytes) {
    const std::lock_guard guard(m_lock);
    m_files[name] = bytes;
  }
  // The same list for new and for installed clients.
  void list(const std::string& entries) {
    // The entries go in as they are, so a test can also produce a broken list.
    const std::string text = "<?xml version=\"1.0\"?><update>" + entries + "</update>";
    offer("install.xml", text);
    offer("update.xml", text);
  }
  // The digest belongs to the bytes given here, which needn't be those on offer: a test gets a
  // mismatch by passing others.
  static std::string entry(const std::string& name, const std::string& bytes) {
    uint8_t digest[16];
    MD5Data(bytes.data(), static_cast<uint32_t>(bytes.size()), digest);
    std::string text;
    // Always two digits, so byte 10 becomes "0a" and the digest 32 characters.
    for (const uint8_t byte : digest) text += textf("%02x", byte);
    return "<File Name=\"" + name + "\" MD5=\"" + text + "\"/>";
  }

  // Truncates the next responses for this file, each after that many bytes.
  void cut(const std::string& name, const std::vector<size_t>& after) {
    const std::lock_guard guard(m_lock);
    // Replaces the cuts still left. One entry is used up per transfer, so {20'000} breaks only the
    // next one, and the one after it is complete.
    m_cut[name] = {after.begin(), after.end()};
  }
  // Answers with a short page, as a proxy does whose server is being restarted.
  void refuse(const std::string& name) {
    const std::lock_guard guard(m_lock);
    m_refused.insert(name);
  }
  // Announces the file's length, but never stops sending.
  void neverEnd(const std::string& name) {
    const std::lock_guard guard(m_lock);
    m_endless.insert(name);
  }
  void announce(const std::string& name, size_t length) {  // instead of the true length
    const std::lock_guard guard(m_lock);
    m_announced[name] = length;
  }
  std::vector<std::string> fetched() {  // since the last call: "name" or "name from 10"
    const std::lock_guard guard(m_lock);
    // Taken and emptied under one lock, so no request gets lost or is reported twice.
    return std::exchange(m_fetched, {});
  }
  std::string url() const { return m_server.url("/data/"); }
  std::string certificate() const { return m_server.certificate(); }
  // While this is set, requests wait in answer(), before the lock is taken, so the test can still
  // use the service. It must be cleared before the service is destroyed, or the waiting threads
  // never come back.
  std::atomic<bool> silent = false;
  std::atomic<bool> refusesHead = false;  // with 405
  // answer() then starts at 0 whatever the client asks for, and fetched() shows the plain name.
  std::atomic<bool> ignoresRanges = false;

 private:
  // Whatever range was asked for. With set_content, the library would heed it.
  static void sendWhole(httplib::Response& response, int status, const std::string& bytes) {
    response.status = status;
    // The provider runs after the handler has returned, so it holds its own copy of the bytes. A
    // chunked response also carries no length.
    response.set_chunked_content_provider("application/octet-stream",
                                          [bytes](size_t, httplib::DataSink& sink) {
                                            sink.write(bytes.data(), bytes.size());
                                            sink.done();
                                            return true;
                                          });
  }

  // The order of the checks matters: a request is recorded only once it has got past the unknown
  // names, the refused and announced files and HEAD. So fetched() shows neither a 404 nor a 502,
  // and no HEAD request.
  void answer(const httplib::Request& request, httplib::Response& response) {
    while (silent) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    const bool isHead = request.method == "HEAD";
    if (isHead && refusesHead) {
      response.status = 405;
      return;
    }
    const std::string name = request.matches[1];
    const std::lock_guard guard(m_lock);
    const auto file = m_files.find(name);
    if (file == m_files.end()) {
      response.status = 404;
      return;
    }
    if (m_refused.contains(name)) {
      // A client that resumes sends a range with its GET, and the page has to arrive whole
      // nevertheless.
      if (!isHead) return sendWhole(response, 502, "busy");
      response.status = 502;
      return response.set_content("busy", "text/html");
    }
    // The header promises the announced length, then the provider gives up at its first call, so a
    // GET breaks off without a byte. Nothing of that size has to exist.
    if (const auto length = m_announced.find(name); length != m_announced.end())
      return response.set_content_provider(length->second, "application/octet-stream",
                                           [](size_t, size_t, httplib::DataSink&) { return false; });
    if (isHead) return response.set_content(file->second, "application/octet-stream");
    // Only the start of the first range counts: "bytes=20000-" gives 20000, and no range gives 0.
    const auto from =
        request.ranges.empty() || ignoresRanges ? 0 : static_cast<size_t>(request.ranges[0].first);
    m_fetched.push_back(from ? name + " from " + std::to_string(from) : name);
    // The provider never calls done(), so the transfer ends only when a write fails because the
    // client has hung up.
    if (m_endless.contains(name))
      return response.set_chunked_content_provider("application/octet-stream",
                                                   [](size_t, httplib::DataSink& sink) {
                                                     const std::string more(4096, 'x');
                                                     return sink.write(more.data(), more.size());
                                                   });
    // For a file without cuts this creates an empty queue, which the next lines take as "send
    // everything".
    std::deque<size_t>& cuts = m_cut[name];
    if (cuts.empty() && ignoresRanges) return sendWhole(response, 200, file->second);
    if (cuts.empty()) return response.set_content(file->second, "application/octet-stream");
    // A cut counts from the start of this response, not of the file: from 4 with a cut of 2 gives
    // 6.
    const size_t last = from + cuts.front();
    cuts.pop_front();
    // Promises the full size, so that the client can notice the missing rest. The provider copies
    // the bytes, as it runs when the lock is free again and offer() may replace the file.
    response.set_content_provider(
        file->second.size(), "application/octet-stream",
        [bytes = file->second, last](size_t offset, size_t length, httplib::DataSink& sink) {
          if (offset >= last) return false;
          // Stops exactly at the cut: with last at 20000 and offset 16384, at most 3616 bytes are
          // written.
          return sink.write(bytes.data() + offset, std::min(length, last - offset));
        });
  }

  std::mutex m_lock;
  std::map<std::string, std::string> m_files;
  std::map<std::string, std::deque<size_t>> m_cut;
  std::map<std::string, size_t> m_announced;
  std::set<std::string> m_endless, m_refused;
  std::vector<std::string> m_fetched;
  // Declared last and so destroyed first, while the lock and the maps that its handler uses still
  // exist.
  engine::TlsServer m_server;
};

// A client that sends real HTTP requests.
class OnlineApp {
 public:
  // app() is still the one of TestApp here. All parts but http are taken from it, so what a test
  // does to them also reaches the client.
  explicit OnlineApp(const UpdateService& service)
      : m_online{.screen = app().screen,
                 .files = app().files,
                 .store = app().store,
                 .passwords = app().passwords,
                 .http = *m_http,
                 .audio = app().audio,
                 .device = app().device,
                 .clock = app().clock,
                 .pictures = app().pictures,
                 .scenes = app().scenes,
                 .events = app().events,
                 .loop = app().loop,
                 .touches = app().touches,
                 .keyboard = app().keyboard,
                 .fonts = app().fonts,
                 .graphics = app().graphics} {
    setApp(&m_online);
    package("own.pem", service.certificate());
  }
  ~OnlineApp() {
    // The order counts: whatever uses Http goes before m_http does, and m_plain returns last, so
    // that test is destroyed with its own app in place.
    app().scenes.clear();
    test.frame();  // destroys the layers, whose threads use our Http
    downloadFile::Replease();
    m_http.reset();  // its thread calls app()
    setApp(m_plain);
  }
  void package(const std::string& name, const std::string& bytes) const {
    std::ofstream(test.packagedFolder() + name, std::ios::binary) << bytes;
  }

  TestApp test;

 private:
  // Initialized before the constructor's body calls setApp, so it holds the app of TestApp. m_http
  // has to come before m_online, which refers to it.
  engine::App* const m_plain = &app();
  std::unique_ptr<engine::Http> m_http = engine::makeHttp();
  engine::App m_online;
};

// A started client. Its data is in `folder`, where the next one finds it.
class StartedClient : public OnlineApp {
 public:
  // The folder must end in a slash. Without trusting, the settings don't name the service's
  // certificate, so the client can't accept the connection.
  StartedClient(const UpdateService& service, const std::string& folder, bool trusting = true)
      : OnlineApp(service) {
    Settings settings;
    settings.updateAddress = service.url();
    if (trusting) settings.trust = "own.pem";
    settings.packPassword = "12345678abcdef";
    setSettings(settings);
    package("string_vn.xml",
            "<plist version=\"1.0\"><dict>"
            "<key>CLIENT_UI_WARNING_2</key><string>no server</string>"
            "<key>CLIENT_UI_WARNING_3</key><string>refused</string>"
            "<key>CLIENT_UI_WARNING_4</key><string>unreadable</string></dict></plist>");
    app().device.provide("getAndroidVersion", [](const std::string&) { return 33; });
    // Drops the final slash: "/x/storage/" is reported as "/x/storage". The string is captured by
    // value because the function is called later.
    app().device.provide("getStoragePath",
                         [folder](const std::string&) { return folder.substr(0, folder.size() - 1); });
    // Keeps the tests short, since a client tries again by itself after a failure.
    KUpdateLayer::retrySeconds = 0.01f;
    EXPECT_TRUE(game.launched());
    test.frame();
  }
  // Packs and path are global and would otherwise still be there when the next client of the same
  // test starts.
  ~StartedClient() {
    ForgetAllPacks();
    m_SDcardDirPath.clear();
  }

  KUpdateLayer* layer() const {  // null once the login has opened
    // The layer is looked up anew each time, because it disappears when the login opens; a pointer
    // kept from before would dangle.
    for (Node* node : app().scenes.running()->children())
      if (auto* const layer = dynamic_cast<KUpdateLayer*>(node)) return layer;
    return nullptr;
  }
  bool inLogin() const { return !layer(); }
  std::string message() const {  // of the open box; "": none
    const Node* const box = layer() ? layer()->child(57) : nullptr;
    const Label* const text = box ? box->children().at(0)->child<Label>(-1) : nullptr;
    return text ? text->text() : "";
  }

  // Runs frames until `done`; returns false after 20 s.
  bool until(const std::function<bool()>& done) {
    for (int i = 0; i < 4000; ++i) {
      // Asked before each frame, so a condition that already holds costs none.
      if (done()) return true;
      // The downloads run on other threads and need real time, which frames alone wouldn't give
      // them.
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      test.frame();
    }
    return false;
  }

  // A member of the derived class, so it is gone before ~OnlineApp takes down the scenes and Http.
  GameApplication game;
};
