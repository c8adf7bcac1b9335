// The whole program in its window, driven only by SDL events.
#include <SDL.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/backend/sdl/Program.h"
#include "engine/backend/sdl/Tour.h"
#include "engine/engine.h"
#include "tests/engine/system/Folder.h"

using namespace engine;

namespace {

// The program under test. It writes what it is told into `heard`, a word for each event, so that a
// test can compare both the events and their order with one string.
class Program : public Application {
 public:
  bool launched() override {
    const Size frame = app().screen.frameSize();
    // Gives the design the shape of the window, so that there are no bars until a test resizes it.
    // A window of 1260 × 540 makes it about 1407.5 × 603.2.
    app().screen.setDesignSize({frame.width / frame.height * 603.2f, 603.2f});
    scene = make<Scene>();
    // 40 × 40 pixels of 4 bytes make the 6400.
    app().pictures.add("coin", Pixels{40, 40, 32, false, std::vector<uint8_t>(6400, 200)});
    Button* button = scene->add(Button::create("coin"), {300, 300});
    button->whenClicked([this] { heard += "coin "; });
    Label* label = scene->add(Label::create("Vào trò chơi", {.size = 20}), {500, 300});
    label->whenClicked([this] { heard += "label "; });
    field = scene->add(TextField::create({.size = 20}), {300, 100});
    field->setSize({300, 30});
    next = scene->add(TextField::create({.size = 20}), {300, 200});
    next->setSize({300, 30});
    scene->listen({.began = [this](const Touch& touch) { return told("down", touch); },
                   .moved = [this](const Touch& touch) { told("move", touch); },
                   .ended = [this](const Touch& touch) { told("up", touch); },
                   .cancelled = [this](const Touch& touch) { told("gone", touch); }});
    scene->whenWheel([this](Vec2, float amount) {
      heard += amount > 0 ? "nearer " : "away ";
      return true;
    });
    app().scenes.replace(scene);
    // When false, runTour() must return a code other than 0 and never call the script.
    return starts;
  }
  void toBackground() override { heard += "background "; }
  void toForeground() override { heard += "foreground "; }
  // The listener for `began` passes the true on; the others have no result.
  bool told(const char* what, const Touch& touch) {
    heard += textf("%s%d ", what, touch.id);
    last = touch.at;
    return true;
  }

  RefPtr<Scene> scene;
  RefPtr<TextField> field, next;
  std::string heard;
  Vec2 last;
  bool starts = true;
};

// Where SDL 2 is a layer over SDL 3, pushing a text crashes, so it is delivered after those that wait.
void sendText(uint32_t type, const std::string& text) {
  SDL_Event event{};
  event.type = type;
  // The event starts zeroed, so leaving the last byte alone keeps the text terminated. Longer
  // texts would be cut there.
  text.copy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, SDL_TEXTINPUTEVENT_TEXT_SIZE - 1);
  // There must be a running program, so this may only be called from a script within runTour().
  sdl::Program& program = *sdl::Program::running();
  SDL_Event earlier;
  while (SDL_PollEvent(&earlier)) program.take(earlier);
  program.take(event);
}

// Only queues the key, which is taken in the next frame or by the next sendText(). No text event
// comes with it: a test that needs one sends it itself.
void sendKey(SDL_Keycode key, uint16_t held = 0) {
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = key;
  event.key.keysym.mod = held;
  SDL_PushEvent(&event);
}

void sendWindowEvent(uint8_t what) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = what;
  SDL_PushEvent(&event);
}

class TourTest : public testing::Test {
 protected:
  void SetUp() override {
    // Keeps what the program stores out of the user's own data folder.
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);  // never touch the user's keyring
  }
  const Folder own;  // tests run in parallel
  // Refers into `own`, so it has to be declared after it.
  const std::string& folder = own.path();
};

