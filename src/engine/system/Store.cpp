/*
 * Keeps settings as pairs of strings in memory and in one text file. The constructor fills the map
 * from the file, the number getters parse the string at each call, and the setters turn their
 * value into a string and end in setText(), which notes the changed keys. flush() reads the file
 * again around those keys, writes the merged map and then puts the former one back.
 */
#include "engine/system/Store.h"

#include <array>
#include <charconv>
#include <string_view>

#include "engine/system/Files.h"

namespace engine {
namespace {

// Each setting is a line "key=text". Characters that would break the line are escaped with "\".
constexpr char kFile[] = "settings.txt";
// A character and its letter stand at the same index, so both strings must be changed together.
// The explicit 5 keeps the final zero character, at which the literal would otherwise end.
constexpr std::string_view kSpecial{"\\\n\r=\0", 5}, kLetters{"\\nre0"};

std::string escaped(std::string_view text) {
  std::string line;
  for (const char c : text) {
    const size_t kind = kSpecial.find(c);
    if (kind != std::string_view::npos) line += '\\';
    line += kind == std::string_view::npos ? c : kLetters[kind];
  }
  return line;
}

std::string plain(std::string_view line) {
  std::string text;
  for (size_t i = 0; i < line.size(); ++i) {
    // A backslash that ends the line or precedes an unknown letter stays as it is. The text a\eb
    // is read as a=b.
    const size_t kind =
        line[i] == '\\' && i + 1 < line.size() ? kLetters.find(line[i + 1]) : std::string_view::npos;
    text += kind == std::string_view::npos ? line[i] : kSpecial[kind];
    if (kind != std::string_view::npos) ++i;
  }
  return text;
}

}  // namespace

Store::Store(Files& files) : m_files(files) { read(); }

void Store::read() {
  const std::string lines = m_files.readText(m_files.writableFolder() + kFile);
  for (std::string_view rest = lines; !rest.empty();) {
    const std::string_view line = rest.substr(0, rest.find('\n'));
    // The last line may have no line break, and then size() + 1 would reach past the end.
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    const size_t middle = line.find('=');
    if (middle == std::string_view::npos) continue;
    const std::string key = plain(line.substr(0, middle));
    if (!m_changed.contains(key)) m_values[key] = plain(line.substr(middle + 1));
  }
}

template <class T>
T Store::value(const std::string& key, T absent) const {
  const auto found = m_values.find(key);
  if (found == m_values.end()) return absent;
  const char* const end = found->second.data() + found->second.size();
  T value{};
  // The whole string must be a number: "12" gives 12, but "12x" gives absent.
  const auto [stop, problem] = std::from_chars(found->second.data(), end, value);
  return problem == std::errc() && stop == end ? value : absent;
}

bool Store::flag(const std::string& key, bool absent) const { return value<int>(key, absent) != 0; }
int Store::number(const std::string& key, int absent) const { return value(key, absent); }
float Store::real(const std::string& key, float absent) const { return value(key, absent); }

std::string Store::text(const std::string& key, const std::string& absent) const {
  const auto found = m_values.find(key);
  return found == m_values.end() ? absent : found->second;
}

void Store::setFlag(const std::string& key, bool value) { setText(key, value ? "1" : "0"); }
void Store::setNumber(const std::string& key, int value) { setText(key, std::to_string(value)); }

void Store::setReal(const std::string& key, float value) {
  std::array<char, 64> digits;
  const auto written = std::to_chars(digits.data(), digits.data() + digits.size(), value);
  setText(key, {digits.data(), written.ptr});
}

void Store::setText(const std::string& key, const std::string& value) {
  // A new key counts as changed; a known key with an equal value does not, which spares flush()
  // the writing.
  const auto [place, added] = m_values.try_emplace(key, value);
  if (!added && place->second == value) return;
  place->second = value;
  m_changed.insert(key);
}

bool Store::flush() {
  if (m_changed.empty()) return true;
  // What others have changed goes only into the file. Otherwise this client would undo it when it next saves
  // all its settings, because they would count as changed.
  const auto own = m_values;
  // Keys in m_changed keep this client's values; the others take what the file holds now.
  read();
  std::string lines;
  for (const auto& [key, value] : m_values) lines += escaped(key) + '=' + escaped(value) + '\n';
  if (m_files.write(m_files.writableFolder() + kFile, bytesOf(lines))) m_changed.clear();
  m_values = own;
  return m_changed.empty();
}

}  // namespace engine
