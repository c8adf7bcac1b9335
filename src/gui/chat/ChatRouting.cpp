// Hands chat lines to the chat window and the HUD.
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/ZELGuiMain.h"
#include "model/PlayerOptions.h"
#include "model/social/OwnTeam.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Creates the window once and moves it to the running scene. Without a scene it returns the window as it is.
ZELGuiChat* chatWindowInScene(ZELGameGuiManager& manager) {
  ZELGuiChat* chat = manager.window<ZELGuiChat>();
  Scene* const scene = app().scenes.running();
  // May be null here, if no window has been made yet; callers have to check.
  if (!scene) return chat;
  if (!chat) chat = manager.keepWindow(ZELGuiChat::create());
  // A different parent shows that the scene has changed. While it is the same, the window isn't
  // added again with every line.
  if (chat && chat->parent() != scene) scene->addChild(chat, zorder::kChat);
  return chat;
}

}  // namespace

void ZELGameGuiManager::onChatMessageReceived(uint32_t type, uint32_t code, uint32_t titleForm,
                                              const std::string& senderName, const std::string& text,
                                              const std::vector<ChatItemLink>& links,
                                              const std::string& displayName, uint32_t senderId,
                                              bool skipWindow) {
  // An empty text reaches neither the window nor the HUD.
  if (text.empty()) return;
  // The author is only for display. Checks and lookups go on using senderName.
  const std::string& author = displayName.empty() ? senderName : displayName;
  // A null chat also switches off both filters below, so with skipWindow the line goes straight to
  // the HUD.
  ZELGuiChat* const chat = skipWindow ? nullptr : chatWindowInScene(*this);
  const bool isPlayersPrivateLine = type == ChatType::Private && !senderName.empty();
  // Returning here keeps a stranger's line off the HUD as well. A private line without a sender
  // name is not a player's and always passes.
  if (chat && isPlayersPrivateLine && option::kRejectMessages.get() && chat->isStranger(senderName)) return;
  // Some servers send it back, but it is shown since it was sent.
  if (chat && type == ChatType::OwnPrivate && chat->hasSaidPrivately(text)) return;
  if (chat)
    chat->addMessage({type, code, titleForm, senderName, text, ZELGuiChat::getColorForType(type, code),
                      author, links, senderId});
  if (ZELGuiMain* hud = window<ZELGuiMain>())
    hud->addMiniChatMessage(type, code, titleForm, senderName.c_str(), text.c_str(), links, author.c_str());
}

void ZELGameGuiManager::AddClientSystemMessage(const std::string& text) {
  // Code 0 is neither a reward nor a failure, so the line gets the ordinary system colour.
  onChatMessageReceived(ChatType::System, 0, 0, "", text);
}

void ZELGameGuiManager::tellPlayer(const std::string& text) {
  getInstance()->AddClientSystemMessage(text);
  showToast(text);
}

void ZELGameGuiManager::addMiniChatMessageOnly(uint32_t type, uint32_t code, const std::string& text) {
  // The final true is skipWindow: the line is for the HUD alone.
  onChatMessageReceived(type, code, 0, "", text, {}, "", 0, true);
}

void ZELGameGuiManager::showChatPanel(bool show) {
  const Scene* const scene = app().scenes.running();
  // Hiding takes the window as it is, so that it isn't created just to be hidden.
  ZELGuiChat* const chat = show && scene ? chatWindowInScene(*this) : window<ZELGuiChat>();
  if (!scene || !chat) return;
  if (show) zorder::lift(chat);
  chat->showPanel(show);
}

uint32_t ZELGameGuiManager::resolvePlayerTempID(const std::string& name) {
  if (name.empty()) return 0;
  // Tries the character in the scene first, then the senders known to the chat, then the team. A 0
  // from the chat means not found and leads on to the team, and 0 is also the answer when all
  // three fail.
  if (const ZELGameScene* scene = ZELGameScene::getInstance())
    if (const ZELEntity* character = scene->FindCharacterByName(name)) return character->m_tempId;
  if (const ZELGuiChat* chat = getInstance()->window<ZELGuiChat>())
    if (const uint32_t id = chat->findSenderIDByName(name)) return id;
  if (ZELMainPlayer* player = ZELGameScene::getMainPlayer())
    if (const stTeamMember* member = player->team().FindMember(name)) return member->tempId;
  return 0;
}
