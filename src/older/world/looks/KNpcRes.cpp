/*
 * Turns what a character does and wears, and the states it is in, into sprites. The action, the
 * weapon and the horse go through the KNpcResNode of its type, which gives the column m_ResAction;
 * that column and the style of a group then choose the files of its parts. m_PartInfo remembers
 * the styles so that a change of action can load them again. States, titles and menu signs run
 * beside the body with sprites of their own. Init has to succeed first, since no body sprite can
 * be loaded without m_ResNode.
 */
#include "older/world/looks/KNpcRes.h"

#include "core/packs/KImageStore2.h"
#include "older/world/figures/NpcStates.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/sound/PathSounds.h"

namespace {

constexpr int kGroupParts = 4;  // helm, armor, weapon, horse, cloak, wings
constexpr int kCloakGroup = 4, kWingsGroup = 5;
constexpr int kStatesAtPlace = 6;

// Plays a sprite that isn't in the tables, with its own frames and interval; one that plays already goes on.
// `absent` and `tooLong` stand in for an interval below 1 and above 1000.
void play(KSprControl& sprite, const SharedText& file, int arg, int absent, int tooLong) {
  if (file != sprite.m_szFile) sprite.Release();  // from the first frame, else a shorter one never ends
  KImageParam param{};
  m_ImageStore.GetImageParam(file.c_str(), KImageStore2::kSprite, &param, arg);
  const int dirs = std::clamp<int>(param.directions, 1, 64);
  // At least one frame for each direction, so that the quotient below is not 0. With 16 frames, 8
  // directions and an interval of 100 the sprite gets 16 / 8 * 100 / 50 = 4.
  const int frames = std::max<int>(param.frames, dirs);
  const int interval = param.interval < 1 ? absent : param.interval > 1000 ? tooLong : param.interval;
  sprite.SetSprFile(file, frames, dirs, frames / dirs * interval / 50);
}

}  // namespace

void KStateSpr::set(int id, const CStateMagicTable::Graphics& graphics) {
  // Starts from a blank object, so that nothing of the former state carries over.
  Release();
  m_StateId = id;
  m_Position = graphics.position;
  m_Loop = graphics.loop;
  m_BehindFrom = graphics.behindFrom;
  m_BehindTo = graphics.behindTo;
  m_Spr.SetSprFile(graphics.file, graphics.frames, graphics.dirs, graphics.interval);
}

// The range is half open: 2 to 5 covers the frames 2, 3 and 4, and equal bounds mean never behind.
bool KStateSpr::isBehind() const { return m_Spr.m_nFrame >= m_BehindFrom && m_Spr.m_nFrame < m_BehindTo; }

KNpcRes::KNpcRes() { m_Blur.Init(); }

KNpcRes::~KNpcRes() = default;

int KNpcRes::Init(const std::string& typeName, KNpcResList& list, int npcIndex) {
  // The list owns the node and shares it among all characters of this type; m_ResNode only borrows
  // it. On failure nothing else is reset.
  m_ResNode = list.AddNpcRes(typeName);
  if (!m_ResNode) return 0;
  m_NpcIndex = npcIndex;
  m_NpcAction = -1;
  // The loop below loads the sprites of column 0, so a first action that maps to column 0 needs no
  // reload.
  m_ResAction = 0;
  m_OrdinaryNpc = m_ResNode->isOrdinary();
  m_TreeLeaf.reset();
  m_HelmStyle = m_ArmorStyle = m_WeaponStyle = m_HorseStyle = m_PifengStyle = m_ChibangStyle = 0;
  m_RideHorse = 0;
  m_SoundName.clear();
  m_PartInfo = {};
  m_SortOrder = {};
  for (int layer = 0; layer < kNpcLayers; ++layer)
    for (int part = 0; part < kNpcParts; ++part) loadPart(layer, part, 0, layer);
  setShadow();
  for (KStateSpr& state : m_StateSpr) state.Release();
  for (KStateSpr& title : m_TitleSpr) title.Release();
  m_SpecialSpr.Release();
  m_FrameSpr.Release();
  m_MenuStateSpr.Release();
  m_MenuState = m_PrevMenuState = m_SleepState = 0;
  m_Blur.Init();
  return 1;
}

void KNpcRes::SetPos(int npcIndex, int x, int y, int z, int focus, int skipTree) {
  m_PosX = x;
  m_PosY = y;
  m_PosZ = z;
  if (focus) {
    g_ScenePlace->SetFocusPosition(x, y, z, false);
    gameLayer().setUiplayerPos(npcIndex, x, y, z);
  }
  // With skipTree the coordinates and the focus are already up to date, and only the place in the
  // scene stays as it was.
  if (skipTree) return;
  m_NpcIndex = npcIndex;
  g_ScenePlace->MoveObject(SceneObject::kNpc, npcIndex, x, y, z, m_TreeLeaf,
                           SceneLayer::kObjects | SceneLayer::kAbove);
}

