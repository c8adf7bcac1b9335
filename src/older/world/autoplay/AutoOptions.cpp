#include "older/world/autoplay/AutoOptions.h"

#include <algorithm>
#include <charconv>
#include <climits>
#include <cstdlib>

#include "core/files/Paths.h"
#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"
#include "engine/base/App.h"
#include "engine/system/Store.h"
#include "older/world/autoplay/AutoFiles.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Loot.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "res/Names.h"

namespace {

using O = AutoOption;

constexpr AutoOption kTable[] = {
    {Auto::LifeCK, "LifeCK", "AAAA", O::Check, "1", 0, "Sinh lực (%)"},
    {Auto::Life1, "Life1", "AAAA", O::Number, "50", 6, ""},
    {Auto::Life2, "Life2", "AAAA", O::Number, "60", 3, "Mức 2 (%)"},
    {Auto::Life3, "Life3", "AAAA", O::Number, "1000", 6, "Thời gian(ms)"},
    {Auto::ManaCK, "ManaCK", "AAAA", O::Check, "1", 0, "Nội lực (%)"},
    {Auto::Mana1, "Mana1", "AAAA", O::Number, "20", 3, ""},
    {Auto::Mana2, "Mana2", "AAAA", O::Number, "20", 6, "Mức 2 (%)"},
    {Auto::Mana3, "Mana3", "AAAA", O::Number, "1000", 6, "Thời gian(ms)"},
    {Auto::TPLifeLCK, "TPLifeLCK", "AAAA", O::Check, "0", 0, "Sinh lực < (%)"},
    {Auto::TPLifeEdit, "TPLifeEdit", "AAAA", O::Number, "30", 6, ""},
    {Auto::TPLifeCK, "TPLifeCK", "AAAA", O::Check, "0", 0, "Hết bình sinh lực"},
    {Auto::TPManaCK, "TPManaCK", "AAAA", O::Check, "0", 0, "Hết bình nội lực"},
    {Auto::TPDmgEqCK, "TPDmgEqCK", "AAAA", O::Check, "1", 0, "Độ bền trang bị <"},
    {Auto::TPDmgEqEdit, "TPDmgEqEdit", "AAAA", O::Number, "5", 4, ""},
    {Auto::TPFullResposCK, "TPFullResposCK", "AAAA", O::Check, "0", 0, "Hành trang hết chỗ <            Ô"},
    {Auto::TPFullResposEdit, "TPFullResposEdit", "AAAA", O::Choice, "0", 0, "", "4"},
    {Auto::TDUseTTLCK, "TDUseTTLCK", "AAAA", O::Check, "0", 0, "Tự dùng nhân đôi kinh nghiệm"},
    {Auto::TDUseSkillsCK, "TDUseSkillsCK", "AAAA", O::Check, "0", 0, "Tự dùng nhân đôi kỹ năng"},
    {Auto::TDUseGiaiDocCK, "TDUseGiaiDocCK", "AAAA", O::Check, "0", 0, "Tự dùng giải độc"},

    {Auto::AIFullAutoCK, "AIFullAutoCK", "AAAA", O::Check, "0", 0,
     "Tự làm những việc bên dưới khi về thành, rồi quay lại nơi đánh"},
    {Auto::AIBuyLifeCK, "AIBuyLifeCK", "AAAA", O::Check, "0", 0, "Mua bình sinh lực"},
    {Auto::AmountBlood, "AmountBlood", "FFFF", O::Number, "10", 3, ""},
    {Auto::KindBlood, "KindBlood", "FFFF", O::Choice, "", 0, "", "BuyItem"},
    {Auto::AIBuyManaCK, "AIBuyManaCK", "AAAA", O::Check, "0", 0, "Mua bình nội lực"},
    {Auto::AmountMana, "AmountMana", "FFFF", O::Number, "10", 3, ""},
    {Auto::KindMana, "KindMana", "FFFF", O::Choice, "", 0, "", "BuyItem"},
    {Auto::AIBuyGiaiDocCK, "AIBuyGiaiDocCK", "AAAA", O::Check, "0", 0, "Mua bình giải độc"},
    {Auto::AmountAntidote, "AmountAntidote", "FFFF", O::Number, "10", 3, ""},
    {Auto::KindAntidote, "KindAntidote", "FFFF", O::Choice, "", 0, "", "BuyItem"},
    {Auto::AIBanRacCK, "AIBanRacCK", "AAAA", O::Check, "0", 0, "Bán rác"},
    {Auto::AISuaDoCK, "AISuaDoCK", "AAAA", O::Check, "0", 0, "Sửa đồ"},
    {Auto::AIMuaTDPCK, "AIMuaTDPCK", "AAAA", O::Check, "0", 0, "Mua thổ địa phù"},
    {Auto::AIXaPhuCK, "AIXaPhuCK", "AAAA", O::Check, "1", 0, "Đi đến"},
    {Auto::XaPhu, "XaPhu", "FFFF", O::Choice, "#2", 0, "", "ReturnCity"},
    {Auto::AICatDoCK, "AICatDoCK", "AAAA", O::Check, "0", 0, "Cất đồ"},
    {Auto::AIRutTienCK, "AIRutTienCK", "AAAA", O::Check, "0", 0, "Rút tiền(vạn)"},
    {Auto::AIRutTienEdit, "AIRutTienEdit", "AAAA", O::Number, "10", 12, ""},
    {Auto::AICatTienCK, "AICatTienCK", "AAAA", O::Check, "0", 0, "Giữ tiền(vạn)"},
    {Auto::AICatTienEdit, "AICatTienEdit", "AAAA", O::Number, "1", 12, ""},
    {Auto::AIPassRuongEdit, "AIPassRuongEdit", "AAAA", O::Password, "", 10, "Vui lòng nhập Pass Rương"},
    {Auto::AINhanDVCK, "AINhanDVCK", "AAAA", O::Check, "0", 0, "Nhận điểm Danh Vọng"},

    {Auto::RadiusEdit, "RadiusEdit", "BBBB", O::Number, "800", 4, "Phạm vi"},
    {Auto::FightNearCK, "FightNearCK", "BBBB", O::Check, "1", 0, "Tiếp cận"},
    {Auto::FightNearEdit, "FightNearEdit", "BBBB", O::Number, "75", 4, ""},
    {Auto::FollowTargetCK, "FollowTargetCK", "BBBB", O::Check, "0", 0, "Đuổi theo"},
    {Auto::FightPlayerCK, "FightPlayerCK", "BBBB", O::Check, "0", 0, "Chế độ đánh người"},
    {Auto::SelfPK, "SelfPK", "FFFF", O::Choice, "#2", 0, "", "SelfPK"},
    {Auto::FightNpcCK, "FightNpcCK", "BBBB", O::Check, "1", 0, "Đánh quái"},
    {Auto::OverTargetCK, "OverTargetCK", "BBBB", O::Check, "0", 0, "Bỏ qua tất cả Boss"},
    {Auto::HorseAuto, "HorseAuto", "FFFF", O::Choice, "#1", 0, "Khi di chuyển", "HorseAuto"},
    {Auto::NMBuffCK, "NMBuffCK", "BBBB", O::Check, "0", 0, "Nga My Buff khi sinh lực <          %"},
    {Auto::NMBuffEdit, "NMBuffEdit", "BBBB", O::Number, "50", 2, ""},
    {Auto::NMBuffToDoiCK, "NMBuffToDoiCK", "BBBB", O::Check, "0", 0, "Buff tổ đội"},
    {Auto::ChatTheGioiCK, "ChatTheGioiCK", "BBBB", O::Check, "0", 0, "Chát thế giới"},
    {Auto::ChatPhuCanCK, "ChatPhuCanCK", "BBBB", O::Check, "0", 0, "Chát phụ cận"},
    {Auto::ChatNhamSoPhutEdit, "ChatNhamSoPhutEdit", "BBBB", O::Number, "3", 2,
     "Chát nhảm          phút/lần"},
    {Auto::ChatNhamEdit, "ChatNhamEdit", "BBBB", O::Text, "Chào mừng bạn đến với Zelvarra (:99)(:99)", 128,
     "Vui lòng nhập lời rao"},

    {Auto::AutoPickUpCK, "AutoPickUpCK", "CCCC", O::Check, "0", 0, "Tự nhặt đồ"},
    {Auto::KhongNhatTBCK, "KhongNhatTBCK", "CCCC", O::Check, "0", 0, "Không nhặt trang bị"},
    {Auto::PickUpRange, "PickUpRange", "CCCC", O::Number, "800", 3, "Phạm vi"},
    {Auto::KhongBoSotCK, "KhongBoSotCK", "CCCC", O::Check, "0", 0, "Không bỏ sót"},
    {Auto::TrongThanhCK, "TrongThanhCK", "CCCC", O::Check, "0", 0, "Nhặt trong thành"},
    {Auto::TienDacPhamCK, "TienDacPhamCK", "CCCC", O::Check, "1", 0, "Tiền & Nhiệm vụ"},
    {Auto::LocTrangBiCK, "LocTrangBiCK", "CCCC", O::Check, "0", 0,
     "Lọc trang bị(Theo thuộc tính theo bảng bên phải)"},
    {Auto::GiuTBGiaCaoCK, "GiuTBGiaCaoCK", "CCCC", O::Check, "0", 0, "Giữ trang bị giá cao(lượng)> "},
    {Auto::GiuTBGiaCaoEdit, "GiuTBGiaCaoEdit", "CCCC", O::Number, "0", 5, ""},
    {Auto::GiuDayChuyenNgocBoiCK, "GiuDayChuyenNgocBoiCK", "CCCC", O::Check, "0", 0,
     "Giữ nhẫn dây chuyền,ngọc bội >=               Dòng"},
    {Auto::NumAttribute, "NumAttribute", "CCCC", O::Choice, "#1", 0, "", "6"},
    {Auto::SapXepHanhTrangCK, "SapXepHanhTrangCK", "CCCC", O::Check, "1", 0, "Sắp xếp hành trang"},

    {Auto::DCNgauNhienCK, "DCNgauNhienCK", "Other", O::Check, "1", 0,
     "Đánh ngẫu nhiên(khi nào pk tay thì nên bật)"},
    {Auto::DanhBanDoCK, "DanhBanDoCK", "Other", O::Check, "0", 0, "Đánh theo bản đồ"},
    {Auto::QuanhDiemCK, "QuanhDiemCK", "Other", O::Check, "0", 0, "Đánh quanh điểm"},
    {Auto::QuanhDiemToaDoEdit, "QuanhDiemToaDoEdit", "Other", O::Text, "X/Y - Tên Map", 0, ""},
    {Auto::PhamViMapEdit, "PhamViMapEdit", "Other", O::Number, "800", 6, "Phạm vi"},
    {Auto::DanhQuaiTrenDuongCK, "DanhQuaiTrenDuongCK", "Other", O::Check, "0", 0, "Đánh Quái trên đường đi"},
    {Auto::QuayQuaiCK, "QuayQuaiCK", "Other", O::Check, "0", 0, "Quây quái"},
    {Auto::DanhTheoToaDoCK, "DanhTheoToaDoCK", "Other", O::Check, "0", 0, "Đánh theo danh sách tọa độ"},
    {Auto::TheoSauDTCK, "TheoSauDTCK", "Other", O::Check, "0", 0, "Theo sau đội trưởng"},
    {Auto::KhoangCachTheoSauEdit, "KhoangCachTheoSauEdit", "Other", O::Number, "180", 5, "Phạm vi"},
    {Auto::TuDongMoiCK, "TuDongMoiCK", "Other", O::Check, "0", 0, "Mời tổ đội"},
    {Auto::AutoInvite, "AutoInvite", "Other", O::Choice, "#2", 0, "", "AutoInvite"},
    {Auto::LoiMoiCK, "LoiMoiCK", "Other", O::Check, "0", 0, "Lời mời"},
    {Auto::AutoAccept, "AutoAccept", "Other", O::Choice, "#1", 0, "", "AutoAccept"},
    {Auto::TuKichMemCK, "TuKichMemCK", "Other", O::Check, "0", 0,
     "Tự kích thành viên vắng mặt >            phút"},
    {Auto::KichMemSoPhutEdit, "KichMemSoPhutEdit", "Other", O::Number, "3", 2, ""},
    {Auto::TuRoiNhomCK, "TuRoiNhomCK", "Other", O::Check, "0", 0,
     "Tự rời nhóm khi <           thành viên            phút"},
    {Auto::RoiNhomSoMemEdit, "RoiNhomSoMemEdit", "Other", O::Number, "3", 2, ""},
    {Auto::RoiNhomSoPhutEdit, "RoiNhomSoPhutEdit", "Other", O::Number, "3", 2, ""},
};
constexpr bool isComplete() {
  for (size_t i = 0; i < std::size(kTable); ++i)
    if (kTable[i].id != static_cast<Auto>(i)) return false;
  return std::size(kTable) == static_cast<size_t>(Auto::Count);
}
static_assert(isComplete(), "the table has one row for each option, in their order");

// At most one of each group is on.
constexpr std::array<Auto, 4> kMoves{Auto::DCNgauNhienCK, Auto::DanhBanDoCK, Auto::QuanhDiemCK,
                                     Auto::DanhTheoToaDoCK};
constexpr std::array<Auto, 2> kChannels{Auto::ChatTheGioiCK, Auto::ChatPhuCanCK};

std::string read(const KIniFile& file, const char* section, const char* key, const std::string& absent) {
  char value[512];
  file.GetString(section, key, absent.c_str(), value, sizeof value);
  return value;
}

int readNumber(const KIniFile& file, const char* section, const char* key) {
  int value = 0;
  file.GetInteger(section, key, 0, &value);
  return value;
}

// The rows of a list file, up to the first one without a name.
template <class Take>
void readList(const char* name, int rows, int nameColumn, Take take) {
  KTabFile table;
  if (!table.Load(name)) return;
  for (int row = 1; row <= rows; ++row) {
    char text[64];
    table.GetString(row, nameColumn, "", text, sizeof text);
    if (!*text) return;
    int number = 0;
    table.GetInteger(row, nameColumn == 1 ? 2 : 1, 0, &number);
    take(std::string(text), static_cast<uint8_t>(number));
  }
}

}  // namespace

