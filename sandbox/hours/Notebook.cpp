/*
 * Turns what happens in a client into lines of text with times. Sounds and message boxes are read
 * from growing lists by index, requests come through a handler that the constructor registers, and
 * the screen and the known facts are compared with how they were at the last look. Each of them
 * ends in `note`, which drops everything until `begin` has been called.
 */
#include "sandbox/hours/Notebook.h"

#include "core/text/OneLine.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Queue.h"
#include "engine/scene/Sparks.h"
#include "engine/widget/Finder.h"
#include "sandbox/realm/Bytes.h"
#include "sandbox/realm/Events.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Controls.h"

namespace {

namespace fs = std::filesystem;
using namespace engine;

constexpr unsigned kFramesBetweenLooks = 30;

// Letters lie in the texture in the order in which they were first needed, so the places in it count only for
// pictures.
size_t lookOf(Node& node, bool isText) {
  // Hashes what the node draws: each corner's place in whole pixels and, for pictures, its place
  // in the texture in texels. Without any corners the sum is 0, which `addShown` takes for nothing
  // drawn.
  Painter painter;
  painter.begin(app().screen.visibleSize());
  const Vec2 origin = node.toWorld({});
  node.draw(painter, {1, 0, 0, 1, origin.x, origin.y});
  const auto& queue = painter.queue();
  // A sum, since the order of what has the same place may differ.
  size_t look = 0;
  for (const auto& command : queue.commands)
    for (uint32_t i = 0; i < command.vertices; ++i) {
      const Vertex& vertex = queue.vertices.data()[command.vertex + i];
      const Size texture = isText || !command.texture ? Size{} : command.texture->size();
      look += std::hash<std::string>()(textf("%.0f %.0f %.0f %.0f", vertex.at.x, vertex.at.y,
                                             vertex.uv.x * texture.width, vertex.uv.y * texture.height));
    }
  return look;
}

// An invisible node hides its children too, whereas sparks are left out only themselves: their
// children have been visited by then. Two nodes with the same label, place and look share a key
// and count as 2.
void addShown(Node& node, std::map<std::string, int>& seen) {
  if (!node.isVisible()) return;
  for (Node* const child : node.children()) addShown(*child, seen);
  if (dynamic_cast<const Sparks*>(&node)) return;
  const std::string text = engine::textOn(node);
  const size_t look = lookOf(node, !text.empty());
  if (look == 0) return;  // it draws nothing
  const Vec2 at = node.toWorld({});
  ++seen[textf("%s at %.0f,%.0f, %08zx", tour::labelOf(node).c_str(), at.x, at.y, look & 0xffffffff)];
}

}  // namespace

Notebook::Notebook() {
  // The handler keeps `this`, so the notebook must live as long as requests are handled. Zeros at
  // the end are cut off: 05 01 00 00 is noted as 05 01. Of zeros alone nothing remains, as npos +
  // 1 is 0.
  realm::events::handled.add(
      [this](realm::World&, const realm::events::Cause& cause) {
        const std::string_view padded = cause.bytes;
        if (cause.session)
          note("sends " + cause.step + " " + realm::hex(padded.substr(0, padded.find_last_not_of('\0') + 1)));
      },
      0);
}

void Notebook::begin() {
  m_isOpen = true;
  m_startMs = app().clock.steadyMs();
}

void Notebook::note(const std::string& what) {
  if (!m_isOpen) return;
  const float seconds = static_cast<float>(app().clock.steadyMs() - m_startMs) / 1000;
  m_lines.push_back(oneLine(textf("%.2f s  ", seconds) + what));
}

// The indices move on even before `begin`, so older sounds and boxes aren't noted later. Only
// loops that still play are told once, at the first look after it.
void Notebook::look(const engine::TestApp& client) {
  if (m_isOpen && !std::exchange(m_hasListened, true))
    for (const Sound& sound : client.sounds)
      if (sound.playing && sound.loop) note("still plays " + fs::path(sound.path).filename().string());
  for (; m_sounds < client.sounds.size(); ++m_sounds)
    note("plays " + fs::path(client.sounds[m_sounds].path).filename().string());
  for (; m_boxes < client.boxes.size(); ++m_boxes) note("says " + client.boxes[m_boxes]);
  // Frames count only while the notebook is open and the player is in the game: the 1st is looked
  // at, then the 31st, the 61st and so on.
  if (m_isOpen && tour::isInGame() && m_frames++ % kFramesBetweenLooks == 0) lookAtScreen();
}

void Notebook::lookAtScreen() {
  std::map<std::string, int> seen, known;
  if (Scene* const scene = app().scenes.running()) addShown(*scene, seen);
  addShown(app().scenes.overlay(), seen);
  // The value is part of the key, so a changed fact gives two lines: the old one is no longer
  // known, the new one is.
  for (const auto& [fact, value] : tour::knownFacts()) known[fact + ": " + value] = 1;
  noteChanges(m_known, std::move(known), "knows ", "no longer knows ");
  noteChanges(m_seen, std::move(seen), "shows ", "no longer shows ");
}

// Compares counts but writes one line for each key, however large the difference: from 3 alike to
// 1 is a single "no longer shows". What has gone is noted before what has come.
void Notebook::noteChanges(std::map<std::string, int>& former, std::map<std::string, int> now,
                           const char* appears, const char* disappears) {
  for (const auto& [what, count] : former)
    if (const auto found = now.find(what); found == now.end() || found->second < count)
      note(disappears + what);
  for (const auto& [what, count] : now)
    if (const auto found = former.find(what); found == former.end() || found->second < count)
      note(appears + what);
  former = std::move(now);
}
