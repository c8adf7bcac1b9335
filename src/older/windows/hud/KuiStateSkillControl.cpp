/*
 * Shows the player's running states as small pictures with an optional time label. create_ hands a
 * Look to build, which stores it and then loads the table of pictures from the settings. Each
 * refresh walks the player's state list, looks up every running state there and fills the icons
 * from index 0 upwards. The icon list only grows: icons not needed this time are hidden and used
 * again later.
 */
#include "older/windows/hud/KuiStateSkillControl.h"

#include "core/settings/ListCount.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Ticks.h"

namespace {

constexpr char kSettings[] = "\\ui\\ui3\\UiStateSkillControl.ini";
constexpr char kUnknown[] = "\\spr\\others\\问号.spr";
constexpr float kAcross = 26, kDown = 36;

}  // namespace

// Both limits are strict and the division drops the rest: 3600 seconds give "60m", 3601 give "1h",
// and 7199 still give "1h". One second or less, negative values included, gives "N/A".
std::string stateTime(int ticks) {
  const int seconds = ticks / kTicksPerSecond;
  if (ticks <= kTicksPerSecond) return "N/A";
  if (seconds > 3600) return textf("%dh", seconds / 3600);
  return seconds > 60 ? textf("%dm", seconds / 60) : textf("%ds", seconds);
}

KuiStateSkillControl* KuiStateSkillControl::create_(int) {
  KuiStateSkillControl* const control = make<KuiStateSkillControl>();
  control->build({.at = {90, 32}});
  return control;
}

void KuiStateSkillControl::build(const Look& look) {
  m_look = look;
  addDialogData();
}

void KuiStateSkillControl::addDialogData() {
  KIniFile file;
  // Without the settings the table stays empty, and refresh then falls back to kUnknown for the
  // states it shows.
  if (!file.Load(kSettings)) return;
  const auto text = [&](const char* key, int row) {
    const char* const value = file.FindValue("BuffList", textf(key, row).c_str());
    return std::string(value ? value : "");
  };
  const int count = listCount(file, "BuffList", "BuffCount", 10'000);
  for (int row = 0; row < count; ++row) {
    skillIcondata data{.name = text("Buff_%d_Name", row),
                       .image = text("Buff_%d_Image", row),
                       .description = text("Buff_%d_Desc", row)};
    int isDebuff = 0;
    file.GetInteger("BuffList", textf("Buff_%d_ID", row).c_str(), 0, &data.id);
    file.GetInteger("BuffList", textf("Buff_%d_IsDebuff", row).c_str(), 0, &isDebuff);
    data.isDebuff = isDebuff != 0;
    // emplace keeps the first row if an ID occurs twice.
    m_table.emplace(data.id, std::move(data));
  }
}

// Adding an icon can move the whole vector, so a returned reference holds only until the next
// call. refresh asks again for each state.
KuiStateSkillControl::Icon& KuiStateSkillControl::iconAt(size_t index) {
  while (m_icons.size() <= index) {
    Icon icon{.picture = add(Sprite::create(), {})};
    icon.picture->setAnchor({0, 0});
    icon.time =
        add(Label::create("", {.size = 11, .color = {0, 255, 54}, .outline = 1, .font = _language_FontPath}),
            {}, 1);
    m_icons.push_back(std::move(icon));
  }
  return m_icons[index];
}

void KuiStateSkillControl::refresh() {
  size_t shown = 0;
  // Without a character the loop doesn't run, and the end of the method hides every icon.
  KNode* const first = Player[1].hasNpc() ? Player[1].npc().m_StateSkillList.GetHead() : nullptr;
  for (const KNode* node = first; node; node = node->GetNext()) {
    const auto& state = static_cast<const KStateNode&>(*node);
    if (state.m_SkillId <= 0 || state.m_LeftTime <= 0) continue;
    const auto row = m_table.find(state.m_SkillId);
    // A state without a row gets the unknown picture, but a row with an empty image hides its
    // state.
    const std::string path = row == m_table.end() ? kUnknown : row->second.image;
    if (path.empty()) continue;
    Icon& icon = iconAt(shown);
    // Icons belong to positions, not to states. When a state ends, the later ones move up a place
    // and load their pictures anew; otherwise the path matches and the search for the frame is
    // saved.
    if (icon.path != path) {
      const std::string frame = sprFrame(path, 0);
      if (frame.empty()) {
        // For a state without a row, the index operator first inserts one with an empty image, so
        // this also ends the search for the unknown picture. shown isn't advanced, so the next
        // state takes this icon.
        m_table[state.m_SkillId].image.clear();  // or it would be searched for in every frame
        continue;
      }
      icon.picture->setPicture(frame);
      icon.path = path;
    }
    const Size size = icon.picture->size();
    const int column = static_cast<int>(shown) % m_look.columns,
              line = static_cast<int>(shown) / m_look.columns;
    // The anchor is the lower left corner, so the picture's own height is subtracted too. With
    // at.x = 90 the third picture of a line starts at 90 + 2 * 26 = 142.
    const Vec2 at{m_look.at.x + kAcross * static_cast<float>(column),
                  visibleSize.height - m_look.at.y - kDown * static_cast<float>(line) - size.height};
    icon.picture->setPosition(at);
    icon.picture->setVisible(true);
    icon.time->setPosition({at.x + size.width / 2, at.y - 6});
    icon.time->setVisible(m_look.showsTime);
    if (m_look.showsTime) icon.time->setText(stateTime(state.m_LeftTime));
    ++shown;
  }
  for (size_t i = shown; i < m_icons.size(); ++i) {
    m_icons[i].picture->setVisible(false);
    m_icons[i].time->setVisible(false);
  }
}
