// The world's requests and queries by number. Each number leads to the function that answers the record of a
// window.
#include <algorithm>
#include <array>

#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/Meridians.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/SkillRequests.h"
#include "older/world/unused/SetAutoPlay.h"

namespace {

// One call's raw values, with a reading for each form `parameter` can take. Nothing here can tell
// an address from a number or check a record's type, so the row of the code must choose the
// reading that its callers use.
struct Arguments {
  uintptr_t parameter;  // the address of a record or a text, or a number
  int value, value2;

  // Keeps the low 32 bits, so a -1 that was widened to uintptr_t comes back as -1.
  int number() const { return static_cast<int>(parameter); }
  uint32_t id() const { return static_cast<uint32_t>(parameter); }
  // Null becomes an empty text, so requests built from it get a valid pointer.
  const char* text() const { return parameter ? reinterpret_cast<const char*>(parameter) : ""; }
  template <class Record>
  Record* address() const {
    return reinterpret_cast<Record*>(parameter);
  }
  template <class Record>
  Record record() const {
    // A copy, so changes to it don't reach the caller. A null address gives a record of zeros or
    // its own defaults, which means that rows needing a real record must test `parameter`
    // themselves.
    return parameter ? *address<Record>() : Record{};
  }
  KUiObjAtRegion object() const { return record<KUiObjAtRegion>(); }
  // Only the copy gets the other container; the caller's object keeps its own.
  KUiObjAtRegion objectIn(int container) const {
    KUiObjAtRegion found = object();
    found.container = container;
    return found;
  }
  int indexOf(int kind) const {  // of an object of that kind; 0: it is another one
    const KUiObjAtRegion found = object();
    return found.kind == kind ? found.index : 0;
  }

