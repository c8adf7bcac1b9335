// The king's windows, wars and armies, changing one's country, and the teleport scroll.
#include "model/countries/CCountry.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/NpcSteps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

namespace npc = realm::npc;

// The scenarios at the end start their clients under these names, and the tell lines quote them
// too, so the army invitation and the gift of gold reach the character on screen. Changing a name
// in one place alone would send them to somebody else.
const std::string kKing = "LạcHà", kSubject = "MinhChâu";

// Expects the text of the window first, so that the country is not tapped in an older one. The
// picture is taken between the choice and the confirmation and therefore shows the chosen row.
// Nothing is awaited after the last tap: checking the outcome is left to the caller.
void chooseCountry(Player& player, const std::string& picture, const std::string& text,
                   const std::string& name) {
  player.see(text);
  player.tap(name);
  player.picture(picture);
  player.tap("Đồng ý");
}

void kingsOrders(Player& player) {
  constexpr char kOrders[] = "Việc của Quốc vương";
  goToNpc(player, npc::Official, "Quan chấp sự");
  askNpc(player, npc::Official, {kOrders, "Xin phản công"});
  chooseCountry(player, "counter-attack", "Yêu cầu phản công quốc chiến:", "Xích Hà");
  player.see("Máy chủ này chưa có chiến tranh.");
  askNpc(player, npc::Official, {kOrders, "Phát động quốc chiến"});
  // The second argument is a total to be reached, not a number of further events. A step that
  // declared war before this one would need a higher number here.
  player.waitFor("war-fields", 1);
  player.see("Đồng ý");
  chooseCountry(player, "declaring war", "Phát động quốc chiến", "Xích Hà");
  player.see("Máy chủ này chưa có chiến tranh.");
  player.tap("Cấm ngôn");
  player.fill("Chạm để nhập...", "HắcPhong");
  player.tap("Xác nhận");
  player.see("Máy chủ này chưa có hình phạt nào.");
}

// Proposes, looks up and ends the same alliance, so the steps after it find the country without
// this ally. The lookup in the middle depends on the proposal having been accepted. There is no
// walk here: the character still stands at the official, where kingsOrders left him.
void alliance(Player& player) {
  constexpr char kDiplomacy[] = "Việc bang giao";
  askNpc(player, npc::Official, {kDiplomacy, "Đề nghị liên minh"});
  chooseCountry(player, "alliance", "Kết lập liên minh:", "Bạch Sơn");
  player.see("Bạch Sơn đã kết đồng minh");
  askNpc(player, npc::Official, {kDiplomacy, "Xem đồng minh"});
  player.checkpoint("ally", "Đồng minh hiện tại: Bạch Sơn");
  askNpc(player, npc::Official, {kDiplomacy, "Chấm dứt liên minh"});
  player.see("Xác nhận chấm dứt quan hệ đồng minh với Bạch Sơn không?");
  player.tap("Xác nhận");
  player.see("không còn là đồng minh");
}

void offices(Player& player) {
  constexpr char kOffices[] = "Bổ nhiệm và bãi miễn";
  // The reference is bound once and read again by the checks below, so they see the offices as the
  // client updates them.
  const CCountry& country = *CCountry::Singleton;
  askNpc(player, npc::Official, {kOffices, "Bãi miễn Tể tướng", "Đúng, bãi miễn"});
  player.checkpoint("offices", "VănMinh đã bị bãi miễn");
  // A plain check is enough here, because the line above has already met the news of the
  // dismissal. The second half guards the neighbouring office: dismissing one holder must leave
  // the other in place.
  player.check("the office is vacant", country.m_zaixiang.empty() && country.m_yuanshuai == "HùngAnh");
  askNpc(player, npc::Official, {kOffices, "Bổ nhiệm Tể tướng", "Chọn BạchLiên"});
  // The tap is not followed by a text to wait for, so the model is polled until the new name
  // arrives.
  player.checkSoon("the office has a new holder", [&] { return country.m_zaixiang == "BạchLiên"; });
}

