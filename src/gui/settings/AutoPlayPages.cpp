// The pages of the settings window for automatic play and automatic pickup. Check boxes act at once; typed
// numbers take effect when the window saves.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/kit/Widgets.h"
#include "gui/settings/SettingsWidgets.h"
#include "gui/settings/ZELGuiSettings.h"
#include "scene/ZELGameScene.h"

using namespace settings;

namespace {

using Auto = ZELGuiAutoAttack;

Auto& autoPlay() { return *Auto::getInstance(); }

// The handler ignores the new state of the box and calls a member function without arguments. Box
// and option therefore agree only if `initial` is the option's present value.
CheckBox* addSwitch(Node& parent, const char* label, Vec2 at, bool initial, bool (Auto::*invert)(),
                    float maxWidth = 200) {
  return createAutoCheckbox(label, at, parent, initial, [invert](bool) { (autoPlay().*invert)(); }, maxWidth);
}

void addHereButton(Node& parent, Vec2 at, std::function<void()> onClick) {
  addScaledButton(parent, "Toạ độ hiện tại", at, "UI/UIcommon/Button_B5_1.png", "UI/UIcommon/Button_B5_2.png",
                  0.7f, 15, std::move(onClick))
      ->setAnchor(kLeftMiddle);
}

}  // namespace

// ---- Automatic play

void ZELGuiSettings::buildPageAuto() {
  // The options must be loaded before the groups are built, since these copy them into their check
  // boxes and number fields.
  if (!autoPlay().isLoaded()) autoPlay().LoadConfig();
  autoPlay().SetConfig_Skill();
  ScrollView* const view = m_pages[AutoPlayTab]->add(ScrollView::create({650, 340}), {20, 75}, 1);
  // The content is taller than the view, so it scrolls. The groups count their heights from the
  // bottom of these 500 points, from 480 for the first header down to 56 for the last row.
  view->setInnerSize({650, 500});
  view->setBar(true, {204, 153, 51, 160}, 4, {12, 0});
  buildFightGroup(view->inner());
  buildSkillGroup(view->inner());
  buildMedicineGroup(view->inner());
  buildSupportGroup(view->inner());
}

void ZELGuiSettings::buildFightGroup(Node& content) {
  Auto& options = autoPlay();
  // Writes the centre back into its two fields after other code has changed it. The handlers below
  // keep copies of this lambda, which is why it refers to the options object itself and not to
  // anything local.
  const auto showAreaCenter = [this, &options] {
    showNumber(options.auto_range_x);
    showNumber(options.auto_range_y);
  };
  addHeader(content, "Đánh quái", {50, 480});
  // This box and the next are kept in members so that `refreshPlayBoxes` can set them later.
  m_playBox = addSwitch(content, "Mở treo máy", {70, 450}, options.isPlaying(), &Auto::OnBegin_State);
  m_attackBox =
      addSwitch(content, "Tự động đánh quái", {270, 450}, options.isAttacking(), &Auto::OnBegin_Attack);
  addSwitch(content, "Đánh quanh điểm", {470, 450}, options.auto_begin_origin, &Auto::OnBegin_AttOrigin);
  createAutoCheckbox(
      "Đánh theo phạm vi", {70, 420}, content, options.auto_begin_range,
      [this, &options, showAreaCenter](bool) {
        // Typed numbers otherwise wait for saving. They are taken over first here, so that the
        // switch works with what the fields show; afterwards the three fields are filled again
        // from the options. This reads every number field of the window, not just those of the
        // area.
        readNumbers();
        options.OnBegin_AttRange();
        showAreaCenter();
        showNumber(options.auto_range_r);
      },
      143);
  addText(content, "X:", {215, 420});
  // X and Y share one map name, because a point has a meaning only on its map: changing either one
  // stores the present map. The radius below has none.
  addNumberEdit(content, {238, 420}, 58, options.auto_range_x, 5, &options.auto_range_map);
  addText(content, "Y:", {306, 420});
  addNumberEdit(content, {328, 420}, 58, options.auto_range_y, 5, &options.auto_range_map);
  addText(content, "Bán kính:", {396, 420}, 63);
  addNumberEdit(content, {462, 420}, 58, options.auto_range_r, 4);
  addHereButton(content, {535, 420}, [&options, showAreaCenter] {
    // If no centre could be set, the fields keep what was typed.
    if (options.centerAreaHere()) showAreaCenter();
  });
}

