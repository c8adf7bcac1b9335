#pragma once
// All files of the sample data, gathered in memory. tables/places.txt tells by its name how each reaches the
// client: with the program, by update, or inside a pack. Failures are thrown.
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

using FileSet = std::map<std::string, std::string>;  // the bytes of each name; names have "/"

std::string readFile(const std::filesystem::path&);
void writeFile(const std::filesystem::path&,
               const std::string& bytes);          // whole or not at all: others may be reading
FileSet readFolder(const std::filesystem::path&);  // with all below it; empty when it is missing
void writeFolder(const std::filesystem::path&,
                 const FileSet&);  // leaves alone what is right, removes the rest

inline std::string asText(const std::vector<uint8_t>& bytes) { return {bytes.begin(), bytes.end()}; }

class DataBundle {
 public:
  explicit DataBundle(const std::filesystem::path& places);

  // By the name that the client asks for. No name comes twice.
  void add(const std::string& name, std::string bytes);
  void add(const std::string& name, const std::vector<uint8_t>& bytes) { add(name, asText(bytes)); }

  // Named as in build/data/: "packaged/client.ini", "update/data/body.pak".
  FileSet files() const;
  // As "changed/...": those of them that would differ with these files in place of ours.
  FileSet changedBy(const FileSet& others) const;

 private:
  enum class Way { Packaged, Update, Web, Pack, SecretPack, Zip };
  struct Place {
    std::string beginning;
    Way way;
  };
  const Place& placeOf(const std::string& name) const;
  std::string targetOf(const std::string& name) const;
  std::string bytesOf(const FileSet& content) const;

  std::vector<Place> m_places;
  std::map<std::string, FileSet> m_targets;  // what goes into each file that is written
};
