#pragma once
// All files of the sample data, collected in memory. tables/places.txt says, by file name, how each reaches
// the client: packaged with the program, by update, or inside a pack. Failures throw.
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

using FileSet = std::map<std::string, std::string>;  // contents by name; names use "/"

std::string readFile(const std::filesystem::path&);
void writeFile(const std::filesystem::path&,
               const std::string& bytes);          // whole or not at all: others may be reading
FileSet readFolder(const std::filesystem::path&);  // recursive; empty if it is missing
void writeFolder(const std::filesystem::path&,
                 const FileSet&);  // keeps unchanged files and removes extra ones

inline std::string asText(const std::vector<uint8_t>& bytes) { return {bytes.begin(), bytes.end()}; }

class DataBundle {
 public:
  explicit DataBundle(const std::filesystem::path& places);

  // `name` is the name that the client asks for, and must be unique. Names of the older pack begin with a
  // backslash and are stored in lower case.
  void add(const std::string& name, std::string bytes);
  void add(const std::string& name, const std::vector<uint8_t>& bytes) { add(name, asText(bytes)); }

  // Named as in build/data/: "packaged/client.ini", "update/data/body.pak".
  FileSet files() const;
  // The names in the older pack, which itself stores only their hashes.
  std::string olderNames() const;
  // The files that would differ if `others` replaced ours, named "changed/...".
  FileSet changedBy(const FileSet& others) const;

 private:
  enum class Way { Packaged, Update, Web, Pack, SecretPack, OlderPack, Zip };
  struct Place {
    std::string beginning;
    Way way;
  };
  Way wayOf(const std::string& name) const;
  std::string targetOf(const std::string& name) const;
  std::string bytesOf(const FileSet& content) const;

  std::vector<Place> m_places;
  std::map<std::string, FileSet> m_targets;  // the contents of each output file
};
