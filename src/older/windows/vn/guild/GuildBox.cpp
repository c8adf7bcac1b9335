/*
 * Builds a small guild dialog from a Plan and runs it until it is confirmed or cancelled. init()
 * lays out the choices, the line, the field and the two keys, then marks the choice that is set at
 * the start. Pressing a choice only records it in m_plan; confirming hands it to the plan's send
 * together with the typed text. The box closes if send returns true, so send has to be set in
 * every plan.
 */
#include "older/windows/vn/guild/GuildBox.h"

#include "core/text/Translate.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/ClientValues.h"

bool GuildBox::init(const Plan& plan) {
  if (!OlderDialog::init({.panel = plan.panel})) return false;
  // Kept as a copy because the handlers read the choices and call send long after init() has
  // returned.
  m_plan = plan;
  const Size size = panel().size();
  for (const Choice& choice : plan.choices) {
    Button* const button =
        addButton(choice.picture, choice.at, [this, value = choice.value] { btnCallBackFunc(value); });
    // Stored even when null: btnCallBackFunc() pairs m_buttons[i] with choices[i], and a skipped
    // entry would shift all later ones.
    m_buttons.push_back(button);
    if (!button) continue;
    button->setAnchor({0, 0});
    button->setName(textf("choice %d", choice.value));
  }
  if (*plan.title) panel().add(Sprite::create(sprFrame(plan.title, 0)), plan.titleAt.on(size), 1);
  if (!plan.line.text.empty()) {
    Label* const line = addText(translate(plan.line.text.c_str()), plan.line.at, plan.line.letters, kGreen);
    if (plan.line.isCentered)
      line->setArea({size.width - 20, 0}, engine::Align::Center);
    else
      line->setAnchor({0, 0});
  }
  // A width of 0, the default, means no field. m_field then stays null and send gets an empty
  // text.
  if (plan.field.size.width > 0) {
    const auto letters = [&](engine::Color3B color) {
      return TextStyle{.size = plan.field.letters, .color = color, .font = _language_FontPath};
    };
    m_field = panel().add(EditBox::create(plan.field.size, "ui/editbg.png"), plan.field.at.on(size), 1);
    m_field->setStyle(letters(kWhite));
    m_field->setPlaceholder(plan.field.hint, letters({170, 160, 140}));
    m_field->setMaxLength(plan.field.mostLetters);
    m_field->setText(plan.field.text);
    // A field 88 high takes several lines, one 20 high a single line.
    const bool hasLines = plan.field.size.height > 40;
    if (hasLines) m_field->setInput(EditBox::Lines);
    m_field->setName("field");
    m_field->whenConfirmed([this] { btnConfirmCallBackFunc(); });
    if (!hasLines) m_field->whenCancelled([this] { buttonCallBackFunc(); });  // Esc keeps a long text
    m_field->beginEditing();
  }
  Button* const ok = addButton(plan.confirm, plan.confirmAt, [this] { btnConfirmCallBackFunc(); });
  Button* const no = addButton(plan.cancel, plan.cancelAt, [this] { buttonCallBackFunc(); });
  if (ok) ok->setName("confirm");
  if (no) no->setName("cancel");
  // With a field, its own callbacks confirm and cancel instead.
  if (!m_field) setAnswers(ok, no);
  // Comes after all the buttons are made, as it replaces the single places they were given.
  if (plan.rows) {
    placeRow(m_buttons, plan.rows->choices);
    placeRow({ok, no}, plan.rows->keys);
  }
  // Shows the starting choice as pressed. With -1, which no choice uses as its value, all of them
  // stay unpressed.
  btnCallBackFunc(plan.chosen);
  return true;
}

void GuildBox::placeRow(const std::vector<Button*>& buttons, const Row& row) {
  engine::lineUp({buttons.begin(), buttons.end()}, false, row.gap);
  // The middle is added to the position that lineUp() gave, so the lining up has to come first.
  for (Button* const button : buttons)
    if (button) button->setPosition(button->position() + row.middle.on(panel().size()));
}

void GuildBox::btnCallBackFunc(int value) {
  m_plan.chosen = value;
  for (size_t i = 0; i < m_buttons.size(); ++i) {
    const Choice& choice = m_plan.choices[i];
    const bool isChosen = choice.value == value;
    // The chosen button swaps its two pictures: it shows frame 1 at rest and frame 0 when pressed,
    // the others the reverse.
    if (m_buttons[i])
      m_buttons[i]->setPictures(sprFrame(choice.picture, isChosen), sprFrame(choice.picture, !isChosen));
  }
}

void GuildBox::btnConfirmCallBackFunc() {
  if (m_plan.send(m_plan.chosen, m_field ? m_field->text() : "")) return buttonCallBackFunc();
  // A refused text stays in the field, which takes the typing again.
  if (m_field) m_field->beginEditing();
}
