// Friends, adoption, guilds, families and the country page.
#include "gui/ZELGameGuiManager.h"
#include "model/social/OwnTeam.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/NpcSteps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

namespace npc = realm::npc;

constexpr char kCity[] = "Cai quản thành";
constexpr char kConfirm[] = "Xác nhận", kAgree[] = "Đồng ý";

// Types the text into the node named "input" and confirms with kConfirm, so it only suits prompts
// that have both. Questions answered with kAgree are tapped directly instead.
void answer(Player& player, const std::string& text) {
  player.fill("input", text);
  player.tap(kConfirm);
}

// Two taps in a fixed order: the first must bring up, or leave in view, the entry that the second
// one taps.
void choose(Player& player, const std::string& opener, const std::string& entry) {
  player.tap(opener);
  player.tap(entry);
}

// Ends with the NPC's dialogue open, so the caller's next tap can pick an option at once. A second
// talk at the same place needs only talkTo().
void visit(Player& player, uint32_t npcId, const std::string& name) {
  goToNpc(player, npcId, name);
  talkTo(player, name);
}

// ---- The king

void friendMenu(Player& player) {
  // The points are part of the caption, so this row is found only while the friend has 2000 of
  // them.
  constexpr char kPartnersRow[] = "Quân tử chi giao(2000)";
  player.tap("Friends");
  choose(player, kPartnersRow, "Thông tin");
  player.checkpoint("a friend's gear", "Thú cưỡi");
  player.tap("close");
  choose(player, kPartnersRow, "Mời tổ đội");
  player.checkSoon("the friend joins the team",
                   [] { return mainPlayer().team().FindMember(realm::kPartnerName) != nullptr; });
  choose(player, kPartnersRow, "Chat riêng");
  player.checkpoint("chat with a friend", std::string("/") + realm::kPartnerName);
  // The private chat has brought up the chat panel. It is hidden through the manager before
  // relations() taps its way back to the friends.
  ZELGameGuiManager::getInstance()->showChatPanel(false);
}

// Makes and removes a friend twice: LãngTử is added by name and removed through the row's menu,
// ThuCúc asks first and is removed by typing the name. Both new friends get the same caption, with
// 0 points, so the first must be gone before the second arrives. Enemies and the block list follow
// as further tabs of the same window.
void relations(Player& player) {
  player.tap("Friends");
  player.tap("Thêm");
  player.fill("input", "LãngTử");
  player.picture("friend prompt");
  player.tap(kConfirm);
  player.checkpoint("friends", "Điểm đầu chi giao(0)");
  player.tap("Điểm đầu chi giao(0)");
  player.checkpoint("friend menu", "Chat riêng");
  player.tap("Xóa");
  player.checkpoint("a question before a friend is removed", kAgree);
  player.tap(kAgree);
  // Without this wait the row of LãngTử could still be there when the same caption is looked for
  // again and be taken for ThuCúc.
  player.waitUntilGone("Điểm đầu chi giao(0)");

  // The request comes from the other character this time, so the main player only has to accept
  // it.
  player.tell("befriend ThuCúc LạcHà");
  player.see("Bạn được [ThuCúc] mời kết bạn.");
  player.tap(kAgree);
  player.see("Điểm đầu chi giao(0)");
  choose(player, "Xóa", "Xóa hảo hữu");
  answer(player, "ThuCúc");
  player.waitUntilGone("Điểm đầu chi giao(0)");

  player.tap("Cừu Nhân");
  player.checkpoint("enemies", "Hắc Long Hội");
  player.tap("Sổ Đen");
  player.see("LýThông");
  player.tap("Thêm");
  answer(player, "BạchLiên");
  player.checkpoint("block list", "Bang LạcHà");
}

