/*
 * Lets a character fight with one main skill and eight skill keys, draws the keys into the HUD's
 * menu and saves the choices in an ini file. `restore` reads the character's sections, drops
 * skills that aren't learned, fills free keys and then turns on an aura. A press or an aimed cast
 * ends either in `chooseAura` or in an order that uses the skill later. `refresh` runs in each
 * frame, replaces a main skill that was taken back and moves the cooldown shades. The functions of
 * `KgameWorld` at the end pass calls on to the same object.
 */
#include "older/windows/game/AttackKeys.h"

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "core/settings/KIniFile.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/WorldTouches.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"
#include "older/world/skills/KSkillList.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr char kChoices[] = "accinfo.ini";
// Sizes before a key's scale: a key of scale 1.5 is 60 wide, one of scale 1.2 is 48. The icon's
// circle of 36 leaves a rim of 2 on each side.
constexpr float kKeySize = 40, kIconRadius = 18;

ISkill* skillOf(int id) { return g_SkillManager->GetSkill(id, 1); }

// The skill's own picture may have changed since another one was saved.
std::string iconOf(int skill, const std::string& otherwise) {
  const ISkill* const known = skillOf(skill);
  const std::string icon = known ? known->getIconPath() : "";
  return icon.empty() ? otherwise : icon;
}

// That of a skill without a picture is the usual one.
std::string frameOf(const std::string& icon) {
  const std::string frame = sprFrame(icon, 0);
  return frame.empty() ? sprFrame(kDefaultSkillIcon, 0) : frame;
}

// Needs a player who has a figure, so `refresh`, which runs in each frame, asks `hasNpc` first.
KNpc& own() { return Player[1].npc(); }

// The server may have taken it back since it was put on a key.
bool isLearned(int skill) { return own().m_SkillList.GetCurrentLevel(skill) > 0; }

// Without an index this is the section of the main attack and the aura. If the name's number is
// 1234, that is "skill_1234", and the fourth key has "skill_1234_3".
std::string sectionOf(int index = -1) {
  const uint32_t name = g_FileName2Id(own().m_Name.c_str());
  return index < 0 ? textf("skill_%u", name) : textf("skill_%u_%d", name, index);
}

// A missing entry gives 0, which the callers take as no skill or as the first way of aiming.
int numberIn(const KIniFile& file, const std::string& section, const char* key) {
  int value = 0;
  file.GetInteger(section.c_str(), key, 0, &value);
  return value;
}

// `FindValue` may give null, from which no string may be made. With an empty text `frameOf` ends
// at the usual picture.
std::string textIn(const KIniFile& file, const std::string& section, const char* key) {
  const char* const text = file.FindValue(section.c_str(), key);
  return text ? text : "";
}

// Loads the file anew and changes one section, so that what others have saved in the meantime
// stays. Skill 0 with an empty icon marks the key as free.
void saveKey(int index, int skill, int genre, int mode, const std::string& icon) {
  KIniFile file;
  if (!file.Load(kChoices, 1)) return;
  const std::string section = sectionOf(index);
  file.WriteInteger(section.c_str(), "right", skill);
  file.WriteInteger(section.c_str(), "genre_p", genre);
  file.WriteInteger(section.c_str(), "model_p", mode);
  file.WriteString(section.c_str(), "path_p", icon.c_str());
  file.Save(kChoices);
}

// Characters of the same name on other servers share the saved keys, so a skill may be on several of them.
void forgetKeysOf(int skill) {
  // This copy is only read. `saveKey` loads and saves one of its own for each key it empties, so
  // the two don't overwrite each other.
  KIniFile file;
  file.Load(kChoices);
  for (int i = 0; i < AttackKeys::kCount; ++i)
    if (numberIn(file, sectionOf(i), "right") == skill) saveKey(i, 0, 0, 0, "");
}

// The aura is switched on before the file is touched: if loading fails, it still works but isn't
// remembered.
void chooseAura(int skill) {
  AttackKeys::switchOnAura(skill);
  KIniFile file;
  if (!file.Load(kChoices, 1)) return;
  file.WriteInteger(sectionOf().c_str(), "aura", skill);
  file.Save(kChoices);
}