  template <class Record>
  int ask(const Record& record) const {
    // The :: is needed: plain ask would name this method and call itself without end.
    return ::ask(record);
  }
  template <class Record>
  int tell(const Record& record) const {  // for calls that answer 0 in any case
    ::ask(record);
    return 0;
  }
  // Fills the caller's list, which has room for `value` records. Without a list: how many there are.
  template <class Query>
  int list(const Query& query) const {
    const auto found = ::ask(query);
    using Record = typename AnswerOf<Query>::value_type;
    if (!parameter) return static_cast<int>(found.size());
    // A negative `value` must become 0 before the cast, or it would turn into a huge size and let
    // the whole list be copied. With 14 found and room for 10, 10 are copied and 10 is the answer.
    const size_t count = std::min(found.size(), static_cast<size_t>(std::max(value, 0)));
    std::copy_n(found.begin(), count, address<Record>());
    return static_cast<int>(count);
  }
  // Fills the caller's record.
  template <class Query>
  int fill(const Query& query) const {
    // Without a record the query isn't asked at all. The answer is 0 either way, so the caller
    // can't tell from it whether the record was filled.
    if (parameter) *address<AnswerOf<Query>>() = ::ask(query);
    return 0;
  }
};

// A plain function pointer is enough, because the lambdas in the tables capture nothing. That also
// lets the tables be constexpr.
struct NumberedRow {
  unsigned code;
  int (*call)(const Arguments&);
};

// Calls whose record has no members, or only the one that is named here.
template <class Record>
int plain(const Arguments& a) {
  return a.ask(Record{});
}
template <class Record>
int withValue(const Arguments& a) {
  return a.ask(Record{a.value});
}
// Reads the number from `parameter`, where withValue takes it from `value`. Picking the wrong one
// compiles and sends another argument.
template <class Record>
int withNumber(const Arguments& a) {
  return a.ask(Record{a.number()});
}
template <class Record>
int withText(const Arguments& a) {
  return a.ask(Record{a.text()});
}
template <class Query>
int filled(const Arguments& a) {
  return a.fill(Query{});
}

// The kind is a template argument, so each kind is a function of its own that fits a table row.
// value2 is passed on for Atlas only; the other kinds get 0.
template <int kind>
int craft(const Arguments& a) {
  return a.ask(request::CraftItem{a.record<ItemCounmd>(), kind, a.value,
                                  kind == request::CraftItem::Atlas ? a.value2 : 0});
}
template <request::GiveItems::Kind kind>
int give(const Arguments& a) {
  // Without a record the answer is 1 and no request is made. With one, the || turns the request's
  // answer into 0 or 1. Several rows below use the same form.
  return !a.parameter || a.ask(request::GiveItems{a.record<KUiGiveInfo>(), kind});
}

// What the player has unlocked is told only here.
int switchPosture(const Arguments& a) {
  const KNpc& own = Player[1].npc();
  const int boxes = own.m_ExBoxId;
  // The numbers mix checks, questions and real requests. 5 to 8 only tell the player something and
  // answer 1 with or without a message, 22 and 23 return a stored value, and numbers without a
  // case become a request.
  switch (a.number()) {
    case 5:
      if (boxes == 0)
        tellPlayer("Chức năng mở rộng hộp m_ExBoxId chưa được mở, hãy đến Ba Lăng Huyện (Thẩm cửu) để mở!");
      return 1;
    case 6:
      if (boxes == 1) tellPlayer("Chức năng mở rộng hộp 2 chưa được mở!");
      return 1;
    case 7:
      if (boxes == 1 || boxes == 2) tellPlayer("Chức năng mở rộng hộp 3 chưa được mở!");
      return 1;
    case 8:
      if (!own.m_ExItemId) tellPlayer("Túi m_ExItemId chưa được mở, hãy đến gặp Thẩm Cửu level 80 !");
      return 1;
    case 10:
      // Here the answer matters: 0 while m_FightMode is set, 1 otherwise.
      if (!own.m_FightMode) return 1;
      tellPlayer("Sảnh chính cần được mở trng khu vực an toàn!");
      return 0;
    case 22: return boxes;
    case 23: return own.m_ExItemId;
    default: return a.ask(request::SwitchPosture{a.number()});
  }
}

// Searched from the top for the first row with the code. The order is therefore free, but a second
// row with the same code would never be reached.
constexpr NumberedRow kRequests[] = {
    {5, [](const Arguments& a) -> int { return a.ask(request::MoveMoney{a.parameter != 0, a.value}); }},
    {6, switchPosture},
    {7, withValue<request::Revive>},
    {8, plain<request::CloseAnswers>},
    {9, withValue<request::ChooseAnswer>},
    {10, [](const Arguments& a) -> int { return a.ask(request::UseItem{a.objectIn(a.value)}); }},
    {14, withValue<request::SpendSkillPoint>},
    {15, [](const Arguments& a) -> int { return a.ask(request::SpendAttribute{a.number(), a.value}); }},
    {16, [](const Arguments& a) -> int { return a.ask(request::AnswerTrade{a.id(), a.value != 0}); }},
    {17,
     [](const Arguments& a) -> int {
       // An object that isn't money answers 1 without a request.
       return a.object().kind != UiObject::kMoney || a.ask(request::OfferMoney{a.object().index});
     }},
    {18,
     [](const Arguments& a) -> int {
       // `value` is the length of the text. A negative one counts as 0 and gives an empty text;
       // cast directly, it would be a huge length and keep all of it.
       return a.ask(request::SwitchTradeSign{
           std::string(a.text()).substr(0, static_cast<size_t>(std::max(a.value, 0)))});
     }},
    {19, [](const Arguments& a) -> int { return a.ask(request::LockOffer{a.value != 0}); }},
    {20, plain<request::ConfirmTrade>},
    {21, plain<request::CancelTrade>},
    {22,
     [](const Arguments& a) -> int {
       return a.object().kind != UiObject::kShopGoods || a.ask(request::BuyGoods{a.object().index, a.value});
     }},
    {24, [](const Arguments& a) -> int { return a.ask(request::SellItem{a.indexOf(UiObject::kItem)}); }},
    {25, [](const Arguments& a) -> int { return a.ask(request::RepairItem{a.indexOf(UiObject::kItem)}); }},
    {35, [](const Arguments& a) -> int { return a.ask(request::AnswerFriend{a.text(), a.value != 0}); }},
    {36, withText<request::RemoveFriend>},
    {40, withText<request::AddFriend>},
    {43, withValue<request::SetPkMode>},
    {44, withValue<request::DeclareEnmity>},
    {49, withValue<request::ViewGear>},
    {52, withNumber<request::AskRanking>},
    {53,
     [](const Arguments& a) -> int {
       // For an object that isn't an item, indexOf gives 0, and the request is still made with
       // that index.
       return a.ask(request::SplitStack{a.indexOf(UiObject::kItem), a.value});
     }},
    {55,
     [](const Arguments& a) -> int {
       // The kind comes from `value` here, not from the code as in the four rows below. Outside 1
       // to 3 the answer is 1 and nothing is asked.
       return a.value < 1 || a.value > 3 ||
              a.ask(request::CraftItem{.materials = a.record<ItemCounmd>(), .kind = a.value});
     }},
    {56, craft<request::CraftItem::Distill>},
    {57, craft<request::CraftItem::Forge>},
    {58, craft<request::CraftItem::Enchase>},
    {59, craft<request::CraftItem::Atlas>},
    {60,
     [](const Arguments& a) -> int {
       // The index is taken from whatever object is given, without a test of its kind.
       return a.ask(request::SetStallPrice{a.object().index, a.value, a.value2});
     }},
    {61, [](const Arguments& a) -> int { return a.ask(request::OpenStall{a.text(), a.value != 0}); }},
    {62, withValue<request::ViewStall>},
    {63, [](const Arguments& a) -> int { return a.ask(request::CloseStallView{a.value != 0}); }},
    {64,
     [](const Arguments& a) -> int {
       return a.ask(request::BuyFromStall{a.indexOf(UiObject::kStallGoods), static_cast<uint32_t>(a.value)});
     }},
    {65,
     [](const Arguments& a) -> int {
       // One code with two uses. Without a record it is a shop request made of the two numbers,
       // value2 first. With one, `parameter` must point to four ints, of which the first is
       // skipped and the rest are map, x and y.
       if (!a.parameter) return a.ask(request::UseSystemShop{a.value2, a.value});
       const auto [unused, map, x, y] = a.record<std::array<int, 4>>();
       return a.ask(request::GoToTask{map, x, y});
     }},
    {66, plain<request::PlayOffline>},
    {67, give<request::GiveItems::AsAsked>},
    {68, give<request::GiveItems::Anything>},
    {69, give<request::GiveItems::Cancel>},
    {75,
     [](const Arguments& a) -> int {
       // The null test comes first, so an empty record is never sent as the player's text.
       return !a.parameter || a.ask(request::AnswerText{a.record<KUiGetStringParam>(), a.value});
     }},
    {76, withNumber<request::ChooseReward>},
    {77,
     [](const Arguments& a) -> int { return a.ask(request::SetAutoPlay{a.number(), a.value, a.value2}); }},
    {80,
     [](const Arguments& a) -> int {
       return a.ask(request::SwitchAutoPlay{a.number() != 0, a.value, a.value2});
     }},
    {81, [](const Arguments& a) -> int { return a.ask(request::RaiseMeridian{a.number(), a.value}); }},
    {82, give<request::GiveItems::ToEnhance>},
    {89,
     [](const Arguments& a) -> int {
       return !a.parameter || a.ask(request::LinkItem{a.record<KItemLink>()});
     }},
    {92, [](const Arguments& a) -> int { return a.ask(request::JoinEvent{a.number(), a.value}); }},
    {100, [](const Arguments& a) -> int { return a.ask(request::MoveItem{a.object(), a.value}); }},
    {106,
     [](const Arguments& a) -> int {
       return !a.parameter || a.ask(request::FinishProgress{a.record<KUiJinDuTiaoInfo>()});
     }},
    {107,
     [](const Arguments& a) -> int {
       constexpr int kDismantle = -1, kForge = -2;
       // `parameter` means something else for each `value`: an object for -1, three ints for -2.
       // Any other value answers 1 and leaves it unread.
       if (a.value == kDismantle) return a.ask(request::DismantleItem{a.indexOf(UiObject::kItem)});
       if (a.value != kForge) return 1;
       const auto [kind, series, level] = a.record<std::array<int, 3>>();
       // Reading the three ints before this test is harmless, since record() gives zeros for null.
       // No request is made then, and the answer is 0.
       return a.parameter ? a.ask(request::ForgeGear{kind, series, level}) : 0;
     }},
    {109, plain<request::UpdateValues>},
    {114, [](const Arguments& a) -> int { return a.ask(request::OpenMarket{a.value, a.number()}); }},
    {117, [](const Arguments& a) -> int { return a.ask(request::LayItem{a.object(), a.value}); }},
    {118, withText<request::BlockPlayer>},
};

// The place is a template argument so that each place gets a function that fits a table row. Room
// and count follow the rules of list().
template <Place place>
int listed(const Arguments& a) {
  return a.list(query::Items{place});
}
template <bool byOther>
int worn(const Arguments& a) {
  // A `value` of 1 answers 0 before anything is asked or written.
  if (!a.parameter || a.value == 1) return 0;
  const auto gear = ask(query::WornGear{byOther});
  // Unlike list(), this takes no room from the caller: the array must hold as many entries as the
  // query returns.
  std::ranges::copy(gear, a.address<KUiObjAtPlace>());
  return static_cast<int>(gear.size());
}

template <query::Skills::Which which>
int skills(const Arguments& a) {
  // The query runs before the test for null, so a call without an array still asks it. The copy
  // below has no limit, and the caller's array must have room for each skill found.
  const auto found = ask(query::Skills{which});
  if (!a.parameter) return 0;
  std::ranges::copy(found, a.address<KUiSkillData>());
  return static_cast<int>(found.size());
}

int hotkeys(const Arguments& a) {
  if (!a.parameter) return 0;
  // Filled here and written to the caller in one assignment at the end, so places without an item
  // carry the record's own defaults and nothing the caller had there.
  KUiHotkeyInfo keys;
  const auto room = static_cast<size_t>(infoOf(Place::QuickItems)->room);
  for (size_t i = 0; i < keys.items.size(); ++i) {
    // The quick items lie in one row of their room: key i looks at column i of row 0. Only an
    // index above 0 is an item.
    const int item = player().m_ItemList.m_Room[room].FindItem(static_cast<int>(i), 0);
    if (item > 0) keys.items[i] = {UiObject::kItem, item};
  }
  keys.leftSkill = {KUiSkillData::kShortcut, player().m_nLeftSkill};
  keys.rightSkill = {KUiSkillData::kShortcut, player().m_nRightSkill};
  *a.address<KUiHotkeyInfo>() = keys;
  return 0;
}

int balance(const Arguments& a) {
  const KPlayer& player = Player[1];
  switch (a.value) {
    case 0: return a.ask(query::Money{});
    case 1: return a.ask(query::Xu{});
    case 2: return player.m_cFuYuan.m_nValue;
    case 3: return player.m_cRepute.m_nValue;
    case 5:
      // The request is made first, and the answer is whatever the saved value is right after it.
      a.ask(request::AskTaskValue{TaskValue::kBattlePoints});
      return player.m_cTask.GetSaveVal(TaskValue::kBattlePoints);
    default: return 0;
  }
}

int tradeState(const Arguments& a) {
  const auto state = ask(query::TradeState{});
  // `parameter` is the position in this array, so its order is part of what callers rely on: 0
  // asks for isOffered, 3 for partnerLock.
  const bool flags[] = {state.isOffered, state.ownLock, state.ownConfirmed, state.partnerLock};
  // The size is tested before the read. As id() is unsigned, a -1 is a very large number and
  // answers 0.
  return a.id() < std::size(flags) && flags[a.id()];
}

// The caller collects the rows in one record, so the others stay.
int meridianPoints(const Arguments& a) {
  if (!a.parameter) return 0;
  const auto found = ask(query::MeridianPoints{a.value});
  auto& collected = *a.address<KUiMeridianInfo>();
  // These are replaced on each call, also when `value` names no row.
  collected.values = found.values;
  // Rows count from 1 here, so 1 and kMeridians are both valid and row 0 is left alone. The query
  // for the texts, code 67, counts from 0.
  if (a.value >= 1 && a.value <= kMeridians)
    collected.rows[static_cast<size_t>(a.value)] = found.rows[static_cast<size_t>(a.value)];
  return 0;
}

int taskIcons(const Arguments& a) {
  constexpr int kIcons = 1, kRoom = 4;
  if (!a.parameter) return 0;
  // For this `value` the address is only tested for null and not written to. The script gets
  // value2, and the next line ends the call with 0.
  if (a.value == kRoom) player().ClientExeItemScript("\\Ui\\roomreset.lua", "RoomMain", a.value2, 0, "");
  if (a.value != kIcons) return 0;
  // A value2 other than 0 asks to show that task and leaves the record as it was. With 0 the icons
  // are fetched, and they are written only if there are any.
  if (a.value2) {
    a.ask(request::ShowTask{a.value2});
  } else if (const auto icons = ask(query::TaskIcons{})) {
    *a.address<TaskIcons>() = *icons;
  }
  return 0;
}

// These numbers are separate from those of kRequests: 5 moves money there and asks for a role
// here.
constexpr NumberedRow kQueries[] = {
    {5, [](const Arguments& a) -> int { return a.fill(query::Role{static_cast<uint32_t>(a.value)}); }},
    {6, filled<query::Runtime>},
    {8, filled<query::Attributes>},
    {9, hotkeys},
    {10, balance},
    {11, plain<query::Xu>},
    {12, [](const Arguments& a) -> int { return a.ask(query::IsMan{static_cast<uint32_t>(a.value)}); }},
    {14,
     [](const Arguments& a) -> int {
       // With a list, `value` is its room and all items are meant. Without one, `value` selects
       // what is counted: 0 for all, 1 for those with a price, anything else answers 0.
       if (a.parameter) return a.list(query::Items{});
       return a.value == 0 || a.value == 1 ? a.list(query::Items{.onlyPriced = a.value == 1}) : 0;
     }},
    {15, listed<Place::Storage>},
    {16, worn<false>},
    {21, tradeState},
    {24, plain<query::SkillPoints>},
    {25, skills<query::Skills::All>},
    {27, skills<query::Skills::ForLeftKey>},
    {28, skills<query::Skills::ForRightKey>},
    {29,
     [](const Arguments& a) -> int {
       // A `value` of 0 or less asks for the number of players even when a list is given, so
       // nothing is written to it.
       return a.value > 0 ? a.list(query::PlayersAround{})
                          : static_cast<int>(ask(query::PlayersAround{}).size());
     }},
    {30, [](const Arguments& a) -> int { return a.list(query::PlayersToInvite{}); }},
    {32, filled<query::Leadership>},
    {33,
     [](const Arguments& a) -> int {
       const KUiObjAtRegion object = a.object();
       // With `value` 0 the question is about the object alone. Otherwise it is also about the
       // place in its `container`, and this must then be a real gear place.
       if (!a.value) return a.ask(query::IsUnwearable{object});
       const bool isGear = object.kind == UiObject::kItem && object.container >= 0 &&
                           object.container < static_cast<int>(Gear::Count);
       return isGear ? a.ask(query::IsUnwearable{object, object.container}) : 0;
     }},
    {39, plain<query::PkMode>},
    {44, listed<Place::Box1>},
    {45, listed<Place::Box2>},
    {46, listed<Place::Box3>},
    {47, listed<Place::Companion>},
    {50, worn<true>},
    {51,
     [](const Arguments& a) -> int {
       // `parameter` is only tested for 0 to 8 and goes no further. What is counted depends on
       // `value`.
       return a.number() >= 0 && a.number() <= 8 ? a.ask(query::CountOfSame{a.value}) : 0;
     }},
    {52, withValue<query::CountOfGenre>},
    {53, [](const Arguments& a) -> int { return a.list(query::StallGoods{}); }},
    {54, [](const Arguments& a) -> int { return a.tell(request::AskStallCount{a.id(), a.value != 0}); }},
    {65,
     [](const Arguments& a) -> int {
       // Only the two values are copied, so the caller needs room for two ints and not for a whole
       // KUiMeridianInfo.
       if (a.parameter) *a.address<std::array<int, 2>>() = ask(query::MeridianPoints{}).values;
       return 0;
     }},
    {66, meridianPoints},
    {67,
     [](const Arguments& a) -> int {
       // Counts from 0, so kMeridians itself is already out of range.
       return a.value >= 0 && a.value < kMeridians ? a.fill(query::MeridianTexts{a.value}) : 0;
     }},
    {72, taskIcons},
    {76, filled<query::OnlineTime>},
    {77,
     [](const Arguments& a) -> int {
       // `value` indexes kAwardSlots, and the entry found there picks the award from the caller's
       // record. Both tests must pass before either is read.
       if (!a.parameter || a.value < 0 || a.value >= static_cast<int>(std::size(kAwardSlots))) return 0;
       return a.tell(
           request::ClaimAward{a.value, a.address<KUiOnlineAwardInfo>()->awards[kAwardSlots[a.value]]});
     }},
    {79,
     [](const Arguments& a) -> int {
       const int seconds = a.ask(query::WorldSeconds{});
       // Written as 64 bits though the answer is an int, so the caller's variable must have eight
       // bytes.
       if (a.parameter) *a.address<int64_t>() = seconds;
       return seconds;
     }},
    {81, [](const Arguments& a) { return a.tell(request::LockStorage{}); }},
    {82, [](const Arguments& a) { return a.tell(request::AskTaskValue{a.number()}); }},
    {86, withNumber<query::AddedSkillLevel>},
    {92, filled<query::BattleReport>},
    {93,
     [](const Arguments& a) -> int {
       // Ten entries, 0 to 9. Outside them the record is left untouched and the answer is 0.
       return a.value >= 0 && a.value <= 9 ? a.fill(query::BattleTopEntry{a.value}) : 0;
     }},
};

// The caller of this function chooses the answer for a number without a row, since the two tables
// differ in it.
int call(std::span<const NumberedRow> rows, unsigned code, const Arguments& arguments, int unknown) {
  const auto row = std::ranges::find(rows, code, &NumberedRow::code);
  return row == rows.end() ? unknown : row->call(arguments);
}

}  // namespace

