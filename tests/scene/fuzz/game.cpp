// Any sequence of messages, frames, touches and opened windows, into a running game. A step is one byte that
// chooses a `Step`, followed by the operands named there. The saved files "realm-*" hold what the realm
// really sends; tools/fuzz-seeds writes them.
#include "engine/widget/Finder.h"
#include "support/EveryWindow.h"
#include "support/FuzzedGame.h"

namespace {

enum class Step : uint8_t {
  Message,        // length, then as many bytes
  PaddedMessage,  // the same, then the number of 16-byte blocks of zeros to append
  Frame,          // hundredths of a second
  Tap,            // x, y in 256ths of the screen
  Drag,           // x, y, x, y
  Type,           // length, then as many bytes
  OpenWindow,     // its row in `everyWindow`
  NextGame,
  TapControl,   // its number among the shown ones, counted from the last
  LongMessage,  // two lengths of two bytes each: of the bytes that follow, and of the zeros to append
  Count,
};

class Script {
 public:
  explicit Script(std::string_view bytes) : m_rest(bytes) {}
  bool ended() const { return m_rest.empty(); }
  uint8_t byte() { return ended() ? 0 : static_cast<uint8_t>(take(1)[0]); }
  std::string block() { return std::string(take(byte())); }
  std::string longMessage() {
    const size_t given = length(), zeros = length();
    return std::string(take(given)) + std::string(zeros, '\0');
  }
  Vec2 point() {
    const Size screen = SampleDataApp::kDefaultScreen;
    return {screen.width * byte() / 256, screen.height * byte() / 256};
  }

 private:
  size_t length() {
    const size_t low = byte();
    return low + size_t{256} * byte();
  }
  std::string_view take(size_t count) {
    const std::string_view taken = m_rest.substr(0, count);
    m_rest.remove_prefix(taken.size());
    return taken;
  }
  std::string_view m_rest;
};

void collectControls(const Node& node, std::vector<Vec2>& places) {
  if (!node.isVisible()) return;
  if (dynamic_cast<const engine::Widget*>(&node) || !node.name().empty())
    places.push_back(engine::centerOf(node));
  for (const Node* child : node.children()) collectControls(*child, places);
}

void playStep(TownGame& game, Script& script) {
  TestApp& test = game.test;
  switch (static_cast<Step>(script.byte() % static_cast<int>(Step::Count))) {
    case Step::Message: game.deliver(script.block()); break;
    case Step::LongMessage: game.deliver(script.longMessage()); break;
    case Step::PaddedMessage: {
      const std::string start = script.block();
      game.deliver(start + std::string(size_t{16} * script.byte(), '\0'));
      break;
    }
    case Step::Frame: test.frame(static_cast<float>(script.byte()) / 100); break;
    case Step::Tap:
      test.frame();
      test.tap(script.point());
      break;
    case Step::Drag:
      test.frame();
      test.press(script.point());
      test.drag(script.point());
      test.frame();
      test.lift();
      break;
    case Step::Type:
      test.type(script.block());
      test.pressReturn();
      break;
    case Step::OpenWindow: everyWindow()[script.byte() % everyWindow().size()].open(); break;
    case Step::TapControl: {
      test.frame();
      std::vector<Vec2> places;
      collectControls(*app().scenes.running(), places);
      const size_t number = script.byte();
      if (!places.empty()) test.tap(places[places.size() - 1 - number % places.size()]);
      break;
    }
    case Step::NextGame:
    case Step::Count: game.startNextGame(); break;
  }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  constexpr int kMostSteps = 400;
  playFuzzInput(20, [&](TownGame& game) {
    game.populate();
    Script script({reinterpret_cast<const char*>(data), size});
    for (int step = 0; step < kMostSteps && !script.ended(); ++step) {
      if (!game.isPlaying()) game.startNextGame();
      playStep(game, script);
    }
    game.test.frame();
  });
  return 0;
}
