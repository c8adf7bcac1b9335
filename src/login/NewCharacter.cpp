/*
 * Keeps the choices for a new character consistent with each other and with the options on offer.
 * The face decides the gender and the gender decides the hair styles, so setFace() updates them in
 * that order and setGender() goes through it. Hair styles and countries are remembered or looked
 * up by id, because their lists are rebuilt from the game's tables and positions can change. A
 * missing id falls back on entry 0: the first hair style, or the prompt among the countries.
 */
#include "login/NewCharacter.h"

#include <algorithm>
#include <iterator>

#include "model/countries/CCountry.h"
#include "res/tables/ZELTableManager.h"

namespace {

constexpr int kDirections = 8;

// clang-format off
constexpr const char* kFamilyNames[] = {
    "Diệp", "Tiêu", "Lâm", "Hạ", "Vũ", "Lạc", "Tần", "Sở", "Triệu", "Yên", "Hàn", "Ngụy", "Tề", "Đường",
    "Tô", "Khương", "Lăng", "Kỷ", "Doãn", "Trầm", "Hoàng", "Bùi", "Đặng", "Tống", "Thẩm", "Lục", "Nhan",
    "Trịnh", "Thạch", "Cao", "Phong", "Khang", "Tô", "Khâu", "Phương", "Kha", "Tào", "Nghiêm", "Mạch", "Phù"};
constexpr const char* kGivenNames[] = {
    "BáVương", "VôSóng", "PháThiên", "CửuThiên", "LongThiên", "PhongVân", "ChiếnThần", "CuồngPhong",
    "HuyếtNhẫn", "VõThánh", "NhấtĐao", "TuyệtPhong", "TuyệtNhai", "ThiênVương", "TrảmNguyệt", "KiếmThần",
    "PhiThiên", "BátHoàng", "TônGiả", "ChiếnTiên", "VôĐịch", "HỏaLong", "BắcĐẩu", "TửTiêu", "ThầnLong",
    "MaĐao", "NhiệtHuyết", "ThươngLăng", "CuồngĐao", "ÁmAnh", "QuangVũ", "VôKhuyết", "SátThần", "BấtBại",
    "NgạnAn", "PháQuân", "ThấtSát", "ThamLang", "ChiếnVương", "PhiHổ", "NgạoThiên", "TrấnĐạo", "LongDạ",
    "VĩnhHằng", "ĐếVương", "NghịchThiên", "VôCực", "HạHầu", "ThiênMệnh", "BáThiên", "PhiVũ", "HuyếtLạc",
    "TrầmHương"};
// clang-format on
static_assert(std::size(kFamilyNames) == 40 && std::size(kGivenNames) == 53);

int indexOf(const std::vector<NewCharacter::Choice>& choices, int id) {  // 0 if not found
  const auto found = std::find_if(choices.begin(), choices.end(), [&](const auto& c) { return c.id == id; });
  return found == choices.end() ? 0 : static_cast<int>(found - choices.begin());
}

}  // namespace

// The remainders keep the draws inside the tables: 41 and 54 both become index 1 and give
// "TiêuVôSóng".
std::string randomName(unsigned familyDraw, unsigned givenDraw) {
  return std::string(kFamilyNames[familyDraw % std::size(kFamilyNames)]) +
         kGivenNames[givenDraw % std::size(kGivenNames)];
}

// ---- Face and figure

void NewCharacter::setFaces(const std::vector<int>& existing) {
  maleFaces.clear();
  femaleFaces.clear();
  // Odd numbers are male and even ones female, so 1, 2, 4, 5 split into 1, 5 and 2, 4.
  for (const int face : existing) (genderOf(face) == kMale ? maleFaces : femaleFaces).push_back(face);
  // The defaults keep both lists filled, which front() in setGender() and the remainder in
  // cycleFace() rely on.
  if (maleFaces.empty()) maleFaces = {1};
  if (femaleFaces.empty()) femaleFaces = {2};
}

void NewCharacter::setFace(int face) {
  faceId = face;
  gender = genderOf(face);
  refreshHairChoices();
}

bool NewCharacter::setGender(Gender wanted) {
  // Choosing the current gender again keeps the selected face.
  if (gender == wanted) return false;
  setFace((wanted == kMale ? maleFaces : femaleFaces).front());
  return true;
}

void NewCharacter::cycleFace(int step) {
  const std::vector<int>& faces = gender == kMale ? maleFaces : femaleFaces;
  const auto found = std::find(faces.begin(), faces.end(), faceId);
  const auto at = found == faces.end() ? 0 : found - faces.begin();
  // Adding the size keeps a step back from going negative: with 3 faces, -1 from index 0 gives (0
  // + 3 - 1) % 3 = 2. The gender can't change here, so the hair list stays valid.
  faceId = faces[(at + std::ssize(faces) + step) % std::ssize(faces)];
}

void NewCharacter::turn(int step) {
  // One step back from direction 0 gives (0 + 8 - 1) % 8 = 7.
  previewDirection = (previewDirection + kDirections + step) % kDirections;
}

// ---- Hair

void NewCharacter::refreshHairChoices() {
  ZELTableManager& tables = *ZELTableManager::getInstance();
  if (tables.hairStyleList.empty()) tables.loadHairStyle("datas/tables/hairstyle.tbl");
  hairChoices.clear();
  for (const _HairStyle& style : tables.hairStyleList)
    if (style.forNewCharacters == 1 && style.characterType == static_cast<uint32_t>(gender))
      hairChoices.push_back({static_cast<int>(style.id), style.name.text()});
  // Keeps the style if the new list has it and otherwise takes the first one. With an empty list
  // the old id stays.
  if (!hairChoices.empty()) hairStyleId = hairChoices[hairIndex()].id;
}

int NewCharacter::hairIndex() const { return indexOf(hairChoices, hairStyleId); }

std::string NewCharacter::hairStyleName() const {
  return hairChoices.empty() ? textf("Kiểu tóc %d", hairStyleId) : hairChoices[hairIndex()].name;
}

int NewCharacter::currentHairActionPicID() const {
  const _HairStyle* const style = ZELTableManager::getInstance()->getHairStyle(hairStyleId);
  return style ? static_cast<int>(style->actionPicture) : hairStyleId;
}

// ---- Country

void NewCharacter::refreshCountryChoices() {
  // Read before the list shrinks, since countryIndex may point past its end afterwards.
  const int chosen = countryId();
  // Only the prompt is kept.
  countryChoices.resize(1);
  for (const auto& country : CCountry::Singleton->m_countries)
    if (country.forNewCharacters)
      countryChoices.push_back({static_cast<int>(country.id), country.name.text()});
  setCountry(chosen);
}

void NewCharacter::setCountry(int id) { countryIndex = indexOf(countryChoices, id); }
