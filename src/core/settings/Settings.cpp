#include "core/settings/Settings.h"

#include <atomic>
#include <cstdlib>
#include <mutex>
#include <set>
#include <span>

#include "core/settings/DesTable.h"
#include "core/settings/KIniFile.h"
#include "core/text/NumberList.h"
#include "engine/base.h"

namespace {

class Lines {
 public:
  Lines(std::string_view file, std::vector<std::string>& unreadable) : m_unreadable(unreadable) {
    m_file.LoadText(file);
  }

  void text(const char* section, const char* key, std::string& out) const {
    if (const char* value = m_file.FindValue(section, key)) out = value;
  }

  void secureAddress(const char* key, std::string& out) const {
    const char* const value = m_file.FindValue("Addresses", key);
    if (!value || !*value) return;
    if (!std::string_view(value).starts_with("https://")) return refuse("Addresses", key);
    out = value;
  }

  template <class Whole>
  void number(const char* section, const char* key, Whole& out) const {
    const char* const value = m_file.FindValue(section, key);
    if (!value) return;
    char* end;
    const unsigned long number = std::strtoul(value, &end, 0);
    if (end == value || *end || number != static_cast<Whole>(number)) return refuse(section, key);
    out = static_cast<Whole>(number);
  }

  // Fills `out` from hexadecimal digits, which may be separated by spaces. Returns false if the key is
  // missing.
  bool bytes(const char* section, const char* key, std::span<uint8_t> out) const {
    std::string value = m_file.FindValue(section, key) ? m_file.FindValue(section, key) : "";
    std::erase_if(value, [](char c) { return c == ' ' || c == '\t'; });
    if (value.empty()) return false;
    std::string plain;
    for (size_t i = 0; i + 1 < value.size(); i += 2) {
      const std::string digits(value.substr(i, 2));
      char* end;
      plain += static_cast<char>(std::strtoul(digits.c_str(), &end, 16));
      if (*end || !std::isxdigit(static_cast<unsigned char>(digits[0]))) return refuse(section, key), false;
    }
    if (value.size() != 2 * out.size()) return refuse(section, key), false;
    std::copy(plain.begin(), plain.end(), out.begin());
    return true;
  }

  void table(const char* section, DesTable& out) const {  // a line for each row, 64 words of 8 digits
    for (size_t row = 0; row < out.size(); ++row) {
      std::array<uint8_t, 256> all;
      if (!bytes(section, std::to_string(row).c_str(), all)) continue;
      for (size_t i = 0; i < out[row].size(); ++i)
        out[row][i] = static_cast<uint32_t>(all[4 * i] << 24 | all[4 * i + 1] << 16 | all[4 * i + 2] << 8 |
                                            all[4 * i + 3]);
    }
  }

  template <size_t N>
  void pairs(const char* section, const char* key, std::array<std::array<uint8_t, 2>, N>& out) const {
    const char* const value = m_file.FindValue(section, key);
    if (!value) return;
    int places[2 * N];
    const int count = readNumbers(value, ',', places, 2 * N);
    const std::set<int> different(places, places + count);
    if (different.size() != 2 * N || *different.begin() < 0 || *different.rbegin() > 31)
      return refuse(section, key);
    for (size_t i = 0; i < 2 * N; ++i) out[i / 2][i % 2] = static_cast<uint8_t>(places[i]);
  }

 private:
  void refuse(const char* section, const char* key) const {
    m_unreadable.push_back(textf("[%s] %s", section, key));
    logLine(LogLevel::Error, "client.ini", m_unreadable.back() + " can't be read");
  }

  std::vector<std::string>& m_unreadable;
  KIniFile m_file;
};

struct State {
  std::mutex lock;
  std::atomic<bool> ready = false;
  Settings values;
};
State& state() {
  static State all;
  return all;
}

Settings packaged() {
  const engine::Files& files = engine::app().files;
  const std::string path = files.packagedFolder() + "client.ini";
  return files.exists(path) ? Settings(files.readText(path)) : Settings();
}

}  // namespace

Settings::Settings()
    : connectionTable(kPublishedDesTable),
      packDataTable(kPublishedDesTable),
      packHeaderTable(kPublishedDesTable) {}

Settings::Settings(std::string_view file) : Settings() {
  const Lines lines(file, unreadable);
  lines.secureAddress("update", updateAddress);
  lines.secureAddress("olderUpdate", olderUpdateAddress);
  lines.secureAddress("web", webAddress);
  lines.text("Addresses", "package", packageAddress);
  lines.text("Addresses", "server", serverAddress);
  lines.text("Addresses", "trust", trust);
  lines.text("Window", "title", windowTitle);
  lines.text("Window", "icon", windowIcon);

  lines.bytes("Connection", "key", connectionKey);
  gatewayKey = connectionKey;
  lines.bytes("Connection", "gatewayKey", gatewayKey);
  lines.number("Connection", "clientKey", clientKey);
  lines.table("ConnectionTable", connectionTable);

  lines.text("Packs", "password", packPassword);
  lines.table("PackDataTable", packDataTable);
  lines.table("PackHeaderTable", packHeaderTable);

  lines.pairs("Texts", "swappedPlaces", swappedPlaces);
  lines.number("Texts", "lengthMask", lengthMask);
  lines.number("Texts", "shortestKey", shortestKey);
  lines.number("Texts", "longestKey", longestKey);
}

const Settings& settings() {
  State& now = state();
  if (now.ready) return now.values;
  const std::lock_guard lock(now.lock);
  if (!now.ready && engine::hasApp()) {
    now.values = packaged();
    now.ready = true;
  }
  return now.values;
}

void setSettings(const Settings& settings) {
  State& now = state();
  const std::lock_guard lock(now.lock);
  now.values = settings;
  now.ready = true;
}
