// Which figures each client shows, and what it hears about them.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

constexpr int kRenewal = 2;  // seconds; the client forgets a figure that it hears nothing of

// Compares what the player has in inSight with what is near now, so only a change costs a message.
void look(OlderPlayer& player, const OlderFigure& figure) {
  if (figure.id == player.id) return;
  const bool isSeen = player.inSight.contains(figure.id), isNear = isInView(player, figure);
  if (isNear && !isSeen) showFigure(player, figure);
  if (!isNear && isSeen) hideFigure(player, figure.id);
}

// Players without a session see nothing here, but the inner loop still shows them to the others.
void lookAround(OlderWorld& world) {
  for (OlderPlayer& player : world.players) {
    if (!player.session) continue;
    for (const OlderPlayer& other : world.players) look(player, other);
    for (const OlderNpc& npc : world.npcs) look(player, npc);
  }
}

// Sends states whether or not they have changed, then books its own next run, so one call at the
// start keeps it going.
void renew(OlderWorld& world) {
  for (const OlderPlayer& player : world.players) sendFigureState(player);
  for (const OlderNpc& npc : world.npcs) sendFigureState(npc);
  world.after(std::chrono::seconds(kRenewal), [&world] { renew(world); });
}

void disappear(OlderPlayer& player) {
  for (OlderPlayer& other : player.world.players) hideFigure(other, player.id);
}

// An unknown figure and one out of view get the same reply. Unlike look, this shows a figure even
// if it is in inSight already, for a client that has lost it.
void answer(OlderPlayer& player, const AskFigure& question) {
  const OlderFigure* const figure = player.world.findFigure(question.npc);
  if (figure && isInView(player, *figure)) return showFigure(player, *figure);
  player.send(NoSuchFigure{.npc = question.npc});
}

const Service kSight{
    when(events::older::tick, lookAround),
    when(events::older::started, renew, start::Services),
    when(events::older::leaving, disappear),
    on<AskFigure>(Stage::OlderPlaying, "older-ask-figure", answer),
};

}  // namespace
}  // namespace realm
