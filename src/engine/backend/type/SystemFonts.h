#pragma once
#include <initializer_list>
#include <map>
#include <string>

namespace engine {

// The font files of this machine, by file name.
class SystemFonts {
 public:
  std::string path(const std::string& file);                      // "": none; letter case doesn't matter
  std::string firstOf(std::initializer_list<const char*> files);  // "": none of them

 private:
  void look();
  std::map<std::string, std::string> m_paths;
  bool m_looked = false;
};

}  // namespace engine