std::span<const AutoOption> autoOptionTable() { return kTable; }
const AutoOption& optionOf(Auto id) { return kTable[static_cast<size_t>(id)]; }

std::vector<std::string> rowsOf(const AutoOption& option) {
  std::vector<std::string> rows;
  if (const int count = std::atoi(option.rows); count > 0) {
    for (int i = 1; i <= count; ++i) rows.push_back(std::to_string(i));
    return rows;
  }
  if (!*option.rows) return rows;
  for (int i = 1;; ++i) {
    const auto text = strCoreInfo.find(option.rows + std::to_string(i));
    if (text == strCoreInfo.end()) return rows;
    rows.push_back(translate(text->second.c_str()));
  }
}

const char* hintOf(const AutoOption& option) {
  constexpr std::pair<Auto, const char*> kNone[] = {{Auto::Life2, "0"},
                                                    {Auto::Mana2, "0"},
                                                    {Auto::NMBuffEdit, "00"},
                                                    {Auto::GiuTBGiaCaoEdit, "00"},
                                                    {Auto::KichMemSoPhutEdit, "0"},
                                                    {Auto::RoiNhomSoMemEdit, "0"},
                                                    {Auto::RoiNhomSoPhutEdit, "0"}};
  for (const auto& [id, hint] : kNone)
    if (id == option.id) return hint;
  return option.kind == O::Number ? option.absent : option.label;
}