void KNpcRes::Remove(int npcIndex) {
  gameLayer().ClearOtherNode(2, npcIndex);
  m_TreeLeaf.reset();
  m_Blur.Remove();
}

// `numbersFrom`: the layer whose tables say how many frames there are.
void KNpcRes::loadPart(int layer, int part, int style, int numbersFrom) {
  KSprControl& control = m_Parts[static_cast<size_t>(layer)][static_cast<size_t>(part)];
  // A part that the type lacks, or one without an entry for this action and style, ends up
  // released, so that no sprite of the former look remains.
  if (!m_ResNode || !m_ResNode->CheckPartExist(part)) return control.Release();
  const SpriteInfo* const file = m_ResNode->sprite(part, m_ResAction, style, layer);
  const SpriteInfo* const numbers = m_ResNode->sprite(part, m_ResAction, style, numbersFrom);
  if (!file || !numbers) return control.Release();
  control.SetSprFile(file->file, numbers->frames, numbers->dirs, numbers->interval);
}

void KNpcRes::loadGroup(int group, int style, int layer, int numbersFrom) {
  // Group 2, for instance, covers the parts 8 to 11.
  for (int part = group * kGroupParts; part < (group + 1) * kGroupParts; ++part)
    loadPart(layer, part, style, numbersFrom);
}

void KNpcRes::releaseGroup(int group, int layer) {
  for (int part = group * kGroupParts; part < (group + 1) * kGroupParts; ++part)
    m_Parts[static_cast<size_t>(layer)][static_cast<size_t>(part)].Release();
}

void KNpcRes::setShadow() {
  const CShadowFileName::Record* const shadow =
      m_ResNode ? m_ResNode->shadows().GetFile(m_ResAction) : nullptr;
  if (!shadow) return m_ShadowSpr.Release();
  m_ShadowSpr.SetSprFile(shadow->file, shadow->frames, shadow->dirs, shadow->interval);
  m_ShadowSpr.SetCenterPos(shadow->centerX, shadow->centerY);
}

// Changes to the sprites of another action, if the tables have one.
bool KNpcRes::takeAction(int npcAction, int weapon) {
  // A negative number means no entry for this mix of action, weapon and horse, and the former
  // sprites stay. An unchanged column needs no reload, because styles are loaded when they change.
  const int action = m_ResNode ? m_ResNode->GetActNo(npcAction, weapon, m_RideHorse) : -1;
  if (action < 0 || action == m_ResAction) return false;
  m_ResAction = action;
  UpdateActionNormal();
  return true;
}

int KNpcRes::SetDoing(int npcAction) {
  if (npcAction == m_NpcAction) return 1;
  // Kept even if no column is found, since a later change of weapon or horse looks this action up
  // again.
  m_NpcAction = npcAction;
  takeAction(npcAction, m_PartInfo[0][2].style);
  return 1;
}

int KNpcRes::SetAction(int npcAction) { return npcAction >= 0 && m_ResNode ? SetDoing(npcAction) : 0; }

int KNpcRes::SetRideHorse(int onHorse) {
  if (onHorse == m_RideHorse) return 1;
  m_RideHorse = onHorse;
  takeAction(m_NpcAction, m_PartInfo[0][2].style);
  return 1;
}

// Returns 1 if the sprites were loaded anew, through a new column or by force, and 0 if no column
// fits or nothing had to change.
int KNpcRes::UpdateAction(int force) {
  const int weapon = m_PartInfo[0][2].style;
  if (!m_ResNode || m_ResNode->GetActNo(m_NpcAction, weapon, m_RideHorse) < 0) return 0;
  if (takeAction(m_NpcAction, weapon)) return 1;
  if (force) UpdateActionNormal();
  return force != 0;
}

void KNpcRes::UpdateActionNormal() {
  for (int layer = 0; layer < kNpcLayers; ++layer) {
    for (int group = 0; group <= kCloakGroup; ++group) {
      const int style = m_PartInfo[static_cast<size_t>(layer)][static_cast<size_t>(group)].style;
      // Style 0 means no cloak, while for the groups before it style 0 is a look of its own. Wings
      // have no entry in m_PartInfo, so this loop leaves them alone.
      if (group == kCloakGroup && style < 1) {
        releaseGroup(group, layer);
      } else {
        loadGroup(group, style, layer, layer);
      }
    }
  }
  setShadow();
}

