/*
 * Turns a resource path into a stream. The path is brought to one form and split into folder and
 * rest, then tried against an ordered list of archives, where the first hit wins; after a miss it
 * is opened as a loose file. Packs, candidate lists and failures are cached in shared variables,
 * so most lookups need no search for archives on disk. A miss may start one scan for new archives,
 * after which the lookup runs again. Lookups hand out a shared archive pointer with each entry,
 * which keeps the entry valid after the lock is released.
 */
#include "res/ResFile.h"

#include <algorithm>
#include <map>
#include <optional>
#include <unordered_set>

#include "engine/base.h"
#include "res/Names.h"
#include "res/archives/PackArchive.h"
#include "res/archives/PakManifest.h"
#include "res/streams/FileHelpers.h"

namespace {
using Archive = std::shared_ptr<stZipPackInfo>;

struct Candidate {
  std::string name;
  Archive archive;
};

const std::string sResBasePath = "data\\";
constexpr int kLastNumberedPack = 25;
constexpr int64_t kRescanPauseMs = 30000;

CLock sPackLock;  // guards all variables below
std::map<std::string, Archive> sPacks;
// Names that gave no archive. They are not tried again until a rescan finds something or the cache
// is reset.
std::set<std::string> sFailedPacks;
// Names for which NAME1.pak was loaded in place of NAME.pak. Without this, addPackCandidates would
// list the same archive a second time as NAME1.
std::set<std::string> sPacksFromOne;
// By WantedFile::key, in search order. The lists share ownership of their archives, so clearing
// sPacks alone closes nothing.
std::map<std::string, std::vector<Candidate>> sCandidateLists;
// Keys that have already had a miss. Each may ask for a rescan once until ResetFailedPackCache.
std::set<std::string> sFailedKeys;
std::optional<int64_t> sLastRescanMs;
// Loose files that weren't on disk. Only ForgetAllPacks clears this, so a file that appears later
// stays unknown to OpenResFile until then.
std::unordered_set<std::string> sMissingFiles;

// True for a drive letter ("c:\x") or a leading double backslash.
bool isAbsolute(const std::string& path) {
  return path.size() > 1 && (path[1] == ':' || (path[0] == '\\' && path[1] == '\\'));
}

// Brings a path below "data" and into lower case, but keeps its inner slashes:
// "./Datas/Tables/a.tbl" becomes "data\datas/tables/a.tbl". An absolute path keeps its case and
// gets no prefix.
std::string normalized(const std::string& path) {
  std::string name = path.starts_with('.') ? path.substr(1) : path;
  if (isAbsolute(name)) return name;
  if (name.starts_with('/') || name.starts_with('\\')) name.erase(0, 1);
  name = lowered(std::move(name));
  return name.starts_with("data\\") || name.starts_with("data/") ? name : sResBasePath + name;
}

// A backslash takes precedence over a slash, even a later one.
size_t nextSeparator(std::string_view path, size_t from) {
  // In "data\a/b\c", the search from 5 finds the backslash at 8, not the slash at 6, so "a/b"
  // counts as one folder.
  const size_t at = path.find('\\', from);
  return at != std::string::npos ? at : path.find('/', from);
}

// `fromOne` is set before the second attempt, so it means something only if an archive is
// returned.
Archive loadPack(const std::string& name, bool allowOne, bool* fromOne = nullptr) {
  if (Archive archive = loadPackIndex("data/" + name + ".pak")) return archive;
  if (!allowOne) return nullptr;
  if (fromOne) *fromOne = true;
  return loadPackIndex("data/" + name + "1.pak");
}

// Appends a pack unless it is known to fail or is already listed, and loads it on first use. The
// check for duplicates matters for "datas" and "data", which candidatesOf adds to every list, even
// to their own.
void addPackCandidate(std::vector<Candidate>& list, const std::string& name, bool allowOne) {
  if (sFailedPacks.contains(name) ||
      std::any_of(list.begin(), list.end(), [&](const Candidate& c) { return c.name == name; }))
    return;
  auto place = sPacks.find(name);
  if (place == sPacks.end()) {
    bool fromOne = false;
    // A refusal by the manifest is remembered in the same way as a failed load.
    Archive archive =
        PakManifest::getInstance().canTryPack(name, allowOne) ? loadPack(name, allowOne, &fromOne) : nullptr;
    if (!archive) {
      sFailedPacks.insert(name);
      return;
    }
    if (fromOne) sPacksFromOne.insert(name);
    place = sPacks.emplace(name, std::move(archive)).first;
  }
  list.push_back({name, place->second});
}

// Order is priority: NAME, NAME1, then NAME2 to NAME25. A gap in the numbers doesn't end the
// search.
void addPackCandidates(std::vector<Candidate>& list, const std::string& name) {
  addPackCandidate(list, name, true);
  if (!sPacksFromOne.contains(name)) addPackCandidate(list, name + "1", false);
  for (int i = 2; i <= kLastNumberedPack; ++i) addPackCandidate(list, name + std::to_string(i), false);
}

// One spelling of an entry's name, hashed piece by piece without concatenating.
struct Spelling {
  // Unused parts stay empty and match without consuming anything in names().
  std::string_view parts[4];

