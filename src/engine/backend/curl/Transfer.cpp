/*
 * Turns one HttpRequest into options on a curl handle and collects the reply. The constructor sets
 * everything up and leaves ready() false if any step failed; the owner then performs the transfer,
 * alone or in a multi handle, and passes curl's result to finish(). Meanwhile curl calls write()
 * with received bytes and report() with the progress, both with this object as their context, so
 * it must stay in place until the transfer ends.
 */
#include "engine/backend/curl/Transfer.h"

#include <cmath>

namespace engine {
namespace {

constexpr long kNoLimit = 24 * 60 * 60;  // seconds; 0 would select curl's default limit
constexpr long kMostRedirects = 10;

// 1.5 becomes 1500; zero or less becomes a day, 86,400,000.
long milliseconds(float seconds) { return std::lround((seconds > 0 ? seconds : kNoLimit) * 1000.0); }

// File names may contain spaces and non-ASCII letters.
std::string addressOf(const std::string& url) {
  std::string address;
  for (const char c : url) {
    const auto byte = static_cast<unsigned char>(c);
    // A space becomes %20. A percent sign passes unchanged, so an address that is already escaped
    // isn't escaped twice.
    address += byte <= ' ' || byte >= 0x7F ? textf("%%%02X", byte) : std::string(1, c);
  }
  return address;
}

bool isGood(long status) { return status >= 200 && status < 300; }

}  // namespace

Transfer::Transfer(CurlHandle handle, const HttpRequest& request,
                   std::shared_ptr<const std::string> certificates, const std::atomic<bool>& ending)
    : m_handle(std::move(handle)),
      m_request(request),
      m_certificates(std::move(certificates)),
      m_ending(ending) {
  m_ready = m_handle != nullptr;
  if (!m_ready) return;
  set(CURLOPT_URL, addressOf(request.url).c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  // An HTTPS request must not be redirected to HTTP.
  const bool isProtected = request.url.size() > 5 && (request.url[4] == 's' || request.url[4] == 'S');
  set(CURLOPT_REDIR_PROTOCOLS_STR, isProtected ? "https" : "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, kMostRedirects);
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // a stopped request doesn't wait for a name server
  set(CURLOPT_TIMEOUT_MS, milliseconds(request.seconds));
  set(CURLOPT_CONNECTTIMEOUT_MS, milliseconds(request.connectSeconds));
  // Gives up when less than one byte per second arrives for this long. Rounded up, because 0.4
  // would otherwise become 0, which turns the check off.
  if (request.idleSeconds > 0) {
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, std::lround(std::ceil(request.idleSeconds)));
  }
  if (request.from > 0) set(CURLOPT_RESUME_FROM_LARGE, static_cast<curl_off_t>(request.from));
  if (m_certificates) {
    // curl gets only a pointer to the text; m_certificates keeps it alive.
    curl_blob blob{const_cast<char*>(m_certificates->data()), m_certificates->size(), CURL_BLOB_NOCOPY};
    set(CURLOPT_CAINFO_BLOB, &blob);
  }
  setBody();
  setHeaders();
  set(CURLOPT_WRITEFUNCTION, &Transfer::write);
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_NOPROGRESS, 0L);
  set(CURLOPT_XFERINFOFUNCTION, &Transfer::report);
  set(CURLOPT_XFERINFODATA, this);
}

void Transfer::setBody() {
  if (m_request.method == "HEAD") {
    set(CURLOPT_NOBODY, 1L);
    // With a plain custom method, curl would wait for a body that a HEAD reply never has.
    return;
  }
  // Other methods with a body, such as PUT, are also set up as a POST; the custom request below
  // then replaces just the method's name. curl doesn't copy the body, one more reason why the
  // request must outlive the transfer.
  if (m_request.method == "POST" || !m_request.body.empty()) {
    set(CURLOPT_POST, 1L);
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_request.body.size()));
    set(CURLOPT_POSTFIELDS,
        m_request.body.empty() ? "" : reinterpret_cast<const char*>(m_request.body.data()));
  }
  if (m_request.method != "GET" && m_request.method != "POST")
    set(CURLOPT_CUSTOMREQUEST, m_request.method.c_str());
}

