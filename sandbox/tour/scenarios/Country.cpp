// The king's windows, wars and armies, changing one's country, and the teleport scroll.
#include "model/countries/CCountry.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

namespace npc = realm::npc;

const std::string kKing = "LạcHà", kSubject = "MinhChâu";

// Reopens the NPC's dialogue and follows the options.
void ask(Player& player, uint32_t npcId, std::initializer_list<const char*> options) {
  player.tell("talk " + mainPlayer().m_name + " " + std::to_string(npcId));
  for (const char* option : options) {
    player.scrollTo(option);
    player.tap(option);
  }
}

void goTo(Player& player, uint32_t npcId, const std::string& name) {
  const Vec2 start = ownCell();
  player.tell("near " + mainPlayer().m_name + " " + std::to_string(npcId));
  player.waitUntil("the character is at " + name,
                   [&] { return ownCell() != start && gameScene().isMapShown(); });
  nearestFigure(player, name);
}

void chooseCountry(Player& player, const std::string& picture, const std::string& text,
                   const std::string& name) {
  player.see(text);
  player.tap(name);
  player.picture(picture);
  player.tap("Đồng ý");
}

void kingsOrders(Player& player) {
  constexpr char kOrders[] = "Việc của Quốc vương";
  goTo(player, npc::Official, "Quan chấp sự");
  ask(player, npc::Official, {kOrders, "Xin phản công"});
  chooseCountry(player, "counter-attack", "Yêu cầu phản công quốc chiến:", "Xích Hà");
  player.see("Đã xin phản công Xích Hà");
  ask(player, npc::Official, {kOrders, "Đề nghị liên minh"});
  chooseCountry(player, "alliance", "Kết lập liên minh:", "Bạch Sơn");
  player.see("đề nghị liên minh tới Bạch Sơn");
  ask(player, npc::Official, {kOrders, "Phát động quốc chiến"});
  player.waitFor("war-fields", 1);
  player.see("Đồng ý");
  chooseCountry(player, "declaring war", "Phát động quốc chiến", "Xích Hà");
  player.tap("Đóng");
  player.see("Đã tuyên chiến với Xích Hà");
}

void books(Player& player) {
  constexpr char kBooks[] = "Quốc khố và lãnh thổ";
  ask(player, npc::Official, {kBooks, "Xem thuế"});
  player.see("Thuế hiện tại: 5%");
  ask(player, npc::Official, {kBooks, "Xem quốc khố"});
  player.checkpoint("treasury", "500000 đĩnh");
  ask(player, npc::Official, {kBooks, "Thành bị chiếm giữ"});
  player.checkpoint("held cities", "1. Phượng Hoàng thành");
  ask(player, npc::Official, {kBooks, "Lãnh thổ bị chiếm giữ"});
  player.checkpoint("held territories", "1. Đông Giao(");
}

void wars(Player& player) {
  constexpr char kWars[] = "Việc chiến sự";
  goTo(player, npc::General, "Tướng quân");
  ask(player, npc::General, {kWars, "Tra cứu quốc chiến"});
  player.checkpoint("war schedule", "20:00 ngày ");
  player.tap("Kết quả các trận");
  player.checkpoint("war results", "Tấn công thắng");
  player.tap("Thống kê quốc gia");
  player.checkpoint("war statistics", "NL thắng");
  player.tap("close");
  ask(player, npc::General, {kWars, "Các nước yếu nhất"});
  player.checkpoint("weak countries", "Ba quốc gia yếu nhất hiện tại là: Xích Hà Bạch Sơn");
  player.tap("OK");
}

void armies(Player& player) {
  constexpr char kService[] = "Việc quân ngũ";
  ask(player, npc::General, {kService, "Lập quân đội mới"});
  player.fill("input", "Hổ Uy");
  player.tap(realm::kPartnerName);
  player.checkpoint("founding an army", "Chọn Tướng quân:");
  player.tap("Thành lập");
  player.see("Đã thành lập quân đội Hổ Uy");

  player.tell(std::string("invite-to-army ") + realm::kPartnerName + " " + kKing);
  player.checkpoint("invitation to an army", "Mời bạn gia nhập quân đội Hổ Uy");
  player.tap("Đồng ý");
  player.checkSoon("the king is a captain", [] { return mainPlayer().IsArmyer(); });
  ask(player, npc::General, {"Xem các quân đội"});
  player.checkpoint("armies of the city", "Thiết Kỵ");
  player.scrollTo("Hổ Uy  (");
  player.tap("Hổ Uy  (");
  player.checkpoint("one army", "Quân đội: Hổ Uy");
  ask(player, npc::General, {kService, "Xem cấp tướng"});
  player.checkpoint("general's rank", "Kinh nghiệm: 350/1000");
  ask(player, npc::General, {kService, "Rời quân đội"});
  player.tap("Xác nhận");
  player.checkSoon("the king has left the army", [] { return !mainPlayer().IsArmyer(); });
}

void asKing(Player& player) {
  player.tell("freeze on");
  kingsOrders(player);
  books(player);
  wars(player);
  armies(player);
}

void useScroll(Player& player) {
  if (!player.sees("Truyền tống phù")) gameScene().openInventory();
  player.tap("Truyền tống phù");
  player.tap("Sử dụng");
  player.see("Thành phố:");
}

void waitForMap(Player& player, const std::string& checkpoint, const std::string& map) {
  player.checkSoon(checkpoint,
                   [&] { return gameScene().m_mapDisplayName == map && gameScene().isMapShown(); });
}

void asSubject(Player& player) {
  player.tell("freeze on");
  goTo(player, npc::General, "Tướng quân");
  ask(player, npc::General, {"Việc chiến sự", "Tới chiến trường"});
  chooseCountry(player, "battlefields", "Chuyển chiến trường", "Bạch Sơn");
  player.tap("Đóng");
  player.see("Chiến trường Bạch Sơn mở lúc");

  player.tell("give " + kSubject + " " + std::to_string(realm::item::Gold) + " 200000");
  goTo(player, npc::Official, "Quan chấp sự");
  ask(player, npc::Official, {"Chuyển quốc gia"});
  chooseCountry(player, "changing the country", "Rời bỏ quốc gia sẽ mất", "Xích Hà");
  player.checkpoint("its price", "để gia nhập [Xích Hà] không?");
  player.tap("Đồng ý");
  player.checkSoon("the character is of the other country", [] {
    return mainPlayer().countryId() == 2 && gameScene().m_mapCountryNames == "Xích Hà";
  });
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

  player.tell(std::string("country ") + realm::kPartnerName + " 2");
  player.tell(std::string("place ") + realm::kPartnerName + " " + realm::kSouthField);
  player.tell(std::string("call-for-help ") + realm::kPartnerName);
  player.checkpoint("call for help", "Quốc vương cần sự trợ giúp");
  player.tap("Đồng ý");
  waitForMap(player, "the helper is at the caller's side", "Nam Giao");
}

const Scenario kKingdom{625, "king", {inGame(asKing, {.name = kKing, .preset = "king", .window = k16By10})}};
const Scenario kCountry{626, "country", {inGame(asSubject, {.name = kSubject, .window = k21By9})}};

}  // namespace
}  // namespace tour