  // Each part continues from the checksum of the parts before it, so the result must equal the key
  // of the joined name.
  uint32_t key() const {
    uint32_t crc = packNameKey("");
    for (const auto part : parts) crc = packNameKey(part, crc);
    return crc;
  }
  // Removes the parts one by one from the front of the entry's name; a remainder means a longer,
  // different name. Only the parts are folded, so an entry can match only if its own name has
  // lower case letters and backslashes.
  bool names(std::string_view entry) const {  // different names may have the same key
    for (const auto part : parts) {
      if (entry.size() < part.size() ||
          !std::equal(part.begin(), part.end(), entry.begin(),
                      [](char a, char b) { return (a == '/' ? '\\' : lowered(a)) == b; }))
        return false;
      entry.remove_prefix(part.size());
    }
    return entry.empty();
  }
};

// `entry` points into the archive's map. Keep `archive` as long as the entry is in use.
struct Found {
  Archive archive;
  stZipFileInfo* entry = nullptr;
  std::string packName;
  explicit operator bool() const { return entry; }
};

struct WantedFile {
  std::string path;    // normalized
  std::string folder;  // first folder below "data"
  std::string below;   // everything after "data\"
  std::string rest;    // everything after the folder
  std::string key;     // of the candidate list
};

// Several entries can share a key, so all of them are compared by name.
stZipFileInfo* findEntry(stZipPackInfo& archive, const Spelling& spelling) {
  const uint32_t key = spelling.key();
  for (auto at = archive.entries.lower_bound(key); at != archive.entries.end() && at->first == key; ++at)
    if (spelling.names(at->second.name)) return &at->second;
  return nullptr;
}

stZipFileInfo* findEntry(const Candidate& candidate, const WantedFile& w) {
  stZipPackInfo& archive = *candidate.archive;
  // The same as w.rest, unless mixed separators made two folders count as one.
  const std::string_view tail = std::string_view(w.below).substr(w.below.find('\\') + 1);
  // Archives differ in how much of the path their entry names include. For
  // "data\datas/tables/a.tbl", `below` is "datas\tables\a.tbl", while `rest` and `tail` are
  // "tables\a.tbl". For "data\a/b\c", `rest` is "c" but `tail` is "b\c".
  const Spelling spellings[] = {{w.path},
                                {w.below},
                                {w.rest},
                                {"data\\", w.below},
                                {tail},
                                {candidate.name, "\\", tail},
                                {w.folder, "\\", tail}};
  for (const Spelling& spelling : spellings)
    if (auto* entry = findEntry(archive, spelling)) return entry;
  // The two general packs may also keep files under a numbered folder, such as
  // "datas2\tables\a.tbl" for the folder "datas".
  if (candidate.name == "datas" || candidate.name == "data")
    for (int i = 2; i <= kLastNumberedPack; ++i)
      if (auto* entry = findEntry(archive, {w.folder, std::to_string(i), "\\", tail})) return entry;
  // The last attempt drops one more folder: "tables\a.tbl" is looked up as "a.tbl".
  const size_t slash = tail.find('\\');
  return slash == std::string::npos ? nullptr : findEntry(archive, {tail.substr(slash + 1)});
}

// Gives nothing for a path without a folder below "data", such as "data\a.txt", or for an absolute
// one. Such files can only be loose.
std::optional<WantedFile> splitPath(const std::string& path) {
  const size_t first = path.starts_with("data") ? nextSeparator(path, 0) : std::string::npos;
  const size_t second = first == std::string::npos ? first : nextSeparator(path, first + 1);
  if (second == std::string::npos) return std::nullopt;

  // For "data\datas/tables/a.tbl", `first` is 4 and `second` is 10: the folder is "datas" and the
  // rest is "tables/a.tbl".
  WantedFile w{path, path.substr(first + 1, second - first - 1), path.substr(first + 1),
               path.substr(second + 1), ""};
  w.key = w.folder;
  const size_t third = nextSeparator(w.rest, 0);
  // A subfolder can have packs of its own. "datas/tables" becomes the key only if the manifest
  // knows that pack or "datas/tables1"; otherwise all subfolders share the folder's list. A
  // position of 0 would mean an empty subfolder name.
  if (third != std::string::npos && third > 0) {
    const std::string name = lowered(w.folder + "/" + w.rest.substr(0, third));
    const PakManifest& manifest = PakManifest::getInstance();
    if (manifest.isReady() && (manifest.hasPack(name) || manifest.hasPack(name + "1"))) w.key = name;
  }
  backslash(w.below);
  backslash(w.rest);
  return w;
}

// Builds the list on the first request, which loads the packs: those of the subfolder, those of
// the folder, then the general ones. Hold sPackLock while using the reference; rescan() erases the
// list behind it.
const std::vector<Candidate>& candidatesOf(const WantedFile& w) {
  const auto [place, isNew] = sCandidateLists.try_emplace(w.key);
  if (isNew) {
    if (w.key != w.folder) addPackCandidates(place->second, w.key);
    addPackCandidates(place->second, w.folder);
    addPackCandidate(place->second, "datas", false);
    addPackCandidate(place->second, "data", false);
  }
  return place->second;
}

// Scans the data folders for new archives. Rate-limited.
bool rescan(const std::string& key) {
  // This also ends the loop in resolveResPath: after a second miss the key is already in the set.
  if (!sFailedKeys.insert(key).second) return false;
  const int64_t now = engine::app().clock.steadyMs();
  if (sLastRescanMs && now - *sLastRescanMs < kRescanPauseMs) return false;
  sLastRescanMs = now;
  if (!PakManifest::getInstance().rescanDataDirs()) return false;
  // Both steps are needed: the old list lacks the packs that had failed, and a new list would skip
  // them while they are marked as failed.
  sFailedPacks.clear();
  sCandidateLists.erase(key);
  return true;
}

// Holds the lock for the whole search, since loading packs and rescanning change the shared maps.
Found resolveResPath(const std::string& path) {
  const std::lock_guard lock(sPackLock);
  const auto wanted = splitPath(path);
  if (!wanted) return {};
  do {
    for (const Candidate& candidate : candidatesOf(*wanted))
      if (auto* entry = findEntry(candidate, *wanted)) return {candidate.archive, entry, candidate.name};
  } while (rescan(wanted->key));
  return {};
}

// The lock is released while the disk is checked, so that other threads' lookups needn't wait. Two
// threads may then record the same miss, which changes nothing in a set.
Stream* openLooseFile(const std::string& path, const std::string& asGiven) {
  {
    const std::lock_guard lock(sPackLock);
    if (sMissingFiles.contains(path)) return nullptr;
  }
  if (IsFileExist(path)) return new FileStream(path, FileStream::ModeRead, 8192);
  {
    const std::lock_guard lock(sPackLock);
    sMissingFiles.insert(path);
  }
  // Most figures have no special look.
  const bool isOptional = asGiven.find("pattern") != std::string::npos;
  if (!isOptional) engine::logLine(engine::LogLevel::Info, "res", "[ZELPak] no such file: " + asGiven);
  return nullptr;
}

// An empty stream gives an empty vector; no value means that reading failed.
std::optional<std::vector<uint8_t>> readAll(Stream& stream) {
  const uint32_t size = stream.getSize();
  std::vector<uint8_t> bytes(size);
  if (!stream.hasCapability(Stream::CapRead) || (size && !stream._read(bytes.data(), size)))
    return std::nullopt;
  return bytes;
}

// The engine's way into the packs. Unlike readResFile, it doesn't fall back to loose files.
std::optional<std::vector<uint8_t>> readFromPack(const std::string& path) {
  // An archive that can't be opened arrives here with its absolute path, possibly with sPackLock held.
  if (engine::Files::isAbsolute(path)) return std::nullopt;
  const Found found = resolveResPath(normalized(path));
  const ResFile stream(found ? openPackEntry(found.archive, *found.entry) : nullptr);
  return stream ? readAll(*stream) : std::nullopt;
}

// Cuts by length without comparing: "datas\tables\a.tbl" with length 5 gives "tables\a.tbl". A
// name that isn't longer than the folder gives "".
std::string withoutPackFolder(const std::string& entry, size_t length) {
  return entry.size() > length ? entry.substr(length + 1) : "";
}

void insertToList(std::vector<std::string>& names, std::string&& name) { names.push_back(std::move(name)); }
void insertToList(std::set<std::string>& names, std::string&& name) { names.insert(std::move(name)); }

// Covers only packs that are already loaded; any other name returns false. A vector gets the names
// in key order, a set sorts them and drops duplicates.
template <class Names>
bool _searchFileInPack(const std::string& packName, Names& names, const NameFilter& filter) {
  const std::lock_guard lock(sPackLock);
  const auto pack = sPacks.find(lowered(packName));
  if (pack == sPacks.end()) return false;
  for (const auto& [key, entry] : pack->second->entries) {
    std::string name = withoutPackFolder(entry.name, packName.size());
    if (!filter || filter(name)) insertToList(names, std::move(name));
  }
  return true;
}
}  // namespace

