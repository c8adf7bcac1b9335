// What the player can do with somebody who has written a line.
#include "engine/scene/Touches.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/EditionScenes.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// A small column of keys that opens at a given point for one player. init makes a key for each
// entry of kEntries; a press runs the entry's function on m_player and then removes the menu.
class KuiSelPlayerChatFunVN : public Layer {
 public:
  bool init(const std::string& player, Vec2 at);

 private:
  struct Entry {
    // Names the picture file and also the key's node.
    const char* sprite;
    void (KuiSelPlayerChatFunVN::*act)();
  };
  static const Entry kEntries[];

  void ChatCallBackFunc() { writeTo(m_player); }
  void FriendCallBackFunc() { ask(request::AddFriend{m_player}); }
  // Blocking somebody also ends writing to them, so that the next line does not go to a blocked
  // player.
  void BackListCallBackFunc() {
    ask(request::BlockPlayer{m_player});
    stopWritingTo(m_player);
  }
  void SearchCallBackFunc() { tellPlayer("Chưa có tìm người."); }

  // A copy, because the keys are pressed long after the caller's string may be gone.
  std::string m_player;
};
// The order here is the order in the column.
const KuiSelPlayerChatFunVN::Entry KuiSelPlayerChatFunVN::kEntries[] = {
    {"chat", &KuiSelPlayerChatFunVN::ChatCallBackFunc},
    {"friend", &KuiSelPlayerChatFunVN::FriendCallBackFunc},
    {"blacklist", &KuiSelPlayerChatFunVN::BackListCallBackFunc},
    {"searchname", &KuiSelPlayerChatFunVN::SearchCallBackFunc}};

bool KuiSelPlayerChatFunVN::init(const std::string& player, Vec2 at) {
  if (!Layer::init()) return false;
  m_player = player;
  std::vector<Node*> column;
  for (const Entry& entry : kEntries) {
    const std::string sprite = textf("\\ui\\selname\\%s.spr", entry.sprite);
    if (sprFrame(sprite, 0).empty()) return true;  // without its keys it only closes
    Button* const key = OlderButton::create(sprFrame(sprite, 0), sprFrame(sprite, 1));
    key->setName(entry.sprite);
    // The function runs before the removal, since it still needs m_player and removing the menu
    // can destroy it. Nothing may follow the removal. The entry is static, so the reference stays
    // valid.
    key->whenClicked([this, &entry] {
      (this->*entry.act)();
      removeFromParent();
    });
    column.push_back(key);
  }
  engine::lineUp(column, true, 0);
  const Size key = column.back()->size();
  // Moves the column by half its extent, so that it begins at the given point instead of being
  // centred on it. Four keys of 80 by 24 move by (40, 48). The last key's size stands for all.
  const Vec2 middle = at + Vec2{key.width, static_cast<float>(column.size()) * key.height} / 2;
  for (Node* const node : column) add(node, node->position() + middle, 1);
  // Returning false leaves the touch unclaimed. The removal is handed to closePopup as a function
  // and not done directly in the listener.
  listen({.began =
              [this](const Touch&) {
                app().touches.closePopup([this] { removeFromParent(); }, true);
                return false;
              },
          .area = this});
  return true;
}

}  // namespace

// The class is local to this file, so others get the menu as a plain Node.
Node* makeChatNameMenu(const std::string& player, Vec2 at) { return make<KuiSelPlayerChatFunVN>(player, at); }
