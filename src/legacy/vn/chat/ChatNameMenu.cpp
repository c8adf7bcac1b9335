// What the player can do with somebody who has written a line.
#include "legacy/game/EditionScenes.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/shell/CoreShell.h"

namespace {

class KuiSelPlayerChatFunVN : public Layer {
 public:
  bool init(const std::string& player, Vec2 at) {
    if (!Layer::init()) return false;
    const std::pair<const char*, std::function<void()>> keys[] = {
        {"chat",
         [player] {
           // For a player named Lan the chat input becomes "/Lan: ", ready for the message.
           if (g_GameWorld) g_GameWorld->setchatInputText("/" + player + ": ");
         }},
        {"friend", [player] { request(Request::AddFriend, player.c_str()); }},
        {"blacklist", [player] { request(Request::AddToBlacklist, player.c_str()); }},
        {"searchname", [] {}}};
    std::vector<Node*> column;
    for (const auto& [name, act] : keys) {
      const std::string sprite = textf("\\ui\\selname\\%s.spr", name);
      if (sprFrame(sprite, 0).empty()) return true;  // without its keys it only closes
      Button* const key = Button::create(sprFrame(sprite, 0), sprFrame(sprite, 1));
      key->setName(name);
      // The action is copied into the callback because the table of keys ends with init. It runs
      // before the menu is removed, since removal can destroy the key along with this callback.
      key->whenClicked([this, act = act] {
        act();
        removeFromParent();
      });
      column.push_back(key);
    }
    engine::lineUp(column, true, 0);
    // lineUp has arranged the keys relative to each other; adding the same offset to each moves
    // the column to the wanted place and keeps its spacing.
    for (Node* const key : column) add(key, key->position() + at, 1);
    // A touch that reaches the menu itself removes it, and false leaves that touch unclaimed.
    listen({.began = [this](const Touch&) {
      removeFromParent();
      return false;
    }});
    return true;
  }
};

}  // namespace

Node* makeChatNameMenu(const std::string& player, Vec2 at) { return make<KuiSelPlayerChatFunVN>(player, at); }