// The pet has no name to tap: its row is found by the time it shows, first to adopt it and then to
// give it back. The wait for "adopt-pet" comes before the checkpoint, so the picture belongs to
// the state after the adoption. At the end both the button and the row have to vanish.
void adoption(Player& player) {
  player.tap("Nhận Nuôi");
  choose(player, "01:02:05", "Nhận nuôi");
  player.waitFor("adopt-pet", 1);
  player.checkpoint("adoption", "08:00:00");
  choose(player, "01:02:05", "Trả lại");
  player.waitUntilGone("Trả lại");
  player.waitUntilGone("01:02:05");
}

// Works through the guild from the master's side, and the steps build on each other: a member is
// renamed and then expelled under the new title, and a vote is given and withdrawn again. The
// guild window is left open; family() begins by closing it.
void runGuild(Player& player) {
  player.tap("Bang Hội");
  player.checkpoint("guild", "Bang chủ: LạcHà");
  player.tap("Thao Tác");
  player.checkpoint("guild menu", "Giải tán");
  player.tap("Quyên góp quỹ");
  answer(player, "20000");
  // The expected 8110 is the total after the gift of 20000, so it depends on the guild's starting
  // value as well as on the amount.
  player.see("Độ phồn vinh: 8110");

  choose(player, "Tả hộ pháp", "Phân quyền");
  player.tap("[ ] Phát cáo thị");
  player.checkpoint("permissions", "Phân quyền: BạchLiên");
  player.tap(kConfirm);
  // Opening the same dialogue again shows whether the permission was kept: the box that was empty
  // before must now be ticked. Cancelling then leaves it that way.
  choose(player, "Tả hộ pháp", "Phân quyền");
  player.see("[x] Phát cáo thị");
  player.tap("Hủy");

  // The title is what identifies the member's row. After the change the old text no longer finds
  // it, so the expulsion has to use the new one.
  choose(player, "Thợ nỏ", "Đổi danh hiệu");
  answer(player, "Thần nỏ");
  choose(player, "Thần nỏ", "Khai trừ");
  player.tap(kAgree);
  player.waitUntilGone("Thần nỏ");

  choose(player, "Thao Tác", "Bầu cử");
  player.tap("sign BạchLiên");
  player.checkpoint("election", "BạchLiên - Chủ: LạcHà  (1 phiếu)");
  // Takes the vote back, so the count goes from 1 to 0 and the election is left without this vote.
  player.tap("withdraw BạchLiên");
  player.see("BạchLiên - Chủ: LạcHà  (0 phiếu)");
  player.tap("close");

  player.tell("group-apply TiểuMai guild Bang LạcHà");
  player.checkpoint("an application", "[TiểuMai] xin gia nhập Bang hội của bạn.");
  player.tap(kAgree);
  // The application's own text contains the name TiểuMai. Only once the question has gone does
  // seeing the name show that the member list has it.
  player.waitUntilGone(kAgree);
  player.see("TiểuMai");
}

// The first tap closes the guild window that runGuild() leaves open. The second half takes place
// at the elder, where several choices end the talk, so talkTo() is called again without walking.
void family(Player& player) {
  player.tap("close");
  player.tap("Family");
  player.checkpoint("family", "Tộc trưởng: LạcHà");
  choose(player, "Thao Tác", "Đặt công cáo");
  answer(player, "Mai họp họ");
  player.see("Công cáo: Mai họp họ");
  choose(player, "Thao Tác", "Xếp hạng thế giới");
  player.checkpoint("family ranking", "Lục Gia");
  ZELGameGuiManager::getInstance()->showChatPanel(false);

  visit(player, npc::FamilyElder, "Trưởng lão gia tộc");
  player.tap("Nhận kinh nghiệm gia tộc");
  player.waitFor("family-experience", 1);
  talkTo(player, "Trưởng lão gia tộc");
  player.tap("Bầu tộc trưởng");
  player.see("Bầu Tộc Trưởng");
  player.see("ThuCúc - Chủ: LạcHà");
  player.tap("close");
  talkTo(player, "Trưởng lão gia tộc");
  player.tap("Xin vào gia tộc");
  player.see("Lục Gia  (Chủ: LụcVânTiên)");
  player.tap("close");

  // The options are tapped in the order of the list, each on the page that the one before has
  // opened. The dialogue then stays open for the two taps that end the protection.
  askNpc(player, npc::FamilyElder, {"Việc bảo hộ", "Nhận bảo hộ", "Thu phí bảo hộ"});
  player.see("8 lượng phí bảo hộ");
  player.tap("Thôi bảo hộ");
  player.tap("Đúng, thôi bảo hộ");
  player.see("đã thôi bảo hộ");
}

