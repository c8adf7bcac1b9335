/*
 * Sends HTTP requests through libcurl in two ways. send() queues a job for one worker thread,
 * which runs many transfers at once on the multi handle and passes the answers to app().later.
 * fetch() blocks its caller and runs a transfer on that thread with a handle from a pool. A
 * request's sink and progress functions run on the thread that does the transfer, not through
 * app().later. close() ends both ways for good; after it, send() drops requests without an answer.
 */
#include "engine/backend/curl/CurlHttp.h"

#include <condition_variable>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <thread>

#include "engine/backend/curl/Transfer.h"
#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr long kConnectionsToOneHost = 6;
constexpr int kIdleWaitMs = 60'000;  // the worker is woken at once when there is work
constexpr int kPollMs = 500;         // a request's `stop` flag has to be polled

using Answer = std::function<void(const HttpReply&)>;

// The certificates that the system trusts, as one text.
std::string systemCertificates(CURL* handle) {
  // This is curl's default path for the certificate file; it is null if curl was built without
  // one, and the text is then empty.
  const char* file = nullptr;
  curl_easy_getinfo(handle, CURLINFO_CAINFO, &file);
  if (!file) return {};
  std::ifstream open(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(open), {}};
}

void logFailure(const HttpRequest& request, CURLcode outcome, int status) {
  if (outcome == CURLE_OK && status < 400) return;
  // The query string may contain secrets.
  const std::string place = request.url.substr(0, request.url.find('?'));
  const std::string problem = outcome == CURLE_OK ? std::to_string(status) : curl_easy_strerror(outcome);
  logLine(LogLevel::Info, "Http", request.method + " " + place + ": " + problem);
}

class CurlHttp : public Http {
 public:
  CurlHttp() : m_multi(curl_multi_init()) {
    // Further transfers to the same host wait inside curl until a connection is free.
    curl_multi_setopt(m_multi, CURLMOPT_MAX_HOST_CONNECTIONS, kConnectionsToOneHost);
  }

  ~CurlHttp() override {
    CurlHttp::close();
    curl_multi_cleanup(m_multi);
  }

  void close() override {
    // Set before the wakeup, so the worker sees it when its poll returns. Running transfers see it
    // in their progress callback and abort.
    m_ending = true;
    curl_multi_wakeup(m_multi);
    if (m_worker.joinable()) m_worker.join();
    // Destroyed outside the lock: their callbacks' destructors may send.
    std::vector<std::unique_ptr<Job>> dropped;
    // Declared after `dropped`, so it unlocks before the jobs are destroyed.
    std::unique_lock guard(m_lock);
    dropped.swap(m_waiting);
    // A fetch on another thread still uses the lock, the handle pool and m_ending, so the members
    // must outlive it.
    m_fetched.wait(guard, [this] { return m_fetching == 0; });
  }

  void send(HttpRequest request, Answer answer) override {
    std::lock_guard guard(m_lock);
    if (m_ending) return;
    m_waiting.push_back(std::make_unique<Job>(std::move(request), std::move(answer)));
    // The worker starts with the first request; it takes the lock in start() and so waits until
    // this call is done.
    if (!m_worker.joinable()) m_worker = std::thread([this] { work(); });
    curl_multi_wakeup(m_multi);
  }

  HttpReply fetch(const HttpRequest& request) override {
    std::unique_lock guard(m_lock);
    if (m_ending) return {.tag = request.tag};
    ++m_fetching;
    CurlHandle handle;
    // A used handle may still have an open connection to the host, which saves a new handshake.
    if (!m_idle.empty()) {
      handle = std::move(m_idle.back());
      m_idle.pop_back();
    }
    // Holds on to the current text: trust() installs a new string and never changes one that
    // transfers are using.
    const auto certificates = m_certificates;
    // The transfer runs without the lock, so fetches on several threads and send() don't hold each
    // other up.
    guard.unlock();
    if (!handle) handle.reset(curl_easy_init());
    Transfer transfer(std::move(handle), request, certificates, m_ending);
    const CURLcode outcome = transfer.ready() ? curl_easy_perform(transfer.handle()) : CURLE_FAILED_INIT;
    HttpReply reply = transfer.finish(outcome);
    if (!m_ending) logFailure(request, outcome, reply.status);
    guard.lock();
    if (CurlHandle used = transfer.release()) m_idle.push_back(std::move(used));
    --m_fetching;
    // Notified under the lock, so close() can't return, and the object can't go away, before this
    // call is over.
    m_fetched.notify_all();
    return reply;
  }

