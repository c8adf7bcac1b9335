// The character scene's popups: a dropdown list, and the confirmation before a deletion.
#include <algorithm>

#include "engine/scene/Touches.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "login/ZELCreateRoleScene.h"
#include "model/safety/ZELSafetyUser.h"
#include "model/text/SearchKey.h"

namespace {

// With 3 texts the rows take 96 and the board 104, a margin of 4 above and below them.
constexpr Size kRow{220, 32};
constexpr float kEdge = 4;  // around the rows, and between a list and the edge of the screen
constexpr Size kQuestion{400, 250}, kNameBox{280, 40};

// A picture stretched over the area, or a plain color if the picture is missing.
Panel* addBoard(Node& parent, Rect area, const char* picture, Color4B plain) {
  // The anchor is the lower left corner, so area.x and area.y name that corner. Only the position
  // is rounded; the size stays as given.
  const Size size{area.width, area.height};
  Panel* const board = parent.add(Panel::create(size), {std::round(area.x), std::round(area.y)});
  board->setAnchor({0, 0});
  kit::addBackground(*board, picture, plain);
  return board;
}

}  // namespace

// One popup at a time: the former one goes first, or m_popup would lose track of it. The cover is
// returned so that the caller can put its content on it and decide what a touch outside that
// content does.
Panel* ZELCreateRoleScene::openPopup(uint8_t darkness) {
  closePopup();
  showPressed(-1);
  Panel* const cover = m_root->add(LayerColor::create({0, 0, 0, darkness}), {}, 100);
  cover->setTouchable(true);
  m_popup = cover;
  return cover;
}

// Does nothing when no popup is open, not even resume typing. m_popup is cleared right after the
// removal, so a repeated call is harmless.
void ZELCreateRoleScene::closePopup() {
  if (!m_popup) return;
  m_popup->removeFromParent();
  m_popup = nullptr;
  resumeTyping();
}

// Opens above the point, kept inside the screen. A list that is taller than the screen scrolls.
void ZELCreateRoleScene::showDropdownPopup(Vec2 point, const std::vector<std::string>& texts, int markedIndex,
                                           const std::function<void(int)>& chosen) {
  // With nothing to choose from, a popup that is already open stays, because openPopup hasn't run
  // yet.
  if (texts.empty()) return;
  Panel* const cover = openPopup(120);
  // The list closes as soon as a finger goes down beside it, without waiting for the release.
  cover->whenTouched([this](TouchPhase phase, const Touch&) {
    if (phase == TouchPhase::Began) app().touches.closePopup([this] { closePopup(); });
  });

  const float rows = kRow.height * static_cast<float>(texts.size());
  // On a screen 640 high the board gets at most 632. 25 texts need 800 for their rows, so they
  // scroll in a view of 624.
  const float height = std::min(rows + 2 * kEdge, std::floor(size().height) - 2 * kEdge);
  // The list is centered on point.x and then pushed inside: a point at x = 50 would put its left
  // side at -60, so it starts at 4. The outer max lets the left and lower edges win if both sides
  // can't be kept.
  const Rect area{std::max(kEdge, std::min(point.x - kRow.width / 2, size().width - kRow.width - kEdge)),
                  std::max(kEdge, std::min(point.y, size().height - height - kEdge)), kRow.width, height};
  Panel* const board = addBoard(*cover, area, "UI/denglu/denglu_bang_chon.png", {35, 28, 18, 250});
  // The board takes touches itself, so that one on its margin doesn't count as a touch on the
  // cover, which would close the list.
  board->setTouchable(true);
  ScrollView* const list = board->add(ScrollView::create({kRow.width, height - 2 * kEdge}), {0, kEdge});
  list->setInnerSize({kRow.width, rows});
  list->setBounce(false);
  list->setBar(true, {201, 153, 63}, 4, {6, 4});

  for (int i = 0; i < std::ssize(texts); ++i) {
    const bool marked = i == markedIndex;
    // y grows upwards, so the first text gets the highest place: three rows lie at 64, 32 and 0.
    const Rect place{0, rows - kRow.height * static_cast<float>(i + 1), kRow.width, kRow.height};
    Panel* const row = marked
                           ? addBoard(list->inner(), place, "UI/denglu/denglu_dong_02.png", {80, 60, 20, 200})
                           : addBoard(list->inner(), place, "UI/denglu/denglu_dong_01.png", {0, 0, 0, 0});
    const TextStyle style{.size = 15, .color = marked ? Color3B{255, 220, 120} : kWhite, .font = kPlainFont};
    kit::addFittedLabel(*row, texts[i], style, {kRow.width / 2, kRow.height / 2}, kRow.width - 8 * kEdge);
    // chosen is copied into the handler, since the caller's function may be gone by the time of
    // the click. It runs before closePopup, so it must not open a popup of its own: that one would
    // be closed at once.
    row->whenClicked([this, chosen, i] {
      chosen(i);
      closePopup();
    });
    // Moves the marked row's lower edge to half the board's height. For row 10 of 25 on a board
    // 632 high, place.y is 448 and the offset 316 - 448 = -132.
    if (marked) list->setOffset(height / 2 - place.y);
  }
}

