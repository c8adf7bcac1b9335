#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

// The tips of the loading screen. They come from a feed on the web host and are cached in the writable
// folder:
//
//   <loading baseurl="https://host/slides"><tip image="NAME">Text</tip></loading>
class ZELLoadingTips {
 public:
  struct Tip {
    std::string imageUrl, text;  // one of them may be empty
  };

  static ZELLoadingTips* getInstance();
  static std::vector<Tip> parseFeed(std::string_view xml);
  static std::string localNameForUrl(const std::string& url);
  static std::string cacheDir();

  void init(const std::string& address);      // once; "": the web host's feed
  bool parseXml(std::string_view xml);        // false: no tips in it, and the old ones stay
  const Tip* pickRandomTip();                 // null: there are none
  std::string getLocalImagePath(const Tip&);  // "" if the picture isn't cached; its download starts then

 private:
  void loadFromCacheFile();
  static void saveCacheFile(std::string_view xml);
  void fetchRemote(const std::string& address);
  void downloadImage(const std::string& url);
  void removeOldPictures();  // of tips that the feed no longer has

  std::vector<Tip> m_tips;
  int m_lastIndex = -1;
  bool m_started = false;
  std::set<std::string> m_downloading;
};
