#pragma once
#include <sys/types.h>

#include <cstdio>
#include <optional>
#include <string>
#include <vector>

namespace bench {

// A child process with line-based input and output. It is terminated with this object.
class Child {
 public:
  // Settings are "NAME=value" and override this program's environment.
  explicit Child(std::vector<std::string> command, const std::vector<std::string>& settings = {});
  ~Child();
  Child(const Child&) = delete;
  Child& operator=(const Child&) = delete;

  void say(const std::string& line);
  bool hear(const std::string& part);          // waits for a line containing it; false: the program has ended
  double hearNumber(const std::string& part);  // the number that follows it; negative: the program has ended
  double processorSeconds() const;             // of all its threads so far
  double residentMegabytes() const;            // now; 0: the program has ended

 private:
  std::optional<std::string> textAfter(const std::string& part);

  pid_t m_id = 0;
  int m_line = -1;
  std::FILE* m_heard = nullptr;
};

// An empty temporary folder that is deleted with this object.
class Scratch {
 public:
  Scratch();
  ~Scratch();
  Scratch(const Scratch&) = delete;
  Scratch& operator=(const Scratch&) = delete;
  const std::string& path() const { return m_path; }

 private:
  std::string m_path;
};

}  // namespace bench
