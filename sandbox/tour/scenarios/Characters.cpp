// Creating and deleting characters.
#include "sandbox/realm/Bytes.h"
#include "sandbox/tour/Steps.h"

namespace tour {
namespace {

constexpr char kNameHint[] = "Nhập...", kNoCountry[] = "Chọn Quốc gia";

void press(Player& player, const std::string& picture) { player.tap("UI/denglu/" + picture + ".png"); }

void choose(Player& player, const std::string& shown, const std::string& wanted) {
  player.tap(shown);
  player.tap(wanted);
}

void createFirst(Player& player) {
  player.checkpoint("no character yet", kNoCharacters);
  player.tap("Tạo mới");
  player.checkpoint("creation", kNoCountry);

  press(player, "denglu_btn_nv_01");
  for (const char* key :
       {"mui_ten_phai", "mui_ten_phai", "mui_ten_trai", "xoay_trai", "xoay_phai", "xoay_phai"})
    press(player, std::string("denglu_") + key);
  choose(player, "Tóc dài", "Tóc búi đôi");
  player.tap("Đen");
  player.checkpoint("hair colors", "Hồng");
  player.tap("Hạt dẻ");
  player.tap(kNoCountry);
  player.checkpoint("countries", "Bạch Sơn");
  player.check("a country that takes no newcomers isn't offered", !player.sees("Trung Lập"));
  player.tap("Xích Hà");
  press(player, "Bg_denglu_name02");
  player.check("the dice give a name", !player.sees(kNameHint));

  player.fill("UI/denglu/denglu_o_ten.png", "TầnThủyTiên");
  player.checkpoint("creation with every choice", "TầnThủyTiên");
  player.tap("Tạo mới");
  player.checkpoint("name is taken", "Tên nhân vật trùng lặp!");
  player.closeBox();
  player.fill("TầnThủyTiên", "Diệp Lan");
  player.tap("Tạo mới");
  player.see("Thử bỏ khoảng trắng");
  player.closeBox();
  player.fill("Diệp Lan", "DiệpLan");
  player.tap("Tạo mới");
  player.checkpoint("new character", "Tên: DiệpLan");

  // The second female face, hair style 4 of the table, and chestnut: A3693C.
  const std::string choices = R"(country="2" face="4" hairStyle="4" hairColour="10709308")";
  player.check("every choice has reached the realm",
               realm::readFile(player.realmHome / "accounts.xml").find(choices) != std::string::npos);
}

void erase(Player& player, const std::string& name) {
  player.tapAt(player.placeOf("Tên: " + name));  // the scene itself takes this tap
  player.tap("Xóa");
  player.see("Nhập tên [" + name + "]");
  player.fill("Nhập tên...", name);
}

void characters(Player& player) {
  logIn(player, "an");
  createFirst(player);

  player.tap("Tạo mới");
  choose(player, "Xích Hà", "Bạch Sơn");
  player.fill("UI/denglu/denglu_o_ten.png", "HànKiếmThần");
  player.tap("Tạo mới");
  player.checkpoint("two characters", "Tên: HànKiếmThần");
  player.check("no third one is offered", !player.sees("Tạo mới"));

  erase(player, "DiệpLan");
  player.checkpoint("deletion", "Xác nhận xóa nhân vật");
  player.tap("Đồng ý");
  player.waitUntil("she is gone", [&] { return !player.sees("Tên: DiệpLan"); });
  player.checkpoint("after the deletion", "Tên: HànKiếmThần");
  erase(player, "HànKiếmThần");
  player.tap("Đồng ý");
  player.see(kNoCharacters);
  player.check("the last one is deleted; nothing was sent twice",
               player.count("name") == 4 && player.count("create") == 2 && player.count("delete") == 2);
}

void correctedName(Player& player) {
  fillForm(player, "an");
  player.tap("Đăng nhập");
  player.tap("Tạo mới");
  choose(player, kNoCountry, "Thanh Vân");
  player.fill(kNameHint, "Mai HOA");
  player.tap("Tạo mới");
  player.checkpoint("the server has corrected the name", "Tên: Mai hoa");
}

const Scenario kCharacters{30,
                           "characters",
                           {{characters, {"character binh TầnThủyTiên"}},
                            {correctedName, {"habit tidy-names on", "habit blank-names on"}}}};

// The buttons keep working while the gateway is silent.
void troubles(Player& player) {
  logIn(player, "an");
  player.tap("Tạo mới");
  choose(player, kNoCountry, "Thanh Vân");
  player.fill(kNameHint, "SởVân");
  player.tap("Tạo mới");
  player.checkpoint("creation is refused", "Tên nhân vật đã được sử dụng!");
  player.closeBox();

  const struct {
    std::string step, deed, status;
  } cases[] = {
      {"create", "silent", "Đang tạo nhân vật..."},
      {"name", "silent", "Đang kiểm tra tên nhân vật..."},
      {"name", "garbage", "Đang kiểm tra tên nhân vật..."},
      {"name", "cut", "Mất kết nối tới máy chủ"},
  };
  for (const auto& [step, deed, status] : cases) {
    const std::string order = std::string(step).append(" ").append(deed);
    player.tell("recount");
    player.tell(order);
    player.tap("Tạo mới");
    player.waitFor(step, 1);
    player.input.wait(0.5f);
    const bool waits = player.sees(status);
    if (deed == "cut") player.closeBox();
    player.tap("Quay lại");
    player.check(order + ": the screen answers, nothing is sent twice",
                 waits && player.sees("Tên: LạcHà") && player.count(step) == 1);
    player.tap("Tạo mới");
    player.fill(kNameHint, "SởVân");
  }

  // The game detects the lost connection and reconnects by itself.
  player.tap("Quay lại");
  enterGame(player);
  player.waitFor("playing", 1);
  player.check("entering over a dead line ends in the game", player.count("enter") == 1);
}

const Scenario kTroubles{53, "character-troubles", {{troubles, {"character an LạcHà", "create refuse 12"}}}};

}  // namespace
}  // namespace tour