void ZELCreateRoleScene::onDeleteChar() {
  // This check has to come first: selected() is dereferenced below without a test of its own.
  if (!m_flow->mayDelete()) return;
  const std::string name = m_flow->selected()->name.text();
  const auto style = [](float size, Color3B color = kWhite) {
    return TextStyle{.size = size, .color = color, .font = kPlainFont};
  };
  const Rect area{(size().width - kQuestion.width) / 2, (size().height - kQuestion.height) / 2,
                  kQuestion.width, kQuestion.height};
  // Unlike the dropdown, this cover gets no touch handler, so a tap beside the board doesn't close
  // the question. Positions on the board are fixed for its size of 400 by 250, with x = 200 as the
  // middle.
  Panel* const board = addBoard(*openPopup(180), area, "UI/denglu/denglu_bang_xoa.png", {40, 40, 40});
  kit::addFittedLabel(*board, "Xác nhận xóa nhân vật", style(22, {255, 100, 100}), {200, 210}, 340);
  kit::addFittedLabel(*board, "Nhập tên [" + name + "] để xóa:", style(18), {200, 160}, 360);

  Panel* const box = addBoard(*board, {60, 90, kNameBox.width, kNameBox.height},
                              "UI/denglu/denglu_o_chon.png", {15, 15, 15});
  TextField* const field = box->add(TextField::create(style(14)), {kNameBox.width / 2, kNameBox.height / 2});
  // Leaves 14 free at either end of the box. A tap on that margin still starts the typing, through
  // the box's own click.
  field->setSize({kNameBox.width - 28, kNameBox.height});
  field->setAlign(Align::Start);
  field->setPlaceholder("Nhập tên...", style(14, kHintColor));
  box->whenClicked([field] { field->beginEditing(); });

  Node* const buttons = board->add(make<Node>(), {200, 45});
  const auto addButton = [&](const char* label, std::function<void()> action) {
    kit::addButton(*buttons,
                   {.picture = "UI/UIcommon/Button_B4_1.png",
                    .pressed = "UI/UIcommon/Button_B4_2.png",
                    .title = label,
                    .style = style(16)},
                   {}, std::move(action));
  };
  // Shared by the button and the field's confirmation. Both names go through nameKey, so they are
  // compared by their keys and not letter by letter. On a mismatch the popup stays open for
  // another try.
  const auto confirm = [this, field, name] {
    if (nameKey(field->text()) != nameKey(name)) {
      field->beginEditing();
      return showBox("Tên nhân vật không khớp!", "Lỗi");
    }
    // Must come before the code is asked for: askProtectCode puts the number pad into m_popup, and
    // closing afterwards would remove the pad instead of this question.
    closePopup();
    askProtectCodeThenDelete();
  };
  field->whenConfirmed(confirm);
  field->whenCancelled([this] { closePopup(); });
  field->beginEditing();
  addButton("Đồng ý", confirm);
  addButton("Hủy", [this] { closePopup(); });
  // Both buttons were added at the same point, so they can be spread only once both exist.
  lineUp(buttons->children(), false, 50);
}

void ZELCreateRoleScene::askProtectCodeThenDelete() {
  // Without the feature the request goes out at once, and the typed name was the only
  // confirmation.
  if (ZELSafetyUser::IsFeatureEnabled()) {
    askProtectCode();
  } else {
    m_flow->sendDeleteChar("");
  }
}

// "Hủy" cancels the deletion; "Chưa đặt mã" tries without a code.
void ZELCreateRoleScene::askProtectCode() {
  const bool hasCode = ZELSafetyUser::HasCodeHint(ZELSafetyUser::getInstance()->accountName);
  // The pad doesn't come from openPopup, so nothing here closes a former popup; onDeleteChar has
  // done that before. Keeping the pad in m_popup lets closePopup remove it like the others.
  m_popup = ZELGuiNumPad::show(
      "Mã khóa bảo vệ", "Nhập mã khóa bảo vệ của tài khoản để xác nhận xóa nhân vật.",
      [this](const std::string& code) { m_flow->sendDeleteChar(code); }, 1, hasCode ? "" : "Chưa đặt mã",
      [this] { m_flow->sendDeleteChar(""); });
}
