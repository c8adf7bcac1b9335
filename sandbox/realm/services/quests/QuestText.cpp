// Writes a quest's description in the markup of model/quests/QuestMarkup.h.
#include "engine/base/Text.h"
#include "model/text/Money.h"
#include "sandbox/realm/services/quests/QuestTable.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Tables.h"

namespace realm {
namespace {

using engine::textf;

struct Place {
  const Map* map;
  Cell cell;
  std::string name;
};

// Links lead to the cell in front of the NPC, because it blocks its own.
Place placeOf(World& world, uint32_t npcId) {
  const auto [mapName, home] = homeOf(world, npcId);
  const Map* const map = findMap(world, mapName);
  return {map, map->nearestWalkable({home.x, home.y + 1}), findNpcRow(world, npcId)->name.text()};
}

Place goalOf(World& world, const Quest& quest) {
  return placeOf(world, quest.objective.source != 0 ? quest.objective.source : quest.receiver);
}

std::string link(Cell cell, const std::string& text) {
  return textf("<a href=\"goto %d,%d\">%s</a>", cell.x, cell.y, text.c_str());
}

std::string paragraph(const std::string& runs) { return "<p>" + runs + "</p>"; }

std::string heading(const std::string& text) {
  return paragraph("<n color=\"255,255,210,90\">" + text + "</n>");
}

// In this form the journal offers to fly there from another map.
std::string placeLink(const Place& place) {
  return paragraph(link(place.cell, textf("%s - %s (%d,%d)", place.map->displayName.c_str(),
                                          place.name.c_str(), place.cell.x, place.cell.y)));
}

// A cell in the blocked margin behind the exit. The walk towards it crosses the exit without ever arriving,
// so the client doesn't look for a townsperson to talk to.
Cell cellBehind(const Map& map, const SampleMap::Area& exit) {
  constexpr int kDistance = 4;  // the client arrives within 3; with more, the walk may end beside the exit
  const SampleMap::Cell center = exit.center();
  if (exit.width < exit.height)
    return {center.x + (center.x < map.width / 2 ? -kDistance : kDistance), center.y};
  return {center.x, center.y + (center.y < map.height / 2 ? -kDistance : kDistance)};
}

// A quest's text can't be changed on the way, so this link has to be right on both maps.
std::string exitLink(const Map& from, const Map& to) {
  for (const SampleMap::Exit& exit : from.exits)
    if (exit.toMap == to.name) {
      const SampleMap::Cell center = exit.area.center();
      return paragraph(
          link(cellBehind(from, exit.area), textf("%s - Lối sang %s (%d,%d)", from.displayName.c_str(),
                                                  to.displayName.c_str(), center.x, center.y)));
    }
  return {};
}

}  // namespace

std::string objectiveLabel(World& world, const Quest& quest) {
  const Objective& objective = quest.objective;
  if (objective.kind == Objective::Meet) return "Gặp " + findNpcRow(world, quest.receiver)->name.text();
  if (objective.kind == Objective::Kill) return "Hạ " + findNpcRow(world, objective.id)->name.text();
  return findItemRow(world, objective.id)->name.text();
}

std::string rewardText(const Reward& reward) {
  return textf("%u kinh nghiệm, ", reward.experience) + formatMoneyString(reward.silver);
}

std::string questText(World& world, const Quest& quest, bool isGuide) {
  const Place start = placeOf(world, quest.giver), goal = goalOf(world, quest),
              end = placeOf(world, quest.receiver);
  const auto variable = [&](const char* name) {
    return textf("<n task=\"%u\" var=\"%s\"/>", quest.id, name);
  };

  std::string text =
      "<body><message>" + variable(kNewsVariable) + textf("</message><diffcult level=\"%u\"/>", quest.level);
  // The client takes the first link as the goal and the second as the hand-in. Outside paragraphs they don't
  // show.
  text += link(goal.cell, "") + link(end.cell, "");

  const std::string label = objectiveLabel(world, quest);
  text += paragraph(isGuide ? textf("<n>%s: %u</n>", label.c_str(), quest.objective.count)
                            : "<n>" + label + " </n>" + variable(kCounterVariable) +
                                  textf(" <n>/%u</n>", quest.objective.count)) +
          exitLink(*start.map, *goal.map);
  if (goal.cell != end.cell) text += placeLink(goal) + exitLink(*goal.map, *end.map);
  text += placeLink(end);
  // Who dies outside may be revived in town.
  if (start.map == goal.map) text += exitLink(*findMap(world, kTown), *goal.map);
  text += paragraph("<n>" + std::string(quest.offer) + "</n>");

  const Reward& reward = quest.reward;
  const std::string goods =
      reward.item ? textf(", %u %s", reward.count, findItemRow(world, reward.item)->name.text().c_str()) : "";
  return text + heading("Phần thưởng: " + rewardText(reward) + goods) + "</body>";
}

}  // namespace realm