// The texts hold exact figures, such as 5% and 500000. A step placed earlier that changed the tax
// or spent from the treasury would make these lines fail.
void books(Player& player) {
  constexpr char kBooks[] = "Quốc khố và lãnh thổ";
  askNpc(player, npc::Official, {kBooks, "Xem thuế"});
  player.see("Thuế hiện tại: 5%");
  askNpc(player, npc::Official, {kBooks, "Xem quốc khố"});
  player.checkpoint("treasury", "500000 đĩnh");
  askNpc(player, npc::Official, {kBooks, "Thành bị chiếm giữ"});
  player.checkpoint("held cities", "1. Phượng Hoàng thành");
  askNpc(player, npc::Official, {kBooks, "Lãnh thổ bị chiếm giữ"});
  // The text stops at the open bracket, so the check does not depend on what the window prints
  // inside it.
  player.checkpoint("held territories", "1. Đông Giao(");
  askNpc(player, npc::Official, {kBooks, "Bang đứng đầu các nước"});
  player.see("Bạch Sơn do Hắc Long Hội đứng đầu");
  askNpc(player, npc::Official, {"Rút thăm"});
  player.see("Bạn nhận được");
}

// Walks over to the general, and armies then relies on the character standing there. The first
// three checkpoints belong to pages of one window, which is closed before the next talk.
void wars(Player& player) {
  constexpr char kWars[] = "Việc chiến sự";
  goToNpc(player, npc::General, "Tướng quân");
  askNpc(player, npc::General, {kWars, "Tra cứu quốc chiến"});
  player.checkpoint("war schedule", "Không có dữ liệu");
  player.tap("Kết quả các trận");
  player.checkpoint("war results", "Không có dữ liệu");
  player.tap("Thống kê quốc gia");
  player.checkpoint("war statistics", "Không có dữ liệu");
  player.tap("close");
  askNpc(player, npc::General, {kWars, "Các nước yếu nhất"});
  player.checkpoint("weak countries", "Quốc gia yếu nhất hiện tại: Xích Hà, Bạch Sơn");
  player.tap("OK");
  askNpc(player, npc::General, {"Vệ binh quốc gia", "Đặt vệ binh cấp 3"});
  player.see("nay ở cấp 3");
}

// The partner is chosen as the general, so founding the army does not make the king a member. He
// joins by invitation, appears as a captain, and leaves at the end, which restores the state he
// began with.
void armies(Player& player) {
  constexpr char kService[] = "Việc quân ngũ";
  askNpc(player, npc::General, {kService, "Lập quân đội mới"});
  player.fill("input", "Hổ Uy");
  player.tap(realm::kPartnerName);
  player.checkpoint("founding an army", "Chọn Tướng quân:");
  player.tap("Thành lập");
  player.see("Đã thành lập quân đội Hổ Uy");

  // No second client plays the partner here, so the realm is told to send the invitation in his
  // name. It has to follow the founding, since it is Hổ Uy he invites to.
  player.tell(std::string("invite-to-army ") + realm::kPartnerName + " " + kKing);
  player.checkpoint("invitation to an army", "Mời bạn gia nhập quân đội Hổ Uy");
  player.tap("Đồng ý");
  player.checkSoon("the king is a captain", [] { return mainPlayer().IsArmyer(); });
  askNpc(player, npc::General, {"Xem các quân đội"});
  player.checkpoint("armies of the city", "Thiết Kỵ");
  // The two spaces and the bracket belong to the row of the list. They tell it apart from other
  // texts that merely contain the army's name.
  player.scrollTo("Hổ Uy  (");
  player.tap("Hổ Uy  (");
  player.checkpoint("one army", "Quân đội: Hổ Uy");
  askNpc(player, npc::General, {kService, "Xem cấp tướng"});
  player.checkpoint("general's rank", "Kinh nghiệm: 350/1000");
  askNpc(player, npc::General, {kService, "Rời quân đội"});
  player.tap("Xác nhận");
  player.checkSoon("the king has left the army", [] { return !mainPlayer().IsArmyer(); });
}

// The order carries the walking: kingsOrders goes to the official, whom the next three functions
// talk to, and wars goes to the general, whom armies needs. A function moved elsewhere must bring
// its own goToNpc.
void asKing(Player& player) {
  player.tell("freeze on");
  kingsOrders(player);
  alliance(player);
  offices(player);
  books(player);
  wars(player);
  armies(player);
}

// Works with the bag open or closed, because the bag is opened only if the scroll is not in sight.
// It ends at the window that asks for a destination, and the caller picks one.
void useScroll(Player& player) {
  if (!player.sees("Truyền tống phù")) gameScene().openInventory();
  player.tap("Truyền tống phù");
  player.tap("Sử dụng");
  player.see("Thành phố:");
}

