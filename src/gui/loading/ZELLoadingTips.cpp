/*
 * Keeps a list of tips, filled first from the cached feed and then from the web. A fetched feed
 * replaces list and cache file only if it holds a tip, and pictures that it no longer names are
 * deleted. Pictures are downloaded separately into files named after their address, so whether one
 * is cached is simply whether its file exists.
 */
#include "gui/loading/ZELLoadingTips.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cstdlib>

#include "core/Singleton.h"
#include "core/settings/Settings.h"
#include "core/text/Trim.h"
#include "engine/engine.h"
#include "res/Names.h"

namespace {

constexpr char kFeedPath[] = "/slides/mobile/loading.xml";
constexpr char kCacheFile[] = "loading_tips.xml";
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
constexpr size_t kMaxExtensionBytes = 5;  // with the dot
constexpr int kMaxDraws = 8;
// Tips and pictures may come over plain HTTP, where others can put their own in place.
constexpr size_t kMaxTips = 100, kMaxFeedBytes = 1 << 20, kMaxImageBytes = 8 << 20;

std::string orEmpty(const char* text) { return text ? text : ""; }

std::string extensionOf(const std::string& url) {
  // Looking for separators too means a dot in a folder name isn't taken for an extension.
  // "a/PIC.JPG" gives ".jpg", while "a/b.jpg?v=12" has too long an ending and gives ".img".
  const size_t dot = url.find_last_of("./\\");
  if (dot == std::string::npos || url[dot] != '.' || url.size() - dot > kMaxExtensionBytes) return ".img";
  return lowered(url.substr(dot));
}

}  // namespace

ZELLoadingTips* ZELLoadingTips::getInstance() { return &singleton<ZELLoadingTips>(); }

void ZELLoadingTips::init(const std::string& address) {
  if (std::exchange(m_started, true)) return;
  // The cache comes first, so that there can be tips before the reply arrives or without one.
  loadFromCacheFile();
  if (!address.empty())
    fetchRemote(address);
  else if (!settings().webAddress.empty())
    fetchRemote(settings().webAddress + kFeedPath);
}

void ZELLoadingTips::loadFromCacheFile() {
  parseXml(app().files.readText(app().files.writableFolder() + kCacheFile));
}

void ZELLoadingTips::saveCacheFile(std::string_view xml) {
  app().files.write(kCacheFile, engine::bytesOf(xml));
}

void ZELLoadingTips::fetchRemote(const std::string& address) {
  app().http.send({.url = address, .tag = "fetch_loading_tips", .mostInMemory = kMaxFeedBytes},
                  [](const HttpReply& reply) {
                    std::string_view xml = textOf(reply.body);
                    if (xml.starts_with(kByteOrderMark)) xml.remove_prefix(kByteOrderMark.size());
                    // A failed reply or a feed without tips leaves the list, the cache file and
                    // the pictures as they were.
                    if (!reply.ok || !getInstance()->parseXml(xml)) return;
                    saveCacheFile(xml);
                    // Must follow `parseXml`, because it compares the files with the new list.
                    getInstance()->removeOldPictures();
                  });
}

std::vector<ZELLoadingTips::Tip> ZELLoadingTips::parseFeed(std::string_view xml) {
  tinyxml2::XMLDocument document;
  if (xml.empty() || document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) return {};
  const tinyxml2::XMLElement* root = document.FirstChildElement("loading");
  // A root element of another name is accepted as well.
  if (!root) root = document.FirstChildElement();
  if (!root) return {};
  std::string base = orEmpty(root->Attribute("baseurl"));
  if (!base.empty() && base.back() != '/') base += '/';

  std::vector<Tip> tips;
  for (auto* element = root->FirstChildElement("tip"); element && tips.size() < kMaxTips;
       element = element->NextSiblingElement("tip")) {
    std::string image = orEmpty(element->Attribute("image"));
    if (!image.empty() && !image.starts_with("http://") && !image.starts_with("https://"))
      image.insert(0, base);
    const char* const attribute = element->Attribute("text");
    // The attribute wins over the element's content, even if it is empty.
    const std::string text(trimBlanks(orEmpty(attribute ? attribute : element->GetText())));
    if (!image.empty() || !text.empty()) tips.push_back({image, text});
  }
  return tips;
}

bool ZELLoadingTips::parseXml(std::string_view xml) {
  std::vector<Tip> tips = parseFeed(xml);
  if (tips.empty()) return false;
  m_tips = std::move(tips);
  // The index belonged to the old list. Pointers from `pickRandomTip` also end here, as they point
  // into that list.
  m_lastIndex = -1;
  for (const Tip& tip : m_tips)
    if (!tip.imageUrl.empty()) downloadImage(tip.imageUrl);
  return true;
}

std::string ZELLoadingTips::cacheDir() {
  std::string folder = app().files.writableFolder() + "loading_tips/";
  app().files.makeFolder(folder);
  return folder;
}

std::string ZELLoadingTips::localNameForUrl(const std::string& url) {
  // The hash wraps around at 64 bits. The cast gives the same names whether `char` is signed or
  // not: "a" gives 5381 * 33 + 97 = 177670, so "177670.img". Another formula would no longer find
  // the pictures already cached.
  uint64_t hash = 5381;  // djb2
  for (const char c : url) hash = hash * 33 + static_cast<uint8_t>(c);
  return std::to_string(hash) + extensionOf(url);
}

void ZELLoadingTips::downloadImage(const std::string& url) {
  const std::string path = cacheDir() + localNameForUrl(url);
  // The set keeps a second request for the same address from starting while the first is under
  // way.
  if (app().files.exists(path) || !m_downloading.insert(url).second) return;
  const HttpRequest request{.url = url, .tag = "fetch_loading_image", .mostInMemory = kMaxImageBytes};
  app().http.send(request, [url, path](const HttpReply& reply) {
    // Comes before the check of the reply, so that a failed download can be tried again.
    getInstance()->m_downloading.erase(url);
    if (reply.ok && !reply.body.empty()) app().files.write(path, reply.body);  // whole or not at all
  });
}

void ZELLoadingTips::removeOldPictures() {
  const std::string folder = cacheDir();
  // Goes by name alone: any file in the folder that doesn't belong to a current tip is removed.
  for (const std::string& name : app().files.list(folder))
    if (std::ranges::none_of(m_tips, [&](const Tip& tip) { return localNameForUrl(tip.imageUrl) == name; }))
      app().files.remove(folder + name);
}

const ZELLoadingTips::Tip* ZELLoadingTips::pickRandomTip() {
  if (m_tips.empty()) return nullptr;
  // Starting at the last index forces at least one draw. The limit on draws ends the loop when
  // there is only one tip; with two, a tip repeats only if all eight draws hit it, 1 time in 256.
  int index = m_lastIndex;
  for (int draw = 0; draw < kMaxDraws && index == m_lastIndex; ++draw)
    index = std::rand() % static_cast<int>(m_tips.size());
  m_lastIndex = index;
  return &m_tips[static_cast<size_t>(index)];
}

std::string ZELLoadingTips::getLocalImagePath(const Tip& tip) {
  if (tip.imageUrl.empty()) return "";
  std::string path = cacheDir() + localNameForUrl(tip.imageUrl);
  if (app().files.exists(path)) return path;
  downloadImage(tip.imageUrl);
  return "";
}