  void trust(const std::string& certificateFile) override {
    const auto own = app().files.read(certificateFile);
    if (!own) {
      logLine(LogLevel::Error, "Http", "no certificate " + certificateFile);
      return;
    }
    std::lock_guard guard(m_lock);
    const CurlHandle handle(curl_easy_init());
    // The certificates given to a transfer replace curl's default ones, so the text has to begin
    // with the system's. Later calls add to the text built so far. Transfers created earlier keep
    // the old text.
    std::string all = m_certificates ? *m_certificates : systemCertificates(handle.get());
    all += "\n";
    all += textOf(*own);
    m_certificates = std::make_shared<const std::string>(std::move(all));
  }

 private:
  // Lives on the heap because the transfer refers to `request`, whose address must not change when
  // the job moves between the containers. `transfer` is declared last and so is destroyed before
  // the request.
  struct Job {
    Job(HttpRequest asked, Answer then) : request(std::move(asked)), answer(std::move(then)) {}
    const HttpRequest request;
    Answer answer;
    std::unique_ptr<Transfer> transfer;
  };

  // The worker's loop: adopt new jobs, let curl advance, finish what is done, sleep until there is
  // traffic, a wakeup or a timeout. `running` belongs to this thread alone and needs no lock.
  void work() {
    std::map<CURL*, std::unique_ptr<Job>> running;
    while (!m_ending) {
      start(running);
      int active = 0;
      curl_multi_perform(m_multi, &active);
      int left = 0;
      while (const CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
        // Read before the handle is removed, since removal invalidates the message.
        const CURLcode outcome = message->data.result;
        const auto done = running.find(message->easy_handle);
        if (message->msg != CURLMSG_DONE || done == running.end()) continue;
        curl_multi_remove_handle(m_multi, done->first);
        finish(*done->second, outcome);
        running.erase(done);
      }
      // A wakeup that came before this call makes it return at once, so a job queued after start()
      // isn't left waiting.
      curl_multi_poll(m_multi, nullptr, 0, running.empty() ? kIdleWaitMs : kPollMs, nullptr);
    }
    // Handles have to leave the multi handle before the jobs, and with them the handles, are
    // destroyed.
    for (const auto& [handle, job] : running) curl_multi_remove_handle(m_multi, handle);
  }

  void start(std::map<CURL*, std::unique_ptr<Job>>& running) {
    std::unique_lock guard(m_lock);
    auto fresh = std::move(m_waiting);
    m_waiting.clear();
    const auto certificates = m_certificates;
    guard.unlock();
    for (auto& job : fresh) {
      job->transfer =
          std::make_unique<Transfer>(CurlHandle(curl_easy_init()), job->request, certificates, m_ending);
      CURL* const handle = job->transfer->handle();
      // A request that can't be started still gets its answer, as a failure.
      if (job->transfer->ready() && curl_multi_add_handle(m_multi, handle) == CURLM_OK)
        running[handle] = std::move(job);
      else
        finish(*job, CURLE_FAILED_INIT);
    }
  }

  void finish(Job& job, CURLcode outcome) {
    if (m_ending) return;
    HttpReply reply = job.transfer->finish(outcome);
    logFailure(job.request, outcome, reply.status);
    // The job is about to be destroyed, so answer and reply are moved into the posted function.
    if (job.answer)
      app().later([answer = std::move(job.answer), reply = std::move(reply)] { answer(reply); });
  }

  CURLM* m_multi;
  // Atomic because transfers read it without the lock.
  std::atomic<bool> m_ending = false;
  // Guards the waiting jobs, the idle handles, the count of fetches and the certificate pointer.
  std::mutex m_lock;
  std::condition_variable m_fetched;
  std::vector<std::unique_ptr<Job>> m_waiting;
  std::vector<CurlHandle> m_idle;  // for fetch; they keep their connections open
  int m_fetching = 0;
  std::shared_ptr<const std::string> m_certificates;  // null: only the system's
  std::thread m_worker;
};

}  // namespace

std::unique_ptr<Http> makeHttp() {
  // A static, so curl's global setup runs once however many services are made, and before the
  // first handle exists.
  static const CURLcode ready = curl_global_init(CURL_GLOBAL_ALL);
  if (ready != CURLE_OK) logLine(LogLevel::Error, "Http", curl_easy_strerror(ready));
  return std::make_unique<CurlHttp>();
}

}  // namespace engine