// The name tells which map it is, and isMapShown that it is on screen; the cell checks and taps
// that follow need both.
void waitForMap(Player& player, const std::string& checkpoint, const std::string& map) {
  player.checkSoon(checkpoint,
                   [&] { return gameScene().m_mapDisplayName == map && gameScene().isMapShown(); });
}

void asSubject(Player& player) {
  player.tell("freeze on");
  goToNpc(player, npc::General, "Tướng quân");
  askNpc(player, npc::General, {"Việc chiến sự", "Tới chiến trường"});
  chooseCountry(player, "battlefields", "Chuyển chiến trường", "Bạch Sơn");
  player.see("Máy chủ này chưa có chiến trường.");

  // Leaving one's country has a price, which a later dialog shows, so the gold is handed over
  // before the talk.
  player.tell("give " + kSubject + " " + std::to_string(realm::item::Gold) + " 200000");
  goToNpc(player, npc::Official, "Quan chấp sự");
  // Country 3 is Bạch Sơn, the one chosen below, and the war makes it refuse the newcomer. The war
  // is ended afterwards, before the second attempt, which goes to Xích Hà.
  player.tell("country-war 3 begins");
  askNpc(player, npc::Official, {"Chuyển quốc gia"});
  player.see("Rời bỏ quốc gia sẽ mất");
  for (const char* target : {"Bạch Sơn", "Đồng ý", "Đồng ý"}) player.tap(target);
  player.checkpoint("a country at war admits nobody", "Quốc gia này tạm thời không thể vào!");
  player.tap("OK");
  player.tell("country-war 3 lost");
  askNpc(player, npc::Official, {"Chuyển quốc gia"});
  chooseCountry(player, "changing the country", "Rời bỏ quốc gia sẽ mất", "Xích Hà");
  player.checkpoint("its price", "để gia nhập [Xích Hà] không?");
  player.tap("Đồng ý");
  // The id comes from the character and the name from the map, so both have to follow the change.
  player.checkSoon("the character is of the other country", [] {
    return mainPlayer().countryId() == 2 && gameScene().m_mapCountryNames == "Xích Hà";
  });
  // This war must not begin earlier: country 2 is the one just joined, and a country at war admits
  // nobody, as the refusal above shows.
  player.tell("country-war 2 begins");
  player.checkSoon("the war is known", [] { return CCountry::Singleton->IsDareCountryInWar(2); });

  useScroll(player);
  player.tap("Đông Giao");
  player.fill("vd: 100,200", "28,63");
  player.picture("teleport scroll");
  player.tap("Đi");
  waitForMap(player, "the scroll leads to the chosen map", "Đông Giao");
  player.check("and to the chosen cell", ownCell() == Vec2{28, 63});
  useScroll(player);
  player.scrollTo(std::string(realm::kPartnerName) + ",");
  player.tap(std::string(realm::kPartnerName) + ",");
  waitForMap(player, "the scroll leads to an enemy", "Phượng Hoàng thành");

  // The partner is made a countryman and moved to the south field before he calls. The character
  // is then still in Phượng Hoàng thành, so his arrival in Nam Giao shows that answering the call
  // moved him.
  player.tell(std::string("country ") + realm::kPartnerName + " 2");
  player.tell(std::string("place ") + realm::kPartnerName + " " + realm::kSouthField);
  player.tell(std::string("call-for-help ") + realm::kPartnerName);
  player.checkpoint("call for help", "Quốc vương cần sự trợ giúp");
  player.tap("Đồng ý");
  waitForMap(player, "the helper is at the caller's side", "Nam Giao");

  goToNpc(player, npc::Official, "Quan chấp sự");
  askNpc(player, npc::Official, {"Phản quốc"});
  player.tap("Xác nhận");
  player.checkSoon("the traitor is neutral", [] { return mainPlayer().countryId() == 6; });
}

const Scenario kKingdom{625, "king", {inGame(asKing, {.name = kKing, .preset = "king", .window = k16By10})}};
const Scenario kCountry{626, "country", {inGame(asSubject, {.name = kSubject, .window = k21By9})}};

}  // namespace
}  // namespace tour