// The order may run later than the touch, when the view has moved. So the point is kept as one of
// the map and turned back into a point of the screen just before use. The skill is kept as a
// number and looked up again for the same reason.
void useWhenFree(int skill, Vec2 at, int target) {
  const MapPoint aim({static_cast<int>(at.x), static_cast<int>(at.y)});
  Player[1].m_orders.give(skill, [skill, aim, target] {
    const ISkill* const known = skillOf(skill);
    if (!g_pCoreShell || !known) return true;
    // In town nobody is attacked, and a way goes on.
    if (!own().m_FightMode && (known->IsTargetEnemy() || g_fp->isFollowing())) return true;
    // The walk ends and the right skill is set before `UseSkill`. In town this line is reached
    // only if no way is being followed.
    leaveWay();
    Player[1].SetRightSkill(skill);
    const ViewPoint now = aim.onScreen();
    g_pCoreShell->UseSkill(now.x, now.y, skill, target);
    return true;
  });
}

// Each key is placed relative to the one before, so moving one also moves the later ones of its
// arc.
struct KeyPlace {
  Vec2 at;  // from the key before; the first of an arc: from the lower right corner, without its own half
  float scale;
  bool startsArc = false;
};
constexpr KeyPlace kKeyPlaces[AttackKeys::kCount] = {
    {{-215, -5}, 1.5f, true}, {{20, 65}, 1.5f},         {{35, 55}, 1.5f}, {{60, 30}, 1.5f},
    {{65, -30}, 1.5f},        {{-255, 40}, 1.2f, true}, {{35, 75}, 1.2f}, {{65, 65}, 1.2f}};

// Adds up the steps from the start of the arc. Key 0 lies at (width - 20 - 215, 20 - 5) = (width -
// 235, 15) and key 1 at (width - 215, 80). Key 5 starts the outer arc, which drops the sum so far:
// (width - 275, 60).
Vec2 placeOf(int index) {
  Vec2 at;
  for (int i = 0; i <= index; ++i) {
    const KeyPlace& place = kKeyPlaces[i];
    at = place.startsArc ? Vec2{visibleSize.width - kKeySize / 2, kKeySize / 2} + place.at : at + place.at;
  }
  return at;
}

}  // namespace

// Fits the longer side into the circle: with radius 18, a picture of 72 x 60 is scaled by 36 / 72
// = 0.5 to 36 x 30. Null if the picture has no frame.
Node* roundIcon(const std::string& frame, float radius) {
  Sprite* const icon = Sprite::create(frame);
  if (!icon->frame()) return nullptr;
  const Size size = icon->size();
  icon->setScale(2 * radius / std::max(size.width, size.height));
  Shapes* const circle = make<Shapes>();
  circle->disc({0, 0}, radius, kWhite, 50);
  Clip* const clip = Clip::create(circle);
  clip->addChild(icon);
  return clip;
}

// ---- The main attack

bool AttackKeys::setMain(int skill, const std::string& icon) {
  // The skill changes even if no picture is found; the result speaks only of the picture.
  // Forgetting `m_lostMain` here means that a newly set attack isn't replaced by an older one that
  // is learned again.
  if (!KSkillManager::isId(skill)) return false;
  m_nMainSkillId = skill;
  m_lostMain = 0;
  Player[1].SetLeftSkill(skill, true);
  const std::string frame = frameOf(icon);
  if (!frame.empty()) m_hud.showMainSkill(frame);
  return !frame.empty();
}

// Isn't saved, so the attack the player chose stays in the file.
void AttackKeys::setWeaponAttack() {
  const int weapon = own().GetCurActiveWeaponSkill();
  setMain(weapon, iconOf(weapon, kDefaultSkillIcon));
}

// The server takes skills back when their points are to be spent anew, perhaps on the same ones. Until it has
// sent the list of skills, that of the weapon is missing, too.
void AttackKeys::renewMain() {
  // Say skill 300 is the main attack and is taken back. Once the weapon's skill is known, the
  // weapon's attack takes over and 300 is remembered. When 300 has a level again, the first branch
  // puts it back. A plain attack also follows a change of weapon here, and keeps what was
  // remembered.
  const int weapon = own().GetCurActiveWeaponSkill();
  const bool isPlain = KSkillList::isBasic(m_nMainSkillId);
  const bool isLost = !isPlain && m_nMainSkillId > 0 && !isLearned(m_nMainSkillId) && isLearned(weapon);
  const int lost = isLost ? m_nMainSkillId : m_lostMain;
  if (isLearned(lost)) {
    setMain(lost, iconOf(lost, kDefaultSkillIcon));
  } else if (m_nMainSkillId != weapon && (isPlain || isLost)) {
    setWeaponAttack();
    // Must come after `setWeaponAttack`, because `setMain` sets it to 0.
    m_lostMain = lost;
  }
}

