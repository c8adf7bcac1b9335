#include "older/windows/crafting/Kuiduan.h"

#include "core/Random.h"
#include "core/UiSound.h"
#include "core/text/Strings.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kFolder[] = "\\spr\\ui3\\older\\";
constexpr const char* kTitles[] = {"Label_Weapon_Forging", "Label_AmKhi_Forging",    "Label_Clothes_Forging",
                                   "Label_Ring_Forging",   "Label_Necklace_Forging", "Label_Boots_Forging",
                                   "Label_Belt_Forging",   "Label_Head_Forging",     "Label_Cuff_Forging",
                                   "Label_Pendant_Forging"};

std::string picture(const char* name) { return kFolder + std::string(name) + ".spr"; }

int numberIn(const TextField& field, int most) {  // 0: none from 1 to `most`
  const uint32_t number = g_Atoui(field.text().c_str());
  return number <= static_cast<uint32_t>(most) ? static_cast<int>(number) : 0;
}

}  // namespace

Kuiduan::~Kuiduan() = default;

bool Kuiduan::init(int kind) {
  using namespace panelSize;
  if (!OlderDialog::init({.panel = picture("forge"), .at = {W / 2 - 260, H / 2 + 60}, .movable = true}))
    return false;
  m_kind = kind;
  addDialogData();
  return true;
}

void Kuiduan::addDialogData() {
  const Size size = panel().size();
  const auto add = [&](const char* sprite, Vec2 at) {
    const std::string frame = sprFrame(sprite, 0);
    if (!frame.empty()) panel().add(Sprite::create(frame), at, 1);
  };
  const auto addCaption = [&](const std::string& text, float y, float letters) {
    return panel().add(Label::create(text, olderText(kYellow, letters)), {size.width / 2, y}, 1);
  };
  if (Button* const close = addButton(picture("forge_close"), {size.width - 15, size.height - 15},
                                      [this] { buttonCallBackFunc(); }))
    close->setName("close");
  if (!m_prices.Load("\\settings\\duanzhao.txt")) {
    replaceBox(coreText("G_TEXT_WRONG_VERSION"));
    return;
  }
  addCaption(m_kind >= 0 && m_kind < 10 ? coreText(kTitles[m_kind]) : "", size.height - 15, 16);
  m_seriesField = addField("Label_5_Elements", "1-5", "series", size.height - 48);
  m_levelField = addField("Label_Level", "1-10", "level", size.height - 78);

  add(picture("forge_mark").c_str(), {30, 66});
  const Vec2 slot{size.width / 2, size.height / 2 - 10};
  add(picture("forge_slot").c_str(), slot);
  add("\\spr\\item\\equip\\brokenequip.spr", slot);
  m_pieces = panel().add(Label::create("0", olderText(kWhite, 14)), {slot.x + 18, slot.y - 16}, 2);
  addCaption(coreText("Label_Item_Broken"), slot.y - 36, 13);
  m_money = addCaption("", slot.y - 54, 13);
  if (Button* const forge =
          addButton(picture("forge_ok"), {size.width / 2, 24}, [this] { okCallBackFunc(); })) {
    forge->setTitle(coreText("Label_Forging"), {.size = 16});
    forge->setName("forge");
  }
  showPrice();
}

TextField* Kuiduan::addField(const char* caption, const char* hint, const char* name, float y) {
  Label* const label = panel().add(Label::create(coreText(caption), olderText(kYellow, 13)), {16, y}, 1);
  label->setAnchor({0, 0.5f});
  constexpr float x = 130;
  panel().add(Sprite::create("ui/editbg.png"), {x, y}, 1);
  TextField* const field = panel().add(TextField::create({.size = 16, .color = kYellow}), {x, y}, 2);
  field->setSize({50, 24});
  field->setAlign(Align::Centre);
  field->setMaxLength(2);
  field->setPlaceholder(hint, {.size = 16, .color = {160, 160, 160}});
  field->setName(name);
  field->whenEdited([this](FieldEvent) { showPrice(); });
  return field;
}

void Kuiduan::showPrice() {
  if (!m_pieces || !m_money) return;
  const int series = numberIn(*m_seriesField, 5), level = numberIn(*m_levelField, 10);
  m_series = series ? series : static_cast<int>(g_Random(5)) + 1;  // the smith's choice
  m_level = level ? level : 1;
  int price[2] = {0, 0};  // broken pieces, money
  m_prices.GetInt2(m_kind + 2, m_level + 4, price);
  m_pieces->setText(std::to_string(price[0]));
  m_money->setText(coreText("Label_Need_Money") + " " + std::to_string(price[1]));
}

void Kuiduan::okCallBackFunc() {
  if (ask(request::ForgeGear{m_kind, m_series, m_level})) buttonCallBackFunc();
}

void KgameWorld::OpenWindow_DuanZhao(int kind) {
  closeDialog(false);
  if (kind >= 0) open(slot::kSmith, Kuiduan::create(kind));
}
