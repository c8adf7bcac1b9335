// The game's own messages: lines of the chat, questions (also those of AskPlayer.h), a death, and what was
// gained.
#include "engine/scene/Touches.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/talk/KuiTalkDialog1.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// The labels of gains hold the tags 700 to 704 among the children of the game layer; another child
// with such a tag would be removed by addExpLabel.
constexpr int kExpLabels = 5, kFirstExpTag = 700;
constexpr float kRise = 1;  // seconds
constexpr int kUnderWindows = 2;

// Kinds of messages, and what they tell.
enum Kind { Game = 0, Shop = 1, Fate = 2, Team = 3, Friends = 4, Guild = 6 };
constexpr int kDied = 3, kTeamNews = 9, kFriendRefused = 1, kFriendAdded = 10;

}  // namespace

void askPlayer(const std::string& question, const std::string& agree, std::function<void()> act) {
  // Without a game layer or its chat bar the question is dropped and `act` never runs.
  if (g_GameWorld && g_GameWorld->m_chatBar)
    g_GameWorld->m_chatBar->askPlayer(question, agree, std::move(act));
}

void ChatBar::askPlayer(const std::string& question, const std::string& agree, std::function<void()> act) {
  // Own questions aren't queued: while one is open, a further one is dropped together with its
  // `act`.
  if (m_world.isOpen(slot::kOwnQuestion)) return;
  m_world.open(slot::kOwnQuestion, KuiTalkDialog1::create(question, agree, std::move(act),
                                                          answersTo(KuiTalkDialog1::OwnQuestion)));
}

// Queues a question for openNext and takeQuestion. One that is the same as a waiting one replaces
// it where it stands, so asking again neither loses its turn nor uses up room.
void ChatBar::saveMessage(Question question) {
  constexpr size_t kMostQuestions = 5;
  constexpr int64_t kQuietMs = 10'000;  // an impatient friend would fill the chat
  const auto same =
      std::ranges::find_if(m_questions, [&](const Question& waiting) { return waiting.isSame(question); });
  const bool isKnown = same != m_questions.end();
  // The running pause is carried over from the earlier copy, or each repetition would come with
  // its own and write its line again.
  if (isKnown) question.quiet = same->quiet;
  // With the pause of 10 seconds, a request repeated after 4 seconds is stored silently, and one
  // repeated after 11 writes a line again.
  if (!opensQuestions() && question.quiet.isOver()) {  // a window may lie on the key for it
    question.quiet.start(kQuietMs);
    gameLine(gameHead(), question.text, true);
  }
  if (isKnown) {
    *same = std::move(question);
    // The number of questions is unchanged, so the count needn't be shown anew.
    return;
  }
  // A sixth question pushes out the one that has waited longest.
  if (m_questions.size() >= kMostQuestions) m_questions.pop_front();
  m_questions.push_back(std::move(question));
  showCount();
}

// Shows the oldest question unless another box or the notice of death is in the way. The question
// stays queued while its box is open; the box's callback or takeQuestion removes it.
void ChatBar::openNext() {
  const Node* const death = m_world.dialog(slot::kDeath);
  if (m_questions.empty() || m_world.isOpen(slot::kConfirmation) || m_world.isOpen(slot::kOwnQuestion) ||
      (death && death->isVisible()))
    return;
  // A copy, because the queue may change while the box is open and the callback still has to find
  // this question by comparison.
  const Question next = m_questions.front();
  KuiTalkDialog1::Answers answers = answersTo(next.kind);
  answers.opensByItself = opensQuestions();
  KuiTalkDialog1* const box = KuiTalkDialog1::create(next.text, next.kind, next.value, next.name, answers);
  if (!box) return;
  box->setcoloseButton([this, next](Node*) {  // whatever else closes the box, the question still waits
    std::erase_if(m_questions, [&](const Question& waiting) { return waiting.isSame(next); });
    showCount();
  });
  m_world.open(slot::kConfirmation, box);
  if (opensQuestions()) app().touches.markUnexpected(*box);
}