// The order follows the state of the war and the city: withdraw, declare and attack, collect the
// tax as owner, dismiss the lord, and only then occupy. Moving a step changes which options the
// steward offers to the next one.
void guildWar(Player& player) {
  constexpr char kWar[] = "Bang hội chiến";
  goToNpc(player, npc::GuildSteward, "Tổng quản bang hội");
  askNpc(player, npc::GuildSteward, {kWar, "Tuyên chiến", "Rút quân"});
  player.see("Bang LạcHà đã rút quân");
  choose(player, "Tuyên chiến", "Công thành");
  player.checkpoint("guild war", "Bang LạcHà đã chiếm được");
  askNpc(player, npc::GuildSteward, {kCity, "Thu thuế thành"});
  player.see("50 lượng thuế thành");
  player.tap("Phế truất Thành chủ");
  player.tap("Đúng, phế truất");
  // The next dialogue must not be opened before the dismissal has gone through, because its last
  // option depends on it.
  player.waitFor("dismiss-lord", 1);
  askNpc(player, npc::GuildSteward, {kWar, "Chiếm thành"});  // offered only for a city without a lord
  player.waitFor("occupy-city", 1);
  // Asks for the war page once more, as the page shown before the occupation can't tell who holds
  // the city now.
  askNpc(player, npc::GuildSteward, {kWar});
  player.see("Thành đang do Bang LạcHà chiếm giữ");
  player.tap("NpcDialogClose");
}

void country(Player& player) {
  player.tap("Family");
  player.tap("Quốc Gia");
  player.checkpoint("country", "Quốc gia: Thanh Vân");
  player.tap("Sửa Thông Báo Quốc Gia");
  answer(player, "Toàn dân luyện võ");
  // The typed text would also be visible in the prompt itself. Once the prompt is gone, the words
  // can only be those on the country page.
  player.waitUntilGone(kConfirm);
  player.see("Toàn dân luyện võ");
  player.tap("Sư Môn");
  player.see("Chức năng này đang phát triển.");
}

// One character passes through all steps in a single run, so each function starts from the windows
// and the state that the one before has left.
void asKing(Player& player) {
  friendMenu(player);
  relations(player);
  adoption(player);
  runGuild(player);
  family(player);
  guildWar(player);
  country(player);
}

// ---- A beginner

void joinAndLeave(Player& player) {
  player.tap("Guild");
  player.checkpoint("no guild", "Bạn chưa có Bang hội.");
  player.tap("Tìm & Gia nhập");
  player.checkpoint("guilds to join", "Bách Hoa Cốc  (Chủ: HồngLiên)");
  player.tap("join Bách Hoa Cốc");
  player.see("Bang chủ: HồngLiên");
  choose(player, "Rời / Giải Tán", kAgree);
  player.see("Bạn chưa có Bang hội.");

  // The invitation is sent on behalf of BạchLiên. Joining and leaving this family leaves the
  // beginner without one, which found() checks first.
  player.tell("group-invite BạchLiên family VânNhi");
  player.see("Bạn được mời gia nhập Gia tộc [Bạch Gia].");
  player.tap(kAgree);
  player.tap("Gia Tộc");
  player.see("Tộc trưởng: BạchLiên");
  choose(player, "Thao Tác", "Rời khỏi");
  player.tap(kAgree);
}

