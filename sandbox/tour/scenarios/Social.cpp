// Friends, adoption, guilds, families and the country page.
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

constexpr char kConfirm[] = "Xác nhận", kAgree[] = "Đồng ý";

void answer(Player& player, const std::string& text) {
  player.fill("input", text);
  player.tap(kConfirm);
}

void choose(Player& player, const std::string& opener, const std::string& entry) {
  player.tap(opener);
  player.tap(entry);
}

void visit(Player& player, const std::string& name, int npcId, const std::string& npc) {
  const Vec2 start = ownCell();
  player.tell("near " + name + " " + std::to_string(npcId));
  player.waitUntil("the character is at " + npc, [&] { return ownCell() != start; });
  talkTo(player, npc);
}

// ---- The king

void relations(Player& player) {
  player.tap("Friends");
  player.see("Quân tử chi giao(2000)");
  player.tap("Thêm");
  player.fill("input", "LãngTử");
  player.picture("friend prompt");
  player.tap(kConfirm);
  player.checkpoint("friends", "Điểm đầu chi giao(0)");
  player.tap("Điểm đầu chi giao(0)");
  player.checkpoint("friend menu", "Chat riêng");
  player.tap("Xóa");
  player.waitUntilGone("Chat riêng");
  player.waitUntilGone("Điểm đầu chi giao(0)");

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

void adoption(Player& player) {
  player.tap("Nhận Nuôi");
  choose(player, "01:02:05", "Nhận nuôi");
  player.waitFor("adopt-pet", 1);
  player.checkpoint("adoption", "08:00:00");
  choose(player, "01:02:05", "Trả lại");
  player.waitUntilGone("Trả lại");
  player.waitUntilGone("01:02:05");
}

void runGuild(Player& player) {
  player.tap("Bang Hội");
  player.checkpoint("guild", "Bang chủ: LạcHà");
  player.tap("Thao Tác");
  player.checkpoint("guild menu", "Giải tán");
  player.tap("Quyên góp quỹ");
  answer(player, "20000");
  player.see("Độ phồn vinh: 8110");

  choose(player, "Tả hộ pháp", "Phân quyền");
  player.tap("[ ] Phát cáo thị");
  player.checkpoint("permissions", "Phân quyền: BạchLiên");
  player.tap(kConfirm);
  choose(player, "Tả hộ pháp", "Phân quyền");
  player.see("[x] Phát cáo thị");
  player.tap("Hủy");

  choose(player, "Thợ nỏ", "Đổi danh hiệu");
  answer(player, "Thần nỏ");
  choose(player, "Thần nỏ", "Khai trừ");
  player.waitUntilGone("Khai trừ");
  player.waitUntilGone("Thần nỏ");

  choose(player, "Thao Tác", "Bầu cử");
  player.tap("sign BạchLiên");
  player.checkpoint("election", "BạchLiên - Chủ: LạcHà  (1 phiếu)");
  player.tap("withdraw BạchLiên");
  player.see("BạchLiên - Chủ: LạcHà  (0 phiếu)");
  player.tap("close");

  player.tell("group-apply TiểuMai guild Bang LạcHà");
  player.checkpoint("an application", "[TiểuMai] xin gia nhập Bang hội của bạn.");
  player.tap(kAgree);
  player.waitUntilGone(kAgree);
  player.see("TiểuMai");
}

void family(Player& player) {
  player.tap("close");
  player.tap("Family");
  player.checkpoint("family", "Tộc trưởng: LạcHà");
  player.tap("close");

  visit(player, "LạcHà", 5012, "Trưởng lão gia tộc");
  player.tap("Nhận kinh nghiệm gia tộc");
  player.waitFor("family-experience", 1);
  talkTo(player, "Trưởng lão gia tộc");
  player.tap("Bầu tộc trưởng");
  player.see("Bầu Tộc Trưởng");
  player.see("ThuCúc - Chủ: LạcHà");
  player.tap("close");
}

void country(Player& player) {
  player.tap("Family");
  player.tap("Quốc Gia");
  player.checkpoint("country", "Quốc gia: Thanh Vân");
  player.tap("Sửa Thông Báo Quốc Gia");
  answer(player, "Toàn dân luyện võ");
  player.waitUntilGone(kConfirm);
  player.see("Toàn dân luyện võ");
  player.tap("Sư Môn");
  player.see("Chức năng này đang phát triển.");
}

void asKing(Player& player) {
  relations(player);
  adoption(player);
  runGuild(player);
  family(player);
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

  player.tell("group-invite BạchLiên family VânNhi");
  player.see("Bạn được mời gia nhập Gia tộc [Bạch Gia].");
  player.tap(kAgree);
  player.tap("Gia Tộc");
  player.see("Tộc trưởng: BạchLiên");
  choose(player, "Thao Tác", "Rời khỏi");
  player.tap(kAgree);
}

void found(Player& player) {
  player.see("Bạn chưa có Gia tộc.");
  player.tap("Tạo");
  answer(player, "Vân Gia");
  player.see("Hướng dẫn Gia tộc");
  player.tap("Hủy");
  player.see("Gia tộc: Vân Gia");
  player.tap("close");

  visit(player, "VânNhi", 5011, "Tổng quản bang hội");
  player.tap("Lập bang hội");
  answer(player, "Lưu Vân Các");
  player.checkpoint("the first notice", "Hướng dẫn Bang hội");
  answer(player, "Chào mừng huynh đệ!");
  player.checkSoon("the character belongs to the guild",
                   [] { return gameScene().getUnionNameByID(mainPlayer().unionId()) == "Lưu Vân Các"; });
  player.tap("Guild");
  choose(player, "Thao Tác", "Mời thành viên");
  answer(player, "TiểuMai");
  player.waitFor("guild-invitation", 1);
  player.waitUntilGone(kConfirm);
  player.see("TiểuMai");
  player.checkpoint("the new guild", "Công cáo: Chào mừng huynh đệ!");
  player.tap("close");

  talkTo(player, "Tổng quản bang hội");
  player.tap("Bang hội thế giới");
  player.checkpoint("guild ranking", "Thiên Kiếm Môn");
}

void asBeginner(Player& player) {
  joinAndLeave(player);
  found(player);
}

const Scenario kSocial{640, "social", {inGame(asKing, {.preset = "king", .window = k16By10})}};
const Scenario kFounding{
    641, "founding", {inGame(asBeginner, {.name = "VânNhi", .preset = "beginner", .window = k21By9})}};

}  // namespace
}  // namespace tour
