// The login scene's server list.
#include "login/ZELLoginScene.h"

#include <algorithm>
#include <cmath>

#include "core/settings/Settings.h"

namespace {

constexpr Size kPanelWithoutPicture{406, 502};
// A step of 86 with rows 70 high leaves 16 between two rows.
constexpr float kRowHeight = 70, kRowStep = 86, kColumnGap = 26, kSideMargins = 62;
constexpr float kTopRow = 83;         // its middle, from the panel's upper edge
constexpr float kButtonsMiddle = 46;  // from the lower edge
constexpr float kLowestStatus = 14;   // its middle
constexpr float kListEdge = 2;        // padding above the first row and below the last

// The picture, or a plain rectangle if it is missing.
Frame* pictureOr(const std::string& name, Color3B plain) {
  if (Frame* const frame = app().pictures.picture(name)) return frame;
  // A single opaque pixel is added under the missing picture's name, to be stretched to the size
  // of whatever uses it.
  return Frame::create(
      app().pictures.add(name, engine::Pixels{1, 1, 32, false, {plain.r, plain.g, plain.b, 255}}));
}

void setChosen(Button& row, bool chosen) {
  Frame* const dim = pictureOr("UI/UIcommon_01/button_big_default_disable.png", {60, 60, 80});
  Frame* const bright = pictureOr("UI/UIcommon_01/button_big_default.png", {60, 120, 180});
  Frame* const pressed = app().pictures.picture("UI/UIcommon_01/button_big_default_press.png");
  // A missing pressed picture is replaced by the bright one, so a touched row still stands out
  // from the dim ones.
  row.setFrames(chosen ? bright : dim, pressed ? pressed : bright, bright);
}

}  // namespace

void ZELLoginScene::fetchServerList() {
  // Must come before the request is built: the handler keeps the new value of m_turns. If the list
  // is asked for twice, only the last answer is used.
  turnElsewhere();
  setStatus("Đang tải danh sách máy chủ...");
  const auto answered = [scene = WeakPtr<ZELLoginScene>(this), turn = m_turns](const HttpReply& reply) {
    if (!scene || !scene->onStage() || scene->m_turns != turn) return;
    if (reply.ok && !reply.body.empty()) {
      scene->parseAndShowPicker(engine::textOf(reply.body));
    } else {
      // m_servers isn't touched here, so a list from an earlier answer is offered again. The
      // status is set afterwards because opening the panel clears it.
      scene->showServerPickerUI();
      scene->setStatus("Không thể tải danh sách máy chủ!");
    }
  };
  app().http.send({.url = settings().webAddress + "/game/mobile/", .tag = "fetch_server_list"}, answered);
}

void ZELLoginScene::parseAndShowPicker(std::string_view reply) {
  const auto servers = serverList(reply);
  // An unreadable reply and a readable one without servers both give an empty list; only the first
  // also sets the error text.
  m_servers = servers.value_or(std::vector<ServerInfo>{});
  showServerPickerUI();
  if (!servers) setStatus("Lỗi định dạng dữ liệu máy chủ!");
}

