#include "sandbox/tour/OlderHunt.h"

#include <algorithm>
#include <set>

#include "older/windows/game/KgameWorld.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "sandbox/older/OlderApplication.h"
#include "sandbox/tour/Controls.h"

namespace tour {
namespace {

const KNpc& own() { return ::Player[1].npc(); }

// The monster that he fights and has already wounded; 0: none.
uint32_t fought() {
  const KNpc& target = Npc[std::max(own().m_TargetNpc, 0)];
  const bool isWounded = own().m_TargetNpc > 0 && target.m_Kind == NpcKind::kMonster &&
                         target.m_CurrentLife > 0 && target.m_CurrentLife < target.m_CurrentLifeMax;
  return isWounded ? target.m_ID : 0;
}

bool seesMonster(int range) {
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
    if (Npc[slot].m_Kind == NpcKind::kMonster && Npc[slot].m_CurrentLife > 0 &&
        NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot) < range)
      return true;
  return false;
}

std::set<uint32_t> gearInBag() {
  std::set<uint32_t> gear;
  KItemList& items = ::Player[1].m_ItemList;
  for (const ItemListEntry* entry = items.GetFirstItem(); entry && entry->nIdx; entry = items.GetNextItem())
    if (Place{entry->nPlace} == Place::Bag && Item[entry->nIdx].Genre == ItemGenre::kEquipment)
      gear.insert(Item[entry->nIdx].ServerId);
  return gear;
}

bool isOffered(Auto option) { return option != Auto::DanhTheoToaDoCK; }  // it needs a list in a file

void chooseOptions(const OlderHunt::Below& below) {
  constexpr float kShares[] = {0.5f, 1, 1, 2};  // of the usual number
  constexpr size_t kUsual = 4;                  // as it is without a choice, for one out of so many
  for (const AutoOption& option : autoOptionTable()) {
    if (below(kUsual) == 0 || !isOffered(option.id)) continue;
    if (option.kind == AutoOption::Check)
      autoOptions->set(option.id, below(2) == 0);
    else if (option.kind == AutoOption::Choice)
      autoOptions->set(option.id, "#" + std::to_string(1 + below(rowsOf(option).size() + 1)));
    else if (option.kind == AutoOption::Number)
      autoOptions->set(option.id, textf("%.0f", static_cast<float>(std::atoi(option.absent)) *
                                                    kShares[below(std::size(kShares))]));
  }
  autoOptions->m_attributeFilter.clear();  // of the gear that he keeps
  if (below(2) == 0) autoOptions->m_attributeFilter.push_back({.attribute = 1, .name = "any", .least = 1000});
  autoOptions->set(Auto::FightNpcCK, true);
  if (autoOptions->on(Auto::QuanhDiemCK)) autoOptions->fightAroundHere();
}

}  // namespace

OlderHunt::~OlderHunt() {
  if (g_pCoreShell) g_pCoreShell->SetCallDataChangedNofify(&g_ClientCallback);
}

void OlderHunt::begin(const OlderHunt::Below& below) {
  g_pCoreShell->SetCallDataChangedNofify(this);
  if (isOn()) AutoPlay::setAutoPlay(true);
  m_player.input.wait(0.1f);  // until it has ended
  if (!g_GameWorld->autoCallback(nullptr, false)) return;
  chooseOptions(below);
  g_GameWorld->closeDialog(false);
  fillSkillKeys();               // those of the Vietnamese edition are set in its windows
  constexpr size_t kByHand = 4;  // he fights by hand alone, one time out of so many
  if (below(kByHand) > 0) AutoPlay::setAutoPlay(false);
}

// ---- Acts by hand

std::string OlderHunt::act(const Below& below) {
  constexpr std::string (OlderHunt::*kActs[])(const Below&) = {
      &OlderHunt::changeOptions, &OlderHunt::pressAttack, &OlderHunt::pressAttack, &OlderHunt::throwAway,
      &OlderHunt::pickUp};
  const auto entry = [] { return ::Player[1].hasNpc() ? own().m_ID : 0; };
  const uint32_t former = entry();
  const std::string wrong = (this->*kActs[below(std::size(kActs))])(below);
  return entry() == former ? wrong : "";  // else the line was lost, and requests with it
}

std::string OlderHunt::changeOptions(const Below& below) {
  const auto table = autoOptionTable();
  const AutoOption& any = table[below(table.size())];
  const Auto changed = below(2) == 0 ? Auto::AutoPickUpCK : any.id;
  if (optionOf(changed).kind == AutoOption::Check && isOffered(changed) && changed != Auto::FightNpcCK)
    autoOptions->set(changed, !autoOptions->on(changed));
  return "";
}

