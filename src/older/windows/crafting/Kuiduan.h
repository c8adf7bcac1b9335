#pragma once
#include "core/settings/KTabFile.h"
#include "older/windows/kit/OlderDialog.h"

// The smith forges new equipment out of broken pieces and money. The player chooses series and level.
class Kuiduan : public OlderDialog {
 public:
  static Kuiduan* create(int kind) { return make<Kuiduan>(kind); }  // 0 to 9: what is forged
  bool init(int kind);
  void okCallBackFunc();

 protected:
  ~Kuiduan() override;

 private:
  void addDialogData() override;
  EditBox* addField(const char* caption, const char* hint, const char* name, PanelPlace at);
  void showPrice();

  int m_kind = 0;
  int m_series = 1, m_level = 1;  // of the shown price
  int m_smithsSeries = 1;         // unless the player types another one
  KTabFile m_prices;
  WeakPtr<EditBox> m_seriesField, m_levelField;
  WeakPtr<Label> m_pieces, m_money;
};
