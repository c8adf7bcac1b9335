/*
 * Gives a test its own place on the disk, with reads and writes that bypass the engine. Names are
 * appended to the path as text, which is why it ends with a slash.
 */
#pragma once
// A temporary folder that is deleted with this object.
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

namespace engine {

class Folder {
 public:
  Folder() {
    std::string name = (std::filesystem::temp_directory_path() / "engine-XXXXXX").string();
    // mkdtemp replaces the X's in name itself and creates the folder.
    m_path = std::string(mkdtemp(name.data())) + "/";
  }
  ~Folder() {
    // Keeps remove_all from throwing out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(m_path, ignored);
  }
  // A copy would delete the same folder a second time.
  Folder(const Folder&) = delete;

  const std::string& path() const { return m_path; }
  void write(const std::string& name, const std::string& bytes) const {
    const std::filesystem::path path = m_path + name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << bytes;
  }
  std::string read(const std::string& name) const {
    // A missing file reads as "".
    std::ifstream file(m_path + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

 private:
  std::string m_path;
};

}  // namespace engine