int KNpcRes::SetPartInfo(int layer, int group, int style, int extra) {
  if (layer < 0 || layer >= kNpcLayers || group < 0 || group > kCloakGroup || style < 0 || !m_ResNode)
    return 0;
  PartInfo& info = m_PartInfo[static_cast<size_t>(layer)][static_cast<size_t>(group)];
  if (style == info.style) return 1;
  // Stored before takeAction, which loads all groups from m_PartInfo; in the other order the
  // weapon would come back in its old style. Only the weapon of layer 0 has a say in the action.
  info = {style, extra};
  if (layer == 0 && group == static_cast<int>(KE_NPCRES_PART::Weapon) && takeAction(m_NpcAction, style))
    return 1;
  if (group == kCloakGroup && style == 0) {
    releaseGroup(group, layer);
  } else {
    loadGroup(group, style, layer, layer);
  }
  return 1;
}

// The type name doesn't switch m_ResNode; it only decides whether the riding flag may stay. A
// negative style leaves its group as it is, because SetPartInfo refuses it.
int KNpcRes::ChangeFeature(const std::string& typeName, int helm, int armor, int weapon, int horse,
                           int cloak) {
  if (typeName.empty() || !m_ResNode) return 0;
  if (typeName != "MainMan" && typeName != "MainLady") m_RideHorse = 0;
  const int styles[] = {helm, armor, weapon, horse, cloak};
  for (int group = 0; group <= kCloakGroup; ++group) SetPartInfo(0, group, styles[group], 0);
  return 1;
}

int KNpcRes::setGroup(int group, int style, int& stored) {
  const bool removable = group >= kCloakGroup;
  if (!m_ResNode || (style < 0 && !removable)) return 0;
  // Init loads style 0 of cloak and wings too while the stored style is 0. A request to take them
  // off must therefore run even if the number is unchanged.
  if (style == stored && (style >= 1 || !removable)) return 1;
  stored = style;
  for (int layer = 0; layer < kNpcLayers; ++layer) {
    if (removable && style < 1) {
      releaseGroup(group, layer);
    } else {
      // The frames, directions and interval come from layer 0 for every layer, which keeps the
      // layers in step.
      loadGroup(group, style, layer, 0);
    }
  }
  return 1;
}

int KNpcRes::SetHelm(int style) { return setGroup(0, style, m_HelmStyle); }
int KNpcRes::SetArmor(int style) { return setGroup(1, style, m_ArmorStyle); }
int KNpcRes::SetHorse(int style) { return setGroup(3, style, m_HorseStyle); }
int KNpcRes::SetPifeng(int style) { return setGroup(kCloakGroup, style, m_PifengStyle); }
int KNpcRes::SetChiBang(int style) { return setGroup(kWingsGroup, style, m_ChibangStyle); }

int KNpcRes::SetWeapon(int style) {
  if (!m_ResNode || style < 0) return 0;
  if (style == m_WeaponStyle) return 1;
  m_WeaponStyle = style;
  // The weapon is part of the lookup, so the column can change for the whole body; the shadow and
  // all groups have to follow.
  m_ResAction = m_ResNode->GetActNo(m_NpcAction, style, m_RideHorse);
  setShadow();
  const int styles[] = {m_HelmStyle,  m_ArmorStyle,  m_WeaponStyle,
                        m_HorseStyle, m_PifengStyle, m_ChibangStyle};
  for (int layer = 0; layer < kNpcLayers; ++layer)
    for (int group = 0; group <= kWingsGroup; ++group) loadGroup(group, styles[group], layer, 0);
  return 1;
}

// ---- Effects

void KNpcRes::SetState(const uint8_t* stateBytes, KNpcResList& list) {
  if (!stateBytes) return;
  const std::span<const uint8_t> wanted(stateBytes, kStateAttributes);
  // Releasing comes before adding and so frees places for new states within the same call. A state
  // that is still wanted isn't touched, and its animation goes on.
  for (KStateSpr& state : m_StateSpr)
    if (state.m_StateId && std::ranges::find(wanted, state.m_StateId) == wanted.end()) state.Release();
  for (const int id : wanted) {
    // This also catches a number that occurs twice in the input, as the first one has its place by
    // then.
    if (!id || std::ranges::find(m_StateSpr, id, &KStateSpr::m_StateId) != m_StateSpr.end()) continue;
    const CStateMagicTable::Graphics& graphics = list.m_StateGraphics.GetInfo(id);
    if (graphics.file.empty()) continue;
    // Position 1 owns the places 6 to 11, so positions must be 0 to 2. If all six places are taken
    // the state is left out, and the next call tries again.
    const auto first = m_StateSpr.begin() + graphics.position * kStatesAtPlace;
    const auto free =
        std::find_if(first, first + kStatesAtPlace, [](const auto& state) { return !state.m_StateId; });
    if (free != first + kStatesAtPlace) free->set(id, graphics);
  }
}

