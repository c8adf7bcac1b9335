// Requests of NPC options that have no reply record. Most are about things that the sample world doesn't
// have, such as marriage or a prison; a line in the chat says so. The cook offers a few of them.
#include "protocol/Gifts.h"
#include "protocol/NpcServices.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Hands out two one-time gifts and answers a range of other NPC requests with a fixed chat line.
// The saved flags in kGiftTaken link the gift handler, which sets them, with the query handler,
// which reports the one for gold. The remaining requests go through answerWith, whose handlers
// send a line and change nothing. addCooksOptions puts options for the gifts and a few of these
// questions into the cook's dialogue.
constexpr uint32_t kFreeGold = 100, kFreeCakes = 3;
constexpr uint8_t kGoldGift = 0, kCakeGift = 1;
constexpr Saved<std::map<uint32_t, bool>> kGiftTaken{"free-gifts"};  // by kind

void giveFreeGift(Player& player, const FreeGiftRequest& request) {
  // Any value other than kGoldGift counts as the cake, so an unexpected number can't open a third
  // entry in the map. A kind that isn't in the map yet is inserted as false, that is, not taken.
  const bool isGold = request.value == kGoldGift;
  bool& taken = kGiftTaken.of(player)[isGold ? kGoldGift : kCakeGift];
  if (taken) {
    refuse(player, "Bạn đã nhận phần quà này rồi.");
  } else {
    // The flag takes the result of giveItem, so a gift that couldn't be given stays available for
    // another try.
    taken = isGold ? giveItem(player, item::Gold, kFreeGold) : giveItem(player, item::RiceCake, kFreeCakes);
  }
}

void reportFreeGold(Player& player, const FreeGoldQuery&) {
  systemLine(player,
             kGiftTaken.of(player)[kGoldGift] ? "Bạn đã nhận vàng tặng." : "Bạn còn một phần vàng tặng.");
}

template <class... Requests>
Registration answerWith(const char* step, const char* line) {
  // The result is a function that, when called, registers one handler for each request type of the
  // pack, under the same step name. `line` is kept as a bare pointer, so the text must live as
  // long as the handlers, as the literals below do.
  return [step, line] {
    (on<Requests>(step, [line](Player& player, const Requests&) { systemLine(player, line); })(), ...);
  };
}

void addCooksOptions(Dialog& dialog) {
  dialog.page("Chuyện trong quán", [&] {
    dialog.say("Khách mới tới đều có quà. Còn muốn hỏi gì thì cứ hỏi.");
    dialog.add("AddDaojuGetBtn", "Nhận bánh", kCakeGift);
    dialog.add("AddGoldGiveCmd", "Nhận vàng tặng");
    dialog.add("AddQuestGoldGiveNum", "Hỏi về vàng tặng");
    dialog.add("AddMarry", "Hỏi chuyện cưới xin");
    dialog.add("AddRenascenceDlg", "Hỏi chuyện chuyển sinh");
  });
}

const Service kNpcRequests{
    on<FreeGiftRequest>("free-gift", giveFreeGift),
    on<FreeGoldQuery>("free-gold", reportFreeGold),
    answerWith<MarriageRequest>("marriage", "Bà mối đi vắng, chưa thể làm lễ cưới."),
    answerWith<RebirthRequest>("rebirth", "Chưa thể chuyển sinh ở máy chủ này."),
    answerWith<FoundSchoolRequest, MasterTributeRequest, ApprenticeTributeRequest>(
        "master", "Máy chủ này chưa mở sư môn."),
    answerWith<OpenInstanceRequest, EnterInstanceRequest, LeaveInstanceRequest, GoInstanceRequest>(
        "instance", "Máy chủ này chưa có phụ bản."),
    answerWith<EnterMaleHotSpringRequest, EnterFemaleHotSpringRequest, LeaveHotSpringRequest>(
        "hot-spring", "Suối nước nóng đang đóng cửa."),
    answerWith<GoTrainingRequest, HorseTrainingRequest>("training-ground", "Bãi luyện tập đang đóng cửa."),
    answerWith<SummonTokenRequest>("summon-token", "Không có ai đáp lời triệu tập."),
    answerWith<PrisonReleaseRequest, LeavePrisonRequest>("prison", "Bạn không ở trong ngục."),
    answerWith<ReferrerRewardRequest, ReferredRewardRequest>("referral", "Bạn chưa có thưởng giới thiệu."),
    answerWith<DragonSpiritRequest, TigerSpiritRequest>("spirit", "Hiện chưa ai giữ Long tinh hay Hổ phách."),
    answerWith<GoldExchangeQuery, MoreExperienceRequest>("exchange", "Bạn không có gì để đổi."),
    answerWith<CompetitionRequest, NextRaceRequest, GiftListRequest, GiftDetailRequest, GiftPrizeRequest,
               GiftWinnersRequest>("event", "Hiện không có hoạt động nào."),
    onTalk(npc::Cook, addCooksOptions, 1),
};

}  // namespace
}  // namespace realm
