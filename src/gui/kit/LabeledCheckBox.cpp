#include "gui/kit/LabeledCheckBox.h"

#include "gui/kit/Widgets.h"

namespace kit {
namespace {
constexpr Vec2 kLeftMiddle{0, 0.5f};
constexpr float kLabelOffset = 24;
}  // namespace

LabeledCheckBox* LabeledCheckBox::add(Node& parent, Vec2 at, const std::string& label, float maxWidth,
                                      const TextStyle& style) {
  auto* const box =
      parent.add(make<LabeledCheckBox>("UI/UIcommon/Button_71_2.png", "UI/UIcommon/Button_71_1.png"), at, 1);
  box->setAnchor(kLeftMiddle);
  box->setScale(0.75f);
  box->m_label = addFittedLabel(parent, label, style, at + Vec2{kLabelOffset, 0}, maxWidth - kLabelOffset - 4,
                                kLeftMiddle);
  return box;
}

bool LabeledCheckBox::holdsAt(Vec2 world) const {
  // The box knows which of its rows a scroll view hides, and the label stands in the same ones.
  const bool onLabel = m_label && m_label->covers(world);
  return CheckBox::holdsAt(onLabel ? Vec2{toWorld(centerOf(*this)).x, world.y} : world);
}

}  // namespace kit