void Transfer::setHeaders() {
  std::vector<std::string> lines{"Expect:"};  // send bodies without waiting for "100 Continue"
  for (std::string line : m_request.headers) {
    // A line break would end this header and begin another, and c_str() below would cut the line
    // at a NUL. Such a request is refused as a whole.
    if (line.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos) m_ready = false;
    // "X-Tag: " becomes "X-Tag;", which curl sends as "X-Tag:" with no value.
    const size_t colon = line.find(':');
    // Without a value, curl would leave the header out.
    if (colon != std::string::npos && line.find_first_not_of(' ', colon + 1) == std::string::npos)
      line = line.substr(0, colon) + ";";
    lines.push_back(std::move(line));
  }
  for (const std::string& line : lines) {
    curl_slist* longer = curl_slist_append(m_headers.get(), line.c_str());
    m_ready &= longer != nullptr;
    // Appending keeps the head of the list, so it is stored once. If a later append fails, the
    // earlier lines are still owned here.
    if (!m_headers) m_headers.reset(longer);
  }
  set(CURLOPT_HTTPHEADER, m_headers.get());
}

bool Transfer::take(Bytes bytes) {
  long status = 0;
  curl_easy_getinfo(m_handle.get(), CURLINFO_RESPONSE_CODE, &status);
  // Only a good reply goes to the sink; the page that comes with a 404 is kept in memory and can't
  // end up in a downloaded file.
  if (m_request.sink && isGood(status)) return m_request.sink(bytes);
  // The body never grows beyond the limit, so the subtraction can't wrap around, as a sum of the
  // two sizes could.
  if (bytes.size() > m_request.mostInMemory - m_body.size()) return false;
  m_body.insert(m_body.end(), bytes.begin(), bytes.end());
  return true;
}

size_t Transfer::write(char* bytes, size_t one, size_t count, void* self) {
  const size_t size = one * count;
  const bool taken = static_cast<Transfer*>(self)->take({reinterpret_cast<const uint8_t*>(bytes), size});
  // A result that differs from the size makes curl abort the transfer.
  return taken ? size : CURL_WRITEFUNC_ERROR;
}

int Transfer::report(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
  const auto* transfer = static_cast<Transfer*>(self);
  if (transfer->m_request.progress) transfer->m_request.progress(now, total);
  const std::atomic<bool>* const stop = transfer->m_request.stop;
  // Anything but 0 aborts. curl also calls this while no data arrives, so a stalled transfer can
  // be stopped too.
  return transfer->m_ending || (stop && *stop) ? 1 : 0;
}

HttpReply Transfer::finish(CURLcode outcome) {
  HttpReply reply{.tag = m_request.tag};
  // After other failures the reply carries nothing but the tag, even if a status had already
  // arrived.
  if (outcome != CURLE_OK && outcome != CURLE_RANGE_ERROR) return reply;
  long status = 0;
  curl_off_t length = -1;
  curl_easy_getinfo(m_handle.get(), CURLINFO_RESPONSE_CODE, &status);
  reply.status = static_cast<int>(status);
  if (outcome != CURLE_OK) return reply;  // the status tells why the rest of a file wasn't sent
  curl_easy_getinfo(m_handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
  reply.ok = isGood(status);
  reply.length = length;
  // Moved out, so finish() is meant to be called once.
  reply.body = std::move(m_body);
  return reply;
}

CurlHandle Transfer::release() {
  // Also clears the pointers to this object and its request, which the next user of the handle
  // must not inherit.
  if (m_handle) curl_easy_reset(m_handle.get());  // its connections stay open
  return std::move(m_handle);
}

}  // namespace engine
