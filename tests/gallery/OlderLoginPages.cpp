// Windows of the older login that its scenes don't open, and pieces of its kit that wait for a window.
#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/unused/ComboBox.h"
#include "older/windows/unused/KSelPlayer.h"
#include "older/windows/unused/KuiAccreg.h"
#include "older/windows/unused/uiskill.h"
#include "older/world/shell/Core.h"

namespace {

// Shows four windows of the older login, each on a page of its own. Each page calls enter first,
// for the data and the core, then creates its window and hands it to add, which puts it at the
// screen's corner. The characters of the earlier scene come through the globals m_nNumRole and
// m_RoleList, while the other windows get their content through calls.
void enter() {
  openOlderData();
  g_InitCore();
}

// A window whose create returned null is left out, and the page then stays without it.
void add(Node& area, Node* window) {
  if (window) area.add(window, area.toOwn({0, 0}));
}

const gallery::Page kPages[] = {
    {"Older characters, earlier scene",
     [](Node& area) {
       enter();
       // Must match the number of entries filled below. Both are set before the scene is made,
       // which gets no arguments.
       m_nNumRole = 3;
       m_RoleList[0] = {"PhongVân", 0, 0, 12};
       m_RoleList[1] = {"Lan", 1, 1, 7};
       m_RoleList[2] = {"TiểuLong", 0, 4, 101};
       add(area, make<KSelPlayer>());
     }},
    {"Older registration",
     [](Node& area) {
       enter();
       add(area, KuiAccreg::create());
     }},
    {"Older combo box",
     [](Node& area) {
       enter();
       ComboBox* const box = ComboBox::create(" Thiếu Lâm ", {.background = "ui/textbg.png",
                                                              .button = "ui_vn/toolbar/hide.png",
                                                              .pressedButton = "ui_vn/toolbar/hide2.png",
                                                              .row = "ui/textbg.png",
                                                              .size = 24,
                                                              .capInset = 12,
                                                              .font = _language_FontPath});
       box->setComboBoxDataList({"Thiếu Lâm", "Thiên Vương", "Đường Môn", "Ngũ Độc", "Nga My"});
       area.add(box, {60, 120});
       // The open list is a separate node that is built from the box, so the box gets its entries
       // first. It is added at the screen's corner, not at the box's position.
       ComboBoxTableViewLayer* const list = make<ComboBoxTableViewLayer>(box);
       add(area, list);
     }},
    {"Older popup", [](Node& area) {
       enter();
       uiskill* const popup = uiskill::create("ui/textbg.png", false);
       popup->setPanelSize({460, 260});
       popup->setTitle("Lĩnh ngộ võ công", 20);
       popup->setContentText("Đại hiệp đã lĩnh ngộ một chiêu thức mới. Có dùng ngay không?", 16, 60, 120);
       // The last argument tells the two buttons apart, 1 for the first and 2 for the second.
       popup->addButton("ui/textbg.png", "ui/textbg.png", "Dùng", 1);
       popup->addButton("ui/textbg.png", "ui/textbg.png", "Để sau", 2);
       add(area, popup);
     }}};

}  // namespace