int KCoreShell::OperationRequest(unsigned code, uintptr_t parameter, int value, int value2, const char*) {
  // A number without a row answers 1. The last argument has no name and isn't used.
  return call(kRequests, code, {parameter, value, value2}, 1);
}

int KCoreShell::GetGameData(unsigned code, uintptr_t parameter, int value, int value2) {
  // A number without a row answers 0, the same as an empty list, and the caller's record stays as
  // it was.
  return call(kQueries, code, {parameter, value, value2}, 0);
}

int KCoreShell::TeamOperation(unsigned code, uintptr_t parameter, int value) {
  const Arguments a{parameter, value, 0};
  // Reads the caller's record anew at each use. With a null address it would give an empty person,
  // which is why the cases that use it test `parameter` first.
  const auto person = [&a] { return a.record<KUiPlayerItem>(); };
  switch (code) {
    case 0: return Player[1].m_cTeam.GetInfo(a.address<KUiPlayerTeam>());
    case 1: return a.list(query::TeamMembers{});
    case 5: return a.tell(request::CreateTeam{});
    case 6: return parameter ? a.tell(request::MakeCaptain{person().id}) : 0;
    case 7: return parameter ? a.tell(request::InviteToTeam{person().id, person().name}) : 0;
    case 8: return parameter ? a.tell(request::KickFromTeam{person().id}) : 0;
    case 9: return a.tell(request::LeaveTeam{});
    // Returns the request's own answer, where the other team requests here go through tell() and
    // answer 0.
    case 10: return ask(request::OpenTeam{value != 0});
    case 12: return a.tell(request::AnswerApplicant{a.id(), value != 0});
    case 13: return a.tell(request::AnswerTeamInvitation{a.id(), value != 0});
    default: return 0;
  }
}

