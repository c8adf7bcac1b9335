// The characters of the older game: they appear, walk, fight, die and leave; and the windows about them.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Shows how the client takes in what the realm does to its figures. Commands place, wound and kill
// them, and the checks then read the client's own table, where a figure is found by name or id and
// slot 0 means that it isn't there. The order follows the places: the windows and the marks over
// heads need the town and its people, and `monsters` then moves the hero to the field, after which
// the other player must have vanished.
constexpr char kHero[] = "PhongVân", kOther[] = "LãngTử", kSeller[] = "HắcPhong", kFallen[] = "TiểuMai";

int slotOf(const char* name) { return NpcSet->SearchName(name, -1); }
int slotOf(uint32_t id) { return NpcSet->SearchID(id); }

void goTo(Player& player, int map, realm::Cell cell) {
  const realm::OlderPlace place = realm::olderPlaceOf(map, cell);
  player.tell(textf("older-place %s %d %d %d", kHero, map, place.x, place.y));
  // The command returns before the client has changed maps, and figures found until then would be
  // those of the old one.
  player.waitUntil("the map is shown", [&] { return SubWorld->m_SubWorldID == map; });
}

// The command's answer is the new figure's id. Waiting for its slot lets the callers read
// Npc[slotOf(id)] at once.
uint32_t spawn(Player& player, int row, int dx, int dy) {
  const auto id =
      static_cast<uint32_t>(std::stoul(player.tell(textf("older-spawn %s %d %d %d", kHero, row, dx, dy))));
  player.waitUntil("the figure appears", [&] { return slotOf(id) > 0; });
  return id;
}

void monsters(Player& player) {
  const realm::OlderPlace beside = realm::olderPlaceOf(realm::kOlderField, {32, 60});
  player.tell(textf("older-place %s %d %d %d", kFallen, beside.map, beside.x, beside.y));
  // Done while the hero is still in town, so that the client doesn't see the death and has to
  // learn from the first sight of him that he is dead.
  player.tell(textf("older-kill %s", kFallen));
  goTo(player, realm::kOlderField, {29, 62});
  player.checkSoon("who has died before lies there",
                   [] { return slotOf(kFallen) > 0 && isGone(Npc[slotOf(kFallen)]); });
  const uint32_t boar = spawn(player, realm::olderTemplate::kBoar, 100, 20);
  spawn(player, realm::olderTemplate::kTiger, -110, 80);
  player.input.wait(0.5f);
  player.picture("monsters");
  // Little enough to leave the boar alive: the check below reads its life and finds it lower than
  // the greatest.
  player.tell(textf("older-wound %s %u 30", kHero, boar));
  player.checkSoon("the boar is hurt", [&] {
    const KNpc& npc = Npc[slotOf(boar)];
    return npc.m_CurrentLife < npc.m_CurrentLifeMax;
  });

  // Until here the monsters were held still. They are let go just long enough for one of them to
  // wound the hero, and held again after the picture.
  player.tell("freeze off");
  player.checkSoon("the monsters strike back",
                   [] { return ::Player[1].npc().m_CurrentLife < ::Player[1].npc().m_CurrentLifeMax; });
  player.picture("a fight");
  player.tell("freeze on");
  player.tell(textf("older-wound %s %u 1000", kHero, boar));
  player.checkSoon("the boar dies", [&] {
    const int slot = slotOf(boar);
    // Between two tries the figure may have finished dying and lost its slot, so an empty slot
    // counts as well as the dying itself.
    return !slot || Npc[slot].m_Doing == Doing::kDeath;
  });
  player.picture("the boar dies");
  player.checkSoon("the boar is gone", [&] { return !slotOf(boar); });
}

void marks(Player& player) {
  int x = 0, y = 0;
  ::Player[1].npc().GetMpsPos(&x, &y);
  // Placed relative to the hero, wherever he stands after `windows`, so that the seller comes into
  // the picture.
  player.tell(textf("older-place %s %d %d %d", kSeller, realm::kOlderTown, x - 130, y + 150));
  player.tell(textf("older-stall %s potion_life 100", kSeller));
  player.checkSoon("a stall's sign, guild and title over a head", [] {
    const KNpc& seller = Npc[slotOf(kSeller)];
    return seller.m_IsStall && !seller.m_TongName.empty() && seller.m_TitleId > 0;
  });
  player.input.wait(1);
  player.picture("marks over heads");
}

void windows(Player& player) {
  player.tap("ui_vn/toolbar/nhanvat.png");
  player.checkpoint("the own character", "add strength");
  // Noted before the tap, as the strength may change only after the confirmation and the realm's
  // answer.
  const int strength = ::Player[1].m_nStrength;
  player.tap("add strength");
  player.tap("confirm");
  player.checkSoon("a point is spent", [&] { return ::Player[1].m_nStrength > strength; });
  player.tap("close");

  // The figure has to be near enough to be tapped, so the hero goes to it first.
  older::comeTo(player, kOther);
  older::tapFigure(player, kOther);
  player.tap("KuiPlayerSelFun/selplayeritem.png");
  player.tap("tintuc");
  player.checkpoint("what another player wears", kOther);
  player.tap("close");
}

void figures(Player& player) {
  // Said before he enters, so that nothing moves from the first picture on.
  player.tell("freeze on");
  older::enterWorld(player, "veteran");
  player.checkpoint("townspeople", "Trưởng làng");
  player.checkSoon("another player", [] { return slotOf(kOther) > 0; });
  player.picture("players in town");
  windows(player);
  marks(player);
  monsters(player);
  // Proves that the change of maps has cleared the figures of the old one: the same name was found
  // in town above.
  player.checkSoon("the town's people have left", [] { return !slotOf(kOther); });
}

const Scenario kFigures{620, "older-figures", {{.play = figures, .game = Game::Older}}};

}  // namespace
}  // namespace tour