void ZELGuiSettings::buildSkillGroup(Node& content) {
  const Auto& options = autoPlay();
  addSwitch(content, "Tự động dùng kỹ năng", {70, 388}, options.auto_use_magic, &Auto::OnAutoUseMagic);
  addSwitch(content, "Tự động tổ đội", {270, 388}, options.auto_in_team, &Auto::OnAutoInTeam);
  addSwitch(content, "Buff cho đồng đội", {470, 388}, options.auto_buff_team, &Auto::OnAuto_BuffTeam);
  addText(content, "Kỹ năng:", {70, 358}, 66);
  m_skillPicker = createPickerButton({140, 358}, 215, content, "-- chọn kỹ năng --");
  m_skillPicker->whenClicked([this] { openSkillPicker(); });

  // Makes the add and the remove button, which differ only in picture, place and the function they
  // call. `change` is captured by value, since the handler outlives this call.
  const auto addListButton = [&](const char* picture, const char* name, float x, bool (Auto::*change)(int)) {
    Button* const button =
        kit::addButton(content, {.picture = picture, .name = name}, {x, 358}, [this, change] {
          // A negative index means that nothing has been picked yet.
          if (m_pickedSkill < 0) return ZELGameGuiManager::tellPlayer("Hãy chọn một kỹ năng trước.");
          // The list is redrawn only if the call reports success.
          if ((autoPlay().*change)(m_pickedSkill)) refreshAutoSkillList();
        });
    button->setAnchor(kLeftMiddle);
    button->setScale(0.55f);
  };
  addListButton("UI/UIcommon/role_button_01.png", "add skill", 365, &Auto::OnAddListSkill);
  addListButton("UI/UIcommon/role_button_02.png", "remove skill", 387, &Auto::OnDelListSkill);

  Panel* const frame = content.add(Panel::create({280, 80}), {70, 332});
  frame->setAnchor({0, 1});
  kit::addBackground(*frame, kFieldPicture);
  // Stays empty here; `refreshAutoSkillList` fills it.
  m_chosenSkills = frame->add(ListView::create({276, 76}), {2, 2});
  m_chosenSkills->setGap(2);
}

void ZELGuiSettings::buildMedicineGroup(Node& content) {
  Auto& options = autoPlay();
  addHeader(content, "Dùng thuốc tự động", {50, 240});
  addSwitch(content, "Sinh lực thấp hơn", {70, 210}, options.auto_prot_hp, &Auto::OnfProtection_HP, 150);
  addNumberEdit(content, {220, 210}, 55, options.auto_need_hp, 3);
  // The picker stores the row number in the option, so the order of the names in this array gives
  // the saved number its meaning.
  addMedicinePicker(content, {285, 210}, {std::begin(Auto::s_szMedicineHP), std::end(Auto::s_szMedicineHP)},
                    options.auto_combo_hp);
  addSwitch(content, "Nội lực thấp hơn", {70, 180}, options.auto_prot_mp, &Auto::OnfProtection_MP, 150);
  addNumberEdit(content, {220, 180}, 55, options.auto_need_mp, 3);
  addMedicinePicker(content, {285, 180}, {std::begin(Auto::s_szMedicineMP), std::end(Auto::s_szMedicineMP)},
                    options.auto_combo_mp);
  addDisabledCheckbox("Giữ đủ 20 bình sinh lực", {70, 150}, content, 300);
  addDisabledCheckbox("Giữ đủ 20 bình nội lực", {370, 150}, content, 280);
}

