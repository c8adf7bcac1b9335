#pragma once
// Talking to townspeople. Each talk gets a script written for it, to which services add their options:
//
//   offer(npc::Storekeeper, "AddGoodsStore", "Mở rương"),  // a script function and its arguments
//   onTalk(npc::Groom, [](Dialog& dialog) {
//     if (dialog.player.character.mount == 0) dialog.action("Nhận ngựa", giveHorse);
//   }),
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Ids.h"

namespace realm {

// Stands for the portable shop, as a temporary id and as a table id. No such NPC is on a map.
inline constexpr uint32_t kPortableShop = 100'000'000;

// Writes the script of one talk.
class Dialog {
 public:
  Dialog(Player& visitor, uint32_t tableId) : player(visitor), npcId(tableId), m_pages(1) {}

  // Calls one of the client's script functions (src/gui/windows/npc/), with texts and numbers.
  void add(std::string_view function, const auto&... arguments) {
    std::string list;
    ((list += (list.empty() ? "" : ", ") + literal(arguments)), ...);
    m_pages[m_current] += "  " + std::string(function) + "(" + list + ")\n";
  }
  void say(std::string_view text) { add("AddTalk", text); }
  // An option that leads to another page, which `fill` writes through this same Dialog.
  void page(std::string_view label, const std::function<void()>& fill);
  // An option that closes the window and calls the function. Only one of a talk's actions can be chosen,
  // once. Time passes until then, so the function must check its conditions again.
  void action(std::string_view label, std::function<void(Player&)>);

  std::string script() const;

  Player& player;
  const uint32_t npcId;

 private:
  static std::string literal(std::string_view text);
  static std::string literal(int64_t number) { return std::to_string(number); }

  std::vector<std::string> m_pages;  // the body of each page's function
  size_t m_current = 0;
};

void startTalk(Player&, uint32_t npcTempId);  // as if the player had tapped the NPC
// After an order from a page that shows what the order changes: sends the talk anew. Not after an action,
// which has closed the window.
void renewTalk(Player&);

namespace events {
inline constinit Event<Dialog&> talking;  // greetings have the order -20, quests -10
}

Registration onTalk(uint32_t npcId, std::function<void(Dialog&)>, int order = 0);

// An option that the NPC always has.
Registration offer(uint32_t npcId, const char* function, auto... arguments) {
  return onTalk(npcId, [=](Dialog& dialog) { dialog.add(function, arguments...); });
}

}  // namespace realm
