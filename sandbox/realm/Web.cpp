/*
 * Serves update lists and files, the server list, web pages, voice clips and player shops over
 * HTTPS on loopback. A route names its step, gets the fault due there from reach and gives its
 * content to reply, which turns the fault into an error status, altered bytes, or a cut or slow
 * body. Requests run on the threads of a pool, so the digests have a lock. The constructor returns
 * once the server runs; the destructor wakes waiting requests before it joins the thread.
 */
#include "sandbox/realm/Web.h"

#include <httplib.h>

#include "sandbox/realm/ServerLists.h"
#include "sandbox/realm/Socket.h"
#include "sandbox/realm/Xml.h"

namespace realm {
namespace {

constexpr int kSlowPieces = 8;
constexpr time_t kTimeout = 60;      // seconds, with a client on a busy machine
constexpr time_t kIdleSeconds = 2;   // a started client leaves several connections open
constexpr size_t kConnections = 32;  // each holds a thread, also while it is idle

std::string addressAt(uint16_t port) { return "https://" + std::string(kHost) + ":" + std::to_string(port); }

}  // namespace

// These are the names that the routes pass to reach, so a new route's step has to be added here.
// The shop operations share one ending.
bool Web::isStep(const std::string& step) {
  return step == "list" || step == "file" || step == "resume" || step == "servers" || step == "page" ||
         step == "voice-upload" || step == "voice-fetch" || step == "voice-report" ||
         step.ends_with("-item-player-shop");
}

Web::Web(Options options, FaultInjector& faults)
    : m_options(std::move(options)),
      m_faults(faults),
      m_server(std::make_unique<httplib::SSLServer>(m_certificate.x509(), m_certificate.key())) {
  using httplib::Request, httplib::Response;
  const std::string updates = "/(?:updatemobile|autoupdate)/";
  m_server->Get(updates + R"((?:install|update)\.xml)", [this](const Request& request, Response& response) {
    const Fault fault = reach("list", request);
    // This fault changes the list itself. reply has no case for it and sends the list whole.
    reply(request, response, fault, updateList(fault.kind == Fault::Outside));
  });
  m_server->Get("/files/(.+)", [this](const Request& request, Response& response) {
    // A request with a range continues a download, which is a step of its own so that it can fail
    // separately.
    sendFile(request, response, request.ranges.empty() ? "file" : "resume", updateFiles());
  });
  m_server->Get("/game/mobile/", [this](const Request& request, Response& response) {
    const Fault fault = reach("servers", request);
    reply(request, response, fault,
          serverList({m_options.loginPort, m_options.maintenancePort, maintenance, forcedUpdate}));
  });
  addVoiceService();
  addPlayerShops();
  // The library takes the first route that fits, and this one fits nearly every path, so it must
  // come after the other Get routes.
  m_server->Get("/(.+)", [this](const Request& request, Response& response) {
    sendFile(request, response, "page", filesIn(m_options.data / "web"));
  });

  m_server->set_tcp_nodelay(true);
  m_server->set_read_timeout(kTimeout);
  m_server->set_write_timeout(kTimeout);
  m_server->set_keep_alive_timeout(kIdleSeconds);
  m_server->new_task_queue = [] { return new httplib::ThreadPool(kConnections); };
  m_server->set_keep_alive_max_count(1000);
  // The library's default options would let two realms share a port.
  m_server->set_socket_options([](int socket) {
    const int on = 1;
    // Lets a restarted realm take its port again while old connections linger. The library calls
    // this when it makes the socket, so it has to be set before the binding below.
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  });
  const int wanted = m_options.port;
  // Either way of failing ends at or below zero: the library gives -1 if it finds no free port,
  // and a wanted port that can't be bound becomes 0.
  const int port = wanted == 0                             ? m_server->bind_to_any_port(kHost)
                   : m_server->bind_to_port(kHost, wanted) ? wanted
                                                           : 0;
  if (port <= 0) throwTaken(m_options.port);
  m_options.port = static_cast<uint16_t>(port);
  // Only the serving happens on the thread. Binding was done before, so that a taken port throws
  // to whoever constructs the Web.
  m_thread = std::thread([this] { m_server->listen_after_bind(); });
  while (!m_server->is_running()) std::this_thread::yield();  // before that it can't be stopped
}

Web::~Web() {
  // Must come first: requests held in pause or by a silent step see it and return, whereas the
  // join would otherwise wait for them.
  m_stopping = true;
  m_server->stop();
  m_thread.join();
}

// ---- Content

void Web::addVoiceService() {
  using httplib::Request, httplib::Response;
  const std::string clips = "/voice/v1/voice";
  m_server->Post(clips, [this](const Request& request, Response& response) {
    // Counted before the checks, so an upload that is turned away below also uses up a step.
    const Fault fault = reach("voice-upload", request);
    if (request.get_header_value("X-Player").empty()) {
      response.status = 403;
    } else if (request.body.empty() || request.body.size() > VoiceClips::kMaxBytes) {
      response.status = 400;
    } else {
      // The clip is stored even if the fault then refuses or spoils the reply. Its id is a letter
      // and digits, so it needs no escaping.
      reply(request, response, fault, R"({"id":")" + m_clips.add(request.body) + R"("})");
    }
  });
  m_server->Get(clips + "/([^/]+)", [this](const Request& request, Response& response) {
    const Fault fault = reach("voice-fetch", request);
    // An id that was pushed out by newer clips is as unknown as a wrong one.
    if (const auto clip = m_clips.find(request.matches[1])) return reply(request, response, fault, *clip);
    response.status = 404;
  });
  m_server->Post(clips + "/[^/]+/report", [this](const Request& request, Response& response) {
    reply(request, response, reach("voice-report", request), "");
  });
}

void Web::addPlayerShops() {
  using httplib::Request, httplib::Response;
  // The name serves both as the last part of the path and as the step.
  constexpr std::pair<const char*, std::string (PlayerShops::*)(const std::string&)> kOperations[] = {
      {"post-item-player-shop", &PlayerShops::post},
      {"get-item-player-shop", &PlayerShops::show},
      {"start-item-player-shop", &PlayerShops::start},
      {"stop-item-player-shop", &PlayerShops::stop},
      {"buy-item-player-shop", &PlayerShops::buy}};
  for (const auto& [step, operation] : kOperations)
    m_server->Post(std::string("/api/") + step,
                   [this, step, operation](const Request& request, Response& response) {
                     // The operation is carried out whatever the fault does to its reply, so a
                     // client can see a failure after the shop has changed.
                     reply(request, response, reach(step, request), (m_playerShops.*operation)(request.body));
                   });
}

// The keys are paths relative to the folder: web/a/b.xml is found as a/b.xml. A folder that
// doesn't exist throws.
Web::Files Web::filesIn(const fs::path& folder) {
  Files all;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) all[entry.path().lexically_relative(folder)] = entry.path();
  return all;
}