void AttackKeys::saveMain(int skill, int genre, const std::string& icon) {
  KIniFile file;
  // Without a name the section would be that of an empty name, not of this character.
  if (own().m_Name.empty() || !file.Load(kChoices, 1)) return;
  const std::string section = sectionOf();
  file.WriteInteger(section.c_str(), "left", skill);
  file.WriteInteger(section.c_str(), "genre", genre);
  file.WriteString(section.c_str(), "path", icon.c_str());
  file.Save(kChoices);
}

// ---- The eight keys

bool AttackKeys::put(int skill, int mode, int genre, const std::string& icon, bool toggle) {
  // A skill is never on two keys. If it is on one already, `toggle` with another mode changes the
  // mode, `toggle` with the same mode takes it off, and without `toggle` nothing happens.
  // Otherwise it goes to the first free key.
  if (!KSkillManager::isId(skill)) return false;
  const int holder = getIndexBySkillID(skill);
  if (holder >= 0) {
    if (toggle && m_AuxSkill[static_cast<size_t>(holder)].mode != mode) {  // only another way of aiming
      m_AuxSkill[static_cast<size_t>(holder)].mode = mode;
      saveKey(holder, skill, genre, mode, icon);
    } else if (toggle) {
      // `clear` frees the key in memory and on the screen, `forgetKeysOf` in the file. Without the
      // second, `restore` would bring the skill back.
      clear(holder);
      forgetKeysOf(skill);
    }
    return true;
  }
  for (int i = 0; i < kCount; ++i) {
    Key& key = m_AuxSkill[static_cast<size_t>(i)];
    if (key.skill > 0) continue;
    key = {.skill = skill, .mode = mode};
    if (!build(i, icon)) return true;
    // Only a skill put there by a toggle becomes the active aura. This saves the file by itself,
    // and `saveKey` then loads it again, so both entries are kept.
    if (const ISkill* const known = skillOf(skill); toggle && known && known->IsAura()) chooseAura(skill);
    saveKey(i, skill, genre, mode, icon);
    return true;
  }
  return false;
}

// The key's skill must be set before, since name, tag and aura depend on it. The menu owns the
// nodes; the key holds weak pointers, so `refresh` checks the button before it uses the others.
bool AttackKeys::build(int index, const std::string& icon) {
  const KeyPlace& place = kKeyPlaces[index];
  Key& key = m_AuxSkill[static_cast<size_t>(index)];
  const int skill = key.skill;
  KuiMyMenu* const menu = m_hud.m_pAuxSkillMenu;
  const std::string frame = frameOf(icon);
  if (frame.empty() || !menu) return false;

  Sprite* const button = Sprite::create("mainskillmix.png");
  button->setSize({kKeySize, kKeySize});
  button->setScale(place.scale);
  button->setName("skill-" + std::to_string(skill));
  const Vec2 middle{kKeySize / 2, kKeySize / 2};
  button->add(roundIcon(frame, kIconRadius), middle, 3);
  menu->add(button, placeOf(index));
  button->setTag(skill);
  key.button = button;

  // A dark square, cut to the icon's circle. It is shifted by half a key so that its corner lies
  // at the key's corner, and `refresh` finds it by tag 1 to change its height.
  Shapes* const circle = make<Shapes>();
  circle->disc({0, 0}, kIconRadius, kWhite, 50);
  Clip* const mask = Clip::create(circle);
  LayerColor* const dark = LayerColor::create({0, 0, 0, 100}, {kKeySize, kKeySize});
  mask->add(dark, Vec2{} - middle)->setTag(1);
  mask->setVisible(false);
  key.mask = button->add(mask, middle, 9);

  if (const ISkill* const known = skillOf(skill); known && known->IsAura()) {
    Sprite* const aura = button->add(Sprite::create("ui/skill_selected.png"), middle, 10);
    aura->setSize({kKeySize, kKeySize});
    aura->setScale(1.3f);
    aura->run(act::forever(act::rotateBy(1, 360)));
    key.aura = aura;
  }
  Label* const seconds = Label::create("", {.size = 20, .color = kYellow, .outline = 2});
  // Undoes the key's scale, 1.5 x 1 / 1.5 = 1, so the seconds are equally large on both arcs.
  seconds->setScale(1 / place.scale);
  seconds->setVisible(false);
  key.seconds = button->add(seconds, middle, 10);
  return true;
}