// Whom he fights stays his enemy.
std::string OlderHunt::pressAttack(const Below& below) {
  constexpr float kFight = 20, kBlow = 5, kEffect = 0.8f;  // seconds
  constexpr int kNear = 300;
  std::vector<Control> keys;
  for (const Control& control : controlsOnScreen(nullptr))
    if (control.node->name() == "attack" || control.node->name().starts_with("skill-"))
      keys.push_back(control);
  if (keys.empty()) return "";
  const Control& key = keys[below(keys.size())];
  if (!isOn()) m_player.tapAt(key.center);
  m_player.holdsWithin(kFight, [] { return fought() != 0; });
  const uint32_t enemy = fought();
  // After vain blows automatic play gives a monster up by itself, so press right after one that has hurt it.
  const int life = Npc[std::max(own().m_TargetNpc, 0)].m_CurrentLife;
  const auto isHurt = [&] { return fought() == enemy && Npc[own().m_TargetNpc].m_CurrentLife < life; };
  if (enemy == 0 || !m_player.holdsWithin(kBlow, isHurt)) return "";
  const std::string name = key.node->name();
  const float pressed = m_player.seconds();
  m_player.tapAt(key.center);
  std::string wrong;
  m_player.holdsWithin(kEffect, [&] {
    const int slot = NpcSet->SearchID(enemy);
    const KNpc& left = Npc[std::max(slot, 0)];
    const int next = own().m_TargetNpc;
    if (slot < 1 || left.m_CurrentLife <= 0 || left.m_Doing == Doing::kDeath) return true;
    if (next > 0 && next != slot && Npc[next].m_Kind == NpcKind::kMonster &&
        NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot) < kNear)
      wrong = textf("an attack key makes him leave a monster: %s, %.1f s before, one with %d of %d life",
                    name.c_str(), m_player.seconds() - pressed, left.m_CurrentLife, left.m_CurrentLifeMax);
    return !wrong.empty();
  });
  return wrong;
}

bool OlderHunt::keeps(uint32_t item, float seconds) const {
  return !m_player.holdsWithin(seconds, [item] { return !gearInBag().contains(item); });
}

std::string OlderHunt::throwAway(const Below& below) {
  constexpr float kAnswer = 3, kBack = 5;  // seconds
  const std::set<uint32_t> gear = gearInBag();
  if (gear.empty()) return "";
  const uint32_t item = *std::next(gear.begin(), static_cast<int>(below(gear.size())));
  KItemList& items = ::Player[1].m_ItemList;
  for (const ItemListEntry* entry = items.GetFirstItem(); entry && entry->nIdx; entry = items.GetNextItem())
    if (Item[entry->nIdx].ServerId == item) {
      ask(request::ThrowItem{entry->nIdx, ask(query::IsAutomatic{})});
      break;
    }
  if (keeps(item, kAnswer)) return "";  // it is protected
  const bool isBack = m_player.holdsWithin(kBack, [item] { return gearInBag().contains(item); });
  return isBack ? "gear that he has thrown away is back in his bag" : "";
}

std::string OlderHunt::pickUp(const Below&) {
  constexpr float kSeen = 1, kAnswer = 3, kThrownAway = 8;  // seconds
  const int thing = std::stoi(m_player.tell("older-loot " + own().m_Name + " 0 ring"));
  if (!m_player.holdsWithin(kSeen, [thing] { return ObjSet->FindID(thing) != 0; })) return "";
  const auto ring = static_cast<uint32_t>(Object_[ObjSet->FindID(thing)].m_ItemValue);
  g_GameWorld->pickCallback(nullptr);
  if (::Player[1].m_itemNotes.of(ring) != ItemNote::AskedByHand) return "";  // something else lies nearer
  const bool isPicked = m_player.holdsWithin(kAnswer, [ring] { return gearInBag().contains(ring); });
  if (!isPicked || keeps(ring, kThrownAway) || !own().m_FightMode) return "";  // in town it is sold as junk
  return "gear that he has picked up by hand is gone";
}

// ---- What can be seen of it

bool OlderHunt::isOn() { return AutoPlay::OpenAutoPlay() != 0; }

bool OlderHunt::hasWork() {
  const AutoOptions& options = *autoOptions;
  if (!isOn()) return false;
  if (!own().m_FightMode) return options.on(Auto::AIFullAutoCK) && options.on(Auto::AIXaPhuCK);
  return !options.fightsAroundPoint() || seesMonster(options.number(Auto::RadiusEdit));
}

void OlderHunt::CoreDataChanged(const std::any& notice) {
  constexpr std::string_view kGains[] = {"Kinh nghiệm", "Nhận được", "Chúc mừng"};
  const auto* const text = std::any_cast<notice::Text>(&notice);
  if (text && std::ranges::none_of(kGains, [&](std::string_view gain) {
        return std::string_view(text->message.text).starts_with(gain);
      }))
    ++m_lines;
  g_ClientCallback.CoreDataChanged(notice);
}

std::string OlderHunt::deeds() {
  const KNpc& target = Npc[std::max(own().m_TargetNpc, 0)];
  return textf("%d %d %d %d", ::Player[1].m_nExp, own().m_CurrentLife, own().m_CurrentMana,
               own().m_TargetNpc > 0 ? target.m_CurrentLife : 0);
}

std::string OlderHunt::situation() {
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  std::string text =
      textf("on map %d at %d,%d, life %d of %d, doing %d, status %d, target %d:", SubWorld->m_SubWorldID, x,
            y, own().m_CurrentLife, own().m_CurrentLifeMax, own().m_Doing,
            static_cast<int>(autoState->m_nStatus), own().m_TargetNpc);
  for (const AutoOption& option : autoOptionTable())
    if (option.kind == AutoOption::Check ? autoOptions->on(option.id)
                                         : autoOptions->text(option.id) != option.absent)
      text += std::string(" ") + option.key +
              (option.kind == AutoOption::Check ? "" : "=" + autoOptions->text(option.id));
  return text;
}

}  // namespace tour
