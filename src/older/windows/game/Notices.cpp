// Leads each notice of the world to the operation that shows it.
#include "older/windows/game/KgameWorld.h"
#include "older/windows/guild/GuildWindow.h"
#include "older/world/items/Places.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using ShowNotice = void (*)(KgameWorld&, const std::any& notice);  // does nothing with another type

// Declared for decltype alone and never called, so it needs no body. Matching a function pointer
// against it yields the type of the second parameter, which tells on() which notice a row is for.
template <class Notice>
Notice noticeOf(void (*)(KgameWorld&, Notice));

// `show` may take a copy of the notice, to hand it on by its address.
template <auto show>
constexpr ShowNotice on() {
  using Notice = std::remove_cvref_t<decltype(noticeOf(+show))>;
  // The lambda captures nothing, since `show` is a template argument, and so it converts to the
  // plain pointer that kRows holds. The pointer form of any_cast gives null for another type
  // instead of throwing. It matches the exact type only, which is why const and reference are
  // stripped from Notice first.
  return [](KgameWorld& world, const std::any& any) {
    if (const auto* const notice = std::any_cast<Notice>(&any)) show(world, *notice);
  };
}

// The pointer leads into the row's own copy of the notice, so it is valid only until that row's
// function returns. An empty optional becomes null, which the operations take as "there is none".
template <class Record>
Record* addressOf(std::optional<Record>& record) {
  return record ? &*record : nullptr;
}

// Takes the notice by value because the operations want a pointer they may write through, while
// the one in the std::any is const.
void showMovedItem(KgameWorld& world, notice::ItemMoved n) {
  KUiObjAtRegion* const object = &n.item;
  switch (object->container) {
    case Container::kQuickItems:
      // The slot is the object's x. An item that leaves is told as kind 0 and index 0: for slot 3
      // the call is (3, 0, 0).
      return world.UpdateImmediaItem(object->x, n.placed ? object->kind : 0, n.placed ? object->index : 0);
    case Container::kBag: return world.UpdateItem(object, n.placed);
    case Container::kOwnOffer: return world.OnSelfChangedItem(object, n.placed);
    case Container::kStorage: return world.UpdateStoreBox(object, n.placed);
    case Container::kBox1:
    case Container::kBox2:
    case Container::kBox3: return world.UpdateExBox(object, n.placed, object->container);
    case Container::kCompanion:
      // No return here, unlike in the other cases: both operations must hear of the companion's
      // item.
      world.UpdateExBox(object, n.placed, object->container);  // a page of the Vietnamese edition's storage
      return world.UpdateItemEx(object, n.placed);
    case Container::kGive: return world.UpdateGiveItem(object, n.placed);
    // Moves in any other container are dropped without a word.
    default: return;
  }
}

void showText(KgameWorld& world, notice::Text n) {
  // A line about experience ends here and never reaches AMessageArrival.
  if (n.isExperience) return world.addExpLabel(&n.message);
  world.AMessageArrival(&n.message, addressOf(n.asker));
}

void showTeam(KgameWorld& world, notice::TeamChanged n) {
  // The team is null when the notice carries none. The channels are asked for after the team is
  // updated.
  world.UpdateDataTeam(addressOf(n.team));
  world.QueryAllChannel();
}

// The guild's window answers for itself.
template <class Use>
void tellGuild(const Use& use) {
  // When there is no window the notice is dropped, not queued. `use` runs before this returns, so
  // the rows below can capture their notice by reference.
  if (GuildWindow* const window = openGuildWindow()) use(*window);
}