void AttackKeys::clear(int index) {
  Key& key = m_AuxSkill[static_cast<size_t>(index)];
  // Must come before the key is emptied, as it compares the key's skill. Otherwise the aura would
  // go on without a key.
  if (key.skill > 0 && own().m_AuraSkillId == key.skill) own().SetAuraSkill(0);
  if (key.button) key.button->removeFromParent();
  key = {};
}

// Adds to the keys and doesn't empty them: one that has a skill keeps it, and a skill that is on a
// key already is skipped. `activateAuras` comes last because it chooses among the filled keys.
void AttackKeys::restore() {
  for (Key& key : m_AuxSkill) key.nextUse = 0;  // each server counts its ticks from another time
  KIniFile file;
  file.Load(kChoices);
  // Another character of that name may have saved them.
  const auto learned = [&file](const std::string& section, const char* key) {
    const int skill = numberIn(file, section, key);
    return isLearned(skill) ? skill : 0;
  };
  const int attack = learned(sectionOf(), "left");
  if (attack) {
    setMain(attack, iconOf(attack, textIn(file, sectionOf(), "path")));
  } else {
    setWeaponAttack();
  }
  for (int i = 0; i < kCount; ++i) {
    const std::string section = sectionOf(i);
    const int skill = learned(section, "right");
    Key& key = m_AuxSkill[static_cast<size_t>(i)];
    if (!KSkillManager::isId(skill) || key.skill > 0 || getIndexBySkillID(skill) >= 0) continue;
    key = {.skill = skill, .mode = numberIn(file, section, "model_p")};
    build(i, iconOf(skill, textIn(file, section, "path_p")));
  }
  activateAuras();
}

// Changes only the file, in one go; the keys on the screen stay. The entries "model_p" and "aura"
// are left, and mean nothing while no skill is saved with them.
void AttackKeys::forget() {
  KIniFile file;
  if (!file.Load(kChoices, 1)) return;
  const auto empty = [&](const std::string& section, const char* skill, const char* genre, const char* icon) {
    file.WriteInteger(section.c_str(), skill, 0);
    file.WriteInteger(section.c_str(), genre, 0);
    file.WriteString(section.c_str(), icon, "");
  };
  empty(sectionOf(), "left", "genre", "path");
  for (int i = 0; i < kCount; ++i) empty(sectionOf(i), "right", "genre_p", "path_p");
  file.Save(kChoices);
}

// Skill 0 is on no key, although free keys hold 0.
int AttackKeys::getIndexBySkillID(int skill) const {
  for (int i = 0; i < kCount; ++i)
    if (skill > 0 && m_AuxSkill[static_cast<size_t>(i)].skill == skill) return i;
  return -1;
}

int AttackKeys::modeOf(int skill) const {
  const int index = getIndexBySkillID(skill);
  return index < 0 ? 0 : m_AuxSkill[static_cast<size_t>(index)].mode;
}

// ---- Using them

void AttackKeys::auxiliaryskillCallback(int skill) const {
  const ISkill* const known = skillOf(skill);
  if (!known) return;
  if (!isLearned(skill)) return tellPlayer("Chưa học võ công này.");
  if (known->IsAura()) return chooseAura(skill);
  constexpr int kFindsItsTarget = 1;
  // The last touch gives only a direction to start from; the target value 1 leaves the choice to
  // the skill's use.
  useWhenFree(skill, g_GameWorld ? g_GameWorld->m_lastTouch : Vec2{}, kFindsItsTarget);
}

// The current aura is switched off first, even if it is the same one.
void AttackKeys::switchOnAura(int skill) {
  own().SetAuraSkill(0);
  own().SetAuraSkill(skill);
}

// An aura has no aim, so the point is dropped for it. For others -1 stands in place of a target.
void AttackKeys::cast(int skill, float x, float y) const {
  const ISkill* const known = skillOf(skill);
  if (!known) return;
  if (known->IsAura()) return chooseAura(skill);
  constexpr int kAtThePoint = -1;
  useWhenFree(skill, {x, y}, kAtThePoint);
}

