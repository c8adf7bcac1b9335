/*
 * Builds the smith's forging panel, keeps the price in step with the two typed fields and sends
 * the request. init opens the panel and hands over to addDialogData, which loads the price table
 * first, then adds the fields and the labels and shows the first price. Each edit runs showPrice,
 * which settles on a series and a level and stores them. okCallBackFunc sends those stored values,
 * so the request matches the price on display.
 */
#include "older/windows/crafting/Kuiduan.h"

#include "core/Random.h"
#include "core/UiSound.h"
#include "core/text/Strings.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kFolder[] = "\\spr\\ui3\\older\\";
constexpr const char* kTitles[] = {"Label_Weapon_Forging", "Label_AmKhi_Forging",    "Label_Clothes_Forging",
                                   "Label_Ring_Forging",   "Label_Necklace_Forging", "Label_Boots_Forging",
                                   "Label_Belt_Forging",   "Label_Head_Forging",     "Label_Cuff_Forging",
                                   "Label_Pendant_Forging"};

using namespace panelSize;
constexpr PanelPlace kClose{W - 15, H - 15}, kMark{4, 40}, kForge{W / 2, 20};
constexpr PanelLength kTitle = H - 20;
constexpr PanelPlace kSeries{10, H - 45}, kLevel{10, H - 75};  // of the captions
constexpr Vec2 kField{20, 5};              // its middle, from the caption's lower right corner
constexpr PanelPlace kSlot{W / 2, H / 2};  // half the slot's height below it
constexpr float kPiecesBelow = 20, kMoneyBelow = 40;

std::string picture(const char* name) { return kFolder + std::string(name) + ".spr"; }

// The comparison is unsigned, so a huge number can't slip through as a negative one. With `most`
// 5, a typed 3 gives 3, while 0 and 7 both give 0.
int numberIn(const TextField& field, int most) {  // 0: none from 1 to `most`
  const uint32_t number = g_Atoui(field.wholeText().c_str());
  return number <= static_cast<uint32_t>(most) ? static_cast<int>(number) : 0;
}

}  // namespace

Kuiduan::~Kuiduan() = default;

bool Kuiduan::init(int kind) {
  // Its lower edge is at half the height of the screen, its right edge half its width left of the middle.
  if (!OlderDialog::init({.panel = picture("forge"), .anchor = {1.5f, 0}, .modal = false, .movable = true}))
    return false;
  // Has to be set before addDialogData, which picks the title by it and, through showPrice, the
  // price.
  m_kind = kind;
  addDialogData();
  return true;
}

void Kuiduan::addDialogData() {
  const Size size = panel().size();
  const auto add = [](Node& parent, const std::string& sprite, Vec2 at, Vec2 anchor) {
    Sprite* const added = parent.add(Sprite::create(sprFrame(sprite, 0)), at, 1);
    added->setAnchor(anchor);
    return added;
  };
  const auto addLine = [&](const std::string& text, PanelLength bottom, float letters) {
    Label* const label = addText(text, {W / 2, bottom}, letters, kYellow);
    label->setAnchor({0.5f, 0});
    return label;
  };
  add(panel(), picture("forge_mark"), kMark.on(size), {0, 0});
  if (Button* const close = addButton(picture("forge_close"), kClose, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  // Without the price table the function ends here, so the panel gets neither fields nor a forge
  // button.
  if (!m_prices.Load("\\settings\\duanzhao.txt")) {
    replaceBox(coreText("G_TEXT_WRONG_VERSION"));
    return;
  }
  // A kind outside 0 to 9 gets an empty title instead of an index beyond kTitles.
  addLine(m_kind >= 0 && m_kind < 10 ? coreText(kTitles[m_kind]) : "", kTitle, 14);
  // Drawn once for each window. It is the hint in the series field and also what showPrice falls
  // back on, so what the player reads there is what gets forged.
  m_smithsSeries = static_cast<int>(g_Random(5)) + 1;
  m_seriesField = addField("Label_5_Elements", std::to_string(m_smithsSeries).c_str(), "series", kSeries);
  m_levelField = addField("Label_Level", "1-10", "level", kLevel);

  Sprite* const slot = add(panel(), picture("forge_slot"), kSlot.on(size), {0.5f, -0.5f});
  const Size own = slot->size();
  add(*slot, "\\spr\\item\\equip\\brokenequip.spr", {own.width / 2, own.height / 2}, {0.5f, 0.5f});
  // The anchor of -0.5 puts the slot's position half its height below its lower edge. Adding that
  // half gives the edge itself: 40 high at y 100, it begins at 120.
  const float bottom = slot->position().y + own.height / 2;
  m_pieces = addText("0", {W / 2 + own.width / 2, bottom});
  m_pieces->setAnchor({0.5f, 0});
  addLine(coreText("Label_Item_Broken"), bottom - kPiecesBelow, 12);
  m_money = addLine("", bottom - kMoneyBelow, 12);
  if (Button* const forge = addButton(picture("forge_ok"), kForge, [this] { okCallBackFunc(); })) {
    forge->setTitle(coreText("Label_Forging"), {.size = 16, .color = {0, 0, 0}});
    forge->setName("forge");
  }
  // Comes last because it writes to both labels made above.
  showPrice();
}

EditBox* Kuiduan::addField(const char* caption, const char* hint, const char* name, PanelPlace at) {
  Label* const label = addText(coreText(caption), at, 12, kYellow);
  label->setAnchor({0, 0});
  // The caption has to be measured first, as the field starts from its right end and so follows
  // the length of the translated text.
  EditBox* const field = panel().add(EditBox::create({30, 24}, "ui/editbg.png"),
                                     label->position() + Vec2{label->size().width, 0} + kField, 1);
  field->setInput(EditBox::Numeric);
  field->setStyle({.size = 16, .color = kYellow, .font = _language_FontPath});
  field->setAlign(Align::Center);
  // Two digits are enough for the highest level, 10.
  field->setMaxLength(2);
  field->setPlaceholder(hint, {.size = 11, .color = {160, 160, 160}, .font = _language_FontPath});
  field->setName(name);
  field->whenEdited([this](FieldEvent) { showPrice(); });
  return field;
}

void Kuiduan::showPrice() {
  // The fields are made before these labels, so there may be nothing to write to yet.
  if (!m_pieces || !m_money) return;
  const int series = numberIn(*m_seriesField, 5), level = numberIn(*m_levelField, 10);
  // Input out of range isn't reported but replaced: with 7 and 12 typed and a smith's series of 3,
  // the price is for series 3 and level 1.
  m_series = series ? series : m_smithsSeries;
  m_level = level ? level : 1;
  int price[2] = {0, 0};  // broken pieces, money
  // Kind 0 at level 1 is looked up at (2, 5), kind 9 at level 10 at (11, 14). The series has no
  // influence on the price.
  m_prices.GetInt2(m_kind + 2, m_level + 4, price);
  m_pieces->setText(std::to_string(price[0]));
  m_money->setText(coreText("Label_Need_Money") + " " + std::to_string(price[1]));
}

void Kuiduan::okCallBackFunc() {
  // Closes only if ask returns true; otherwise the window stays with what was typed.
  if (ask(request::ForgeGear{m_kind, m_series, m_level})) buttonCallBackFunc();
}

void KgameWorld::OpenWindow_DuanZhao(int kind) {
  closeDialog(false);
  // A negative kind opens nothing, but closeDialog has already run by then.
  if (kind >= 0) open(slot::kSmith, Kuiduan::create(kind));
}
