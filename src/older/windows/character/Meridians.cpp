/*
 * Shows one page at a time: page 0 with the points of breath, or pages 1 to 8 with the sixteen
 * points of a meridian. touchMeridianBtnEvent switches the page, and setMeridianLevelInfo fetches
 * the record that update, draw and the point keys read from m_info. Touching a closed point only
 * opens a question; nothing is changed here.
 */
#include "older/windows/character/Meridians.h"

#include "core/settings/KIniFile.h"
#include "core/text/Translate.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kGround[] = "\\spr\\ui3\\older\\meridian.spr",
               kKey[] = "\\spr\\ui3\\older\\meridian_button.spr",
               kPoint[] = "\\spr\\ui3\\older\\meridian_point.spr";
constexpr Color3B kNameColor{218, 255, 165};
constexpr Color4B kLineColor{0, 255, 255, 130};
constexpr int kComplete = 2;
constexpr int kOpenBox = 3;  // a message box whose button opens the point

// Meridians share layouts: 1 to 4 use the first file, 5 and 6 the second, higher ones the third.
const char* layoutOf(int meridian) {
  if (meridian <= 4) return "\\ui\\ui3\\meridian\\points1.ini";
  return meridian <= 6 ? "\\ui\\ui3\\meridian\\points5.ini" : "\\ui\\ui3\\meridian\\points7.ini";
}

// The section joins both parts, so "imgBreathPoint" and 3 read from imgBreathPoint_3.
Vec2 placeIn(const KIniFile& layout, const char* section, int number) {
  int left = 0, top = 0;
  const std::string name = textf("%s_%d", section, number);
  layout.GetInteger(name.c_str(), "Left", 0, &left);
  layout.GetInteger(name.c_str(), "Top", 0, &top);
  return {static_cast<float>(left), static_cast<float>(top)};
}

}  // namespace

bool Meridians::init(Size size) {
  if (!Node::init()) return false;
  setSize(size);
  setName("meridians");
  Sprite* const ground = Sprite::create(sprFrame(kGround, 0));
  ground->setAnchor({0, 0});
  add(ground, {2, 26}, -1);
  const TextStyle style = olderText(kWhite, 14);
  // Runs up to and including kCount: key 0 is for breath and keys 1 to 8 are for the meridians,
  // which is why m_keys has one place more than m_breath.
  for (int i = 0; i <= kCount; ++i) {
    Button* const key = OlderButton::create(sprFrame(kKey, 0), sprFrame(kKey, 1));
    key->setSize({80, 30});
    key->setName(textf("Label_Meridians_%d", i));
    key->setTitle(coreText(key->name().c_str()), olderText(kWhite, 14));
    key->whenClicked([this, i] { touchMeridianBtnEvent(i); });
    m_keys[static_cast<size_t>(i)] = add(key, {65, size.height - 80 - 30 * static_cast<float>(i)}, 1);
  }
  KIniFile breath;
  breath.Load("\\ui\\ui3\\breath.ini");
  for (int i = 0; i < kCount; ++i) {
    Button* const point = OlderButton::create(sprFrame(kPoint, 0), sprFrame(kPoint, 1));
    point->setScale(2);
    m_breath[static_cast<size_t>(i)] = add(point, placeIn(breath, "imgBreathPoint", i) + Vec2{30, 140}, 1);
  }
  for (int i = 0; i < kPoints; ++i) {
    Button* const point = OlderButton::create(sprFrame(kPoint, 0), sprFrame(kPoint, 1), sprFrame(kPoint, 1));
    point->setName(textf("point %d", i + 1));
    Label* const name = Label::create("", olderText(kNameColor, 14));
    // A touch on the name does the same as one on the point. i counts from 0 but the callback from
    // 1.
    for (Widget* const part : {static_cast<Widget*>(point), static_cast<Widget*>(name)})
      part->whenClicked([this, i] { pointCallback_Meridian(i + 1); });
    // Points and names get their real places from placePoints, once a meridian is chosen.
    m_points[static_cast<size_t>(i)] = add(point, {}, 1);
    m_names[static_cast<size_t>(i)] = add(name, {}, 1);
  }
  m_money = add(Label::create("", style), {20, 50}, 1);
  m_present = add(Label::create("", style), {20, 30}, 1);
  for (Label* label : {m_money.get(), m_present.get()}) label->setAnchor({0, 0});
  startUpdates();
  // Has to follow the creation of all keys, points and labels, since it writes to each of them.
  touchMeridianBtnEvent(0);
  return true;
}

