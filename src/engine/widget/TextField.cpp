/*
 * Edits text in one or several rows. The keyboard calls typed, composing and pressed, which change
 * the text, the cursor or the unfinished word and mark the layout as stale; arrange rebuilds it
 * when drawing, measuring or placing the cursor next needs it. Two kinds of position must not be
 * mixed: byte offsets in the stored text, and indices of letters on screen, which textPlace turns
 * back into offsets. Code that reads rows, pens or the shown cursor has to call arrange first.
 * Editing starts in beginEditing and ends in finish, and handlers called on the way may end it
 * early.
 */
#include "engine/widget/TextField.h"

#include <algorithm>
#include <cmath>

#include "engine/base/App.h"
#include "engine/base/InvisibleLetters.h"
#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Touches.h"
#include "engine/system/Screen.h"
#include "engine/widget/ScrollView.h"

namespace engine {
namespace {

constexpr float kCursorWidth = 1.5f, kBlinkSeconds = 0.5f;
constexpr Color4B kSelected{90, 140, 220, 150};
constexpr float kWarningGap = 2;
constexpr char kWarningName[] = "input method warning", kWarning[] = "Hãy tắt bộ gõ tiếng Việt";

constexpr char32_t kNoBreakSpace = 0xA0;  // often copied from web pages

// Remembers where the first visible letter starts and where the last one ends. For a no-break
// space (two bytes) followed by "ab", that is 2 and 4. If nothing is visible, begin stays at the
// size and end at 0, which gives an empty view.
std::string_view withoutInvisibleEnds(std::string_view text) {
  size_t begin = text.size(), end = 0;
  for (std::string_view rest = text; !rest.empty();) {
    const size_t at = text.size() - rest.size();
    if (const char32_t letter = nextLetter(rest); isInvisible(letter) || letter == kNoBreakSpace) continue;
    begin = std::min(begin, at);
    end = text.size() - rest.size();
  }
  return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

// Typed or pasted text without control codes. Line breaks are kept only in multi-line fields. In others,
// what is invisible at both ends is dropped: a copied password often has it, and nobody would notice.
std::string cleaned(std::string_view text, bool lines, const std::function<bool(char32_t)>& accepts) {
  if (!lines) text = withoutInvisibleEnds(text);
  std::string clean;
  while (char32_t letter = nextLetter(text)) {
    // Breaks and tabs become blanks before accepts is asked, so a field that refuses blanks
    // refuses them too. A carriage return counts as a control code and goes, so a Windows line end
    // leaves one break or one blank.
    if (letter == '\n' && !lines) letter = ' ';
    if (letter == '\t') letter = ' ';
    const bool control = letter != '\n' && (letter < ' ' || letter == 0x7F);
    if (!control && accepts(letter)) appendLetter(clean, letter);
  }
  return clean;
}

// Under a password that an input method composes, because the method may change what is typed.
void warnOfInputMethod(Node& field, bool on) {
  // The label is made when first needed, then found by its name and only shown or hidden.
  auto* warning = field.child<Label>(kWarningName);
  if (!warning && on) {
    warning = field.add(Label::create(kWarning, {.size = 14, .color = {255, 200, 90}, .outline = 1}),
                        {0, -kWarningGap});
    warning->setAnchor({0, 1});
    warning->setName(kWarningName);
  }
  if (warning) warning->setVisible(on);
}

void openKeyboard(TextField& field) {
  // Two opposite corners are converted, not just the origin, so that the rectangle has the field's
  // extent in world units.
  const Vec2 low = field.toWorld({}), high = field.toWorld({field.size().width, field.size().height});
  app().keyboard.open(&field, {low.x, low.y, high.x - low.x, high.y - low.y});
}

void showInViews(const TextField& field) {
  // Scroll views can be nested, so the walk goes on to the root, from the inside out.
  for (Node* around = field.parent(); around; around = around->parent())
    if (auto* const view = dynamic_cast<ScrollView*>(around)) view->scrollTo(field);
}

std::string firstLetters(std::string_view text, size_t count) {
  std::string first;
  for (; count > 0 && !text.empty(); --count)
    if (const char32_t letter = nextLetter(text)) appendLetter(first, letter);
  return first;
}

}  // namespace

TextField* TextField::create(const TextStyle& style) {
  auto* field = make<TextField>();
  field->setStyle(style);
  return field;
}

bool TextField::init() {
  bornTouchable();
  // Switched on by beginEditing and off by finish, so a field at rest does not react to touches
  // elsewhere.
  m_elsewhere = listen({.began =
                            [this](const Touch& touch) {
                              // The first half of a double click may have begun it.
                              const bool leaves = !holdsAt(touch.at) && !app().touches.followsQuickly();
                              if (leaves && !app().touches.isOnMessage(touch.at)) endEditing();
                              return false;
                            },
                        .enabled = false,
                        .first = true});
  return Widget::init();
}

TextField::~TextField() {
  // Closes the keyboard directly rather than through finish, so no Ended event is sent from a
  // field that is being destroyed.
  if (m_editing && hasApp()) app().keyboard.close(this);
}

// ---- What it holds

void TextField::setStyle(const TextStyle& style) {
  m_style = style;
  changed();
}

void TextField::setPlaceholder(const std::string& text, const TextStyle& style) {
  m_hint = text;
  m_hintStyle = style;
  changed();
}

void TextField::setText(const std::string& text) {
  // The same text again leaves the cursor and the selection where they are.
  if (text == m_text) return;
  m_text = text;
  m_cursor = m_mark = m_text.size();
  changed();
}

void TextField::suggest(const std::string& text) {
  setText(text);
  // touched compares this with the text, so the special treatment ends once the text differs, and
  // returns if the player deletes back to the suggestion.
  m_suggested = text;
}

std::string TextField::wholeText() const {
  // The unfinished word stands in for the selection. With "bc" selected in "abcd" and "x" being
  // composed, the result is "axd", while m_text still holds "abcd".
  return m_composed.empty() ? m_text : m_text.substr(0, low()) + m_composed + m_text.substr(high());
}

void TextField::enterText(const std::string& text) {
  // Read before setText overwrites it: emptying a filled field sends Deleted, while emptying an
  // empty one sends nothing.
  const bool had = !m_text.empty();
  std::string entered = cleaned(text, m_lines, [](char32_t) { return true; });
  if (m_maxLength > 0) entered = firstLetters(entered, m_maxLength);
  setText(entered);
  if (!entered.empty()) {
    notify(FieldEvent::Inserted);
  } else if (had) {
    notify(FieldEvent::Deleted);
  }
}

void TextField::setMaxLength(int letters) { m_maxLength = letters; }

void TextField::setAlign(Align align) {
  m_align = align;
  changed();
}

void TextField::setPassword(bool on) {
  m_password = on;
  changed();
}

void TextField::setCursor(bool on) { m_showsCursor = on; }

void TextField::setInset(float inset) {
  m_inset = inset;
  changed();
}

void TextField::setLines(bool on) {
  m_lines = on;
  changed();
}

void TextField::whenEdited(std::function<void(FieldEvent)> handler) { m_edited = std::move(handler); }

void TextField::notify(FieldEvent event) {
  // Calls a copy, because the handler may set another one with whenEdited while it runs.
  if (const auto handler = m_edited) handler(event);
}

// ---- Begin and end

void TextField::beginEditing() {
  // touched calls this at each release, so a call during editing must change nothing.
  if (m_editing) return;
  // The other field finishes first, which commits its unfinished word and runs its handlers before
  // this field takes the keyboard.
  auto* other = dynamic_cast<TextField*>(app().keyboard.typing());
  if (other && staysOnStage()) other->endEditing();
  // Its handlers may have removed this field or moved the focus.
  m_wanted = !onStage();
  if (!staysOnStage() || app().keyboard.typing()) return;
  m_editing = true;
  m_elsewhere->enabled = true;
  m_cursor = m_text.size();
  // The next password or number replaces the old one. Only numbers take no blank.
  m_mark = m_password || !accepts(' ') ? 0 : m_cursor;
  m_blink = 0;
  changed();
  setStepping(true);
  openKeyboard(*this);
  // Comes last, when state and keyboard are complete, so that a handler can already end the
  // editing again.
  notify(FieldEvent::Began);
}

void TextField::whenCancelled(std::function<void()> handler) {
  m_cancelled = std::move(handler);
  setKeys({Key::Return, Key::Escape});
}

void TextField::endEditing() {
  // Also withdraws a beginEditing that was waiting for the field to enter the stage.
  m_wanted = false;
  if (m_editing) finish(false);
}

void TextField::selectOnDoubleClick() {
  whenClicked([this] {
    if (isEditing() && app().touches.followsQuickly()) pressed(Key::SelectAll, false);
  });
}

std::vector<TextField*> TextField::form() {
  std::vector<TextField*> fields;
  const std::function<void(Node&)> collect = [&](Node& node) {
    if (!node.isVisible()) return;
    auto* field = dynamic_cast<TextField*>(&node);
    // This field is listed even when disabled, because moveInForm and confirm look it up without
    // checking that it was found.
    if (field && (field == this || field->isEnabled())) fields.push_back(field);
    for (Node* child : node.children()) collect(*child);
  };
  // Climbs one ancestor at a time and collects again from there. A hidden field is skipped by
  // collect and would be missing from the list, hence the isShown condition.
  for (Node* group = parent(); group && group->parent() && isShown(); group = group->parent()) {
    fields.clear();
    collect(*group);
    if (fields.size() > 1) return fields;
    if (dynamic_cast<Layer*>(group)) break;  // the window
  }
  return {this};
}

void TextField::moveInForm(int steps) {
  const std::vector<TextField*> fields = form();
  const auto count = std::ssize(fields), own = std::find(fields.begin(), fields.end(), this) - fields.begin();
  // Adding the count keeps the remainder from going negative: in a form of three, one step back
  // from field 0 gives (0 - 1 + 3) % 3 = 2.
  TextField* const next = fields[(own + steps + count) % count];
  if (next == this) return;
  endEditing();
  // Scrolls before the editing begins, because beginEditing gives the keyboard the field's place
  // at that moment.
  showInViews(*next);
  next->beginEditing();
}

void TextField::confirm() {
  const std::vector<TextField*> fields = form();
  const auto confirms = [](const TextField* field) { return static_cast<bool>(field->m_confirmed); };
  // Searches only from this field onward, so Return never wraps round to the start. With a handler
  // on the last of three fields, it goes from the first to the second, then to the third, and
  // there confirms.
  if (!m_confirmed && std::any_of(std::find(fields.begin(), fields.end(), this), fields.end(), confirms))
    return moveInForm(1);
  // Copied before finish, whose events may lead to a new handler. It is called even if the field
  // was not being edited, when finish does nothing.
  const auto handler = m_confirmed;
  finish(true);
  if (handler) handler();
}

void TextField::finish(bool byReturn) {
  if (!m_composed.empty()) typed(std::string(m_composed));  // commit the unfinished word
  if (!m_editing) return;                                   // a handler has already ended the editing
  // Cleared before the keyboard closes and the handlers run, so that an endEditing from there
  // finds nothing left to do.
  m_editing = false;
  m_elsewhere->enabled = false;
  m_mark = m_cursor;
  m_scroll = {};
  changed();
  setStepping(false);
  app().keyboard.close(this);
  // Kept last, since a handler may start editing another field or this one again.
  ended(byReturn);
}

void TextField::ended(bool /*byReturn*/) { notify(FieldEvent::Ended); }

void TextField::onEnter() {
  Widget::onEnter();
  // Takes up a beginEditing that was called off stage.
  if (m_wanted) beginEditing();
}

void TextField::onExit() {
  endEditing();
  Widget::onExit();
}

void TextField::step(float dt) {
  // Stepping runs only during editing; this check is what ends the input after the field has been
  // hidden.
  if (!isShown()) return endEditing();
  m_blink += dt;
}

// ---- Keys

void TextField::typed(const std::string& text) {
  // Drops the unfinished word that this text replaces. It also marks the layout as stale, which
  // covers the change to m_text below.
  compose("", 0);
  const std::string added = cleaned(text, m_lines, [this](char32_t letter) { return accepts(letter); });
  if (added.empty()) return;
  // What lies between the two parts is the selection, and the new text takes its place.
  const std::string before = m_text.substr(0, low()), after = m_text.substr(high());
  std::string whole = joinAccents(before + added);  // an accent typed after its letter belongs to it
  if (m_maxLength > 0) {
    // Counted after joinAccents, so an accent that merges with its letter uses up no room. With a
    // limit of 10, "ab" before and "fgh" after the selection, 7 letters are available for "ab" and
    // the addition together.
    const size_t others = countLetters(after);
    // The comparison prevents unsigned wraparound when the part behind the cursor alone exceeds
    // the limit, as setText allows.
    const size_t available = static_cast<size_t>(m_maxLength) > others ? m_maxLength - others : 0;
    if (countLetters(whole) > available)
      whole = firstLetters(whole, std::max(available, countLetters(before)));
  }
  // Nothing fitted and nothing was selected, so there is no event. With a selection the text
  // changes even then, because the selected part goes.
  if (whole == before && low() == high()) return;
  m_text = whole + after;
  m_cursor = m_mark = whole.size();
  m_blink = 0;
  notify(FieldEvent::Inserted);
}

void TextField::composing(const std::string& text, int cursor) {
  const std::string before = m_composed;
  compose(text, cursor);
  // A mere cursor move within the unfinished word sends no event.
  if (m_composed != before) notify(FieldEvent::Composing);
}

void TextField::compose(const std::string& text, int cursor) {
  // Kept apart from m_text until typed commits it. Line breaks become blanks here even in a field
  // with several rows.
  m_composed = cleaned(text, false, [this](char32_t letter) { return accepts(letter); });
  m_composedCursor = cursor;
  m_blink = 0;
  changed();
  warnOfInputMethod(*this, m_password && !m_composed.empty());
}

void TextField::pressed(Key key, bool withShift) {
  // Goes through typed, so a line break is subject to accepts and to the length limit like any
  // other letter.
  if (key == Key::Return && m_lines) return m_editing ? typed("\n") : beginEditing();
  if (key == Key::Return) return confirm();
  if (key == Key::Tab) return moveInForm(withShift ? -1 : 1);
  if (key == Key::Escape) {
    // Copied first, because the events of endEditing may change the handler.
    const auto handler = m_cancelled;
    endEditing();
    if (handler) handler();
    return;
  }
  m_blink = 0;
  switch (key) {
    case Key::Backspace:
    case Key::Delete: {
      const bool selected = low() < high();
      // At either end of the text neighbor gives the cursor's own place, and erase then does
      // nothing and sends no event.
      const size_t other = selected ? m_mark : neighbor(m_cursor, key == Key::Delete ? 1 : -1);
      erase(std::min(m_cursor, other), std::max(m_cursor, other));
      break;
    }
    case Key::Left:
    case Key::Right: {
      const bool right = key == Key::Right, leaves = low() < high() && !withShift;
      // Without Shift, an arrow only leaves the selection: with "bc" selected in "abcd", Left goes
      // to 1 and Right to 3, with no further step.
      moveTo(leaves ? (right ? high() : low()) : neighbor(m_cursor, right ? 1 : -1), withShift);
      break;
    }
    case Key::Up: moveRows(-1, withShift); break;
    case Key::Down: moveRows(1, withShift); break;
    case Key::Home:
    case Key::End: {
      arrange();
      // Home and End go by the row as displayed, which may be just part of a paragraph, so the
      // place is found on screen and then converted.
      const Row& row = m_rows.rows[rowOf(m_shownCursor)];
      moveTo(textPlace(key == Key::End ? row.end : row.begin), withShift);
      break;
    }
    case Key::SelectAll:
      m_mark = 0;
      moveTo(m_text.size(), true);
      break;
    case Key::Copy:
    case Key::Cut:
      // A password cannot be copied or cut, and without a selection the clipboard stays as it was.
      if (m_password || low() == high()) break;
      app().keyboard.copy(m_text.substr(low(), high() - low()));
      if (key == Key::Cut) erase(low(), high());
      break;
    default: break;
  }
}

void TextField::erase(size_t from, size_t to) {
  if (from == to) return;
  m_text.erase(from, to - from);
  m_cursor = m_mark = from;
  changed();
  notify(FieldEvent::Deleted);
}

// ---- The cursor

void TextField::moveTo(size_t at, bool select) {
  m_cursor = at;
  if (!select) m_mark = at;
  m_blink = 0;
  // Needed although the text is the same, because the layout also holds the shown cursor and the
  // scroll offset.
  changed();
}

size_t TextField::neighbor(size_t at, int way) const {
  // Steps over whole letters: the stops of "aé" are 0, 1 and 3, so moving on from 1 gives 3, never
  // the middle of the two-byte letter.
  const auto stops = this->stops();
  const auto here = std::lower_bound(stops.begin(), stops.end(), at);
  if (way < 0) return here == stops.begin() ? 0 : *(here - 1);
  return here == stops.end() || here + 1 == stops.end() ? m_text.size() : *(here + 1);
}

void TextField::moveRows(int down, bool select) {
  if (!m_lines) return;
  arrange();
  // Signed, so that going up from the first row gives -1, which leads to the start of the text.
  // Going down from the last row leads to its end.
  const auto row = static_cast<int>(rowOf(m_shownCursor)) + down;
  if (row < 0) return moveTo(0, select);
  if (row >= static_cast<int>(m_rows.rows.size())) return moveTo(m_text.size(), select);
  // The horizontal place is taken from the cursor each time, so after passing a shorter row the
  // cursor does not return to its former column.
  moveTo(textPlace(letterAt(static_cast<size_t>(row), placeOf(m_shownCursor))), select);
}

// The start of each letter (with its accents), and the end of the text.
std::vector<size_t> TextField::stops() const {
  // Measured at size 1, since only the byte offsets are used. They come from the real text, also
  // for a password.
  std::vector<size_t> stops;
  for (const Letter& letter : lettersOf(m_text, fontOf(m_style), 1))
    stops.push_back(std::min<size_t>(letter.at, m_text.size()));
  stops.push_back(m_text.size());
  return stops;
}

void TextField::touched(TouchPhase phase, const Touch& touch) {
  const bool editing = m_editing;
  // Only a release opens the field, so a cancelled touch does not.
  if (phase == TouchPhase::Ended) beginEditing();
  const bool opens = !editing && low() == high();  // what is selected stays so
  const bool places = phase == TouchPhase::Began || phase == TouchPhase::Moved || opens;
  if (phase == TouchPhase::Began && !m_composed.empty()) {
    typed(std::string(m_composed));  // a copy, since it clears the member
    // A handler of the Inserted event may have ended the editing.
    if (!m_editing) return;
    app().keyboard.close(this);  // the input method forgets the word
    openKeyboard(*this);
  }
  // After a refused login, the field opens with the former password selected. A click keeps the selection, so
  // that typing still replaces it.
  const bool staysSelected = m_password && high() - low() == m_text.size();
  // While a word is being composed, the letters on screen include it and do not match offsets in
  // m_text, so the cursor is not placed.
  if (m_editing && places && !staysSelected && phase != TouchPhase::Cancelled && m_composed.empty()) {
    arrange();
    // No press lands in a suggested start before something is typed behind it.
    const size_t at = m_text == m_suggested ? m_text.size() : textPlace(letterAt(toOwn(touch.at)));
    // Moving keeps the mark where the press put it and so selects up to the finger.
    moveTo(at, phase == TouchPhase::Moved);
    // A double click selects a password or number, as the first click on it does.
    if (app().touches.followsQuickly() && (m_password || !accepts(' '))) pressed(Key::SelectAll, false);
  }
  Widget::touched(phase, touch);
}

// ---- On screen

std::string TextField::shown(std::string_view text) const {
  if (!m_password) return std::string(text);
  // One dot stands for each letter with its accents, so indices on screen match those in the text.
  // Byte offsets do not: a dot takes three bytes, so behind two letters the displayed offset is 6.
  std::string dots;
  for (size_t i = lettersOf(text, fontOf(m_style), 1).size(); i > 0; --i) dots += "•";
  return dots;
}

// The scroll offset that makes the range `from` to `to` visible.
float TextField::scrolled(float now, float from, float to, float available, float whole) const {
  // Moves no further than needed. With 100 available of 300, a cursor at 250 changes offset 0 to
  // 150; going back to 180 leaves it at 150. The inner minimum keeps the lower limit from
  // exceeding the upper one when the range is larger than the space.
  if (whole <= available) return 0;
  return std::clamp(std::clamp(now, std::min(to - available, from), from), 0.f, whole - available);
}

void TextField::arrange() const {
  if (m_arranged) return;
  m_arranged = true;

  std::string text = shown(m_text);
  // Byte offsets in the displayed text.
  size_t cursor = shown(m_text.substr(0, m_cursor)).size(), from = 0, to = 0;
  if (!m_composed.empty()) {
    const std::string before = shown(m_text.substr(0, low())), composed = shown(m_composed);
    text = before + composed + shown(m_text.substr(high()));
    from = before.size();
    to = from + composed.size();
    // The clamp removes a negative cursor before it becomes a size. A number beyond the word's
    // length simply takes the whole word.
    cursor = from + shown(firstLetters(m_composed, std::clamp(m_composedCursor, 0, 1000))).size();
  }
  const bool hints = text.empty();
  m_lettering.style = hints ? m_hintStyle : m_style;
  m_lettering.font = &fontOf(m_lettering.style);
  m_lettering.size = letterSize(m_lettering.style);
  const auto& letters = m_lettering.letters =
      lettersOf(hints ? m_hint : text, *m_lettering.font, m_lettering.size);
  const Size inside{m_box.width - 2 * m_inset, m_box.height - 2 * m_inset};
  // The cursor's width is kept free, so that it still fits behind a full row.
  m_rows = breakRows(letters, m_lines ? std::max(inside.width - kCursorWidth, 1.f) : 0);
  const auto letterOf = [&](size_t byte) {
    const auto before = [](const Letter& letter, size_t at) { return letter.at < at; };
    return static_cast<size_t>(std::lower_bound(letters.begin(), letters.end(), byte, before) -
                               letters.begin());
  };
  // With the placeholder displayed, the letters are not those of the text, so the cursor stands
  // before the first.
  m_shownCursor = hints ? 0 : letterOf(cursor);
  m_composedFrom = letterOf(from);
  m_composedTo = letterOf(to);

  const float rowHeight = m_lettering.font->height * m_lettering.size;
  const float high = rowHeight * static_cast<float>(m_rows.rows.size());
  // Without a set width the text defines the space, so it neither scrolls nor overflows sideways.
  const float available = m_box.width > 0 ? std::max(inside.width - kCursorWidth, 0.f) : m_rows.width;
  const float tall = m_box.height > 0 ? inside.height : high;
  // The pens are zero while the scroll offset is computed: placeOf then measures from the row's
  // start, without inset, alignment or earlier scrolling. The loop below sets the real ones.
  m_pens.assign(m_rows.rows.size(), {});
  const float x = placeOf(m_shownCursor);
  const float y = rowHeight * static_cast<float>(rowOf(m_shownCursor));
  m_scroll.x = m_editing && !m_lines ? scrolled(m_scroll.x, x, x, available, m_rows.width) : 0;
  m_scroll.y = m_editing && m_lines ? scrolled(m_scroll.y, y, y + rowHeight, tall, high) : 0;
  m_overflows = m_rows.width > available || (m_lines && high > tall);

  const Align align = this->align();
  // y grows upward. Several rows start at the upper edge; a single one is centred: 20 high in a
  // space of 40, its top is at 30, leaving 10 above and below.
  float top = m_inset + (m_lines ? tall + m_scroll.y : (tall + high) / 2);
  m_lettering.lines.clear();
  for (size_t i = 0; i < m_rows.rows.size(); ++i) {
    const Row& row = m_rows.rows[i];
    const float free = std::max(0.f, available - row.width);
    const float left = align == Align::Start ? 0 : align == Align::End ? free : free / 2;
    m_pens[i] = {m_inset + left - m_scroll.x, top - m_lettering.font->ascent * m_lettering.size};
    // An empty row still has its pen, which the cursor needs, but nothing to draw.
    if (row.end > row.begin) m_lettering.lines.push_back({row.begin, row.end, m_pens[i], row.width});
    top -= rowHeight;
  }
  m_lettering.changed();
}

size_t TextField::rowOf(size_t letter) const {
  // Needs at least one row, or the subtraction wraps around. A letter at which a row begins
  // belongs to that row, not to the end of the one before.
  size_t row = m_rows.rows.size() - 1;
  while (row > 0 && m_rows.rows[row].begin > letter) --row;
  return row;
}

float TextField::placeOf(size_t letter) const {
  const size_t row = rowOf(letter);
  float x = m_pens[row].x;
  for (size_t i = m_rows.rows[row].begin; i < letter; ++i) x += m_lettering.letters[i].advance;
  return x;
}

size_t TextField::letterAt(size_t row, float x) const {
  size_t letter = m_rows.rows[row].begin;
  float at = m_pens[row].x;
  for (; letter < m_rows.rows[row].end; ++letter) {
    const float advance = m_lettering.letters[letter].advance;
    // The middle of a letter decides: with letters 10 wide from 0, x = 4 gives the place before
    // the first and x = 6 the one behind it. A point past the row gives the row's end.
    if (at + advance / 2 > x) break;
    at += advance;
  }
  return letter;
}

size_t TextField::letterAt(Vec2 own) const {
  // A row reaches this far under its baseline. Points above the first row count as in it, points
  // under the last row as in the last.
  const float below = (m_lettering.font->height - m_lettering.font->ascent) * m_lettering.size;
  size_t row = 0;
  while (row + 1 < m_pens.size() && own.y < m_pens[row].y - below) ++row;
  return letterAt(row, own.x);
}

size_t TextField::textPlace(size_t letter) const {
  const auto stops = this->stops();
  // An empty text shows the placeholder, whose letters have no place in m_text.
  return m_text.empty() ? 0 : stops[std::min(letter, stops.size() - 1)];
}

Size TextField::size() const {
  // A complete box needs no layout. Otherwise arrange supplies the missing side; it reads m_box
  // and must not call size, which would recurse.
  if (m_box.width > 0 && m_box.height > 0) return m_box;
  arrange();
  const float rowHeight = m_lettering.font->height * m_lettering.size;
  return {m_box.width > 0 ? m_box.width : m_rows.width,
          m_box.height > 0 ? m_box.height : rowHeight * static_cast<float>(m_rows.rows.size())};
}

void TextField::setSize(Size size) {
  if (size == m_box) return;
  m_box = size;
  changed();
}

void TextField::setTouchArea(Size area) {
  // After the first call on a field without a size the box is set, so later calls reach the base
  // class.
  if (m_box != Size{}) return Widget::setTouchArea(area);
  m_followsAnchor = true;
  setSize(area);
}

Align TextField::align() const {
  // An alignment given to setAlign goes before the one derived from the anchor.
  if (m_align || !m_followsAnchor) return m_align.value_or(Align::Start);
  return anchor().x < 0.25f ? Align::Start : anchor().x > 0.75f ? Align::End : Align::Center;
}

// Draws a box over some letters, from `low` to `high` relative to the baseline.
void TextField::mark(Painter& painter, const Brush& brush, const Transform& toScreen, size_t from, size_t to,
                     float low, float high) const {
  for (size_t i = 0; i < m_rows.rows.size(); ++i) {
    // Cuts the range to each row, so a selection over several rows becomes one box per row. An
    // empty range draws nothing, which draw relies on when no word is being composed.
    const size_t begin = std::max(from, m_rows.rows[i].begin), end = std::min(to, m_rows.rows[i].end);
    if (begin >= end) continue;
    const float x = placeOf(begin);
    float width = 0;
    for (size_t k = begin; k < end; ++k) width += m_lettering.letters[k].advance;
    painter.quad(brush, toScreen, {x, m_pens[i].y + low, width, high - low}, {});
  }
}

void TextField::draw(Painter& painter, const Transform& toScreen) {
  arrange();
  const Size own = size();
  const float above = m_lettering.font->ascent * m_lettering.size;
  const float below = m_lettering.font->height * m_lettering.size - above;
  const bool clips = m_overflows;
  if (clips) {
    const float accents = m_lines ? 0 : above / 4;  // they may extend above the row
    // Shifts the clip down and makes it taller by twice as much: with 16 above the baseline, it
    // gains 4 on either side.
    painter.beginClip(toScreen * Transform{1, 0, 0, 1, m_inset, -accents},
                      {own.width - 2 * m_inset, own.height + 2 * accents});
  }
  const Color4B shade = this->shade();
  const auto brush = [&](Color4B color) {
    // Fades the colour with the field: an alpha of 150 under a shade of 128 becomes 75.
    color.a = static_cast<uint8_t>(color.a * shade.a / 255);
    return Brush{.color = color, .globalZ = globalZ()};
  };
  if (m_editing && m_composed.empty() && low() < high()) {
    // The reverse of textPlace, from a byte offset in the text to a letter on screen.
    const auto letter = [&](size_t at) {
      const auto stops = this->stops();
      return static_cast<size_t>(std::lower_bound(stops.begin(), stops.end(), at) - stops.begin());
    };
    mark(painter, brush(kSelected), toScreen, letter(low()), letter(high()), -below, above);
  }
  m_lettering.draw(painter, toScreen, shade, globalZ());
  if (m_editing) {
    const Brush ink = brush(m_style.color);
    const float pixel = 1 / app().screen.scale();  // thinner lines vanish at some places
    mark(painter, ink, toScreen, m_composedFrom, m_composedTo, -0.6f * below,
         -0.6f * below + std::max(1.f, pixel));
    // Half a second on, half a second off. Typing and moving reset m_blink to 0, so the cursor is
    // visible right after either.
    const bool on = std::fmod(m_blink, 2 * kBlinkSeconds) < kBlinkSeconds;
    const float x = placeOf(m_shownCursor), y = m_pens[rowOf(m_shownCursor)].y;
    // Large letters may be higher than the field.
    const float low = m_lines ? y - below : std::max(y - below, 0.f);
    const float high = m_lines ? y + above : std::min(y + above, own.height);
    if (m_showsCursor && on)
      painter.quad(ink, toScreen, {x, low, std::max(kCursorWidth, pixel), high - low}, {});
  }
  if (clips) painter.endClip();
}

}  // namespace engine