TEST_F(TourTest, FindsWhatThePlayerSeesAndPressesIt) {
  Program program;
  const int code = runTour(program, folder, [&](Tour& tour) {
    EXPECT_TRUE(tour.tap("coin"));
    // A part of a label's text is enough to find it.
    EXPECT_TRUE(tour.tap("trò chơi"));
    EXPECT_EQ(program.heard, "coin label ");
    EXPECT_FALSE(tour.see("Không có", 0.05f));
    program.heard.clear();

    tour.press({100, 500});
    tour.drag({140, 520});
    // SDL's mouse events hold whole pixels, so the point comes back slightly rounded.
    EXPECT_LT(program.last.distance({140, 520}), 1.1f);
    tour.press({700, 500}, 1);
    // The second finger is lifted first, to show that each touch ends under its own number.
    tour.lift(1);
    tour.lift();
    tour.wheel({100, 500}, 1);
    EXPECT_EQ(program.heard, "down0 move0 down1 up1 up0 nearer ");

    tour.resize({1400, 700});  // bars left and right
    tour.press({1000, 600});
    EXPECT_LT(program.last.distance({1000, 600}), 1.1f);
    tour.lift();
    program.heard.clear();
    // This is left of the design area, in the bar that the new window shape has made.
    tour.press({-20, 300});
    tour.lift();
    EXPECT_EQ(program.heard, "") << "a bar is no ground";
    tour.save("wide");
  });
  EXPECT_EQ(code, 0);
  EXPECT_TRUE(std::filesystem::exists(folder + "/001 wide.png"));
}

TEST_F(TourTest, TypesIntoFields) {
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    tour.press({300, 100});
    tour.lift();
    EXPECT_TRUE(program.field->isEditing());
    // Longer than the 31 bytes that one SDL text event can hold, with letters of two and three
    // bytes that must not be torn apart.
    const std::string text = "Chào các bạn, mình đến từ Hà Nội và thích trò chơi này";
    tour.type(text);
    EXPECT_EQ(program.field->text(), text);
    tour.pressReturn();
    EXPECT_FALSE(program.field->isEditing());
    // A field is found by the text it holds, and the tap opens it again for eraseText().
    tour.tap("Hà Nội");
    tour.eraseText();
    EXPECT_EQ(program.field->text(), "");
  });
}

// ibus commits the unfinished word of a field that is left by a click, and SDL delivers it in the next field.
TEST_F(TourTest, TheLastWordOfAFieldIsNotRepeatedInTheNext) {
  // What reaches the second field after the first was left with "mậtkhẩu" unfinished, and what may
  // remain of it. The pieces "mật" and "khẩu" add up to that word and are dropped, but not the "x"
  // after them. Of the same word sent twice, only the first is a repetition.
  const struct {
    std::vector<const char*> committed;
    bool keyFirst;
    const char* text;
  } cases[] = {{{"mậtkhẩu"}, false, ""},
               {{"mật", "khẩu", "x"}, false, "x"},  // long words come in pieces
               {{"mậtkhẩu", "mậtkhẩu"}, false, "mậtkhẩu"},
               {{"m"}, true, "m"}};  // the input method has been switched off
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    const auto click = [&](Vec2 at) {
      tour.press(at);
      tour.lift();
    };
    for (const auto& c : cases) {
      program.field->setText("");
      program.next->setText("");
      click({300, 100});
      sendText(SDL_TEXTEDITING, "mậtkhẩu");
      // A click on empty ground ends the editing, and the unfinished word becomes part of the
      // field's text.
      click({700, 500});
      EXPECT_EQ(program.field->text(), "mậtkhẩu");
      click({300, 200});
      sendText(SDL_TEXTEDITING, "");
      // "m" is also how the unfinished word begins, so only the key before it shows that it was
      // really typed.
      if (c.keyFirst) sendKey(SDLK_m);
      for (const char* text : c.committed) sendText(SDL_TEXTINPUT, text);
      tour.wait(0);
      EXPECT_EQ(program.next->text(), c.text);
    }
  });
}

