// The window kit and the boxes, with the sample pictures.
#include "Gallery.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Prompts.h"
#include "gui/kit/SelectableList.h"
#include "gui/kit/TabRow.h"
#include "gui/kit/Table.h"
#include "gui/kit/WindowFrame.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "gui/popups/ZELGuiInputBox.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/popups/ZELGuiSelectDialog.h"
#include "gui/windows/safety/ZELGuiSafeGameDlg.h"

namespace {

// Builds once the page's scene is running, since popups add themselves to it.
std::function<void(Node&)> whenRunning(void (*build)(Node&)) {
  // Search paths belong to the whole application and other pages set their own, so they are set
  // again each time a page is built.
  return [build](Node& area) {
    app().files.setSearchPaths({ZEL_SAMPLE_DATA "/../drawn/", ZEL_SAMPLE_DATA "/packaged/"});
    area.add(LayerColor::create({110, 135, 80}, area.size()), {});
    // The delay of 0 puts the build off until the tasks next run, which is after this function has
    // returned. The task holds area by reference and is kept among area's own tasks.
    area.tasks().after(0, "build", [build, &area] { build(area); });
  };
}

// Shows a popup beside others: moved from the screen's center, and without its dimmer.
void exhibit(Node& area, Node* popup, Vec2 offset, float scale = 1) {
  // The offset replaces whatever position the popup had; it is not added to it. The dimmer has to
  // go because several popups share the page, and each one would darken those added before it.
  // Only a child with the name "dimmer" is taken out, so a popup that darkens its surroundings in
  // another way needs its own handling by the caller.
  area.addChild(popup);
  popup->removeChild("dimmer");
  popup->setPosition(offset);
  popup->setScale(scale);
}

void buildWindow(Node& area) {
  Panel& panel =
      *kit::addWindowFrame(area, {.title = "Bảng xếp hạng", .screenShare = 0.8f, .dimmer = {}}, [] {});
  panel.setPosition(kit::centerOf(area));
  // The step moves each tab 52 down and none sideways, so the tabs form a column; being 46 high,
  // they have 6 between them.
  panel.add(kit::TabRow::create({"BXH Cấp", "BXH Lực Chiến", "Hộ Quốc Hôm Nay"},
                                {.size = {218, 46}, .step = {0, -52}}, {}),
            {143, 404});
  // The third name is longer than a row on purpose, as its own text says, to show what the list
  // does with it. A row is selected only after the rows are in.
  auto* const list = panel.add(kit::SelectableList::create({218, 200}, {.gap = 2}), {34, 70});
  for (const char* name : {"Tống quốc", "Ngụy quốc", "Một cái tên quá dài cho một dòng của bảng", "Yên quốc",
                           "Hán quốc", "Sở quốc"})
    list->addRow(name);
  list->select(1);

  // The column shares add up to 1 and divide the width of 499 into about 75, 274 and 150.
  auto* const table =
      panel.add(kit::Table::create(
                    {499, 360}, {{"Hạng", 0.15f, Align::End}, {"Tên", 0.55f}, {"Cấp", 0.3f, Align::Center}}),
                {262, 70});
  std::vector<kit::TableRow> rows;
  // Rank 1 gets level 599 and rank 500 gets level 100. Only the first three ranks name a picture;
  // the others pass an empty name beside their number.
  for (int rank = 1; rank <= 500; ++rank)
    rows.push_back({{{std::to_string(rank), {}, rank <= 3 ? textf("UI/CommonUI/icon6_%d.png", rank) : ""},
                     textf("Lâm Phong %d", rank),
                     std::to_string(600 - rank)}});
  // The rows are moved into the table, so the vector must not be used after this. Row selection
  // follows, once there are rows to select.
  table->setRows(std::move(rows));
  table->whenSelected([](int) {});
  table->select(4);
  panel.add(kit::TabRow::create({"Ngựa", "Thú cưng", "Bảo tiêu"},
                                {.open = "UI/UIcommon/Tab_A4_1.png",
                                 .closed = "UI/UIcommon/Tab_A4_2.png",
                                 .size = {120, 38},
                                 .upsideDown = true},
                                {}),
            {322, 48});
}

void buildPrompts(Node& area) {
  // The parameter is auto so that one function can serve the text prompts and the money prompt,
  // whatever each hands over. Returning true takes any input.
  const auto accept = [](auto) { return true; };
  exhibit(area,
          kit::showTextPrompt({.title = "Đặt tên Thú cưng", .style = kit::smallPopupStyle("", 0)}, accept),
          {-320, 145});
  exhibit(area,
          kit::showMoneyPrompt({.title = "Vui lòng nhập giá Kiếm sắt",
                                .note = "Đang có 5 đĩnh",
                                .amount = 1234567,
                                .style = kit::silverPopupStyle("", 0)},
                               accept),
          {-320, -40});
  exhibit(area, kit::showQuestion("Bạn muốn bán Kiếm Trúc Xanh với giá 12 đồng?", {}), {-320, -220}, 0.85f);
  exhibit(area,
          kit::showTextPrompt(
              {.title = "Công cáo", .text = "Tối nay họp bang.\nĐúng tám giờ!", .multiline = true}, accept),
          {80, 100}, 0.85f);
  // The disabled entry has to spell out an empty handler to reach the flag after it. The last
  // argument is given here and left out in the next menu, so the two show both forms.
  exhibit(area,
          kit::showMenu("Lâm Phong", {{"Tán gẫu"}, {"Tổ đội"}, {"Giao dịch", {}, false}, {"Tặng quà"}}, 2),
          {80, -150}, 0.9f);
  exhibit(area, kit::showMenu("Trúc Mai", {{"Tán gẫu"}, {"Tổ đội"}, {"Xóa", {}, false}}), {400, 0}, 0.75f);
}

void buildBoxes(Node& area) {
  // The buttons are packed into one string with three fields each, split by bars: the label, a
  // number and a key. Six fields therefore make two buttons.
  exhibit(
      area,
      ZELGuiMessageBox::create("Hoạt động đua xe đạp sẽ bắt đầu sau 5 phút nữa, bạn có muốn đến ngay không?",
                               "Đi ngay|1|Enter|Tôi không muốn đi|2|Esc", false),
      {-335, 160});
  exhibit(area, ZELGuiInputBox::show("Chiêu mộ đội trưởng:", {}, 31), {-335, -5}, 0.72f);
  ZELGuiMoneyInputBox* const money =
      ZELGuiMoneyInputBox::create("Nhập số Bạc hối lộ: (1 Đĩnh tẩy 50 điểm PK)", 111);
  // This background isn't covered by the "dimmer" that exhibit removes, so it is taken out by
  // position. That relies on create adding the background as the first child; if that order
  // changes, another part of the box disappears.
  money->children().front()->removeFromParent();  // its dark background
  exhibit(area, money, {-335, -195}, 0.86f);
  exhibit(area, ZELGuiNumPad::showNumber("Tách vật phẩm", "Nhập số lượng muốn tách", {}, 150, 15, true),
          {30, -30}, 0.9f);
  ZELGuiSelectDialog* const maps = ZELGuiSelectDialog::create();
  maps->AddListItem("Phượng Hoàng Thành", 1)
      ->AddListItem("Đông Giao", 1)
      ->AddListItem("Nam Giao", 1)
      ->selectItem(1);
  exhibit(area, maps, {365, -30});
}

void buildNotices(Node& area) {
  // The toast gets no parent here, so it is not placed with the rest of the page.
  ZELGameGuiManager::showToast("Nhận được [Hồng ngọc] x3");
  // y is lowered before each use, so the three labels stand at 294, 258 and 222, not at 330.
  float y = 330;
  for (const char* font : {"font_vang", "font_do", "font_den"})
    area.add(Label::create("Kỹ năng đang hồi chiêu! ĐẦY ĐỦ 123",
                           {.size = 22, .font = textf("fonts/%s.fnt", font)}),
             {230, y -= 36});
  area.add(Label::create("-1250", {.size = 44, .color = kRed, .font = "fonts/common01_icon_17.fnt"}),
           {140, 160});
  area.add(Label::create("98760", {.size = 36, .font = "fonts/common_font_effective_02.fnt"}), {310, 160});
  area.add(ZELGameGuiManager::createMoneyRichText(1234567, kit::kFont, 18), {110, 90});

  // The label becomes the content of the panel, so only the finished panel is added to the page.
  // The second panel passes an empty list to show the frame without buttons.
  Label* const tooltip =
      Label::create("Kiếm Trúc Xanh\nVật công 12 - 30\nĐộ bền 40/40\nCấp cần 10", {.size = 18});
  area.add(ZELGameGuiManager::buildItemTipPanel(
               tooltip, {kit::createCommonButton("Sử dụng"), kit::createCommonButton("Cho vào túi phụ")}),
           {460, 170});
  area.add(ZELGameGuiManager::buildItemTipPanel(Label::create("Không có nút"), {}), {460, 80});
}

// The layer goes to the area's parent instead of the area itself, so it isn't bound to the page's
// own part of the scene.
void buildLoading(Node& area) { ZELLoadingLayer::show(area.parent(), "Đông Giao")->setProgress(0.6f); }

void buildProtection(Node& area) { exhibit(area, ZELGuiSafeGameDlg::create(), {0, -30}); }

// The order here has no effect on the gallery, which lists its pages by name.
const gallery::Page kPages[] = {
    {"Asset protection", whenRunning(buildProtection)}, {"Kit window", whenRunning(buildWindow)},
    {"Kit prompts", whenRunning(buildPrompts)},         {"Kit boxes", whenRunning(buildBoxes)},
    {"Kit notices", whenRunning(buildNotices)},         {"Kit loading", whenRunning(buildLoading)}};

}  // namespace
