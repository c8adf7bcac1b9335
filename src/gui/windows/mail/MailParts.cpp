/*
 * Builds the pieces shared by the mail windows: the framed panel, the standard button and the box
 * that displays one item or one amount of money. The first two only fill in a common look and pass
 * the work to the kit functions. A box keeps its frame and caption for good and replaces just its
 * content on each call, so it can be refilled at any time.
 */
#include "gui/windows/mail/MailParts.h"

#include "gui/items/ItemCell.h"
#include "gui/kit/WindowFrame.h"
#include "model/items/MoneyText.h"

namespace mail {
namespace {

constexpr Size kBoxSize{56, 56};

}  // namespace

Panel* addFrame(Node& window, const std::string& title, uint8_t dimmer, std::function<void()> onClose) {
  return kit::addWindowFrame(window,
                             {.title = title,
                              .picture = kBackground,
                              .size = kPanelSize,
                              .dimmer = dimmer,
                              .titleSize = 19,
                              .closePicture = "UI/UIcommon/Close_1.png"},
                             std::move(onClose));
}

Button* addButton(Node& panel, const std::string& title, Vec2 center, std::function<void()> onClick,
                  Size size) {
  return kit::addButton(panel,
                        {.picture = "UI/UIcommon/Button_B5_1.png",
                         .pressed = "UI/UIcommon/Button_B5_3.png",
                         .size = size,
                         .title = title,
                         .style = {.size = 15, .color = {255, 245, 220}}},
                        center, std::move(onClick));
}

bool GoodsBox::init(const std::string& caption) {
  if (!Panel::init()) return false;
  setSize(kBoxSize);
  setAnchor({0.5f, 0.5f});
  m_frame = kit::addBackground(*this, "UI/comm/common_frame_04.png");
  kit::addLabel(*this, caption, {.size = 11, .color = kCaptionColor},
                {kBoxSize.width / 2, kBoxSize.height + 8});
  // The content node sits in the middle of the box, so children are placed relative to the centre.
  // Being separate, it can be emptied without losing frame or caption.
  m_content = add(make<Node>(), kit::centerOf(*this));
  return true;
}

void GoodsBox::showItem(const _Object& item) {
  m_content->removeChildren();
  if (item.baseId == 0) return;
  ItemCell* const cell =
      m_content->add(ItemCell::create({48, 48}, {.iconScale = 0.75f, .countSize = 13, .aura = false}), {});
  cell->setAnchor({0.5f, 0.5f});
  // The composer makes the whole box clickable, so the cell on top takes no touches itself.
  cell->setTouchable(false);
  cell->setItem(&item);
}

void GoodsBox::showMoney(const char* icon, uint32_t amount) {
  m_content->removeChildren();
  if (amount == 0) return;
  Sprite* const coin = m_content->add(Sprite::create(icon), {0, 11});
  // The icon is scaled to fit 26 by 26 but never above 0.85: a fit of 0.5 is used as it is, one of
  // 0.95 becomes 0.85.
  coin->setScale(std::min(0.85f, shrinkToFit(coin->size(), {26, 26})));
  kit::addTextArea(*m_content, Money2String(amount), {.size = 12, .color = {255, 240, 190}, .outline = 1},
                   {0, -13}, {54, 26});
}

// Looks at what the box holds now, so call it after showItem or showMoney. Those two don't update
// the frame themselves.
void GoodsBox::dimIfEmpty() { m_frame->setOpacity(m_content->children().empty() ? 120 : 255); }

}  // namespace mail
