/*
 * Shows a dimmed panel of actions aimed at one other player and turns button presses into
 * requests. The menu keeps only the target's id and name, so a handler that needs the player on
 * the map looks him up again through isInSight(). A handler that refuses returns early and leaves
 * the menu open. Where a handler closes the menu, that is its last step, because it removes the
 * very window whose button is being handled.
 */
#include "gui/windows/team/ZELGuiPlayerMenu.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "model/EventNames.h"
#include "model/countries/CCountry.h"
#include "protocol/Flowers.h"
#include "protocol/Properties.h"
#include "protocol/Relations.h"
#include "protocol/Send.h"
#include "protocol/Trade.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

// The null check comes first, so a bad call leaves an open menu as it is. buildFor() puts its
// labels and buttons on m_panel, so it must run after init() has made it.
ZELGuiPlayerMenu* ZELGuiPlayerMenu::show(Node* parent, const ZELEntity* entity) {
  if (!parent || !entity) return nullptr;
  closeCurrent();
  ZELGuiPlayerMenu* const menu = windows().watchWindow(make<ZELGuiPlayerMenu>());
  menu->buildFor(*entity);
  parent->addChild(menu, zorder::kPanel);
  return menu;
}

void ZELGuiPlayerMenu::closeCurrent() { windows().removeWindow<ZELGuiPlayerMenu>(); }

bool ZELGuiPlayerMenu::init() {
  if (!Layer::init()) return false;
  kit::addDimmer(*this, 140, closeCurrent);
  m_panel = kit::addBox(*this, {420, 330}, kit::screenCenter(), {20, 18, 14, 235});
  kit::addBorder(*m_panel, kit::kGoldBorder);
  return true;
}

void ZELGuiPlayerMenu::buildFor(const ZELEntity& entity) {
  m_targetId = entity.m_tempId;
  m_targetName = entity.m_name;
  // Country id 0 skips the lookup, and an empty name drops the brackets too: country "A" and
  // player "B" give "[A] B", no country gives just "B".
  const std::string country = entity.countryId() ? CCountry::Singleton->nameOf(entity.countryId()) : "";
  kit::addFittedLabel(*m_panel, (country.empty() ? "" : "[" + country + "] ") + m_targetName,
                      {.size = 22, .color = kit::kTitleColor, .outline = 2}, {210, 300}, 400);

  addGroup("Gia tộc: ", entity.septId(), &ZELGameScene::getSeptNameByID, {210, 270});
  addGroup("Bang hội: ", entity.unionId(), &ZELGameScene::getUnionNameByID, {210, 245});

  // Two columns 196 apart and rows 56 apart, against a button of 180 by 46, leave gaps of 16 and
  // 10. A new button must keep to these steps.
  addActionButton("Xem thông tin", {112, 200}, &ZELGuiPlayerMenu::onViewInfo);
  addActionButton("Chat riêng", {308, 200}, &ZELGuiPlayerMenu::onPrivateChat);
  addActionButton("Mời tổ đội", {112, 144}, &ZELGuiPlayerMenu::onInviteTeam);
  addActionButton("Thêm hảo hữu", {308, 144}, &ZELGuiPlayerMenu::onAddFriend);
  addActionButton("Giao dịch", {112, 88}, &ZELGuiPlayerMenu::onTrade);
  addActionButton("Tặng hoa", {308, 88}, &ZELGuiPlayerMenu::onGiveFlower);
  // Decided once, when the menu is built: a stall opened later adds no button.
  if (entity.m_shopOpen) addActionButton("Gian hàng", {112, 32}, &ZELGuiPlayerMenu::onOpenShop);
}