int KCoreShell::TongOperation(unsigned code, uintptr_t parameter, intptr_t value, int, const char* text) {
  // `value` is cut to an int for `a`. Case 3 uses it as an address and must therefore read the
  // full argument, not a.value.
  const Arguments a{parameter, static_cast<int>(value), 0};
  const bool isAnswer = parameter && text;
  switch (code) {
    // Without a text the answer is 0 and nothing is asked. Otherwise the request's answer becomes
    // 0 or 1.
    case 0: return text && ask(request::FoundGuild{a.value, text});
    case 3:
      if (parameter)
        ask(request::ChangeGuildMember{a.record<KTongMemberRequest>(),
                                       value ? reinterpret_cast<const char*>(value) : ""});
      return 0;
    case 4:
      // Needs both an id other than 0 and a text; otherwise the answer is dropped without a sign
      // to the caller.
      if (isAnswer) ask(request::AnswerGuildApplicant{a.id(), text, value != 0});
      return 0;
    case 8:
      if (parameter) {
        auto& item = *a.address<KUiPlayerItem>();
        const std::string name = Player[1].m_cTong.GetTongName();
        // copy() writes no end mark but returns how many characters it wrote, and that is where
        // the '\0' goes. The "- 1" keeps a place for it: a field of 32 would take 31 characters of
        // a longer name.
        item.guild[name.copy(item.guild, sizeof item.guild - 1)] = '\0';
      }
      return 0;
    case 14:
      if (isAnswer) ask(request::AnswerGuildInvitation{a.id(), text, value != 0});
      return 0;
    default: return 0;
  }
}
