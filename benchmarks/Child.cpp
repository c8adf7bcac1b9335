/*
 * Starts a program whose input and output are the two directions of one socket, and talks with it
 * line by line. The waiting methods all read through textAfter, which drops lines without the
 * wanted text, so callers must ask for lines in the order in which the program writes them. If the
 * start fails, the waiting methods report it like a program that has ended. Scratch supplies a
 * temporary folder with the same lifetime rule: gone with its object.
 */
#include "Child.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>

namespace bench {
namespace {

constexpr timeval kPatience{.tv_sec = 60, .tv_usec = 0};  // the timeout for a silent program

// The result points into `words`, which must outlive it unchanged. The null at the end is how
// posix_spawnp finds the end of the list.
std::vector<char*> pointers(std::vector<std::string>& words) {
  std::vector<char*> all;
  all.reserve(words.size() + 1);
  for (std::string& word : words) all.push_back(word.data());
  all.push_back(nullptr);
  return all;
}

}  // namespace

Child::Child(std::vector<std::string> command, const std::vector<std::string>& settings) {
  int ends[2];
  // Close-on-exec keeps these descriptors out of started programs; the copies that dup2 makes as
  // input and output lack the flag and stay open.
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) return;
  m_line = ends[0];
  setsockopt(m_line, SOL_SOCKET, SO_RCVTIMEO, &kPatience, sizeof kPatience);
  // From here the stream owns m_line: fclose in the destructor closes both.
  m_heard = fdopen(m_line, "r");

  std::vector<std::string> environment = settings;  // of two variables with one name, the first wins
  for (char** setting = environ; *setting; ++setting) environment.emplace_back(*setting);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
  posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
  if (posix_spawnp(&m_id, command[0].c_str(), &files, nullptr, pointers(command).data(),
                   pointers(environment).data()))
    m_id = 0;
  posix_spawn_file_actions_destroy(&files);
  // While this copy is open, reading would never meet the end of the stream after the program has
  // ended.
  close(ends[1]);
}

Child::~Child() {
  if (m_id) {
    // Killed first, as waiting for a running program could block; the wait then removes its
    // process entry.
    kill(m_id, SIGKILL);
    waitpid(m_id, nullptr, 0);
  }
  if (m_heard) std::fclose(m_heard);
}

void Child::say(const std::string& line) {
  const std::string whole = line + "\n";
  // Without MSG_NOSIGNAL, writing to an ended program would raise SIGPIPE and end this process as
  // well.
  send(m_line, whole.data(), whole.size(), MSG_NOSIGNAL);
}

std::optional<std::string> Child::textAfter(const std::string& part) {
  char line[1024];
  while (m_heard && std::fgets(line, sizeof line, m_heard))
    if (const char* found = std::strstr(line, part.c_str())) return found + part.size();
  return std::nullopt;
}

bool Child::hear(const std::string& part) { return textAfter(part).has_value(); }

double Child::hearNumber(const std::string& part) {
  const auto text = textAfter(part);
  // For "tiles 0.81" and the part "tiles ", the text is "0.81" with its line break, at which
  // strtod stops.
  return text ? std::strtod(text->c_str(), nullptr) : -1;
}

double Child::residentMegabytes() const {
  double mappedPages = 0, residentPages = 0;
  // The file counts in pages: 25,600 resident pages of 4,096 bytes are 100 MB. If it can't be
  // read, both stay 0.
  std::ifstream("/proc/" + std::to_string(m_id) + "/statm") >> mappedPages >> residentPages;
  return residentPages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

double Child::processorSeconds() const {
  clockid_t clock{};
  timespec used{};
  if (!m_id || clock_getcpuclockid(m_id, &clock) || clock_gettime(clock, &used)) return 0;
  return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) / 1e9;
}

Scratch::Scratch() : m_path((std::filesystem::temp_directory_path() / "bench-XXXXXX").string()) {
  // Replaces the X's within m_path itself, which then names the new folder.
  if (!mkdtemp(m_path.data())) std::perror(m_path.c_str());
}

Scratch::~Scratch() {
  std::error_code ignored;
  std::filesystem::remove_all(m_path, ignored);
}

}  // namespace bench
