#pragma once
// What the people of the older game say. In any service's file:
//
//   const OlderOffer kShop{olderTemplate::kMerchant, "Mua bán", openShop};  // void openShop(OlderPlayer&)
//
// The merchant then has that option. What follows may ask again:
//
//   askOlder(player, "Muốn bán bao nhiêu?", {{"Tất cả", sellAll}, {"Thôi", nullptr}});
#include <functional>
#include <string>
#include <vector>

#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

using OlderAnswer = std::function<void(OlderPlayer&)>;
struct OlderChoice {
  std::string text;    // without "|", at most 63 bytes
  OlderAnswer chosen;  // may be empty
};

// With seconds, 2 or more, the client closes the question after that time.
void askOlder(OlderPlayer&, const std::string& question, std::vector<OlderChoice>, uint8_t seconds = 0);
void talkOlder(OlderPlayer&, const std::vector<std::string>& pages, OlderAnswer atEnd = {});
void tellOlder(OlderPlayer&, const std::string& line);  // a line of the system
enum class OlderNews : uint8_t { World = 0, System = 3 };
void announceOlder(OlderWorld&, OlderNews, const std::string& text);  // in a banner, to everyone

class OlderOffer {
 public:
  enum Place { Last, First };
  // `isOffered` may be empty: always. Automatic play of the client buys with the first option.
  OlderOffer(int templateRow, std::string text, OlderAnswer chosen,
             std::function<bool(OlderPlayer&)> isOffered = {}, Place = Last);
};

}  // namespace realm
