// What monsters and townspeople of the older game say by themselves, in bubbles.
#include <span>

#include "protocol/older/Figures.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {
namespace {

// Lets monsters cry out when they turn on a new foe, and everybody else talk about once a minute.
// Each tick looks at all figures and compares them with what is remembered for each. Nothing is
// said or remembered while the world is frozen.
constexpr auto kPause = std::chrono::seconds(60);
constexpr const char* kCries[] = {
    "Grừ!", "Ai dám xông vào lãnh địa của ta?",
    "Ngươi tới đây thì đừng hòng trở về. Anh em đâu, mau ra chặn đường nó lại!"};
constexpr const char* kWords[] = {
    "Trời hôm nay đẹp quá.", "Nghe nói ngoài đồng cỏ phía nam lại có hổ, khách quan đi đường nhớ cẩn thận.",
    ("Ngày xưa khi ta còn trẻ, con sông này trong tới mức thấy cả sỏi dưới đáy. Rồi chiến tranh tới, "
     "người đi kẻ ở, chỉ có rặng trúc này là vẫn xanh như thế.")};

struct Speaker {
  uint32_t enemy = 0;  // of a monster, at whom it has cried
  size_t said = 0;
  Clock::time_point next{};
};
constexpr Unsaved<Speaker> kSpeaker;

void say(OlderNpc& npc, std::span<const char* const> lines) {
  // The id shifts the start and the count moves on, so neighbours differ: with three lines, id 7
  // begins with index 1, then 2, then 0.
  const std::string_view line = lines[(npc.id + kSpeaker.of(npc).said++) % lines.size()];
  FigureSays says{.npc = npc.id, .textLength = static_cast<uint32_t>(line.size())};
  says.text.set(line);
  npc.world.sendToOnlookers(npc, says);
}

void speak(OlderWorld& world) {
  if (world.base.isFrozen) return;
  for (OlderNpc& npc : world.npcs) {
    Speaker& speaker = kSpeaker.of(npc);
    if (npc.kind == OlderFigure::Monster) {
      // The foe is stored even when it becomes 0. So going from 0 to 5 brings a cry, staying at 5
      // none, and losing 5 and finding it again another.
      if (std::exchange(speaker.enemy, npc.foe) != npc.foe && npc.foe) say(npc, kCries);
    } else if (speaker.next <= Clock::now()) {
      // The first time just sets the clock; otherwise all would talk at once after the start.
      if (speaker.next != Clock::time_point{}) say(npc, kWords);
      // The id adds 0 to 9 seconds, so id 13 waits 63 and the voices drift apart.
      speaker.next = Clock::now() + kPause + std::chrono::seconds(npc.id % 10);
    }
  }
}

const Service kSayings{when(events::older::tick, speak)};

}  // namespace
}  // namespace realm
