#pragma once
#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace realm {

// The web service for the older game's stalls. Each operation takes the JSON of a request and returns that of
// the answer. Thread-safe.
class PlayerShops {
 public:
  std::string post(const std::string& request);   // offers an item
  std::string show(const std::string& request);   // a stall's goods
  std::string start(const std::string& request);  // its stall has opened
  std::string stop(const std::string& request);   // or closed: its goods are gone
  std::string buy(const std::string& request);

 private:
  using Item = std::map<std::string, std::string>;  // as it was posted
  std::mutex m_lock;
  std::map<std::string, std::vector<Item>> m_goods;  // by the stall's number
};

}  // namespace realm