bool isNamed(const std::vector<std::string>& names, const std::string& name) {
  return std::ranges::any_of(names,
                             [wanted = lowered(name)](const std::string& n) { return lowered(n) == wanted; });
}

bool AutoOptions::on(Auto id) const { return text(id) == "1"; }

int AutoOptions::number(Auto id) const {
  const std::string_view value = text(id).empty() ? hintOf(optionOf(id)) : std::string_view(text(id));
  int64_t result = 0;
  std::from_chars(value.data(), value.data() + value.size(), result);
  return static_cast<int>(std::clamp<int64_t>(result, 0, INT_MAX));
}

const std::string& AutoOptions::text(Auto id) const { return m_values[static_cast<size_t>(id)]; }

bool AutoOptions::isRow(Auto id, int row) const {
  const auto found = strCoreInfo.find(optionOf(id).rows + std::to_string(row));
  return found != strCoreInfo.end() && !text(id).empty() && text(id) == translate(found->second.c_str());
}

void AutoOptions::set(Auto id, const std::string& value) { m_values[static_cast<size_t>(id)] = value; }

void AutoOptions::set(Auto id, bool on) {
  const auto clear = [&](const auto& group) {
    if (on && std::ranges::find(group, id) != group.end())
      for (const Auto other : group) set(other, std::string("0"));
  };
  clear(kMoves);
  clear(kChannels);
  set(id, std::string(on ? "1" : "0"));
}