// merge keeps the entries that are already there, so a changed file hides the one of the same name
// in update, and both hide one in ownUpdate.
Web::Files Web::updateFiles() const {
  Files all = changed ? filesIn(m_options.data / "changed") : Files();
  all.merge(filesIn(m_options.data / "update"));
  if (fs::exists(m_options.ownUpdate)) all.merge(filesIn(m_options.ownUpdate));
  return all;
}

// Built for each request, so that data written while the realm runs is served.
std::string Web::updateList(bool leadsOutside) {
  tinyxml2::XMLPrinter out;
  out.OpenElement("Update");
  addElement(out, "LinkDownload", {{"Name", addressAt(port()) + "/files/"}});
  for (const auto& [name, path] : updateFiles())
    addElement(out, "File", {{"Name", name}, {"MD5", digestOf(path)}});
  if (leadsOutside)
    for (const char* name : {"../outside.txt", "data\\..\\..\\outside\\new.txt"})
      addElement(out, "File", {{"Name", name}, {"MD5", md5("")}});
  out.CloseElement();
  return out.CStr();
}

// Each client asks for the list several times. Reading all files again would take a busy machine seconds.
std::string Web::digestOf(const fs::path& file) {
  // Held while the file is read too, so that requests arriving together wait for one reading
  // instead of each doing their own.
  const std::lock_guard lock(m_digestsLock);
  Digest& known = m_digests[file];
  // A new entry has no text yet and is always read. After that any other time of writing counts,
  // an earlier one included.
  if (const auto written = fs::last_write_time(file); known.text.empty() || known.written != written)
    known = {written, md5(readFile(file))};
  return known.text;
}

