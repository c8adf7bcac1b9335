#pragma once
// Windows that options of the NPC dialogue should open, but that this client doesn't have. Whoever adds one
// removes its line; the compiler then shows what should open it.

enum class MissingWindow {
  AddAuctionDlg,
  AddChangeCountrySalaryDialog,
  AddClothColorDlg,
  AddCountrySaveingBoxDlg,
  AddGoldExchangeDlg,
  AddInputBoxFiveDialog,
  AddMasterBountyDlg,
  AddNameMoneyInputDlg,
  AddPrenticeBountyDlg,
  AddSalary,
};

inline void open(MissingWindow) {}
