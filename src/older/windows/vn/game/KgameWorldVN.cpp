/*
 * Assembles the game layer of the Vietnamese edition and answers some of its HUD keys. scene()
 * makes the layer, and createParts() fills it with this edition's HUD, touches, plates and chat
 * bar beside the shared loop and attack keys. The mian handlers run the shared action first and
 * then flash the pressed key through m_hud, so they need createParts() to have run.
 */
#include "older/windows/vn/game/KgameWorldVN.h"

#include "core/UiSound.h"
#include "core/settings/KIniFile.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/windows/tasks/Kuitasktrace.h"
#include "older/windows/vn/chat/ChatBarVN.h"
#include "older/windows/vn/draw/PlatesVN.h"
#include "older/windows/vn/game/HudVN.h"
#include "older/windows/vn/game/WorldTouchesVN.h"
#include "older/windows/vn/items/KuiItemImmediaBoxVN.h"
#include "older/windows/vn/login/Klogin_f_VN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkillManager.h"

int TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN = 0, TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN_TOUCH = 20;

Scene* KgameWorldVN::scene() {
  const bool isLow = app().screen.visibleSize().height < 500;
  // Set anew with each scene: a view 480 high gives 40 and 60, one 500 high gives 0 for both,
  // which also replaces the 20 set above.
  TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN = isLow ? 40 : 0;
  TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN_TOUCH = isLow ? 60 : 0;
  Scene* const scene = make<Scene>();
  scene->addChild(make<KgameWorldVN>());
  return scene;
}

KgameWorldVN::~KgameWorldVN() = default;

void KgameWorldVN::createParts() {
  m_loop = std::make_shared<GameLoop>(*this);
  // Has to come before AttackKeys, which is handed *m_hud.
  m_hud = std::make_shared<HudVN>(*this);
  m_hud->build();
  m_attackKeys = std::make_shared<AttackKeys>(*m_hud);
  m_touches = std::make_shared<WorldTouchesVN>(*this);
  m_plates = std::make_shared<PlatesVN>(*m_pNpcOtherLayer, *m_pBloodLayer);
  m_chatBar = std::make_shared<ChatBarVN>(*this);
  m_chatBar->build();
  open(slot::kQuickItems, KuiItemImmediaBoxVN::create());
  // Only the tracker's x is changed; it keeps its height. If no tracker is open, there is nothing
  // to move.
  constexpr float kBesideKeys = 80;
  if (auto* const tracker = dialog<Kuitasktrace>(slot::kTaskTracker))
    tracker->setCurPosition({kBesideKeys, tracker->getcurPosition().y});
}

// ---- The connection

Scene* KgameWorldVN::loginScene() const { return Klogin_f_VN::scene(); }

KuiWarnInfo* KgameWorldVN::makeRelinkBox(const char* text) const {
  return KuiWarnInfoVN::ccMessageBox_new(text, "warning", kRelinkBox, 0, 0);
}

void KgameWorldVN::Reconnect() {
  cleanClient();
  m_loop->reconnect();
}

// ---- Keys

void KgameWorldVN::mianRunCallback(Node* sender) {
  KgameWorld::mianRunCallback(sender);
  m_hud->flash(sender, 0.5f);
}

void KgameWorldVN::mianSitCallback(Node* sender) {
  KgameWorld::mianSitCallback(sender);
  m_hud->flash(sender, 0.5f);
}

void KgameWorldVN::mianHorseCallback(Node* sender) {
  KgameWorld::mianHorseCallback(sender);
  m_hud->flash(sender, 0.5f);
}

void KgameWorldVN::mianExcCallback(Node* sender) {
  KgameWorld::mianExcCallback(sender);
  m_hud->flash(sender, 0.5f);
}

void KgameWorldVN::mSelectNPCCallback(Node* sender) {
  // Sound and flash come before the checks, so the key answers the press even when no walk
  // follows.
  UiSoundPlay_Ui(kClickSound);
  m_hud->flash(sender, 0.5f);
  if (!g_pCoreShell || !Player[1].hasNpc()) return;
  const int npc = NpcAI->GetNearestCharacter(Relation::kDialog, Player[1].m_nNpcIndex, 0, 0);
  // An index below 1 means that nobody was found; past this line Npc[npc] is a real character.
  if (npc < 1) return tellPlayer("Gần đây không có ai để hỏi.");
  if (own::sitsWithGoods()) return;
  int x = 0, y = 0;
  // The place is read in world units and converted to a local position before it serves as the
  // goal of the walk.
  Npc[npc].GetMpsPos(&x, &y);
  SubWorld->GetLocalPositionByMps(x, y, 0);
  WorldTouches::goFor({.npc = npc, .way = ViewPoint{x, y}, .besideWindows = true});
  Player[1].m_nLastSelectNpc = npc;  // whose picture his question shows
}

void KgameWorldVN::hideItemCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // m_hud is held as the shared type. The unchecked cast holds because createParts() puts a HudVN
  // there; another HUD class would break it.
  std::static_pointer_cast<HudVN>(m_hud)->toggleToolbar();
}

void KgameWorldVN::setattackSprInfo(int skill, int genre, const char* picture, bool save) {
  // The shared handling gets only a valid skill with a picture. A null or empty picture, or an
  // invalid skill, puts the weapon's attack on the main key instead.
  if (KSkillManager::isId(skill) && picture && *picture)
    return KgameWorld::setattackSprInfo(skill, genre, picture, save);
  m_attackKeys->setWeaponAttack();
  // The picture is stored empty, which this method itself takes as having none.
  if (save) AttackKeys::saveMain(skill, genre, "");
}