void ZELGuiSettings::buildSupportGroup(Node& content) {
  Auto& options = autoPlay();
  addHeader(content, "Hỗ trợ", {50, 116});
  addSwitch(content, "Mở hỗ trợ", {70, 86}, options.auto_ds_aid, &Auto::OnBegin_DS_Aid);
  addSwitch(content, "Tự động đả toạ", {250, 86}, options.auto_ds_resume, &Auto::OnAuto_DS_Resume);
  addDisabledCheckbox("Hồi sinh đồng đội", {450, 86}, content, 200);
  addDisabledCheckbox("Tự động ẩn thân", {70, 56}, content, 143);
  addText(content, "Toạ độ đả toạ X:", {215, 56}, 126);
  // As with the fight area, both coordinates share the name of the map they belong to.
  addNumberEdit(content, {345, 56}, 58, options.auto_sit_x, 5, &options.auto_sit_map);
  addText(content, "Y:", {413, 56});
  addNumberEdit(content, {440, 56}, 58, options.auto_sit_y, 5, &options.auto_sit_map);
  addHereButton(content, {515, 56}, [this, &options] {
    // On failure the fields are left alone, including numbers that haven't been saved yet.
    if (!options.OnAuto_SetPosSit()) return;
    showNumber(options.auto_sit_x);
    showNumber(options.auto_sit_y);
  });
}

// Registers the field together with the address of its option, for `showNumber` and `readNumbers`.
// The option must therefore stay in place as long as the window. `map` is null for numbers that
// don't belong to a place.
void ZELGuiSettings::addNumberEdit(Node& parent, Vec2 at, float width, int& value, int maxLength,
                                   std::string* map) {
  m_numberEdits.push_back({&value, createNumberEdit(at, width, parent, value, maxLength), map});
}

// Finds the field by the option's address, not by its number, so two options that are both 0
// aren't confused. The option must have been registered with `addNumberEdit`, because the result
// of the search is used unchecked; passing a copy of the number would find nothing.
void ZELGuiSettings::showNumber(const int& value) {
  std::ranges::find(m_numberEdits, &value, &NumberEdit::value)->box->setText(std::to_string(value));
}

// Takes the typed numbers into the options. An empty field keeps the old number.
void ZELGuiSettings::readNumbers() {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  for (const auto& [value, box, map] : m_numberEdits) {
    const int typed = box->text().empty() ? *value : static_cast<int>(kit::numberIn(*box));
    // `std::exchange` stores the new number and returns the old one, so the map changes only with
    // the number: 120 typed over as 150 stores the present map, while 120 left as it was keeps the
    // earlier map. Without a game scene the number still changes, but the map name stays.
    if (std::exchange(*value, typed) != typed && map && scene) *map = scene->m_mapFileName;
  }
}

void ZELGuiSettings::onSaveAutoSettings(bool viaSaveButton) {
  // Must come before either way of saving, or the numbers just typed would be missing from what is
  // saved.
  readNumbers();
  if (viaSaveButton)
    autoPlay().OnSaveButtenCleck();
  else
    autoPlay().SaveConfig();
}

// Puts "% dùng:" right after a number field, so that the two read as one phrase, and a button with
// the present choice behind it. Unlike a typed number, a choice is written to the option as soon
// as a row is picked.
void ZELGuiSettings::addMedicinePicker(Node& parent, Vec2 at, std::vector<std::string> names, int& choice) {
  addText(parent, "% dùng:", at, 58);
  // `at` throws if the stored choice lies outside the names. It runs before the names are moved
  // into the handler below.
  Button* const picker = createPickerButton(at + Vec2{60, 0}, 285, parent, names.at(choice));
  // The handler owns the names, because the list can be opened again and again; each opening gets
  // its own copy. `choice` is a reference to the option, which must outlive the button.
  picker->whenClicked([this, picker, names = std::move(names), &choice] {
    showListPicker(names, choice, [picker, names, &choice](int row) {
      choice = row;
      picker->title()->setText(names[row]);
    });
  });
}