// Starts in the family window that joinAndLeave() leaves open, and needs a character with neither
// family nor guild. The family's notice is skipped with a cancel, while the guild's is filled in
// and looked for later.
void found(Player& player) {
  player.see("Bạn chưa có Gia tộc.");
  player.tap("Tạo");
  answer(player, "Vân Gia");
  player.see("Hướng dẫn Gia tộc");
  player.tap("Hủy");
  player.see("Gia tộc: Vân Gia");
  player.tap("close");

  visit(player, npc::GuildSteward, "Tổng quản bang hội");
  player.tap("Lập bang hội");
  answer(player, "Lưu Vân Các");
  player.checkpoint("the first notice", "Hướng dẫn Bang hội");
  answer(player, "Chào mừng huynh đệ!");
  // The reply decides where the guild's name has to turn up: with "off" it is looked up by the
  // union id that the character carries, otherwise it is read from g_myUnionName.
  const bool isSentLook = player.tell("habit group-news") == "off";
  player.checkSoon("the character belongs to the guild", [&] {
    const std::string inLook = gameScene().getUnionNameByID(mainPlayer().unionId());
    return (isSentLook ? inLook : g_myUnionName) == "Lưu Vân Các";
  });
  player.tap("Guild");
  choose(player, "Thao Tác", "Mời thành viên");
  answer(player, "TiểuMai");
  player.waitFor("guild-invitation", 1);
  // The prompt still holds the typed name, so it has to close before the name can count as a sign
  // of the new member.
  player.waitUntilGone(kConfirm);
  player.see("TiểuMai");
  player.checkpoint("the new guild", "Công cáo: Chào mừng huynh đệ!");
  player.tap("close");

  talkTo(player, "Tổng quản bang hội");
  player.tap("Bang hội thế giới");
  player.checkpoint("guild ranking", "Thiên Kiếm Môn");
}

// Depends on found(): the character must already be master of a guild, and TiểuMai, invited there,
// is the one appointed and dismissed. The city is given up at the end.
void ruleCity(Player& player) {
  player.tell("city VânNhi");
  player.checkSoon("the guild master is the city's lord", [] { return mainPlayer().IsCityLeader(); });
  askNpc(player, npc::GuildSteward, {kCity, "Bổ nhiệm Thành úy", "Chọn TiểuMai"});
  player.see("TiểuMai đã được bổ nhiệm");
  askNpc(player, npc::GuildSteward, {kCity, "Bãi miễn Thành úy", "Đúng, bãi miễn"});
  player.see("TiểuMai đã bị bãi miễn");
  askNpc(player, npc::GuildSteward, {kCity, "Bổ nhiệm Thành úy"});  // it is vacant
  player.tap("Quay lại");
  player.checkpoint("ruling the city", "Từ bỏ thành");
  choose(player, "Từ bỏ thành", kConfirm);
  player.checkSoon("the city is given up", [] { return !mainPlayer().IsCityLeader(); });
  player.tap("NpcDialogClose");
}

// The pages that the king sees on a narrower screen.
void otherPages(Player& player) {
  player.tap("Guild");
  player.tap("Quốc Gia");
  player.checkpoint("a subject's country page", "VănMinh");
  player.tap("close");
  player.tap("Rankings");
  player.checkpoint("rankings on a wide screen", "ĐộcCôKiếm");
  player.tap("close");
  player.tap("PhucloiVIP");
  player.checkpoint("no VIP yet", "Chưa đạt cấp VIP");
}

// The order is binding: leaving the old groups makes founding possible, and the new guild is what
// later rules the city.
void asBeginner(Player& player) {
  joinAndLeave(player);
  found(player);
  ruleCity(player);
  otherPages(player);
}

// The king plays in a 16:10 window and the beginner in a 21:9 one, so the pages are pictured in
// both shapes.
const Scenario kSocial{640, "social", {inGame(asKing, {.preset = "king", .window = k16By10})}};
const Scenario kFounding{
    641, "founding", {inGame(asBeginner, {.name = "VânNhi", .preset = "beginner", .window = k21By9})}};

}  // namespace
}  // namespace tour
