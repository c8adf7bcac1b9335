// Talk with the people of the town. Others add what they offer with `OlderOffer`.
#include "sandbox/realm/older/OlderTalk.h"

#include "protocol/older/Figures.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

// Holds conversations with the townspeople as menus of choices. OlderOffer objects put themselves
// into one list, from which talkTo picks those for the NPC's row and hands them to askOlder. That
// sends the texts to the client and stores the callbacks in kAnswers; the index the client returns
// reaches answer, which runs the callback at that place. Texts and callbacks are tied together by
// their order alone. A player has one open question at a time, and a later question or talk
// replaces it.
constexpr int kTalkRange = 200;  // map units; the client comes to 80

struct Offer {
  int row;
  OlderChoice choice;
  // When this is empty, the offer has no condition and is always shown.
  std::function<bool(OlderPlayer&)> isOffered;
};
std::vector<Offer>& offers() {
  // The offers are globals that register during static initialization, whose order across source
  // files isn't fixed. A static inside the function is made on first use, so it exists for
  // whichever offer comes first.
  static std::vector<Offer> all;
  return all;
}

constexpr Unsaved<std::vector<OlderAnswer>> kAnswers;  // to the open question

struct Greeting {
  int row;
  const char* text;
};
constexpr Greeting kGreetings[] = {
    {olderTemplate::kElder, "Chào mừng đến Phượng Hoàng thành. Người trẻ tuổi cần ta giúp gì?"},
    {olderTemplate::kSmith, "Lò đang đỏ lửa, có gì cần rèn hay sửa không?"},
    {olderTemplate::kHealer, "Thuốc của ta trị được bách bệnh."},
    {olderTemplate::kMerchant, "Hàng mới về, mời xem qua."},
    {olderTemplate::kStorekeeper,
     "Gửi đồ ở đây thì cứ yên tâm. Từ cấp 80, ngươi có thêm ba hộp và một túi đồng hành."},
    {olderTemplate::kGuildSteward,
     "Lập bang, rời bang hay giải tán bang thì tìm ta. Ở đây chưa có lãnh địa, tuyên chiến và đại thần."},
    {olderTemplate::kMaster, "Lên cấp thì mở Võ công mà cộng điểm, rồi ra Đông Giao mà luyện."},
    {olderTemplate::kGuard, "Ngoài cổng có thú dữ, hãy cẩn thận."},
};

void show(OlderPlayer& player, PLAYER_SCRIPTACTION_SYNC action, const std::string& data) {
  // A value of 0 becomes 1, while 10 stays 10; askOlder puts its seconds into this field and
  // talkOlder leaves it at 0.
  action.answered = std::max<uint8_t>(action.answered, 1);
  // This counts bytes, not letters: in UTF-8 an accented Vietnamese letter takes two or three.
  action.dataLength = static_cast<int32_t>(data.size());
  player.send(action, data);
}

void talkTo(OlderPlayer& player, const TalkTo& request) {
  const OlderNpc* const npc = player.world.findNpc(request.value);
  // The id comes from the client, so an unknown one, a figure that doesn't talk and a person out
  // of range are all ignored without a reply.
  if (!npc || npc->kind != OlderFigure::Talker || distance(npc->place, player.place) > kTalkRange) return;
  if (player.isMoving()) {  // stops here; his goal is behind the NPC, who would cover him
    player.goal = player.place;
    player.world.sendToSelfAndOnlookers(
        player, FigureWalks{.npc = player.id, .x = player.place.x, .y = player.place.y});
  }
  std::vector<OlderChoice> choices;
  // The callbacks below keep a reference into this list until the player answers. Constructing
  // another OlderOffer after startup could move the elements and leave those references dangling.
  for (const Offer& offer : offers())
    if (offer.row == npc->info.row && (!offer.isOffered || offer.isOffered(player)))
      choices.push_back({offer.choice.text, [&offer](OlderPlayer& visitor) {
                           if (offer.isOffered && !offer.isOffered(visitor))  // things may have changed
                             return tellOlder(visitor, "Việc này bây giờ không còn làm được nữa.");
                           if (offer.choice.chosen) offer.choice.chosen(visitor);
                         }});
  // The empty callback still takes its place in the order; answer finds nothing to call there, and
  // the talk simply ends.
  choices.push_back({"Cáo từ", {}});
  const auto* const greeting = std::find_if(std::begin(kGreetings), std::end(kGreetings),
                                            [&](const Greeting& one) { return one.row == npc->info.row; });
  // People without a line in kGreetings get a general question instead.
  const char* const text = greeting == std::end(kGreetings) ? "Có việc gì không?" : greeting->text;
  askOlder(player, "<c=yellow>" + npc->name + "<c>: " + text, std::move(choices));
}

void answer(OlderPlayer& player, const PLAYER_SELECTUI_COMMAND& answer) {
  // The answers are taken out before one is run, because a callback may call askOlder or talkOlder
  // and fill kAnswers anew. It also means that a second reply to the same question finds an empty
  // list.
  const std::vector<OlderAnswer> answers = std::exchange(kAnswers.of(player), {});
  // The option is the client's number: with three answers, 0 to 2 are accepted and -1 or 3 is
  // dropped. The sign must be tested before the cast, which would turn -1 into a huge index.
  if (answer.option >= 0 && static_cast<size_t>(answer.option) < answers.size() &&
      answers[static_cast<size_t>(answer.option)])
    answers[static_cast<size_t>(answer.option)](player);
}