using World = KgameWorld;
// One row for each type of notice, and no type has two, so the order of rows doesn't matter. A
// notice without a row is ignored silently; a new one needs a row here. Rows that pass a non-const
// pointer take their notice by value, the others may take it by reference and save the copy.
constexpr ShowNotice kRows[] = {
    on<[](World& w, notice::GroupsChanged) { w.QueryAllChannel(); }>(),
    on<showMovedItem>(),
    on<[](World& w, notice::SkillChanged n) { w.UpdateSkill(&n.skill, n.position); }>(),
    on<showTeam>(),
    on<[](World& w, notice::TeamMembers n) { w.UpDataToTeamInfo(addressOf(n.team)); }>(),
    on<[](World& w, notice::TradeStarts n) { w.OpenPlayerTradeDialog(&n.partner); }>(),
    on<[](World& w, notice::PartnerOffer n) { w.OnTarChangedItem(&n.object, n.placed); }>(),
    on<[](World& w, notice::TradeChanged) { w.UpdateTradeOperData(); }>(),
    on<[](World& w, notice::TradeEnds) { w.UpdateTradeEnd(); }>(),
    on<[](World& w, notice::ShopOpens n) { w.openNpcshop(n.shop); }>(),
    on<[](World&, notice::EntryRefused n) {
      // This is the flag that CoreDataChangedCallback tests first, so after a refusal further
      // notices are ignored until it is set again.
      nisgetinfo = false;
      app().device.messageBox(coreText(n.reason), coreText("G_TITLE_HELP"));
    }>(),
    on<[](World& w, notice::Question n) {
      w.CreatNpcDialog(&n.question, addressOf(n.picture), n.answered);
    }>(),
    on<[](World& w, notice::Talk n) {
      // The pages are handed over as a plain array with its count, and they live only as long as
      // this call.
      w.CreatTalkDialog(n.pages.data(), static_cast<int>(n.pages.size()));
    }>(),
    on<showText>(),
    on<[](World& w, notice::News n) { w.OpenFlyNewsDialog_a(&n.news, addressOf(n.until)); }>(),
    on<[](World& w, notice::SecondNews n) { w.OpenFlyNewsDialog_b(&n.news, nullptr); }>(),
    on<[](World& w, notice::StorageOpens) { w.openStorebox(); }>(),
    on<[](World& w, const notice::AskReward& n) { w.openlaotou(&n.reward); }>(),
    on<[](World& w, const notice::AskText& n) {
      w.openstringBox(n.asked.title.c_str(), n.asked.kind, n.longest, n.asked.firstText.c_str(),
                      n.asked.secondText.c_str(), 0);
    }>(),
    on<[](World& w, const notice::GiveOpens& n) {
      w.openGive(n.asked.text.c_str(), n.asked.title.c_str(), n.kind, n.asked.callbackName.c_str(),
                 n.asked.callbackParam.c_str());
    }>(),
    on<[](World& w, notice::EquipmentView n) { w.OpenViewStateDialog(&n.owner); }>(),
    on<[](World& w, notice::Ranking n) {
      // Packs two numbers into one: the ranking above the low 16 bits, the count of rows in them.
      // Ranking 3 with 10 rows gives 196618. More than 65535 rows would spill into the ranking.
      w.NewRankArrive((n.ranking << 16) + static_cast<unsigned>(n.rows.size()), n.rows.data());
    }>(),
    on<[](World&, notice::GuildInfo n) {
      tellGuild([&n](GuildWindow& window) { window.UpdateInfo(n.guild); });
    }>(),
    on<[](World&, notice::GuildMembers n) {
      // The full list passes -1 where MoreMembers passes the list's own kind; otherwise the two
      // calls are alike.
      tellGuild([&n](GuildWindow& window) { window.UpdateMemberList(n.list, n.members, -1); });
    }>(),
    on<[](World&, notice::MoreMembers n) {
      tellGuild([&n](GuildWindow& window) { window.UpdateMemberList(n.list, n.members, n.list.kind); });
    }>(),
    on<[](World&, const notice::OwnGuild& n) {
      // The value is only tested: with zero, the window isn't even asked for.
      if (n.value) tellGuild([](GuildWindow& window) { window.RefeshTongInfo(); });
    }>(),
    on<[](World&, notice::GuildList n) {
      tellGuild([&n](GuildWindow& window) { window.UpdateGuildList(n.guilds); });
    }>(),
    on<[](World&, notice::Announcement n) {
      tellGuild([&n](GuildWindow& window) { window.UpdateTongAnnounce(n.text.c_str()); });
    }>(),
    on<[](World&, notice::MemberRights n) {
      tellGuild([&n](GuildWindow& window) { window.UpdateMemberPower(n.rights.rights); });
    }>(),
    on<[](World&, notice::OwnRights n) {
      tellGuild([&n](GuildWindow& window) { window.UpdatePlayerPower(n.rights.rights); });
    }>(),
    on<[](World& w, notice::FoundGuild) { w.OpenCreatTongSheet(); }>(),
    on<[](World& w, notice::CompoundOpens) { w.OpenComItemDialog(); }>(),
    on<[](World& w, notice::CraftingOpens) { w.OpenWenItemDialog(); }>(),
    on<[](World& w, notice::StallOpens n) { w.OpenPlayerShopDialog(&n.owner); }>(),
    on<[](World& w, notice::StallChanged) { w.UpPlayerShopData(); }>(),
    on<[](World& w, notice::StallCloses) { w.ClosePlayerShop(); }>(),
    on<[](World& w, notice::LinkedItem n) { w.OpenItenLinkDialog(&n.item); }>(),
    on<[](World& w, notice::TaskLine n) { w.taskCilentMsgArrival(&n.line, 0, n.value); }>(),
    on<[](World& w, notice::TaskPlace n) { w.taskCilentFindPathArrival(&n.place, 1, 0); }>(),
    on<[](World& w, notice::TrackerLine n) { w.taskTraceMsgArrival(&n.line, 0, n.value); }>(),
    on<[](World& w, notice::TrackerPlace n) { w.taskTraceFindPathArrival(&n.place, 1, 0); }>(),
    on<[](World& w, notice::Progress n) { w.openProgressbar(addressOf(n.progress)); }>(),
    on<[](World& w, notice::SmithOpens n) { w.OpenWindow_DuanZhao(n.kind); }>(),
};

}  // namespace

void KgameWorld::CoreDataChangedCallback(const std::any& notice) {
  // Notices that come while the flag is false are lost; nothing keeps them for later.
  if (!nisgetinfo) return;
  // Every row is tried, with no early end. Those of another type do nothing, so at most one shows
  // something.
  for (const ShowNotice show : kRows) show(*this, notice);
}