// The names are collected anew at each opening and in the order of the skills, so a row number is
// also the index of its skill.
void ZELGuiSettings::openSkillPicker() {
  std::vector<std::string> names;
  for (const Auto::SupportSkill& skill : autoPlay().supportSkills()) names.push_back(skill.name);
  if (names.empty())
    ZELGameGuiManager::tellPlayer("Chưa có kỹ năng trạng thái nào!");
  else
    showListPicker(names, m_pickedSkill, [this](int row) { pickSkill(row); });
}

// The skills may have become fewer since the row was made; an index past the end is ignored and
// the earlier pick stays. Callers must not pass a negative one.
void ZELGuiSettings::pickSkill(int index) {
  const auto& skills = autoPlay().supportSkills();
  if (index >= std::ssize(skills)) return;
  m_pickedSkill = index;
  m_skillPicker->title()->setText(skills[index].name);
}

void ZELGuiSettings::refreshAutoSkillList() {
  kit::refill(*m_chosenSkills, [this] {
    const auto& skills = autoPlay().supportSkills();
    // Only chosen skills get a row, but each row keeps the index in the full list. If skills 0 and
    // 3 are chosen, the second row picks skill 3, so the position in this list must not be used as
    // an index.
    for (int index = 0; index < std::ssize(skills); ++index) {
      if (!skills[index].chosen) continue;
      Panel* const row = Panel::create({m_chosenSkills->size().width, 20});
      addText(*row, skills[index].name, {6, 10}, 264, {.size = 15, .color = kValueColor});
      row->whenClicked([this, index] { pickSkill(index); });
      m_chosenSkills->append(row);
    }
  });
}

// Brings the two boxes in line with the actual state when it has changed by other means than a
// click. `buildFightGroup` must have made them before.
void ZELGuiSettings::refreshPlayBoxes() {
  m_playBox->setChecked(autoPlay().isPlaying());
  m_attackBox->setChecked(autoPlay().isAttacking());
}

// ---- Automatic pickup

void ZELGuiSettings::buildPagePickup() {
  struct Filter {
    const char* label;
    Vec2 at;
    PickupFilter::Index index;
    bool (Auto::*invert)();
  };
  // Each row names a filter twice: by the index that gives the box its initial state, and by the
  // function that a click calls. Both must mean the same filter, or the box would show the state
  // of one and change another.
  static const Filter kFilters[] = {
      {"Trang bị xanh", {90, 272}, PickupFilter::Blue, &Auto::OnAuto_Nhat_xanh},
      {"Trang bị trắng", {300, 272}, PickupFilter::White, &Auto::OnAuto_Nhat_trang},
      {"Mật tịch", {500, 272}, PickupFilter::SecretBook, &Auto::OnAuto_Nhat_mattich},
      {"Trang bị xanh lá", {90, 242}, PickupFilter::Green, &Auto::OnAuto_Nhat_xanhla},
      {"Nhiệm vụ", {300, 242}, PickupFilter::Quest, &Auto::OnAuto_Nhat_nhiemvu},
      {"Thuốc", {500, 242}, PickupFilter::Medicine, &Auto::OnAuto_Nhat_thuoc},
      {"Trang bị vàng", {90, 212}, PickupFilter::Gold, &Auto::OnAuto_Nhat_vang},
      {"Nguyên liệu", {300, 212}, PickupFilter::Material, &Auto::OnAuto_Nhat_nguyenlieu},
  };
  Node& page = *m_pages[PickupTab];
  addHeader(page, "Tự động nhặt đồ", {70, 390});
  addSwitch(page, "Nhặt vật phẩm", {90, 356}, autoPlay().auto_picup, &Auto::OnAutoPicUp);
  addText(page, "Bật chức năng nhặt đồ", {102, 336}, kAnyWidth, {.size = 13, .color = kHintColor});
  addHeader(page, "Bộ lọc vật phẩm", {70, 306});
  for (const Filter& filter : kFilters)
    addSwitch(page, filter.label, filter.at, autoPlay().pickupFilters[filter.index], filter.invert);
}