// An entry in a pack takes precedence over a loose file, and the result of opening it is final.
// The caller owns the stream.
Stream* OpenResFile(const std::string& path) {
  const std::string name = normalized(path);
  if (const Found found = resolveResPath(name)) return openPackEntry(found.archive, *found.entry);
  return openLooseFile(backslashed(name), path);
}

void CloseResFile(Stream* stream) {
  if (!stream) return;
  stream->close();
  delete stream;
}

std::optional<std::vector<uint8_t>> readResFile(const std::string& path) {
  const ResFile stream(OpenResFile(path));
  return stream ? readAll(*stream) : std::nullopt;
}

// Opens no stream, but the lookup may still load packs and start a rescan.
bool IsExistResFile(const std::string& path) {
  const std::string name = normalized(path);
  return resolveResPath(name) || IsFileExist(name);
}

// For files in packs only. The archive's own lock guards the offset, which moves from the entry's
// header to its data once the details are loaded.
bool GetResFileOffset(const std::string& path, uint32_t* offset, int) {
  const Found found = resolveResPath(normalized(path));
  if (!found) return false;
  const std::lock_guard lock(found.archive->lock);
  *offset = static_cast<uint32_t>(found.entry->offset);
  return true;
}

// True if the pack is loaded now, whether by this call or earlier. A failure is remembered and
// also affects later lookups.
bool PreloadPack(const std::string& name, bool allowOne) {
  if (name.empty()) return false;
  const std::string packName = lowered(name);
  const std::lock_guard lock(sPackLock);
  if (sFailedPacks.contains(packName)) return false;
  if (sPacks.contains(packName)) return true;
  Archive archive =
      PakManifest::getInstance().canTryPack(packName, allowOne) ? loadPack(packName, allowOne) : nullptr;
  if (archive)
    sPacks.emplace(packName, std::move(archive));
  else
    sFailedPacks.insert(packName);
  return sPacks.contains(packName);
}