bool AutoOptions::fightsAroundPoint() const {
  return on(Auto::QuanhDiemCK) && m_aroundPoint.map == g_ScenePlaceVN->mapId();
}

bool AutoOptions::fightsAnywhere() const {
  return on(Auto::DCNgauNhienCK) || (on(Auto::QuanhDiemCK) && !fightsAroundPoint());
}

int AutoOptions::potionsToBuy(int kind) const {
  const auto& [buys, name, amount] = kBoughtPotions[kind - 1];
  return on(Auto::AIFullAutoCK) && on(buys) && !text(name).empty() ? std::min(number(amount), kMostMedicine)
                                                                   : 0;
}

void AutoOptions::fightAroundHere() {
  constexpr size_t kLongestName = 63;
  KNpc& own = Player[1].npc();
  const auto scene = g_ScenePlace->GetSceneNameAndFocus();
  m_aroundPoint = {.map = scene.mapId, .name = scene.name.substr(0, kLongestName)};
  own.GetMpsPos(&m_aroundPoint.x, &m_aroundPoint.y);
  placeAnchor();
  set(Auto::QuanhDiemToaDoEdit, textf("%d/%d  [%s]", m_aroundPoint.x / 256, m_aroundPoint.y / 512,
                                      translate(m_aroundPoint.name.c_str()).c_str()));
}

