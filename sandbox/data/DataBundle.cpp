/*
 * Collects files under the names that the client asks for and turns them into output files. The
 * table given to the constructor decides by the beginning of a name where a file goes. add() sorts
 * the files into m_targets by output file, and files() then builds each of these, packing the
 * content where its way asks for it. changedBy() builds only the outputs that a set of
 * replacements touches and leaves the bundle as it is.
 */
#include "sandbox/data/DataBundle.h"

#include <unistd.h>

#include <fstream>
#include <future>
#include <stdexcept>

#include "res/Names.h"
#include "sandbox/data/OldPackWriter.h"
#include "sandbox/data/PackWriter.h"
#include "sandbox/data/TextTable.h"
#include "sandbox/data/ZipWriter.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* kOlderPack = "update/data/older.pck";

// The list is complete before it is returned, so writeFolder() can remove files without disturbing
// the walk through the folder.
std::vector<std::string> namesIn(const fs::path& folder) {
  std::vector<std::string> names;
  if (fs::exists(folder))
    for (const auto& entry : fs::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) names.push_back(entry.path().lexically_relative(folder).generic_string());
  return names;
}

// PNG and JPEG are compressed already, so packing them again would take time and save little.
bool worthDeflating(const std::string& name) { return !name.ends_with(".png") && !name.ends_with(".jpg"); }

std::string olderPack(const FileSet& content) {
  OldPackWriter pack;
  for (const auto& [name, bytes] : content)
    pack.add(name, bytes, worthDeflating(name) ? OldPackWriter::Nrv2b : OldPackWriter::Plain);
  return pack.bytes();
}

}  // namespace

std::string readFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  // If the file can't be opened, its size isn't asked for, and the read below fails and throws. An
  // empty file passes, since reading zero bytes succeeds.
  std::string bytes(file ? fs::file_size(path) : 0, '\0');
  if (!file.read(bytes.data(), static_cast<std::streamsize>(bytes.size())))
    throw std::runtime_error("can't read " + path.string());
  return bytes;
}

void writeFile(const fs::path& path, const std::string& bytes) {
  fs::create_directories(path.parent_path());
  // The process id keeps two processes that write the same file out of each other's way. The part
  // lies beside the target, so the rename stays within one file system and replaces the old file
  // in one step.
  const fs::path part = path.string() + "." + std::to_string(getpid()) + ".part";
  std::ofstream file(part, std::ios::binary);
  file << bytes;
  // Closing writes out what is still buffered, so the test after it also notices a full disk,
  // while the old file is still untouched.
  file.close();
  if (!file) throw std::runtime_error("can't write " + part.string());
  fs::rename(part, path);
}

FileSet readFolder(const fs::path& folder) {
  FileSet files;
  for (const std::string& name : namesIn(folder)) files[name] = readFile(folder / name);
  return files;
}

void writeFolder(const fs::path& folder, const FileSet& files) {
  // Extra files go first, so that a name which was a file can become a folder. Folders left empty
  // stay.
  for (const std::string& name : namesIn(folder))
    if (!files.contains(name)) fs::remove(folder / name);
  for (const auto& [name, bytes] : files)
    if (!fs::exists(folder / name) || readFile(folder / name) != bytes) writeFile(folder / name, bytes);
}

DataBundle::DataBundle(const fs::path& places) {
  readTable(places, [this](Line& line) {
    m_places.push_back({line.text("beginning"), line.choice<Way>("way", {{"packaged", Way::Packaged},
                                                                         {"update", Way::Update},
                                                                         {"web", Way::Web},
                                                                         {"pack", Way::Pack},
                                                                         {"secret", Way::SecretPack},
                                                                         {"older", Way::OlderPack},
                                                                         {"zip", Way::Zip}})});
  });
}

DataBundle::Way DataBundle::wayOf(const std::string& name) const {
  // The first match wins, so a longer beginning must come before a shorter one that it starts
  // with. A name without a folder can't tell its pack, so it goes out as a single file by update.
  for (const Place& place : m_places)
    if (name.starts_with(place.beginning))
      return place.way == Way::Pack && name.find('/') == std::string::npos ? Way::Update : place.way;
  throw std::runtime_error("tables/places.txt has no place for " + name);
}

std::string DataBundle::targetOf(const std::string& name) const {
  switch (wayOf(name)) {
    case Way::Packaged: return "packaged/" + name;
    case Way::Update: return "update/" + name;
    case Way::Web: return "web/" + name;
    case Way::OlderPack: return kOlderPack;
    // The first folder names the pack: "Body/a/1.png" goes into "update/data/body.pak".
    default: return "update/data/" + lowered(name.substr(0, name.find('/'))) + ".pak";
  }
}

void DataBundle::add(const std::string& name, std::string bytes) {
  if (name.starts_with("\\") && name != lowered(name)) return add(lowered(name), std::move(bytes));
  // The target is created together with its first file, so no set in m_targets is empty, which
  // bytesOf() relies on. emplace() keeps an existing file, and the false it then returns leads to
  // the throw.
  if (!m_targets[targetOf(name)].emplace(name, std::move(bytes)).second)
    throw std::runtime_error(name + " is made twice");
}

std::string DataBundle::bytesOf(const FileSet& content) const {
  // The first file speaks for all, so the files that share an output must have the same way.
  const Way way = wayOf(content.begin()->first);
  if (way == Way::Zip) {
    ZipWriter zip;
    for (const auto& [name, bytes] : content) zip.add(name, bytes, worthDeflating(name));
    return asText(zip.archive());
  }
  if (way == Way::OlderPack) return olderPack(content);
  if (way == Way::Pack || way == Way::SecretPack) {
    PackWriter pack;
    const uint32_t cipher = way == Way::SecretPack ? PackWriter::Enciphered : PackWriter::Plain;
    for (const auto& [name, bytes] : content)
      pack.add(name, bytes, cipher | (worthDeflating(name) ? PackWriter::Deflated : PackWriter::Plain));
    return asText(pack.archive(true));
  }
  // The other ways put the whole name into the target, so the set holds just this one file.
  return content.begin()->second;
}

FileSet DataBundle::files() const {
  std::map<std::string, std::future<std::string>> coming;
  // Each output is built on a thread of its own. `target` refers to the element in m_targets
  // itself, so it stays valid after the loop's turn.
  for (const auto& target : m_targets)
    coming[target.first] = std::async(std::launch::async, [&] { return bytesOf(target.second); });
  FileSet files;
  // get() waits for the task, and throws here what the task threw.
  for (auto& [name, bytes] : coming) files[name] = bytes.get();
  return files;
}

FileSet DataBundle::changedBy(const FileSet& others) const {
  std::map<std::string, FileSet> targets;
  for (const auto& [name, bytes] : others) targets[targetOf(name)][name] = bytes;
  FileSet files;
  for (auto& [target, content] : targets) {
    // merge() takes over only names that aren't there yet, so the replacements win and our files
    // complete the pack. It empties its source, hence the copy.
    if (m_targets.contains(target)) content.merge(FileSet(m_targets.at(target)));
    // "changed" takes the place of the first folder: "update/data/body.pak" becomes
    // "changed/data/body.pak".
    files["changed" + target.substr(target.find('/'))] = bytesOf(content);
  }
  return files;
}

std::string DataBundle::olderNames() const {
  std::string names;
  if (const auto pack = m_targets.find(kOlderPack); pack != m_targets.end())
    for (const auto& file : pack->second) names += file.first + "\n";
  return names;
}
