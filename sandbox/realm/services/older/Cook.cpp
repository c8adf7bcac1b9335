// The cook of the older game: who helps him waits for a meal, who answers his riddle gets money.
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// Sent out with the progress bar and expected back in the client's answer, which tells serve()
// what has been finished.
constexpr uint8_t kSoup = 1;
// What a player has begun and not yet finished. An answer counts only while its flag is set, and
// it clears the flag, so each start is worth one reward at most.
struct Errands {
  bool cooks = false, guesses = false;
};
constexpr Unsaved<Errands> kErrands;

void cook(OlderPlayer& player) {
  OpenProgress progress{.request = kSoup, .seconds = 3};
  progress.title.set("Đang nấu canh");
  kErrands.of(player).cooks = true;
  player.send(progress);
}

void serve(OlderPlayer& player, const AnswerProgress& finished) {
  // The number is tested first: an answer to some other progress bar leaves the soup's flag as it
  // was.
  if (finished.request != kSoup || !std::exchange(kErrands.of(player).cooks, false)) return;
  giveOrDrop(player, "potion_life", 1);
}

void askRiddle(OlderPlayer& player) {
  constexpr int kNumber = 1;
  OpenTextInput question{.kind = kNumber, .limit = 6};
  question.title.set("Ba con gà có mấy chân?");
  kErrands.of(player).guesses = true;
  player.send(question);
}

void judge(OlderPlayer& player, const AnswerTextInput& answer) {
  constexpr int kReward = 50;
  // Cleared before the answer is looked at, so a wrong one also uses up the try and the riddle
  // must be asked again.
  if (!std::exchange(kErrands.of(player).guesses, false)) return;
  // Compared as text: "6" is right, "06" is not.
  if (answer.text.text() != "6") return tellOlder(player, "Sai rồi, đếm lại đi!");
  olderBag::earn(player, kReward);
  tellOlder(player, "Giỏi lắm, thưởng cho ngươi đây!");
}

const Service kAnswers{on<AnswerProgress>(Stage::OlderPlaying, "older-progress", serve),
                       on<AnswerTextInput>(Stage::OlderPlaying, "older-text", judge)};
const OlderOffer kHelp{olderTemplate::kCook, "Giúp nấu canh", cook};
const OlderOffer kRiddle{olderTemplate::kCook, "Đố vui", askRiddle};

}  // namespace
}  // namespace realm