// Resets the rescan pause as well, so the next miss may scan at once. Loaded packs and known
// missing loose files stay.
void ResetFailedPackCache() {
  const std::lock_guard lock(sPackLock);
  sFailedPacks.clear();
  sCandidateLists.clear();
  sFailedKeys.clear();
  sLastRescanMs.reset();
}

bool InitFilePackHelper() {
  engine::app().files.setPackReader(readFromPack);
  return true;
}

// The candidate lists must go together with sPacks, because they hold the archives too.
void UninitFilePackHelper() {
  const std::lock_guard lock(sPackLock);
  sPacks.clear();
  sPacksFromOne.clear();
  sFailedPacks.clear();
  sCandidateLists.clear();
}

void ForgetAllPacks() {
  UninitFilePackHelper();
  ResetFailedPackCache();
  // Taken only here, since both calls above lock for themselves.
  const std::lock_guard lock(sPackLock);
  sMissingFiles.clear();
}

// A pack that isn't loaded is opened for this call only and isn't added to sPacks; its name is
// then used as a file path, with ".pak" added if it has no dot.
bool searchFileInPack(const std::string& packName, std::vector<stFileInfo>& list, stFileInfo* attributes,
                      const NameFilter& filter) {
  const std::lock_guard lock(sPackLock);
  const auto pack = sPacks.find(lowered(packName));
  const Archive archive =
      pack != sPacks.end()
          ? pack->second
          : loadPackIndex(packName.find('.') == std::string::npos ? packName + ".pak" : packName);
  if (!archive) return false;
  const size_t folder = GetFileNameTitle(packName).size();
  list.reserve(list.size() + archive->entries.size());
  constexpr uint64_t kHeader = 16;
  const std::lock_guard details(archive->lock);
  for (const auto& [key, entry] : archive->entries) {
    // The stored length includes the entry's header: 116 gives 100. The minimum keeps a length
    // below 16 from wrapping around and gives 0.
    const uint64_t length = entry.storedLength - std::min(entry.storedLength, kHeader);
    const uint64_t data = entry.detailsLoaded ? entry.offset : entry.offset + kHeader;
    stFileInfo info{withoutPackFolder(entry.name, folder), static_cast<uint32_t>(data),
                    static_cast<uint32_t>(length), entry.extra};
    // This entry goes to `attributes` only, past the filter, and is never listed, even if the
    // caller passes null.
    if (info.name == "attributes.ghd") {
      if (attributes) *attributes = std::move(info);
    } else if (!filter || filter(info.name)) {
      list.push_back(std::move(info));
    }
  }
  // The map is ordered by key, not by name. Items that were in the list before are sorted along
  // with the new ones.
  std::sort(list.begin(), list.end(),
            [](const stFileInfo& a, const stFileInfo& b) { return lowered(a.name) < lowered(b.name); });
  return true;
}

bool searchFileInPack(const std::string& packName, std::vector<std::string>& names,
                      const NameFilter& filter) {
  return _searchFileInPack(packName, names, filter);
}

bool searchFileInPack(const std::string& packName, std::set<std::string>& names, const NameFilter& filter) {
  return _searchFileInPack(packName, names, filter);
}

std::string dumpDatasPakFiles() {
  const std::lock_guard lock(sPackLock);
  const auto pack = sPacks.find("datas");
  if (pack == sPacks.end()) return "datas.pak not in sPacks!";
  std::string text = "Files in datas.pak:\n";
  int left = 10;
  // At most ten names, in key order.
  for (const auto& [key, entry] : pack->second->entries) {
    if (!left--) break;
    text += entry.name + "\n";
  }
  return text;
}

// Folders are cut first, so that a dot in a folder's name doesn't count. Only the last extension
// goes: "data/a.b.pak" gives "a.b".
std::string GetFileNameTitle(const std::string& path) {
  const std::string name = path.substr(path.find_last_of("\\/") + 1);
  return name.substr(0, name.rfind('.'));
}