void KNpcRes::SetState(const KList& stateList, KNpcResList& list) {
  // The unused rest stays 0, which the other SetState skips. The numbers are packed into bytes and
  // so must not exceed 255.
  std::array<uint8_t, kStateAttributes> bytes{};
  size_t count = 0;
  for (KNode* item = stateList.GetHead(); item && count < bytes.size(); item = item->GetNext())
    if (const int graphics = static_cast<KStateNode*>(item)->m_StateGraphics; graphics > 0)
      bytes[count++] = static_cast<uint8_t>(graphics);
  SetState(bytes.data(), list);
}

void KNpcRes::SetSprState(int titleRow, KNpcResList& list) {
  int id = 0;
  // Title 1 is in row 2 of the table. Without a row, or with a number below 1 in it, all title
  // sprites are released.
  if (titleRow >= 1) g_PlayerTitle->GetInteger(titleRow + 1, "SpeicalGraphic", 0, &id);
  if (id < 1) {
    for (KStateSpr& title : m_TitleSpr) title.Release();
    return;
  }
  const CStateMagicTable::Graphics& graphics = list.m_StateGraphics.GetInfo(id);
  if (graphics.file.empty()) return;
  for (int place = 0; place < static_cast<int>(m_TitleSpr.size()); ++place) {
    KStateSpr& title = m_TitleSpr[static_cast<size_t>(place)];
    // Only one title graphic is shown at a time, so the other places are emptied. The same title
    // at its own place simply goes on.
    if (place != graphics.position) {
      title.Release();
    } else if (title.m_StateId != id) {
      title.set(id, graphics);
    }
  }
}

void KNpcRes::SetSpecialSpr(const char* file, int arg) {
  if (!file) return;
  play(m_SpecialSpr, file, arg, 100, 1000);
}

void KNpcRes::SetFrameSpr(const char* file, int x, int y, int height, int defaultInterval, int) {
  if (!file) return;
  play(m_FrameSpr, file, 0, defaultInterval, defaultInterval);
  m_FrameSpr.SetPos(x, y);
  // Only the height of the centre is replaced; the horizontal part stays as play left it.
  m_FrameSpr.SetCenterPos(m_FrameSpr.m_nCenterX, height);
}

void KNpcRes::SetMenuStateSpr(int menuState) {
  const std::string& file = g_NpcResList->m_MenuStateGraph.GetStateSpr(menuState);
  if (file.empty()) return m_MenuStateSpr.Release();
  play(m_MenuStateSpr, file, 0, 100, 1000);
}

void KNpcRes::SetMenuState(int menuState, const char*, int) {
  if (menuState < 0 || menuState >= MenuState::kCount) return;
  // The previous state moves only on a real change, so a repeated call doesn't overwrite it.
  // During sleep the new state is recorded but not shown, until SetSleepState(0) brings up its
  // sprite.
  if (menuState != m_MenuState) m_PrevMenuState = std::exchange(m_MenuState, menuState);
  if (!m_SleepState) SetMenuStateSpr(menuState);
}

void KNpcRes::SetSleepState(int on) {
  m_SleepState = on ? MenuState::kOther : 0;
  SetMenuStateSpr(on ? MenuState::kOther : m_MenuState);
}

// ---- Sounds

const std::string& KNpcRes::GetSoundName() {
  // Refreshes the name that PlaySound and StopSound use. After a change of action StopSound has to
  // come before this call, or the name of the sound that still plays is lost.
  if (m_ResNode) m_SoundName = m_ResNode->GetActionSoundName(m_ResAction);
  return m_SoundName;
}

void KNpcRes::PlaySound(int, int) {
  if (!m_SoundName.empty()) playSoundFile(m_SoundName);
}

void KNpcRes::StopSound() {
  if (!m_SoundName.empty()) stopSoundFile(m_SoundName);
}

int KNpcRes::GetSndVolume(int) { return static_cast<int>(options->_soundVolume * 100); }

std::string KNpcRes::GetShadowName(const std::string& name) { return KNpcResNode::GetShadowName(name); }

// Spreads one round of frames over 64 directions: with 16 frames, frame 20 gives 20 % 16 * 64 / 16
// = 16.
int KNpcRes::GetNormalNpcStandDir(int frame) const {
  const int frames = m_ResNode ? m_ResNode->GetTotalFrames(6, 1, m_HelmStyle, 16) : 0;
  return frames < 1 ? 0 : frame % frames * 64 / frames;
}
