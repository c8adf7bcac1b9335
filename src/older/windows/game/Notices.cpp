// Leads each notice of the world to the operation that shows it.
#include "older/windows/game/KgameWorld.h"
#include "older/windows/guild/GuildWindow.h"
#include "older/world/items/Places.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Codes.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Records.h"

namespace {

struct NoticeData {
  uintptr_t data;
  long value;
  int extra;

  template <class T>
  T* record() const {
    return reinterpret_cast<T*>(data);
  }
  template <class T>
  T* valueRecord() const {
    return reinterpret_cast<T*>(value);
  }
  int number() const { return static_cast<int>(value); }
};

struct NoticeRow {
  Notice code;
  void (*show)(KgameWorld&, const NoticeData&);
  bool needsRecord = false;  // the notice means nothing without one
};

void showMovedItem(KgameWorld& world, const NoticeData& n) {
  auto* const object = n.record<KUiObjAtRegion>();
  const int placed = n.number();
  switch (object->container) {
    case Container::kQuickItems:
      return world.UpdateImmediaItem(object->x, placed ? object->kind : 0, placed ? object->index : 0);
    case Container::kBag: return world.UpdateItem(object, placed);
    case Container::kOwnOffer: return world.OnSelfChangedItem(object, placed);
    case Container::kStorage: return world.UpdateStoreBox(object, placed);
    case Container::kBox1:
    case Container::kBox2:
    case Container::kBox3: return world.UpdateExBox(object, placed, object->container);
    case Container::kCompanion: return world.UpdateItemEx(object, placed);
    case Container::kGive: return world.UpdateGiveItem(object, placed);
    default: return;
  }
}

void showText(KgameWorld& world, const NoticeData& n) {
  constexpr long kExperience = 1;
  if (n.value == kExperience) return world.addExpLabel(n.record<KSystemMessage>());
  world.AMessageArrival(n.record<KSystemMessage>(), n.valueRecord<void>());
}

// The guild's window answers for itself.
template <class Use>
void tellGuild(const Use& use) {
  if (GuildWindow* const window = openGuildWindow()) use(*window);
}
void showMembers(const NoticeData& n, int search) {
  const auto& list = *n.record<KTongList>();
  const std::span members(n.valueRecord<KTongMemberItem>(), static_cast<size_t>(list.count));
  tellGuild([&](GuildWindow& window) { window.UpdateMemberList(list, members, search); });
}
GuildWindow::Rights rightsOf(const NoticeData& n) { return n.record<KTongPosition>()->rights; }

void showTeam(KgameWorld& world, const NoticeData& n) {
  world.UpdateDataTeam(n.record<KUiPlayerTeam>());
  if (n.data) world.QueryAllChannel();
}

constexpr bool kNeedsRecord = true;
constexpr NoticeRow kRows[] = {
    {Notice::GroupsChanged, [](KgameWorld& world, const NoticeData&) { world.QueryAllChannel(); }},
    {Notice::ItemMoved, showMovedItem, kNeedsRecord},
    {Notice::SkillChanged,
     [](KgameWorld& world, const NoticeData& n) { world.UpdateSkill(n.record<KUiSkillData>(), n.number()); },
     kNeedsRecord},
    {Notice::TeamChanged, showTeam},
    {Notice::TeamMembers,
     [](KgameWorld& world, const NoticeData& n) { world.UpDataToTeamInfo(n.record<KUiPlayerTeam>()); }},
    {Notice::TradeStarts,
     [](KgameWorld& world, const NoticeData& n) { world.OpenPlayerTradeDialog(n.record<KUiPlayerItem>()); },
     kNeedsRecord},
    {Notice::PartnerOffer,
     [](KgameWorld& world, const NoticeData& n) {
       world.OnTarChangedItem(n.record<KUiObjAtRegion>(), n.number());
     }},
    {Notice::TradeChanged, [](KgameWorld& world, const NoticeData&) { world.UpdateTradeOperData(); }},
    {Notice::TradeEnds, [](KgameWorld& world, const NoticeData&) { world.UpdateTradeEnd(); }},
    {Notice::ShopOpens,
     [](KgameWorld& world, const NoticeData& n) {
       if (n.value) world.openNpcshop(static_cast<int>(n.data));
     }},
    {Notice::EntryRefused, [](KgameWorld&, const NoticeData&) { nisgetinfo = false; }},
    {Notice::Question,
     [](KgameWorld& world, const NoticeData& n) {
       world.CreatNpcDialog(n.record<KUiQuestionAndAnswer>(), n.valueRecord<KUiNpcSpr>(),
                            n.value ? n.extra : 0);
     }},
    {Notice::Talk,
     [](KgameWorld& world, const NoticeData& n) {
       if (n.value) world.CreatTalkDialog(n.record<KUiInformationParam>(), n.number());
     },
     kNeedsRecord},
    {Notice::Text, showText, kNeedsRecord},
    {Notice::News,
     [](KgameWorld& world, const NoticeData& n) {
       world.OpenFlyNewsDialog_a(n.record<KNewsMessage>(), n.valueRecord<void>());
     },
     kNeedsRecord},
    {Notice::SecondNews,
     [](KgameWorld& world, const NoticeData& n) {
       world.OpenFlyNewsDialog_b(n.record<KNewsMessage>(), n.valueRecord<void>());
     },
     kNeedsRecord},
    {Notice::StorageOpens, [](KgameWorld& world, const NoticeData&) { world.openStorebox(); }},
    {Notice::AskReward,
     [](KgameWorld& world, const NoticeData& n) { world.openlaotou(n.record<KUiReward>()); }, kNeedsRecord},
    {Notice::AskText,
     [](KgameWorld& world, const NoticeData& n) {
       const auto& asked = *n.record<KUiGetStringParam>();
       world.openstringBox(asked.title.c_str(), asked.kind, n.number(), asked.firstText.c_str(),
                           asked.secondText.c_str(), 0);
     },
     kNeedsRecord},
    {Notice::GiveOpens,
     [](KgameWorld& world, const NoticeData& n) {
       const auto& asked = *n.record<KUiGiveInfo>();
       world.openGive(asked.text.c_str(), asked.title.c_str(), n.number(), asked.callbackName.c_str(),
                      asked.callbackParam.c_str());
     },
     kNeedsRecord},
    {Notice::EquipmentView,
     [](KgameWorld& world, const NoticeData& n) { world.OpenViewStateDialog(n.record<KUiPlayerItem>()); }},
    {Notice::Ranking,
     [](KgameWorld& world, const NoticeData& n) {
       world.NewRankArrive(static_cast<unsigned>(n.data), n.valueRecord<KRankMessage>());
     }},
    {Notice::GuildInfo,
     [](KgameWorld&, const NoticeData& n) {
       if (const auto* info = n.valueRecord<KClientTongInfo>())
         tellGuild([info](GuildWindow& window) { window.UpdateInfo(*info); });
     }},
    {Notice::GuildMembers, [](KgameWorld&, const NoticeData& n) { showMembers(n, -1); }, kNeedsRecord},
    {Notice::MoreMembers,
     [](KgameWorld&, const NoticeData& n) { showMembers(n, n.record<KTongList>()->kind); }, kNeedsRecord},
    {Notice::OwnGuild,
     [](KgameWorld&, const NoticeData& n) {
       if (n.value) tellGuild([](GuildWindow& window) { window.RefeshTongInfo(); });
     }},
    {Notice::GuildList,
     [](KgameWorld&, const NoticeData& n) {
       const auto count = static_cast<size_t>(n.record<KTongList>()->count);
       tellGuild([&](GuildWindow& window) {
         window.UpdateGuildList({n.valueRecord<KTongMemberItem>(), count});
       });
     },
     kNeedsRecord},
    {Notice::Announcement,
     [](KgameWorld&, const NoticeData& n) {
       tellGuild([&n](GuildWindow& window) { window.UpdateTongAnnounce(n.record<const char>()); });
     },
     kNeedsRecord},
    {Notice::MemberRights,
     [](KgameWorld&, const NoticeData& n) {
       tellGuild([&n](GuildWindow& window) { window.UpdateMemberPower(rightsOf(n)); });
     },
     kNeedsRecord},
    {Notice::OwnRights,
     [](KgameWorld&, const NoticeData& n) {
       tellGuild([&n](GuildWindow& window) { window.UpdatePlayerPower(rightsOf(n)); });
     },
     kNeedsRecord},
    {Notice::FoundGuild, [](KgameWorld& world, const NoticeData&) { world.OpenCreatTongSheet(); }},
    {Notice::CompoundOpens, [](KgameWorld& world, const NoticeData&) { world.OpenComItemDialog(); }},
    {Notice::CraftingOpens, [](KgameWorld& world, const NoticeData&) { world.OpenWenItemDialog(); }},
    {Notice::StallOpens,
     [](KgameWorld& world, const NoticeData& n) { world.OpenPlayerShopDialog(n.record<KUiPlayerItem>()); }},
    {Notice::StallChanged,
     [](KgameWorld& world, const NoticeData& n) {
       if (!n.value) world.UpPlayerShopData();
     }},
    {Notice::StallCloses,
     [](KgameWorld& world, const NoticeData& n) {
       if (!n.value) world.ClosePlayerShop();
     }},
    {Notice::LinkedItem,
     [](KgameWorld& world, const NoticeData& n) { world.OpenItenLinkDialog(n.record<KUiPlayerItem>()); }},
    {Notice::TaskNotice,
     [](KgameWorld& world, const NoticeData& n) {
       if (n.value == 1) world.taskCilentFindPathArrival(n.record<KTaskPathInfo>(), 1, n.extra);
       if (n.value == 0) world.taskCilentMsgArrival(n.record<KNewsMessage>(), 0, n.extra);
     },
     kNeedsRecord},
    {Notice::TrackerNotice,
     [](KgameWorld& world, const NoticeData& n) {
       if (n.value == 1) world.taskTraceFindPathArrival(n.record<KTaskPathInfo>(), 1, n.extra);
       if (n.value == 0) world.taskTraceMsgArrival(n.record<KNewsMessage>(), 0, n.extra);
     },
     kNeedsRecord},
    {Notice::Progress,
     [](KgameWorld& world, const NoticeData& n) { world.openProgressbar(n.record<KUiJinDuTiaoInfo>()); }},
    {Notice::SmithOpens,
     [](KgameWorld& world, const NoticeData& n) { world.OpenWindow_DuanZhao(static_cast<int>(n.data)); }},
};

}  // namespace

void KgameWorld::CoreDataChangedCallback(unsigned code, uintptr_t data, long value, int extra) {
  if (!nisgetinfo) return;
  for (const NoticeRow& row : kRows)
    if (row.code == Notice{code} && (data || !row.needsRecord)) row.show(*this, {data, value, extra});
}
