// The country tab: summary, armies, notice and the chart of offices. All of it is read from `CCountry`.
#include "gui/windows/social/SocialParts.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/countries/CCountry.h"
#include "model/text/Vietnamese.h"
#include "protocol/Send.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

using namespace social;

namespace {

constexpr float kArmyTop = kTop - 34, kButtonsTop = kBottom + 60;
// The armies take 55 percent of the height and the notice the rest: if 200 lie between the two
// edges, the split is 110 below kArmyTop.
constexpr float kSplit = kArmyTop - 0.55f * (kArmyTop - kButtonsTop);  // between the armies and the notice
constexpr int kOfficeIcons = 59;                                       // a sprite group of "interfaces"

// One box of the chart. The member pointer names the field of CCountry that has the holder's name,
// so one loop can fill all the boxes. Each level lies 65 lower than the one before: level 2 has
// its center 60 + 130 = 190 below kArmyTop.
struct Office {
  const char* title;
  std::string CCountry::* holder;
  int icon;
  float across;  // share of the right column's width
  int level;
  // An index into kOffices. An office that names itself, like the first one, gets no line.
  size_t superior;  // the office that its line comes from

  Vec2 center() const {
    return {kRightX + kRightWidth * across, kArmyTop - 60 - 65 * static_cast<float>(level)};
  }
};
// The row number ties the table together: superior refers to it, and m_officerNameLabels uses the
// same index. A row put in the middle therefore shifts the numbers that later rows must name. For
// example, row 5 hangs from row 3, that one from row 1, and that one from row 0.
constexpr Office kOffices[] = {{"Quốc Vương", &CCountry::m_king, 63, 0.5f, 0, 0},
                               {"Nguyên Soái", &CCountry::m_yuanshuai, 69, 0.25f, 1, 0},
                               {"Tể Tướng", &CCountry::m_zaixiang, 72, 0.75f, 1, 0},
                               {"Bộ Đầu", &CCountry::m_catcher, 60, 0.25f, 2, 1},
                               {"Ngự Sử Đại Phu", &CCountry::m_censor, 66, 0.75f, 2, 2},
                               {"Bộ Đầu", &CCountry::m_catchex, 60, 0.25f, 3, 3},
                               {"Ngự Sử Đại Phu", &CCountry::m_censos, 66, 0.75f, 3, 4}};

std::string composedName(const std::string& name) {
  return zeltext::displayName(name.c_str(), CCountry::kNameSize);
}

// Returns 0 while there is no main player, and the callers use that number like any other.
uint32_t playerCountry() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? player->countryId() : 0;
}

// Relies on a left anchor and on the final text of the previous label, since its width decides the
// place.
void placeAfter(Label& label, const Label& previous) {
  label.setPosition(previous.position() + Vec2{previous.size().width, 0});
}

}  // namespace

void ZELGuiWorldConn::buildCountryContent() {
  Node& page = *(m_countryPage = m_panel->add(make<Node>(), {}, 2));
  // The three parts of the heading start at the same point, and refreshCountryUI lines them up
  // once their widths are known. They are separate labels because the stars have a color of their
  // own.
  for (Label** label : {&m_countryHeadLabel, &m_countryStarsLabel, &m_countryShareLabel})
    *label = kit::addLabel(page, "", {.size = 15, .color = kHeadingColor}, {kLeftX, kTop}, {0, 1});

  makeHeaderBar(page, "Quân Đội", {kLeftX, kArmyTop}, kLeftWidth, 14);
  m_armyList = page.add(kit::Table::create({kLeftWidth, kArmyTop - kHeaderBarHeight - kSplit},
                                           {{"Tên Quân Đội", 0.32f, Align::Center},
                                            {"Thuộc", 0.22f, Align::Center},
                                            {"Tướng Quân", 0.26f, Align::Center},
                                            {"Thuộc Hạ", 0.2f, Align::Center}},
                                           tableStyle(26, 32, 14)),
                        {kLeftX, kSplit});
  m_armyList->setName("armies");
  m_armyList->setEmptyText("Chưa có quân đội nào");
  makeHeaderBar(page, "Thông Báo Quốc Gia", {kLeftX, kSplit - 12}, kLeftWidth, 14);
  m_countryNoteLabel = addTextBlock(page, {kLeftX, kButtonsTop, kLeftWidth, kSplit - 52 - kButtonsTop},
                                    {.size = 15, .color = kNoteColor});

  makeHeaderBar(page, "Quan Viên Quốc Gia", {kRightX, kArmyTop}, kRightWidth, 14);
  buildOfficeChart();
  kit::addLabel(page, "Tất cả đều có thể sử dụng Vương giả", {.size = 14, .color = {180, 180, 180}},
                {kRightX + kRightWidth / 2, kButtonsTop + 6});

  constexpr float kGap = 10;
  // Four buttons and three gaps fill the page's width: a width of 830 would give (830 - 30) / 4 =
  // 200 for each button, and a step of 210 between centers.
  constexpr Size kSize{(kPageWidth - 3 * kGap) / 4, 46};
  Vec2 center{kLeftX + kSize.width / 2, kBottom + kSize.height / 2};
  // The click asks again whether the player is king, because the button's state dates from the
  // last refresh.
  m_editCountryNoteButton = makeButton(page, "Sửa Thông Báo Quốc Gia", center, kSize, 13, [] {
    if (mainPlayerIsKing())
      promptBoard({"Quốc gia", "Thông báo quốc gia", "Nhập nội dung...", CCountry::Singleton->m_note},
                  sendCountryNote);
  });
  // These buttons have no handler and stay disabled and gray; they only fill the row.
  for (const char* title : {"Diễn Đàn", "Quốc Gia Đại Ký Sự", "Tài Chính"}) {
    center.x += kSize.width + kGap;
    Button* const unavailable = makeButton(page, title, center, kSize, 13, {});
    unavailable->setEnabled(false);
    unavailable->setColor(kOfflineColor);
  }
}