void ZELLoginScene::showServerPickerUI() {
  static constexpr Choice kChoices[] = {
      {"Xác nhận", 18, kGold, kRedButton, {}, "btn_confirm_server", &Here::confirmServer},
      {"Hủy", 18, kSilver, kDarkButton, {}, "btn_cancel_picker", &Here::cancelPicker},
  };
  Node* const panel = openPanel({}, 30);
  // The rows are built anew with none of them chosen, so an index from the former list must not
  // survive.
  m_selectedIndex = -1;
  Sprite* const background = panel->add(Sprite::create("UI/operation_2/Opration2_background_01.png"), {});
  const Size size = background->frame() ? background->size() : kPanelWithoutPicture;
  const Size screen = app().screen.visibleSize();
  // Puts the panel's right edge at 0.9 of the screen's width. At 1136 wide, a panel of 406 has its
  // center at 1022.4 - 203 = 819.4.
  panel->setPosition({0.9f * screen.width - size.width / 2, screen.height / 2});
  const float top = size.height / 2, bottom = -top;
  // The list covers the status line's usual place.
  m_status->setPosition({panel->position().x, std::max((panel->position().y + bottom) / 2, kLowestStatus)});
  panel->add(Label::create("Chọn Máy Chủ", style(25, kGold)), {0, top - 18}, 1);

  // What doesn't fit between title and buttons scrolls.
  const Size row{(size.width - kSideMargins) / 2, kRowHeight};
  // For a panel of 406 by 502 the list reaches from 205 down to -171, so 376 is visible.
  const float listTop = top - kTopRow + row.height / 2 + kListEdge, listBottom = bottom + kButtonsMiddle + 34;
  // Two servers share a row, and an odd one takes a row of its own: 5 servers need 3.
  const float rows = std::ceil(static_cast<float>(m_servers.size()) / 2);
  const Size view{2 * row.width + kColumnGap + 12, listTop - listBottom};
  // At least as high as the view, since places are counted down from its top and a short list
  // would otherwise not start there. In a view of 376, four rows need 332 and fit; five need 418,
  // so scrolling begins with the ninth server.
  const Size whole{view.width,
                   std::max(view.height, rows * kRowStep - (kRowStep - row.height) + 2 * kListEdge)};
  ScrollView* const list = panel->add(ScrollView::create(view), {-view.width / 2, listBottom}, 1);
  list->setInnerSize(whole);
  list->toTop();
  list->setBounce(whole.height > view.height);
  list->setBar(whole.height > view.height, {255, 230, 120, 160});
  for (size_t i = 0; i < m_servers.size(); ++i) {
    // Even indexes go left and odd ones right of the middle. With rows 172 wide both centers are
    // 99 away from it, and index 4 lies 2 + 35 + 2 * 86 = 209 below the top.
    const float side = (row.width + kColumnGap) / 2 * (i % 2 == 0 ? -1.f : 1.f);
    const float down = kListEdge + row.height / 2 + kRowStep * std::floor(static_cast<float>(i) / 2);
    addServer(list->inner(), static_cast<int>(i), {whole.width / 2 + side, whole.height - down}, row);
  }
  if (m_servers.empty())
    panel->add(Label::create("Không có máy chủ nào!", style(18, {255, 100, 100})), {0, 31}, 2);

  Button* const confirm = addChoice(*panel, kChoices[0]);
  Button* const cancel = addChoice(*panel, kChoices[1]);
  // Known only once the button exists, which is why both are added first and placed afterwards.
  // Each inner edge is 15 from the middle if they are equally wide.
  const float aside = confirm->size().width / 2 + 15;
  confirm->setPosition({-aside, bottom + kButtonsMiddle});
  cancel->setPosition({aside, bottom + kButtonsMiddle});
}

void ZELLoginScene::addServer(Node& list, int index, Vec2 at, Size size) {
  const ServerInfo& server = m_servers[static_cast<size_t>(index)];
  // Any status other than 1 is shown as maintenance. Only the light and the text differ; the row
  // can be chosen either way.
  const bool runs = server.status == 1;
  Button* const row = list.add(Button::create(), at);
  row->setTag(1000 + index);
  setChosen(*row, false);
  row->setSize(size);
  row->whenClicked([this, index] { selectServer(index); });
  // Rows are added in the order of their indexes, and selectServer relies on m_rows[i] belonging
  // to m_servers[i].
  m_rows.push_back(row);

  fit(*row->add(Label::create(server.name, style(18)), {size.width / 2, 45}), size.width - 20);
  Shapes* const light = make<Shapes>();
  light->disc({size.width / 2 - 40, 17}, 5,
              runs ? Color4B::floats(0.1f, 0.9f, 0.1f) : Color4B::floats(0.9f, 0.1f, 0.1f), 16);
  row->addChild(light);
  const Color3B color = runs ? Color3B{80, 230, 80} : Color3B{230, 80, 80};
  row->add(Label::create(runs ? "Hoạt động" : "Đang bảo trì", style(15, color)), {size.width / 2 - 30, 20})
      ->setAnchor({0, 0.5f});
}

void ZELLoginScene::selectServer(int index) {
  m_selectedIndex = index;
  // Repaints every row, so the one chosen before goes dim without having to be remembered.
  for (size_t i = 0; i < m_rows.size(); ++i) setChosen(*m_rows[i], i == static_cast<size_t>(index));
}

void ZELLoginScene::confirmServer() {
  // Nothing is chosen right after the list opens. The panel stays, so the player can still tap a
  // row.
  if (m_selectedIndex < 0) {
    setStatus("Vui lòng chọn máy chủ!");
    return;
  }
  m_flow.server = m_servers[static_cast<size_t>(m_selectedIndex)];
  m_serverChosen = true;
  // Saved for later starts, where init loads it if this process has no login of its own yet.
  saveServerConfig(m_flow.server);
  showServerSelectedUI();
}

void ZELLoginScene::cancelPicker() {
  if (m_serverChosen) {
    showServerSelectedUI();
    return;
  }
  // No button is left, so a tap anywhere reopens the list.
  Panel* const everywhere = openPanel({}, 30)->add(Panel::create(size()), {});
  everywhere->setAnchor({0, 0});
  // The panel stays until the answer arrives, so further taps send further requests; m_turns lets
  // only the last answer through.
  everywhere->whenClicked([this] { fetchServerList(); });
  // Comes after openPanel, which would have cleared it.
  setStatus("Chưa chọn máy chủ. Vui lòng chọn để tiếp tục.");
}
