#pragma once
#include "engine/picture/Lettering.h"
#include "engine/scene/Widget.h"
#include "engine/system/Keyboard.h"

namespace engine {

enum class FieldEvent { Began, Ended, Inserted, Deleted, Composing };  // composing: see wholeText

// Where the player types. Without a size it is as large as its text; with one, a longer text scrolls inside.
// Lengths count letters. Text may be read at any moment, also while it is edited. Password text is never
// logged. A tap opens the keyboard; a touch elsewhere, Return, hiding it or leaving the stage ends the input.
class TextField : public Widget, public Typing {
 public:
  static TextField* create(const TextStyle& = {});
  bool init();
  void setStyle(const TextStyle&);
  void setPlaceholder(const std::string&, const TextStyle&);  // shown while it is empty
  const std::string& placeholder() const { return m_hint; }
  void setText(const std::string&);  // silent, and of any length
  // The same for a start that the player goes on with: a tap that opens the field puts the cursor behind it.
  void suggest(const std::string&);
  const std::string& text() const { return m_text; }
  std::string wholeText() const;  // with the unfinished word of an input method, for a search while typing
  void enterText(const std::string&);  // replaces the text, with limit and events; takes any character
  void setMaxLength(int letters);      // 0: none; holds for typing, not for setText
  int maxLength() const { return m_maxLength; }
  void setAlign(Align);
  void setPassword(bool);
  void setCursor(bool);  // shown while editing, as at first
  // Off stage: as soon as it is there. A password or number is selected, so that the next replaces it.
  void beginEditing();
  void endEditing();
  bool isEditing() const { return m_editing; }
  void whenEdited(std::function<void(FieldEvent)>);
  void selectOnDoubleClick();  // all of it, such as a remembered name, so that the next one replaces it
  // A form is the fields that are shown under the nearest ancestor with more than one, up to the window. Tab
  // and Shift+Tab move through it. Return calls this handler, or without one moves on to a later field that
  // has one. So set it on the last field of a form.
  void whenConfirmed(std::function<void()> handler) { m_confirmed = std::move(handler); }
  // With Esc. The form is a question then: it takes Esc and Return also while no field is edited.
  void whenCancelled(std::function<void()> handler);

  Size size() const override;
  void setSize(Size) override;
  // Of a field without a size it becomes the size, in which the text stands where the anchor is.
  void setTouchArea(Size) override;
  void onEnter() override;
  void onExit() override;
  void draw(Painter&, const Transform&) override;

 protected:
  ~TextField() override;
  virtual void notify(FieldEvent);
  virtual void ended(bool byReturn);               // the editing
  virtual bool accepts(char32_t) { return true; }  // typed or pasted
  void setInset(float);                            // between the edge and the text
  void setLines(bool);                             // several rows
  void touched(TouchPhase, const Touch&) override;
  void step(float dt) override;

 private:
  std::vector<TextField*> form();  // in drawing order; holds this one
  void moveInForm(int steps);
  void confirm();
  void finish(bool byReturn);
  void typed(const std::string& text) override;
  void composing(const std::string& text, int cursor) override;
  void compose(const std::string& text, int cursor);  // without an event
  void pressed(Key, bool withShift) override;

  // Positions in the text are byte offsets, always at the start of a letter.
  size_t low() const { return std::min(m_cursor, m_mark); }  // of what is selected
  size_t high() const { return std::max(m_cursor, m_mark); }
  std::vector<size_t> stops() const;          // where the cursor can stand
  size_t neighbor(size_t at, int way) const;  // the stop before or behind
  void moveTo(size_t at, bool select);
  void moveRows(int down, bool select);
  void erase(size_t from, size_t to);
  std::string shown(std::string_view) const;  // dots for a password

  void changed() { m_arranged = false; }
  Align align() const;
  void arrange() const;
  float scrolled(float now, float from, float to, float available, float whole) const;
  size_t rowOf(size_t letter) const;  // letters here are those on screen
  float placeOf(size_t letter) const;
  size_t letterAt(size_t row, float x) const;
  size_t letterAt(Vec2 own) const;
  size_t textPlace(size_t letter) const;
  void mark(Painter&, const Brush&, const Transform&, size_t from, size_t to, float low, float high) const;

  std::string m_text, m_hint, m_composed, m_suggested;
  TextStyle m_style, m_hintStyle;
  std::function<void(FieldEvent)> m_edited;
  std::function<void()> m_confirmed, m_cancelled;
  TouchListener* m_elsewhere = nullptr;  // a touch outside ends the editing
  Size m_box;
  std::optional<Align> m_align;
  size_t m_cursor = 0, m_mark = 0;  // the mark is the selection's other end
  int m_composedCursor = 0, m_maxLength = 0;
  bool m_password = false, m_showsCursor = true, m_lines = false, m_editing = false, m_wanted = false,
       m_followsAnchor = false;
  float m_inset = 0, m_blink = 0;

  // The layout; derived from the above.
  mutable bool m_arranged = false, m_overflows = false;
  mutable Lettering m_lettering;
  mutable Rows m_rows;
  mutable std::vector<Vec2> m_pens;  // of the rows
  mutable Vec2 m_scroll;
  mutable size_t m_shownCursor = 0, m_composedFrom = 0, m_composedTo = 0;
};

}  // namespace engine
