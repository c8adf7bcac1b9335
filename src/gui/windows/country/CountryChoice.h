#pragma once
// The three windows in which the player picks a country and confirms.
#include <string>
#include <vector>

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/SelectableList.h"
#include "net/Message.h"

class CountryChoiceWindow : public Layer {
 public:
  virtual void show();
  void hide() { setVisible(false); }
  void setSelected(int row);

 protected:
  struct Row {
    uint32_t countryId;
    std::string name;
    uint8_t state = 0;  // of a battlefield
  };

  bool init(const std::string& title, float listHeight, const char* emptyText);
  void rebuildList(std::vector<Row>);  // drops the selection
  void listOtherCountries();
  Label* addNote(const std::string& text, float size, Color3B, bool centered);
  virtual void onSelected(const Row*) {}  // null: none
  virtual void confirmChoice(const Row&) = 0;

 private:
  void select(int row);

  Panel* m_panel = nullptr;
  kit::SelectableList* m_list = nullptr;
  Label* m_emptyLabel = nullptr;
  Button* m_confirm = nullptr;
  std::vector<Row> m_rows;
};

// The king asks for a counter-attack or proposes an alliance.
class ZELGuiAntiDareCountry : public CountryChoiceWindow {
 public:
  static ZELGuiAntiDareCountry* create(COUNTRYLIST_USAGE usage) { return make<ZELGuiAntiDareCountry>(usage); }
  bool init(COUNTRYLIST_USAGE usage) { return initWithUsage(usage); }
  bool initWithUsage(COUNTRYLIST_USAGE);
  void SetUsage(COUNTRYLIST_USAGE);
  void show() override;

 private:
  void confirmChoice(const Row&) override;

  COUNTRYLIST_USAGE m_usage = COUNTRYLIST_ANTI_DARE;
  Label* m_usageLabel = nullptr;
};

class ZELGuiChangeCountry : public CountryChoiceWindow {
 public:
  static ZELGuiChangeCountry* create() { return make<ZELGuiChangeCountry>(); }
  bool init();
  void show() override;

 private:
  void confirmChoice(const Row& row) override { confirmChange(row); }
  void confirmChange(const Row&);  // asks first
};

// A player travels to a battlefield, or the king declares war. The list comes from the server.
class ZELGuiChangeWarField : public CountryChoiceWindow {
 public:
  static constexpr int kTravel = 66, kDeclareWar = 67;

  static ZELGuiChangeWarField* create(int state) { return make<ZELGuiChangeWarField>(state); }
  bool init(int state) { return initWithState(state); }
  bool initWithState(int state);
  void RefreshWarField(const Message&);  // a WarFieldList

 private:
  void onSelected(const Row*) override;
  void confirmChoice(const Row&) override;

  int m_state = kTravel;
  Label* m_info = nullptr;
};
