/*
 * Turns the bytes of an XML document into a list of files: one bad path rejects the whole list,
 * while entries that are incomplete or belong to the player are just left out.
 */
#include "app/UpdateList.h"

#include <tinyxml2.h>

#include <algorithm>

#include "core/files/PlayerFiles.h"
#include "engine/system/SafeFiles.h"

namespace {

bool staysInside(const std::string& name) {
  // A name without any components is refused too, since it names no file.
  const auto parts = engine::componentsOf(name);
  return parts && !parts->empty();
}

}  // namespace

std::optional<UpdateList> UpdateList::read(Bytes bytes) {
  tinyxml2::XMLDocument document;
  if (document.Parse(reinterpret_cast<const char*>(bytes.data()), bytes.size()) != tinyxml2::XML_SUCCESS)
    return std::nullopt;
  const tinyxml2::XMLElement* const root = document.RootElement();
  // An error page can be well-formed XML, so successful parsing alone doesn't prove that this is a
  // list.
  if (!root || strcasecmp(root->Name(), "html") == 0) return std::nullopt;  // such as "maintenance"

  UpdateList list;
  for (auto* entry = root->FirstChildElement(); entry; entry = entry->NextSiblingElement()) {
    const std::string_view kind = entry->Name();
    const char* const name = entry->Attribute("Name");
    const char* const digest = entry->Attribute("MD5");
    if (kind == "LinkDownload" && name) list.address = name;
    if (kind != "File" || !name || !digest) continue;
    FileInfo file{name, digest};
    // Separators are unified before both checks, so that "data\a.txt" is tested and stored as
    // "data/a.txt".
    std::replace(file.Name.begin(), file.Name.end(), '\\', '/');
    if (!staysInside(file.Name)) return std::nullopt;
    if (isPlayersFile(file.Name)) {
      logLine(LogLevel::Error, "Update", "the list names a file of the player: " + file.Name);
      continue;
    }
    list.files.push_back(std::move(file));
  }
  return list;
}

std::vector<std::string> UpdateList::names() const {
  std::vector<std::string> all;
  all.reserve(files.size());
  for (const FileInfo& file : files) all.push_back(file.Name);
  return all;
}