// `until` is a tick of the server, while the rate comes from the figure's own delay for this
// skill. With a delay of 40 ticks the rate is 0.025; without a delay it is 0, which avoids a
// division by zero.
void AttackKeys::startCooldown(int skill, uint32_t until) {
  const int index = getIndexBySkillID(skill);
  const ISkill* const known = skillOf(skill);
  if (index < 0 || !known) return;
  const int delay = own().castDelay(*known);
  Key& key = m_AuxSkill[static_cast<size_t>(index)];
  key.nextUse = until;
  key.cooldownRate = delay > 0 ? 1 / static_cast<float>(delay) : 0;
}

// Takes the first learned aura on the keys unless the saved one is found, too. With auras 10 and
// 20 on the keys and 20 saved, 10 is taken first and then replaced by 20. The file isn't changed.
void AttackKeys::activateAuras() const {
  KIniFile file;
  file.Load(kChoices);
  const int chosen = numberIn(file, sectionOf(), "aura");
  int aura = 0;
  for (const Key& key : m_AuxSkill)
    if (const ISkill* const known = skillOf(key.skill); known && known->IsAura() && isLearned(key.skill))
      if (!aura || key.skill == chosen) aura = key.skill;
  if (aura) own().SetAuraSkill(aura);
}

void AttackKeys::refresh() {
  const uint32_t now = SubWorld->m_dwCurrentTime;
  const int aura = Player[1].hasNpc() ? own().m_AuraSkillId : 0;
  if (Player[1].hasNpc()) renewMain();
  for (Key& key : m_AuxSkill) {
    if (key.skill <= 0 || !key.button) continue;
    if (key.aura) key.aura->setVisible(aura == key.skill);
    // The signed difference stays right when the tick counter starts again at 0: with `nextUse` 5
    // and now 4294967291 it is 10.
    const auto left = static_cast<int32_t>(key.nextUse - now);
    const bool cools = key.nextUse != 0 && left > 0;
    // An ended cooldown is wiped. Its old tick would otherwise seem to lie ahead again once the
    // counter has gone half its range further.
    if (!cools) key.nextUse = 0;
    key.mask->setVisible(cools);
    key.seconds->setVisible(cools);
    if (!cools) continue;
    const auto ticks = static_cast<float>(left);
    // With a rate of 0.025, 20 ticks left give half the height. 60 ticks would give 1.5 and are
    // cut to 1, so the shade doesn't leave the key.
    key.mask->child(1)->setScale(1, std::min(1.f, ticks * key.cooldownRate));
    key.seconds->setText(textf("%.1f", static_cast<double>(ticks / kTicksPerSecond)));
  }
}

// ---- What the game layer offers

void KgameWorld::setattackSprInfo(int skill, int genre, const char* picture, bool save) {
  if (!picture || !KSkillManager::isId(skill)) return;
  if (save) UiSoundPlay_Ui(kPlacedSound);
  // Saved only if a picture was found, and only after the attack was set.
  if (m_attackKeys->setMain(skill, picture) && save) AttackKeys::saveMain(skill, genre, picture);
}

void KgameWorld::setaauxiliaryskillInfo(int skill, int model, int genre, const char* picture, bool toggle) {
  if (!picture || !KSkillManager::isId(skill)) return;
  // Wrong numbers were turned away above, so false can only mean that all keys are taken.
  if (m_attackKeys->put(skill, model, genre, picture, toggle)) {
    UiSoundPlay_Ui(kPlacedSound);
  } else {
    tellPlayer("Các phím võ công đã đầy, hãy gỡ bớt một võ công!");
  }
}

void KgameWorld::activateAuras() { m_attackKeys->activateAuras(); }
void KgameWorld::customSkillAttack(int skill, float x, float y) { m_attackKeys->cast(skill, x, y); }
bool KgameWorld::InAuxiliary(int skill) { return m_attackKeys->getIndexBySkillID(skill) >= 0; }
// The two arguments change places here.
void KgameWorld::setSkillNextUseTime(uint32_t tick, int skill) { m_attackKeys->startCooldown(skill, tick); }

void KgameWorld::useSkillModel(int mode) {
  constexpr const char* kTexts[] = {"Che do ky nang: tu tim muc tieu",
                                    "Che do ky nang: chi dinh keo tha muc tieu",
                                    "Che do ky nang: dieu huong ky nang nhanh"};
  // Any other mode becomes 0, which also keeps the index within the three texts.
  m_nSkillAimMode = mode == 1 || mode == 2 ? mode : 0;
  tellPlayer(kTexts[m_nSkillAimMode]);
}