// Fetches the record anew, then counts down from 16 to the last open flag: with the flags 1, 1, 0
// and no more the result is 2. A number out of range returns 0 before anything is asked or
// indexed.
int Meridians::setMeridianLevelInfo(int meridian) {
  if (meridian < 0 || meridian > kCount) return 0;
  m_info = ask(query::MeridianPoints{meridian});
  m_present->setText(languageText("CLIENT_CROE_JINMAI_2") + std::to_string(m_info.values[1]));
  m_money->setText(languageText("CLIENT_CROE_JINMAI_3") + std::to_string(m_info.values[0]));
  const auto& flags = m_info.rows[static_cast<size_t>(meridian)].flags;
  int highest = kPoints;
  while (highest > 0 && flags[static_cast<size_t>(highest - 1)] < 1) --highest;
  return highest;
}

void Meridians::touchMeridianBtnEvent(int meridian) {
  // Set before the calls below, because placePoints reads the layout and the names by m_meridian.
  m_meridian = meridian;
  setMeridianLevelInfo(meridian);
  if (meridian > 0) {
    // The descriptions fetched here are what pointCallback_Meridian shows later, so they have to
    // belong to the chosen meridian.
    getPosText(meridian);
    placePoints();
  }
  for (const auto& point : m_breath) point->setVisible(meridian == 0);
  for (const auto& point : m_points) point->setVisible(meridian > 0);
  for (const auto& name : m_names) name->setVisible(meridian > 0);
  for (size_t i = 0; i < m_keys.size(); ++i)
    m_keys[i]->title()->setColor(static_cast<int>(i) == meridian ? kYellow : kWhite);
}

void Meridians::placePoints() {
  KIniFile layout;
  layout.Load(layoutOf(m_meridian));
  for (size_t i = 0; i < m_points.size(); ++i) {
    const auto number = static_cast<int>(i);
    const Vec2 place = placeIn(layout, "btnAcupuncturePoint", number);
    // The layout counts downwards from the upper edge, the engine upwards. In a node 400 high,
    // Left 100 and Top 50 become 130 and 300.
    const Vec2 at{place.x + 30, size().height - place.y - 50};
    m_points[i]->setPosition(at);
    char name[33];
    // The names stand in one column, sixteen rows for each meridian: the first starts at row 2,
    // the second at row 18.
    g_Meridian->GetString(2 + kPoints * (m_meridian - 1) + number, 1, "", name, sizeof name);
    m_names[i]->setText(translate(name));
    int side = 0;
    layout.GetInteger("AcupPos", textf("Acup_%d", number).c_str(), 0, &side);
    // With side 1 the name begins 30 to the right of the point; otherwise it ends 5 to its left.
    m_names[i]->setAnchor({side == 1 ? 0.f : 1.f, 0.5f});
    m_names[i]->setPosition(at + Vec2{side == 1 ? 30.f : -5.f, 0});
  }
}

void Meridians::update(float) {
  // Page 0 has no record to follow, and a hidden page needn't ask.
  if (!isShown() || !m_meridian) return;
  setMeridianLevelInfo(m_meridian);
  const auto& flags = m_info.rows[static_cast<size_t>(m_meridian)].flags;
  // An open point can't be pressed again.
  for (size_t i = 0; i < m_points.size(); ++i) m_points[i]->setEnabled(flags[i] < 1);
}

void Meridians::pointCallback_Meridian(int point) {
  if (m_meridian < 1 || point < 1 || point > kPoints) return;
  // Asked again so that the checks below use the present state and not that of the last update.
  setMeridianLevelInfo(m_meridian);
  const auto& [state, flags] = m_info.rows[static_cast<size_t>(m_meridian)];
  const auto index = static_cast<size_t>(point - 1);
  if (state == kComplete || flags[index] >= 1) return;
  // Points open in order: point 5 has index 4 and needs flags[3]. The first point has none before
  // it.
  if (index > 0 && flags[index - 1] < 1) return showBox(languageText("CLIENT_CROE_JINMAI_1"));
  // The meridian and the point travel with the box, so its answer doesn't depend on the page shown
  // by then. Descriptions are numbered from 1, hence index + 1.
  ccMessageBox_new(m_texts.points[index + 1].description.c_str(), "", false, kOpenBox, m_meridian, point);
}

// Lines join the open points.
void Meridians::draw(engine::Painter& painter, const engine::Transform& toScreen) {
  if (!m_meridian) return;
  const auto& flags = m_info.rows[static_cast<size_t>(m_meridian)].flags;
  std::vector<Vec2> way;
  // Stops at the first closed point, so the flags 1, 1, 0, 1 join two points and not three.
  for (size_t i = 0; i < m_points.size() && flags[i] >= 1; ++i) way.push_back(m_points[i]->position());
  if (way.size() > 1) painter.lines({.color = kLineColor, .globalZ = globalZ()}, toScreen, way, 5);
}