// SDL delivers such a key before the word that it ends, and input methods restore words that aren't
// Vietnamese.
TEST_F(TourTest, AKeyEndsAnUnfinishedWord) {
  // The key pressed while `composed` is unfinished, the word then committed, and what both fields
  // hold at the end. `first` is text that arrives between the key and the committed word. In the
  // last case the "1" of the keypad comes before "veteran" but must stand after it, as it was the
  // key that ended the word.
  const struct {
    SDL_Keycode key;
    const char *composed, *committed, *text, *next, *first = "";
  } cases[] = {{SDLK_RETURN, "", "ok", "xin ok", "!"},  // all in one frame
               {SDLK_RETURN, "", "ok", "xin tôi ok", "!", "tôi "},
               {SDLK_HOME, "chào", "chào", "!xin chào", ""},
               {SDLK_LEFT, "chào", "chào", "xin chà!o", ""},
               {SDLK_BACKSPACE, "chào", "chào", "xin chà!", ""},
               {SDLK_BACKSPACE, "chao", "chào", "xin chà!", ""},  // the last letter came in the same frame
               {SDLK_HOME, "chào", "", "!xin chào", ""},          // the input method says nothing more
               {SDLK_RETURN, "vêtran", "veteran", "xin veteran", "!"},
               {SDLK_KP_1, "vêtran", "veteran", "xin veteran1!", "", "1"}};
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    // Return moves on to the next field. If it acted before the word arrived, the word would end
    // up there.
    program.field->whenConfirmed([&] { program.next->beginEditing(); });
    for (const auto& c : cases) {
      program.field->setText("xin ");
      program.next->setText("");
      program.field->beginEditing();
      sendText(SDL_TEXTEDITING, c.composed);
      sendKey(c.key);
      if (*c.first) sendText(SDL_TEXTINPUT, c.first);
      if (*c.committed) {
        sendText(SDL_TEXTEDITING, "");
        sendText(SDL_TEXTINPUT, c.committed);
      }
      // Runs one frame, by the end of which the key must have acted on the finished word.
      tour.wait(0);
      // Marks where the caret is now. After Home it goes before "xin", after Left between "chà"
      // and "o", after Return into the next field.
      sendText(SDL_TEXTINPUT, "!");
      tour.wait(0);
      EXPECT_EQ(program.field->text(), c.text);
      EXPECT_EQ(program.next->text(), c.next);
    }
  });
}

TEST_F(TourTest, AnUnfinishedWordStaysWhenTheWindowLosesTheFocus) {
  // The first input method commits nothing when the focus goes, so the unfinished word itself must
  // stay. The second commits a restored word, which must replace it rather than follow it.
  const struct {
    const char *committed, *text;
  } cases[] = {{"", "vêtran"}, {"veteran", "veteran"}};  // ibus and fcitx
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    for (const auto& c : cases) {
      program.field->setText("");
      program.field->beginEditing();
      sendText(SDL_TEXTEDITING, "vêtran");
      sendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
      if (*c.committed) sendText(SDL_TEXTINPUT, c.committed);
      sendText(SDL_TEXTEDITING, "");
      tour.wait(0);
      EXPECT_EQ(program.field->text(), c.text);
      // A new word that is begun and erased must not take the kept one with it.
      sendText(SDL_TEXTEDITING, "a");  // back again
      sendText(SDL_TEXTEDITING, "");   // erased
      tour.wait(0);
      EXPECT_EQ(program.field->text(), c.text);
    }
  });
}

TEST_F(TourTest, WhatIsTypedForTheNextFieldInTheSameFrameIsKept) {
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    program.field->whenConfirmed([&] { program.next->beginEditing(); });
    program.field->beginEditing();
    // Lets the field open in a frame of its own, so that only the Return and what follows share
    // the next one.
    tour.wait(0);
    sendKey(SDLK_RETURN);
    // The key that belongs to the text below. It must not add a letter of its own, or the field
    // would hold "hHello".
    sendKey(SDLK_h);
    sendText(SDL_TEXTINPUT, "Hello");
    tour.wait(0);
    EXPECT_EQ(program.next->text(), "Hello");
  });
}

// SDL makes no text of keys that it reads together with the click that opens the field.
TEST_F(TourTest, KeysInTheFrameOfTheClickThatOpensAFieldAreKept) {
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    tour.press({300, 100});
    // Queued by hand, since tour.lift() would open the field before the keys are sent. This way
    // the click and all the keys are taken in one frame.
    SDL_Event lift{};
    lift.type = SDL_MOUSEBUTTONUP;
    lift.button.button = SDL_BUTTON_LEFT;
    SDL_PushEvent(&lift);
    sendKey(SDLK_7);
    sendKey(SDLK_KP_0, KMOD_NUM);
    sendKey(SDLK_a, KMOD_LSHIFT);
    sendKey(SDLK_b);
    sendKey(SDLK_v, KMOD_LALT);
    sendKey(SDLK_BACKSPACE);
    tour.wait(0);
    // "7", the keypad's "0" with Num Lock, and "A" with Shift. Alt+V types nothing, so the
    // Backspace removes the "b".
    EXPECT_EQ(program.field->text(), "70A");
    // The field is open by now, so SDL's text counts and the key alone adds nothing: one "c", not
    // two.
    sendKey(SDLK_c);
    sendText(SDL_TEXTINPUT, "c");
    tour.wait(0);
    EXPECT_EQ(program.field->text(), "70Ac");

    program.field->endEditing();
    Button* const button = program.scene->add(Button::create("coin"), {700, 300});
    // Now a key opens the field, not a click. The Return itself must leave no trace in the text,
    // while the keys after it do.
    button->setKeys({Key::Return});
    button->whenClicked([&] { program.next->beginEditing(); });
    tour.wait(0.5f);  // it has appeared by itself
    for (const SDL_Keycode key : {SDLK_RETURN, SDLK_a, SDLK_SPACE, SDLK_b}) sendKey(key);
    tour.wait(0);
    EXPECT_EQ(program.next->text(), "a b") << "a key has opened the field";
  });
}