void AutoOptions::placeAnchor() const {
  if (m_aroundPoint.map <= 0) return;
  KNpc& own = Player[1].npc();
  own.m_OriginSubWorldIdx = m_aroundPoint.map;
  own.m_OriginX = m_aroundPoint.x;
  own.m_OriginY = m_aroundPoint.y;
}

std::string AutoOptions::file() const {
  return textf("vq50ai/autoset/%u_set.ini", g_FileName2Id(Player[1].npc().m_Name.c_str()));
}

void AutoOptions::loadOnce() {
  if (m_loaded != file()) load();
}

void AutoOptions::load() {
  m_loaded = file();
  InitAuto(m_loaded.c_str());
  KIniFile settings;
  if (!settings.Load(m_loaded.c_str())) showBox(m_loaded, "Warning");
  KIniFile packaged;  // for the files of earlier clients that hold only the main skill
  if (!settings.FindValue("AAAA", "LifeCK"))
    if (const auto bytes = engine::app().files.read("vq50ai/autobasic.ini"))
      packaged.LoadText({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
  for (const AutoOption& option : kTable) {
    std::string absent = option.absent;
    const std::vector<std::string> rows = rowsOf(option);
    if (absent.starts_with("#")) {  // a row
      const size_t row = static_cast<size_t>(std::atoi(absent.c_str() + 1));
      absent = rows.empty() ? "" : rows[std::min(row, rows.size()) - 1];
    }
    std::string value =
        read(settings, option.section, option.key, read(packaged, option.section, option.key, absent));
    // A choice is saved by its text, and an update may have another one for it.
    if (!rows.empty() && std::ranges::find(rows, value) == rows.end()) value = absent;
    if (option.kind == O::Check) value = std::atoi(value.c_str()) != 0 ? "1" : "0";
    set(option.id, value);
  }
  std::string advert = read(settings, "BBBB", "ChatNhamEdit",
                            read(settings, "EEEE", "ChatNhamEdit", text(Auto::ChatNhamEdit)));
  advert = translate3(advert.c_str());  // earlier versions wrote another code page
  if (const size_t place = advert.find("%s"); place != std::string::npos)
    advert.replace(place, 2, Player[1].npc().m_Name);
  set(Auto::ChatNhamEdit, advert);

  for (size_t i = 0; i < m_stateSkills.size(); ++i)
    m_stateSkills[i] = readNumber(settings, "SelMagic", textf("SelMagic%zu", i).c_str());
  m_aroundPoint = {readNumber(settings, "Other", "QuanhDiemMap"), readNumber(settings, "Other", "QuanhDiemX"),
                   readNumber(settings, "Other", "QuanhDiemY"),
                   read(settings, "Other", "QuanhDiemName", "NameMap")};
  placeAnchor();
  const char* const route = settings.FindValue("BBBB", "PathEditBox");  // longer than other texts
  g_ScenePlaceVN->LoadNode(route ? route : "");
  if (on(Auto::DanhTheoToaDoCK) && !g_ScenePlaceVN->hasRoute()) {
    set(Auto::DanhTheoToaDoCK, false);
    set(Auto::DCNgauNhienCK, true);
  }
  loadPassword(settings);
  loadLists();
  for (AttributeFilter& row : m_attributeFilter)
    row.least = readNumber(settings, "FilterMagic", textf("Value%d", row.attribute).c_str());
  ask(request::SpareBosses{on(Auto::OverTargetCK)});
}

void AutoOptions::loadLists() {
  constexpr size_t kMostNames = 1000;
  const auto names = [](const char* file, std::vector<std::string>& list) {
    list.clear();
    readList(file, kMostNames, 1, [&](std::string name, uint8_t) { list.push_back(std::move(name)); });
  };
  m_attributeFilter.clear();
  constexpr size_t kAttributeRows = 40;
  readList("vq50ai/itemNameAttr.txt", kAttributeRows, 2, [&](std::string name, uint8_t attribute) {
    m_attributeFilter.push_back({.attribute = attribute, .name = std::move(name)});
  });
  m_attributeFilter.resize(kAttributeRows);
  m_keepNames.clear();
  readList("vq50ai/itemName.txt", kMostNames, 1,
           [&](std::string name, uint8_t series) { m_keepNames.push_back({std::move(name), series}); });
  names("vq50ai/itemDontNeedName.txt", m_dontNeedNames);
  names("vq50ai/itemUseName.txt", m_useNames);
  names("vq50ai/itemSellName.txt", m_sellNames);
  names("vq50ai/teamAvoidName.txt", m_avoidedPlayers);
}

// Older files hold it in plain text: it moves into the platform's store of passwords.
void AutoOptions::loadPassword(KIniFile& settings) {
  const std::string plain = read(settings, "AAAA", "AIPassRuongEdit", "");
  if (!plain.empty()) {
    engine::app().passwords.set(m_loaded, plain);
    settings.EraseKey("AAAA", "AIPassRuongEdit");
    settings.Save(m_loaded.c_str());
  }
  m_savedPassword = engine::app().passwords.get(m_loaded).value_or("");
  set(Auto::AIPassRuongEdit, m_savedPassword);
}

void AutoOptions::save() {
  if (m_loaded.empty()) return;
  const char* const name = m_loaded.c_str();
  KIniFile settings;
  settings.Load(name);
  for (const AutoOption& option : kTable)
    if (option.kind != O::Password) settings.WriteString(option.section, option.key, text(option.id).c_str());
  settings.EraseKey("AAAA", "AIPassRuongEdit");
  // The platform's store may answer after they were loaded, so an empty one needn't mean that there is none.
  const std::string& password = text(Auto::AIPassRuongEdit);
  if (std::exchange(m_savedPassword, password) != password) engine::app().passwords.set(name, password);
  for (size_t i = 0; i < m_stateSkills.size(); ++i)
    settings.WriteInteger("SelMagic", textf("SelMagic%zu", i).c_str(), m_stateSkills[i]);
  settings.WriteString("BBBB", "PathEditBox", g_ScenePlaceVN->routeText().c_str());
  for (const AttributeFilter& row : m_attributeFilter)
    settings.WriteInteger("FilterMagic", textf("Value%d", row.attribute).c_str(), row.least);
  settings.WriteInteger("Other", "QuanhDiemMap", m_aroundPoint.map);
  settings.WriteInteger("Other", "QuanhDiemX", m_aroundPoint.x);
  settings.WriteInteger("Other", "QuanhDiemY", m_aroundPoint.y);
  settings.WriteString("Other", "QuanhDiemName", m_aroundPoint.name.c_str());
  settings.Save(name);
}

bool AutoOptions::filtersAttributes() const {
  return std::ranges::any_of(m_attributeFilter, [](const AttributeFilter& row) { return row.least > 0; });
}

bool AutoOptions::restoreDefaults() {
  if (ask(query::IsAutomatic{})) {
    showBox("Auto Play đang bật không thể khôi phục về mặc định vui lòng tắt Auto và thử lại!");
    return false;
  }
  DelFile(file().c_str());
  engine::app().passwords.remove(file());
  m_loaded.clear();
  showBox("Đã xóa khôi phục về trang thái ban đầu thành công!");
  return true;
}
