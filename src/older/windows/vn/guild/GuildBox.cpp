#include "older/windows/vn/guild/GuildBox.h"

#include "core/text/Translate.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/ClientValues.h"

bool GuildBox::init(const Plan& plan) {
  if (!OlderDialog::init({.panel = plan.panel})) return false;
  m_plan = plan;
  const Vec2 middle{panel().size().width / 2, panel().size().height / 2};
  for (const Choice& choice : plan.choices) {
    m_buttons.push_back(addButton(choice.picture, middle + choice.at,
                                  [this, value = choice.value] { btnCallBackFunc(value); }));
    if (m_buttons.back()) m_buttons.back()->setName(textf("choice %d", choice.value));
  }
  if (*plan.title)
    panel().add(Sprite::create(sprFrame(plan.title, 0)), {middle.x, panel().size().height - 16}, 1);
  if (!plan.name.empty()) addText(translate(plan.name.c_str()), middle + plan.nameAt, 13, {0, 255, 0});
  if (plan.field.width > 0) {
    m_field = panel().add(EditBox::create(plan.field, "ui/editbg.png"), middle + plan.fieldAt, 1);
    m_field->setStyle({.size = 13, .font = _language_FontPath});
    m_field->setPlaceholder(plan.hint, {.size = 13, .color = {170, 160, 140}, .font = _language_FontPath});
    m_field->setMaxLength(plan.mostLetters);
    if (plan.field.height > 40) m_field->setInput(EditBox::Lines);
    m_field->setName("field");
  }
  if (Button* const ok =
          addButton(plan.confirm, middle + plan.confirmAt, [this] { btnConfirmCallBackFunc(); }))
    ok->setName("confirm");
  if (Button* const no = addButton(plan.cancel, middle + plan.cancelAt, [this] { buttonCallBackFunc(); }))
    no->setName("cancel");
  btnCallBackFunc(plan.chosen);
  return true;
}

void GuildBox::btnCallBackFunc(int value) {
  m_plan.chosen = value;
  for (size_t i = 0; i < m_buttons.size(); ++i) {
    const Choice& choice = m_plan.choices[i];
    const bool isChosen = choice.value == value;
    if (m_buttons[i])
      m_buttons[i]->setPictures(sprFrame(choice.picture, isChosen), sprFrame(choice.picture, !isChosen));
  }
}

void GuildBox::btnConfirmCallBackFunc() {
  if (m_plan.send(m_plan.chosen, m_field ? m_field->text() : "")) buttonCallBackFunc();
}
