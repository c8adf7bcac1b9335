#pragma once
// A check box that a click on its label switches, too.
#include <string>

#include "engine/engine.h"

namespace kit {

class LabeledCheckBox : public engine::CheckBox {
 public:
  // Left-middle at the point. The label stands beside it in the same parent.
  static LabeledCheckBox* add(engine::Node& parent, engine::Vec2 at, const std::string& label, float maxWidth,
                              const engine::TextStyle&);

 protected:
  bool holdsAt(engine::Vec2 world) const override;

 private:
  engine::WeakPtr<engine::Label> m_label;
};

}  // namespace kit