const Service kTalk{
    on<TalkTo>(Stage::OlderPlaying, "older-talk", talkTo),
    on<PLAYER_SELECTUI_COMMAND>(Stage::OlderPlaying, "older-answer", answer),
    command("older-visit",  // PLAYER SPOT: beside a person of the town
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              OlderPlace place = olderSpot(player.world.base, kOlderTown, words.word());
              // Two cells further along y, so that the player isn't put on the person's own spot.
              place.y += 2 * OlderPlace::kCell;
              player.world.teleport(player, place);
            }),
};

const OlderOffer kStory{olderTemplate::kElder, "Kể chuyện về thành này", [](OlderPlayer& player) {
                          talkOlder(player, {"Thành này dựng bên hồ sen đã ba trăm năm.",
                                             "Xưa kia trai tráng trong thành đều theo võ sư học nghề.",
                                             "Nay thú dữ lại về, ai có lòng thì hãy giúp dân trong thành."});
                        }};
const OlderOffer kRiddle{
    olderTemplate::kElder, "Nghe câu đố", [](OlderPlayer& player) {
      constexpr uint8_t kSeconds = 10;
      // One callback serves the three wrong choices; each choice gets its own copy.
      const OlderAnswer wrong = [](OlderPlayer& one) {
        talkOlder(one, {"Không phải. Lần sau nghĩ kỹ nhé!"});
      };
      askOlder(player,
               "<c=yellow>Nghe cho kỹ, ta chỉ đọc một lần:<c>\nMình tròn, da xanh, ruột trắng,\n"
               "Đứng thẳng hàng bên bờ sông.\nGió qua thì hát, mưa qua thì cúi,\n"
               "Non thì làm măng, già thì làm nhà.\nĐan thành rổ, vót thành đũa,\n"
               "Khoét lỗ thì gọi được trăng lên.\n<c=green>Đố ngươi là cây gì?<c>",
               {{"Cây tre", [](OlderPlayer& one) { talkOlder(one, {"Giỏi lắm!"}); }},
                {"Cây dừa", wrong},
                {"Cây lúa", wrong},
                {"Cây đa", wrong}},
               kSeconds);
    }};

}  // namespace

OlderOffer::OlderOffer(int templateRow, std::string text, OlderAnswer chosen,
                       std::function<bool(OlderPlayer&)> isOffered, Place place) {
  // Offers at the end keep the order of their construction. Of several marked First, the one
  // constructed last comes out on top.
  offers().insert(place == First ? offers().begin() : offers().end(),
                  {templateRow, {std::move(text), std::move(chosen)}, std::move(isOffered)});
}

void askOlder(OlderPlayer& player, const std::string& question, std::vector<OlderChoice> choices,
              uint8_t seconds) {
  std::string data = question;
  std::ranges::replace(data, '|', ' ');  // a name in it may have one, but the client splits the text there
  std::vector<OlderAnswer>& answers = kAnswers.of(player);
  // Callbacks left from an unanswered question would shift the indexes, and the client's 0 would
  // run an old answer.
  answers.clear();
  for (OlderChoice& choice : choices) {
    // A question "Q" with the choices A and B is sent as "Q|A|B", and their callbacks lie at 0 and
    // 1. Text and callback have to be added in the same turn of the loop.
    data += "|" + choice.text;
    answers.push_back(std::move(choice.chosen));
  }
  show(player,
       {.kind = ScriptActionKind::kQuestion,
        .count = static_cast<uint8_t>(answers.size()),
        .answered = seconds,
        .hasPicture = 1},
       data);
}

void talkOlder(OlderPlayer& player, const std::vector<std::string>& pages, OlderAnswer atEnd) {
  std::string data;
  // The pages "a" and "b" become "a|b", with no bar in front of the first.
  for (const std::string& page : pages) data += (data.empty() ? "" : "|") + page;
  // This has to be read before atEnd is moved from on the next line.
  const bool wantsEnd = static_cast<bool>(atEnd);
  // The single callback lies at index 0, where answer looks for it if the client reports the last
  // page. An empty one is stored too and does nothing. Any question still open is dropped here.
  kAnswers.of(player) = {std::move(atEnd)};
  show(player,
       {.kind = ScriptActionKind::kTalk, .count = static_cast<uint8_t>(pages.size()), .lastPage = wantsEnd},
       data);
}

void tellOlder(OlderPlayer& player, const std::string& line) {
  constexpr uint16_t kAnyText = 3;
  player.send(ServerText{.number = kAnyText}, line);
}

// For news, the count field carries the kind of news rather than a number of pages or choices.
void announceOlder(OlderWorld& world, OlderNews kind, const std::string& text) {
  world.sendToAll(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kNews,
                                           .count = static_cast<uint8_t>(kind),
                                           .dataLength = static_cast<int32_t>(text.size())},
                  text);
}

}  // namespace realm