std::optional<ChatBar::Question> ChatBar::takeQuestion(int kind) {
  const auto found = std::ranges::find(m_questions, kind, &Question::kind);
  if (found == m_questions.end()) return std::nullopt;
  // Moved out before the erase, which destroys the element.
  Question taken = std::move(*found);
  m_questions.erase(found);
  // The open box may show a question of another kind, and that one has to stay.
  const auto* const open = m_world.dialog<KuiTalkDialog1>(slot::kConfirmation);
  if (open && open->kind() == kind) m_world.close(slot::kConfirmation);
  showCount();
  return taken;
}

KuiTalkDialog1::Answers ChatBar::answersTo(int kind) const {
  if (kind == KuiTalkDialog1::TradeRequest) return {.agree = "G_TEXT_AGREE_TRADE"};
  if (kind == KuiTalkDialog1::FriendRequest) return {.agree = "Btn_Agree"};
  return {};
}

void ChatBar::die() {
  // Closing the confirmation leaves its question in the queue; openNext holds it back for as long
  // as the notice of death is visible.
  for (const DialogSlot* const other :
       {&slot::kQuestion, &slot::kTalk, &slot::kGive, &slot::kNpcShop, &slot::kReward, &slot::kConfirmation})
    m_world.close(*other);
  auto* const notice = KuiTalkDialog1::create(coreText("G_TEXT_HURT"), KuiTalkDialog1::Death, 0, "",
                                              answersTo(KuiTalkDialog1::Death));
  m_world.open(slot::kDeath, notice);
  if (notice) app().touches.markUnexpected(*notice);
}

// Sorts by kind, then by subkind: questions go to saveMessage, news becomes a line of the chat,
// and combinations not listed are dropped. `asker` may be null.
void ChatBar::takeMessage(const KSystemMessage& message, const KUiPlayerItem* asker) {
  const auto npc = static_cast<uint32_t>(asker ? asker->index : 0);
  switch (message.kind) {
    case Game:
    case Shop:
      if (message.subKind == KuiTalkDialog1::TradeRequest)
        return saveMessage({message.text, message.subKind, npc, ""});
      return gameLine(gameHead(), message.text);
    case Fate:
      if (message.subKind == kDied) die();
      return;
    case Team:
      if (message.subKind == KuiTalkDialog1::TeamInvitation)
        return saveMessage({message.text, message.subKind, npc, ""});
      // An application is stored with the asker's id, an invitation with the asker's index; either
      // is 0 without an asker.
      if (message.subKind == KuiTalkDialog1::TeamApplication)
        return saveMessage({message.text, message.subKind, asker ? asker->id : 0, ""});
      if (message.subKind == kTeamNews) gameLine("G_MESSAGE_SYSTEM_TEAM_HEAD", message.text);
      return;
    case Friends:
      // The question carries the asker's name, so without an asker it is dropped. The same holds
      // for the guild's questions.
      if (message.subKind == KuiTalkDialog1::FriendRequest && asker)
        saveMessage({message.text, message.subKind, npc, asker->name});
      if (message.subKind == kFriendRefused || message.subKind == kFriendAdded)
        gameLine("G_MESSAGE_SYSTEM_FRIEND_HEAD", message.text);
      return;
    case Guild:
      if (asker && (message.subKind == KuiTalkDialog1::GuildApplication ||
                    message.subKind == KuiTalkDialog1::GuildInvitation))
        saveMessage({message.text, message.subKind, npc, asker->name});
      return;
    default: return;
  }
}

// Five labels, so that a gain isn't cut short by the next one.
void KgameWorld::addExpLabel(KSystemMessage* message) {
  if (!message) return;
  // The counter runs from 0 to 4 and starts again, so 704 is followed by 700.
  const int tag = kFirstExpTag + std::exchange(m_nExpLabelNext, (m_nExpLabelNext + 1) % kExpLabels);
  // A sixth gain within a second finds the first label still rising and takes its place.
  removeChild(tag);
  Label* const label = Label::create(message->text, olderText(kGreen, 18));
  constexpr float kBesideAutomatic = 32;  // its key is in the middle
  const Vec2 middle{size().width / 2 + kBesideAutomatic, size().height / 2};
  label->setAnchor({0, 0.5f});
  label->setPosition(middle - Vec2{0, 120});
  addChild(label, kUnderWindows, tag);
  // The label climbs from 120 to 50 below the middle in one second, then removes itself.
  label->run(act::sequence({act::moveTo(kRise, middle - Vec2{0, 50}), act::removeSelf()}));
}