// Draws in three layers: lines on 1, cards on 2, icons and texts on 3. The names stay empty here
// and are filled by refreshCountryUI.
void ZELGuiWorldConn::buildOfficeChart() {
  constexpr Size kCard{176, 48};
  constexpr float kIconSize = 22, kNameDrop = 18;
  constexpr Color4B kLineColor{217, 204, 153, 204};
  Node& page = *m_countryPage;
  Shapes* const lines = page.add(make<Shapes>(), {}, 1);
  for (size_t i = 0; i < kOfficeCount; ++i) {
    const Office& office = kOffices[i];
    // The title is centered on this point and the name 18 below it, so the card's center is moved
    // down by 8 to hold both.
    const Vec2 at = office.center();
    if (office.superior != i) lines->line(kOffices[office.superior].center(), at, 1.5f, kLineColor);
    // The card covers the ends of the lines, which would otherwise cross the texts.
    kit::addBorder(*kit::addBox(page, kCard, at - Vec2{0, kNameDrop / 2 - 1}, {30, 26, 24, 255}, 2),
                   {150, 120, 60, 255});
    // Made before the icon, because its width sets the icon's place: with a title 80 wide, the
    // icon's center is 53.2 to the left, which leaves 2.2 between them.
    const Label* const title =
        kit::addLabel(page, office.title, {.size = 15, .color = {200, 220, 255}}, at, {0.5f, 0.5f}, 3);
    // The longer side is scaled to 22, so a 44 by 30 picture gets the factor 0.5. The 1 in the
    // maximum prevents a division by zero for an empty picture.
    if (Sprite* const icon =
            page.add(ZELPakManager::getInstance()->createSprite({"interfaces", kOfficeIcons, office.icon}),
                     at - Vec2{title->size().width / 2 + 13.2f, 0}, 3))
      icon->setScale(kIconSize / std::max({icon->size().width, icon->size().height, 1.f}));
    // A long name has to fit into the card's width less 8, which is 168.
    m_officerNameLabels[i] = kit::addFittedLabel(page, "", {.size = 14.5f, .outline = 1},
                                                 at - Vec2{0, kNameDrop}, kCard.width - 8, {0.5f, 0.5f}, 3);
  }
}

// Asks for new data and at once draws what CCountry already holds, so the page is not blank in the
// meantime.
void ZELGuiWorldConn::enterCountryPage() {
  send(CountryInfoRequest{});
  send(ArmyListRequest{.value = 0});
  send(stTaxCountryUserCmd{.countryId = playerCountry()});
  refreshCountryUI();
}

void ZELGuiWorldConn::refreshCountryUI() {
  // The labels belong to an open window, so nothing may be touched while the country tab is not
  // showing.
  if (!showing(TabType::Country)) return;
  const CCountry& country = *CCountry::Singleton;
  // Starts at 0, which remains if the call fills in nothing for this country.
  uint32_t stars = 0;
  country.GetCountryStar(playerCountry(), stars);

  m_countryHeadLabel->setText("Quốc gia: " + zeltext::composeNFC(country.nameOf(playerCountry())) +
                              "      Quốc vương: " + composedName(country.m_king) + "      Vinh dự: ");
  const HonorStars honor = honorStars(stars);
  m_countryStarsLabel->setText(honor.text);
  m_countryStarsLabel->setStyle({.size = 15, .color = honor.color});
  // The heading is laid out from left to right, each label after the text and style of the one
  // before it are set; in another order the old widths would be used.
  placeAfter(*m_countryStarsLabel, *m_countryHeadLabel);
  m_countryShareLabel->setText("      Chia thưởng: " + std::to_string(country.m_rewardShare) + "%");
  placeAfter(*m_countryShareLabel, *m_countryStarsLabel);

  // Uses the same index as buildOfficeChart, so each name lands on the card of its office.
  for (size_t i = 0; i < kOfficeCount; ++i)
    m_officerNameLabels[i]->setText(composedName(country.*kOffices[i].holder));
  m_countryNoteLabel->setText(country.m_note.empty() ? "(Chưa có thông báo)" : country.m_note);
  m_editCountryNoteButton->setEnabled(mainPlayerIsKing());
  m_editCountryNoteButton->setColor(mainPlayerIsKing() ? kWhite : kOfflineColor);

  std::vector<kit::TableRow> rows;
  rows.reserve(country.m_armies.size());
  for (const auto& army : country.m_armies)
    rows.push_back({{composedName(army.name.text()), composedName(army.city.text()),
                     composedName(army.general.text()), std::to_string(army.captains)}});
  m_armyList->setRows(std::move(rows));
}

// Goes by the caption that the player wears and not by the king's name in CCountry. Without a main
// player the answer is false.
bool ZELGuiWorldConn::mainPlayerIsKing() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player && isRulerCaption(player->trimmedCaption());
}

// Given to promptBoard as its handler, which therefore receives the result of send.
bool ZELGuiWorldConn::sendCountryNote(const std::string& text) {
  return send(CountryNoteRequest{.value = fixedText<255>(text)});
}