// The line stays empty until the group's name has come.
void ZELGuiPlayerMenu::addGroup(const char* caption, uint32_t id,
                                std::string (ZELGameScene::*nameOf)(uint32_t), Vec2 at) {
  Label* const line = kit::addFittedLabel(*m_panel, "", {.size = 18, .color = {220, 220, 220}}, at, 400);
  // Captures by value, since it runs again on later events after addGroup() has returned. The
  // caption is kept as a bare pointer, so callers must pass text that outlives the menu, such as a
  // literal.
  const auto show = [=] {
    ZELGameScene* const scene = ZELGameScene::getInstance();
    // Id 0 means no group and needs no lookup: the line then reads "Gia tộc: Không".
    const std::string name = id == 0 ? "Không" : scene ? (scene->*nameOf)(id) : "";
    line->setText(name.empty() ? "" : caption + name);
  };
  show();
  whenEvent(events::kRefreshUnionSept, show);
}

Button* ZELGuiPlayerMenu::addActionButton(const std::string& label, Vec2 at,
                                          void (ZELGuiPlayerMenu::*action)() const) {
  const kit::ButtonSpec spec{.picture = "UI/UIcommon/Frame_C07_04.png",
                             .size = {180, 46},
                             .title = label,
                             .style = {.size = 19, .color = {255, 240, 210}}};
  return kit::addButton(*m_panel, spec, at, [this, action] { (this->*action)(); }, 2);
}

// The player is tested before the scene is dereferenced. onTrade() also relies on true meaning
// that there is a main player.
bool ZELGuiPlayerMenu::isInSight() const {
  return ZELGameScene::getMainPlayer() &&
         ZELGameScene::getInstance()->findEntity(ZELGameScene::Kind::Character, m_targetId);
}

void ZELGuiPlayerMenu::notifyNotReady(const char* featureName) {
  ZELGameGuiManager::tellPlayer(textf("Chức năng \"%s\" chưa được port sang mobile.", featureName));
}

void ZELGuiPlayerMenu::onViewInfo() const {
  if (send(ViewCharacterRequest{.id = m_targetId})) closeCurrent();
}

void ZELGuiPlayerMenu::onPrivateChat() const {
  ZELGuiChat* const chat = windows().window<ZELGuiChat>();
  if (!chat) return notifyNotReady("Chat riêng");
  chat->beginPrivateChat(m_targetName);
  closeCurrent();
}

void ZELGuiPlayerMenu::onInviteTeam() const {
  if (!isConnected()) return;
  if (!isInSight()) return ZELGameGuiManager::tellPlayer("Người chơi này không ở gần đây!");
  if (ZELGameScene::getInstance()->isMainPlayer(m_targetId))
    return ZELGameGuiManager::tellPlayer("Đùa sao, không thể tự tổ đội với chính mình!");
  // Returns no result, so the menu closes even when the call only shows a message, for instance
  // that the target is already in the team.
  ZELGuiTeam::ToAddTeamMember(m_targetName, TeamMode::Normal);
  closeCurrent();
}

void ZELGuiPlayerMenu::onAddFriend() const {
  ZELGuiWorldConn::sendRelationQuestion(RelationType::Friend, m_targetName);
  closeCurrent();
}

void ZELGuiPlayerMenu::onTrade() const {
  if (!isInSight()) return ZELGameGuiManager::tellPlayer("Khoảng cách quá xa, không thể giao dịch!");
  if (send(TradeRequest{.askerId = ZELGameScene::getMainPlayer()->m_tempId, .askedId = m_targetId}))
    closeCurrent();
}

void ZELGuiPlayerMenu::onGiveFlower() const {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return;
  if (!hasFlowersInBag(player->items()))
    return ZELGameGuiManager::tellPlayer("Trong hành trang không có hoa tươi!");
  if (send(GiveFlowers{.receiverId = m_targetId})) closeCurrent();
}

void ZELGuiPlayerMenu::onOpenShop() const {
  if (!isInSight()) return ZELGameGuiManager::tellPlayer("Khoảng cách quá xa, không thể xem gian hàng!");
  if (ZELGuiShopDialog::OnOpenShop(m_targetId))
    closeCurrent();
  else
    ZELGameGuiManager::showToast("Đang tải hàng của gian hàng trước, chờ một chút...");
}
