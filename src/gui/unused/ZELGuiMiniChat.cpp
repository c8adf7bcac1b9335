/*
 * Keeps the newest chat lines and shows them in a fixed column of labels. addMessage builds a line
 * with its color, drops the oldest one if the column is full, and has refreshLabels copy the list
 * to the labels. init must run first, since it creates the labels that refreshLabels writes to.
 */
#include "gui/unused/ZELGuiMiniChat.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "protocol/Chat.h"
#include "render/catalogs/ZELFaceInfo.h"

namespace {

struct Look {
  uint32_t type;
  const char* prefix;
  Color3B color;
};
constexpr Look kLooks[] = {
    {ChatType::Nearby, "", {255, 255, 255}},     {ChatType::Team, "", {152, 244, 23}},
    {ChatType::System, "[HT] ", {255, 0, 0}},    {ChatType::Guild, "[BH] ", {52, 255, 187}},
    {ChatType::Country, "[QG] ", {255, 209, 0}}, {ChatType::Area, "", {0, 255, 0}},
    {ChatType::Family, "[GT] ", {255, 98, 124}}, {ChatType::World, "[TG] ", {255, 240, 160}},
};

// A type without a row in the table gets no prefix and a light grey, so its messages still show.
Look lookOf(uint32_t type) {
  const Look* const look = std::ranges::find(kLooks, type, &Look::type);
  return look != std::end(kLooks) ? *look : Look{type, "", {200, 200, 200}};
}

void openChatWindow() { ZELGameGuiManager::getInstance()->showChatPanel(true); }

}  // namespace

ZELGuiMiniChat* ZELGuiMiniChat::create() { return make<ZELGuiMiniChat>(); }

bool ZELGuiMiniChat::init() {
  if (!Layer::init()) return false;
  const float width = 0.38f * size().width;
  LayerColor* const background = kit::addFill(*this, {0, 0, 0, 130}, {4, 60, width, 68});
  // The loop variable refers to the array's own pointer, so the assignment fills m_labels. The
  // labels start at 4, 24 and 44; the last ends at 62, within the strip's height of 68.
  for (float y = 4; Label * &label : m_labels) {
    label = kit::addLabel(*background, "", {.size = 14}, {4, y}, {0, 0});
    label->setArea({width - 8, 18}, Align::Start, Align::Center);
    y += 20;
  }
  background->listen({.began = [background](const Touch& touch) {
    if (!background->covers(touch.at)) return false;
    openChatWindow();
    return true;
  }});
  Button* const expand = background->add(Button::create("UI/CommonUI/btn20_btn.png"), {width - 15, 48}, 10);
  expand->setScale(0.5f);
  expand->setRotation(90);
  expand->whenClicked(openChatWindow);
  background->add(Button::create("UI/CommonUI/btn18_btn.png"), {width - 15, 20}, 10)->setScale(0.5f);
  refreshLabels();
  return true;
}

Color4B ZELGuiMiniChat::colorForType(uint32_t type) { return lookOf(type).color; }

void ZELGuiMiniChat::addMessage(uint32_t type, uint32_t, uint32_t, const char* sender, const char* text) {
  std::string line = lookOf(type).prefix;
  if (sender && *sender) line += std::string(sender) + ": ";
  // Null text counts as empty. A link byte becomes a readable word, and the other bytes are copied
  // in order, so multi-byte characters stay whole.
  for (const char byte : ZELFaceInfo::getInstance()->picCharToEsc(text ? text : ""))
    line += byte == kChatLinkByte ? "[Vật phẩm]" : std::string(1, byte);
  // Dropping the oldest line before adding one keeps the list no longer than the labels.
  if (m_lines.size() == m_labels.size()) m_lines.pop_back();
  m_lines.push_front({line, colorForType(type)});
  refreshLabels();
}

void ZELGuiMiniChat::refreshLabels() {
  for (size_t i = 0; i < m_labels.size(); ++i) {
    const bool used = i < m_lines.size();
    m_labels[i]->setVisible(used);
    m_labels[i]->setText(used ? m_lines[i].text : "");
    if (used) m_labels[i]->setColor(m_lines[i].color.rgb());
  }
}