TEST_F(TourTest, WaitsForAFadeAndPrefersExactTextsAtAGivenWindowSize) {
  Program program;
  const auto script = [&](Tour& tour) {
    EXPECT_EQ(app().screen.frameSize(), (Size{1260, 540}));
    Scene* next = make<Scene>();
    float y = 0;
    // Puts the labels at heights 100 and 200. "Vào" is found in both, so the exact match has to
    // win. Each callback copies `text`, which ends with its turn of the loop.
    for (const std::string text : {"Vào", "Vào game"})
      next->add(Label::create(text, {.size = 20}), {300, y += 100})->whenClicked([&, text] {
        program.heard += text;
      });
    // The tap comes while the scenes are still fading, and has to wait until the new one can be
    // pressed.
    app().scenes.replace(next, 0.2f);
    tour.wait(0);
    EXPECT_TRUE(tour.tap("Vào"));
    EXPECT_EQ(program.heard, "Vào");
  };
  runTour(program, folder, script, {1260, 540});
}

TEST_F(TourTest, PausesInTheBackground) {
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    tour.press({100, 500});
    program.heard.clear();
    // Both events arrive in one frame and must be handled in turn. Entering the background cancels
    // the touch before the program is told.
    for (const uint32_t kind : {SDL_APP_DIDENTERBACKGROUND, SDL_APP_DIDENTERFOREGROUND}) {
      SDL_Event event{};
      event.type = kind;
      SDL_PushEvent(&event);
    }
    tour.wait(0);
    EXPECT_EQ(program.heard, "gone0 background foreground ");
    program.heard.clear();
    EXPECT_TRUE(tour.tap("Vào"));  // the earlier touch has been canceled
    EXPECT_EQ(program.heard, "label ");
  });
}

// The button may be released over another window, which then gets the event.
TEST_F(TourTest, ATouchEndsWhenTheWindowLosesTheFocus) {
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    tour.press({100, 500});
    sendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    tour.wait(0);
    // The touch is over, so moving on must not be heard.
    tour.drag({140, 520});
    EXPECT_EQ(program.heard, "down0 gone0 ");
  });
}

TEST_F(TourTest, RunsWithoutDrawingWhileMinimized) {
  // Counts updates and drawings apart, as a minimized program goes on with the first but not with
  // the second.
  struct Counter : Node {
    void update(float) override { ++updates; }
    void draw(Painter&, const Transform&) override { ++pictures; }
    int updates = 0, pictures = 0;
  };
  Program program;
  runTour(program, folder, [&](Tour& tour) {
    Counter* counter = program.scene->add(make<Counter>(), {});
    counter->startUpdates();
    for (const uint8_t what : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED}) {
      sendWindowEvent(what);
      tour.wait(0);
    }
    // Each wait(0) is one frame. Both update the node, but only the one after the window is
    // restored draws it.
    EXPECT_EQ(counter->updates, 2);
    EXPECT_EQ(counter->pictures, 1);
    EXPECT_EQ(program.heard, "");  // this does not count as background
  });
}

TEST_F(TourTest, EndsWithTheCodeItIsGiven) {
  Program program;
  // The code given to quit() is what runTour() returns.
  EXPECT_EQ(runTour(program, folder, [](Tour&) { app().quit(7); }), 7);
  Program closed;
  EXPECT_EQ(runTour(closed, folder,
                    [](Tour& tour) {
                      SDL_Event event{};
                      event.type = SDL_QUIT;
                      SDL_PushEvent(&event);
                      // Closing the window is a regular end, even though the script is still
                      // waiting.
                      tour.wait(5);
                    }),
            0);
  Program faulty;
  faulty.starts = false;
  EXPECT_NE(runTour(faulty, folder, [](Tour&) { ADD_FAILURE() << "it never started"; }), 0);
}

}  // namespace
