// What a tap on a line opens: the detail of a linked item, or the menu of a sender.
#include "core/text/OneLine.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/OwnName.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "model/items/ItemUtil.h"
#include "protocol/Properties.h"
#include "protocol/Relations.h"
#include "protocol/Send.h"

namespace {

// Opens the boxes that follow a tap on a chat line: the detail of an item and the menu of actions
// on a sender. Both are added to the running scene under fixed names, by which an open one is
// found and removed before another takes its place. requestItemDetail only sends a question, while
// showItemDetail needs the item in hand. The menu gives each button a copy of the sender and the
// function that kMenu pairs with its label.
constexpr char kItemTipName[] = "__chat_item_tip__", kNameMenuName[] = "__chat_name_menu__";
constexpr int kItemTipZ = 900, kNameMenuZ = 950;  // minimums

struct Sender {
  std::string name;
  // 0 means unknown; viewCharacter then looks the player up by name.
  uint32_t id;
};

void chatPrivately(const Sender& sender) {
  if (auto* chat = ZELGameGuiManager::getInstance()->window<ZELGuiChat>())
    chat->beginPrivateChat(sender.name);
}

void viewCharacter(const Sender& sender) {
  if (!isConnected()) return;
  // The id that came with the line goes first. The lookup by name tries the scene, the chat and
  // the team, and may still give 0.
  const uint32_t id = sender.id != 0 ? sender.id : ZELGameGuiManager::resolvePlayerTempID(sender.name);
  if (id == 0)
    return ZELGameGuiManager::showToast("Không tra được người chơi này, thử lại ở một câu chat mới hơn.");
  // The request carries no name, so it can't be sent without an id.
  send(ViewCharacterRequest{.id = id});
}

void askForFriendship(const Sender& sender) {
  ZELGuiWorldConn::sendRelationQuestion(RelationType::Friend, sender.name);
}

void inviteToTeam(const Sender& sender) {
  if (sender.name == ownName())
    return ZELGameGuiManager::showToast("Đùa sao, không thể tự tổ đội với chính mình!");
  ZELGuiTeam::ToAddTeamMember(sender.name, TeamMode::Normal);
}

struct MenuEntry {
  const char* label;
  void (*action)(const Sender&);
};
// The order here is the order on the menu from top to bottom, and its height follows the number of
// entries.
constexpr MenuEntry kMenu[] = {{"Chat riêng", chatPrivately},
                               {"Thông tin", viewCharacter},
                               {"Kết bạn", askForFriendship},
                               {"Tổ đội", inviteToTeam}};

// On one axis: after the point if there is room, else before it, and always on the screen.
float placeBeside(float point, float length, float screen) {
  constexpr float kDistance = 10;
  // With a length of 200 on a screen of 1000, a point at 700 starts the box at 710. At 850 it
  // would end at 1060, so it starts at 640 instead.
  const float start = point + kDistance + length > screen ? point - kDistance - length : point + kDistance;
  // If neither side has room, the box covers the point: length 300 at point 100 on a screen of 350
  // gives -210, which becomes 0.
  return std::min(std::max(start, 0.f), screen - length);
}

}  // namespace

void ZELGuiChat::requestItemDetail(uint32_t objectId, const std::string& owner) {
  if (objectId != 0) send(ChatItemDetailRequest{.owner = fixedText<32>(owner), .objectId = objectId});
}

void ZELGuiChat::showItemDetail(const _Object* item, const std::string& owner) {
  constexpr float kOwnerStrip = 24;
  const _ObjectBase* const base = item ? GetObjectBase(item->baseId) : nullptr;
  Scene* const scene = app().scenes.running();
  if (!base || !scene) return;
  // Comes after the checks, so a call with a null item or an unknown base leaves an open detail
  // alone.
  closeItemDetail();
  Node* const tooltip = ZELItemTooltipBuilder::createTooltip(*item, base, 0);
  if (!tooltip) return;
  LayerColor* const panel = LayerColor::create({0, 0, 0, 220});
  Button* const close = ZELGameGuiManager::createCommonButton("Đóng");
  close->setName("closeItemDetail");
  close->whenClicked([panel] { panel->removeFromParent(); });
  ZELGameGuiManager::relayoutItemTipPanel(panel, tooltip, {close}, kOwnerStrip);
  if (!owner.empty())
    kit::addLabel(*panel, "Của: " + owner, {.size = 14, .color = {255, 220, 100}}, {10, 22}, {0, 0.5f}, 2);
  // Keeps taps on the box from reaching what lies under it.
  kit::swallowTouches(*panel);
  // Centring uses the panel's size, so it has to follow the layout above.
  panel->setPosition(kit::screenCenter() - kit::centerOf(*panel));
  scene->addChild(panel, zorder::aboveWindows(*scene, kItemTipZ), kItemTipName);
}

void ZELGuiChat::closeItemDetail() {
  if (Scene* const scene = app().scenes.running()) scene->removeChild(kItemTipName);
}

void ZELGuiChat::showPlayerNameMenu(const std::string& name, Vec2 position, uint32_t senderId) {
  constexpr float kPadding = 14, kGap = 8;
  Scene* const scene = app().scenes.running();
  if (name.empty() || !scene) return;
  scene->removeChild(kNameMenuName);
  auto* const menu = make<Layer>();
  scene->addChild(menu, zorder::aboveWindows(*scene, kNameMenuZ), kNameMenuName);
  // Lies behind the panel and closes the menu when the player taps beside it.
  kit::addDimmer(*menu, 0, [menu] { menu->removeFromParent(); });

  // Only the title is made one line; the actions get the name unchanged, since they look players
  // up by it.
  Label* const title = Label::create(oneLine(name), {.size = 18, .color = kit::kTitleColor, .outline = 2});
  const float titleHeight = title->size().height + 6;
  float width = title->size().width, buttonHeight = 0;
  std::vector<Button*> buttons;
  for (const MenuEntry& entry : kMenu) {
    Button* const button = buttons.emplace_back(ZELGameGuiManager::createCommonButton(entry.label));
    button->whenClicked([menu, action = entry.action, sender = Sender{name, senderId}] {
      // The action runs first, because removing the menu can destroy this button and, with it, the
      // sender held here.
      action(sender);
      menu->removeFromParent();
    });
    // The panel is as wide as its widest part, which is known only when all buttons exist. Hence
    // they are placed in a second loop.
    width = std::max(width, button->box().width);
    buttonHeight = button->box().height;
  }
  // Four buttons have three gaps between them: at a height of 40 they take 4 * 48 - 8 = 184, to
  // which the title and both paddings are added.
  const Size size{width + 2 * kPadding,
                  std::size(kMenu) * (buttonHeight + kGap) - kGap + titleHeight + 2 * kPadding};
  const Size screen = kit::screenSize();
  LayerColor* const panel =
      kit::addFill(*menu, {20, 18, 14, 235},
                   {placeBeside(position.x, size.width, screen.width),
                    placeBeside(position.y, size.height, screen.height), size.width, size.height});
  kit::swallowTouches(*panel);
  kit::addBorder(*panel, kYellow);
  panel->add(title, {size.width / 2, size.height - kPadding - titleHeight / 2});
  float y = size.height - kPadding - titleHeight - kGap - buttonHeight / 2;
  for (Button* button : buttons) {
    panel->add(button, {size.width / 2, y});
    y -= buttonHeight + kGap;
  }
}
