// The pages of the NPC dialogue that no message of the game scene leads to: prize events and the ally.
#include "Gallery.h"
#include "app/GameApplication.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "model/countries/CCountry.h"
#include "protocol/Gifts.h"
#include "protocol/MessageBuilder.h"

namespace {

void fillEvents(ZELGuiNpcDialog& dialog) {
  // The count in the head of the message is written by hand and has to match the number of events
  // added below. The ids run 1, 2, 3, since id is raised before it is used.
  MessageBuilder list(stListGift{.count = 3});
  for (uint32_t id = 0; const char* name : {"Quà Tết", "Trung thu (tuần 1)", "Mừng máy chủ mới"})
    list.add(stListGift::Event{++id, fixedText<33>(name)});
  dialog.AddGiftListByCmd(list.message());
}

void fillEvent(ZELGuiNpcDialog& dialog) {
  // The id 1 is that of the first event in fillEvents.
  dialog.AddGiftDetailByCmd(MessageBuilder(stDetailGift{.id = 1})
                                .addText("Ai đạt cấp 30 trước rằm tháng giêng đều được một bao lì xì.")
                                .message());
}

void fillWinners(ZELGuiNpcDialog& dialog) {
  MessageBuilder list(stWinnerGift{.count = 3}, {Command::Gift, 0});
  for (const char* name : {"TiểuMai", "ĐộcCôKiếm", "NguyệtNga"}) list.add(fixedText<32>(name));
  dialog.AddWinnerListByCmd(list.message());
}

void fillAlly(ZELGuiNpcDialog& dialog) {
  const stRtnCountryAllyInfo ally{.countryId = 3, .friendliness = 100};
  // The ally is given only by its country's number, 3, so a country with that number has to be in
  // the list first. The assignment replaces the whole list of the shared object, and it stays so
  // after this page.
  CCountry::Singleton->m_countries = {{3, 1, 1, fixedText<128>("Bạch Sơn")}};
  CCountry::Singleton->SetAllyCountryInfo(&ally);
  dialog.awaitedView = AwaitedView::Ally;
  dialog.RefreshAllyCountryInfo();
}

// The dialog is in the room and has begun its content before fill runs, so the fill functions only
// need to hand over their data.
void addDialog(Node& room, void (*fill)(ZELGuiNpcDialog&), float offset) {
  ZELGuiNpcDialog* const dialog = room.add(ZELGuiNpcDialog::create(), {offset, -32});
  dialog->BeginAddDialog();
  fill(*dialog);
}

// The two fill functions are template arguments, which makes each pair a plain function of a Node
// that a Page can take directly.
template <auto left, auto right>
void buildPair(Node& room) {
  // The paths come first because setting up the data files depends on where files are looked for.
  app().files.setSearchPaths({ZEL_SAMPLE_DATA "/update/", ZEL_SAMPLE_DATA "/packaged/"});
  setUpDataFiles();
  room.add(LayerColor::create({110, 135, 80}, room.size()), {});
  addDialog(room, left, -320);
  addDialog(room, right, 130);
}

const gallery::Page kPages[] = {{"NPC prize events", buildPair<fillEvents, fillEvent>},
                                {"NPC winners and ally", buildPair<fillWinners, fillAlly>}};

}  // namespace