// A request is never used as a path, so it can't reach other files.
void Web::sendFile(const httplib::Request& request, httplib::Response& response, const std::string& step,
                   const Files& all) {
  const auto found = all.find(request.matches[1]);
  if (found == all.end()) {
    response.status = 404;
    return;
  }
  std::string body = readFile(found->second);
  if (constexpr std::string_view kPlaceholder = "{address}"; step == "page" && found->first.ends_with(".xml"))
    if (const size_t at = body.find(kPlaceholder); at != std::string::npos)
      body.replace(at, kPlaceholder.size(), addressAt(port()));
  // Reached only once the file is found, so a request for an unknown name uses up no fault.
  reply(request, response, reach(step, request), std::move(body));
}

// ---- Replies and injected faults

// A HEAD request doesn't count as a step.
Fault Web::reach(const std::string& step, const httplib::Request& request) {
  if (request.method == "HEAD") return {};
  // A silent step keeps its thread in the loop below until the silence is lifted or the server
  // stops. The request is then answered in full, as reply treats this fault like none.
  const Fault fault = m_faults.reach(step);
  while (fault.kind == Fault::Silent && m_faults.isSilent(step) && !m_stopping) pause(10);
  return fault;
}

// Sleeps in short naps, so that stopping the server doesn't have to wait for the whole time.
void Web::pause(int milliseconds) const {
  const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
  while (!m_stopping && std::chrono::steady_clock::now() < end)
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
}

void Web::reply(const httplib::Request& request, httplib::Response& response, const Fault& fault,
                std::string body) {
  const size_t size = body.size();
  // The library doesn't check that a range lies inside the body.
  const auto outside = [&](const httplib::Range& range) {
    // An open end is -1, hence the larger of the two. With 500 bytes, 0-499 passes, while 500- is
    // (500, -1) and lies outside.
    return std::max(range.first, range.second) >= static_cast<ssize_t>(size);
  };
  if (fault.kind == Fault::Refuse || std::ranges::any_of(request.ranges, outside)) {
    // A refusal goes before a bad range, and without a number of its own it is a 503.
    response.status = fault.kind != Fault::Refuse ? 416 : fault.number != 0 ? fault.number : 503;
    return;
  }
  if (size == 0) return;
  if (fault.kind == Fault::Garbage)
    for (char& byte : body) byte = static_cast<char>(~byte);
  // The full size is still announced, so the client notices the cut: of 1001 bytes it gets at most
  // 500 before the connection breaks off.
  const size_t end = fault.kind == Fault::Cut ? size / 2 : size;
  // The added 1 keeps the piece above zero for tiny bodies. 1000 bytes go out as seven pieces of
  // 126 and one of 118; with a fault number of 800, each waits 100 ms.
  const size_t piece = fault.kind == Fault::Slow ? size / kSlowPieces + 1 : size;
  const int wait = fault.kind == Fault::Slow ? fault.number / kSlowPieces : 0;
  // The library calls the provider after reply has returned, so the body moves into it.
  response.set_content_provider(
      size, "application/octet-stream",
      [=, this, body = std::move(body)](size_t at, size_t length, httplib::DataSink& sink) {
        pause(wait);
        // The test comes first because end - at is unsigned and would wrap around. Returning false
        // makes the library give up the connection.
        return at < end && sink.write(body.data() + at, std::min({length, piece, end - at}));
      });
}

}  // namespace realm
