/*
 * Builds one gallery page with four cards, each showing text laid out by RichText: chat lines with
 * pictures and links, a skill text in several sizes, sums of money and a word wider than its row.
 * The Page object at the end carries build, which makes each card and passes it to the function
 * that fills it. chat and skill place their flows themselves from the card's top edge downward,
 * while money and unbroken only return a flow and leave its place to spread.
 */
#include "Gallery.h"

namespace {

using gallery::card, gallery::spread;

constexpr Color3B kWorld{0xff, 0xd2, 0x4a}, kParty{0x7f, 0xd0, 0xff}, kGuild{0x8c, 0xe6, 0x9a};

// The channel and speaker take the color, the text keeps the default one. A line without a link
// needs an empty item, not a null one, because chat reads its first character.
struct Line {
  const char *channel, *speaker, *text, *item;  // item: a link at the end, if any
  int faces;
  Color3B color;
};
constexpr Line kChat[] = {
    {"[Thế giới] ", "Trần Hưng: ", "Bán ngựa Xích Thố, ai mua nhắn tin nhé ", "[Xích Thố]", 0, kWorld},
    {"[Tổ đội] ", "Lê Lợi: ", "Đợi mình một chút, sắp tới nơi rồi ", "", 2, kParty},
    {"[Bang hội] ", "Nguyễn Trãi: ",
     "Tối nay 20 giờ công thành, anh em nhớ mang đủ thuốc và tập trung ở cổng phía đông trước 15 phút ", "",
     1, kGuild},
    {"[Thế giới] ", "Bùi Thị Xuân: ", "Vừa nhặt được ", "[Ỷ Thiên Kiếm]", 3, kWorld},
    {"[Tổ đội] ", "Yết Kiêu: ", "Qua sông bằng bến phía nam nhé, bến bắc đang có quái lớn canh giữ", "", 0,
     kParty},
    {"[Bang hội] ", "Lê Chân: ", "Chúc mừng bang ta lên cấp 5! Mọi người vào nhận ", "[Túi quà bang hội]", 0,
     kGuild},
    {"[Thế giới] ", "Dã Tượng: ", "Tìm thêm hai bạn cùng đi hang động ", "", 1, kWorld}};

void chat(Node& card) {
  Label* told = gallery::note(card, "press a link", {});
  const float width = card.size().width;
  float top = card.size().height;
  for (const Line& line : kChat) {
    // The flow starts 10 from the card's left edge, so 20 less in width leaves the same margin on
    // the right.
    RichText* flow = RichText::create(width - 20);
    const TextStyle own{.size = 18, .color = line.color, .outline = 1};
    flow->addText(line.channel, own);
    flow->addText(line.speaker, own);
    flow->addText(line.text, {.size = 18, .outline = 1});
    for (int i = 0; i < line.faces; ++i) {
      Sprite* face = Sprite::create("gallery/coin");
      face->setScale(0.45f);
      flow->addNode(face);
    }
    if (*line.item) {
      Label* link = Label::create(line.item,
                                  {.size = 18, .color = {0xe0, 0x8c, 0xff}, .outline = 1, .underline = true});
      link->whenClicked([told, link] { told->setText(link->text()); });
      flow->addNode(link);
    }
    // The height is known only once every piece is in the flow, since wrapping decides it. The 16
    // gives 8 above and 8 below: a flow 40 high gets a backing of 56, and the next line starts 64
    // lower.
    const float height = std::round(flow->size().height) + 16;
    // The backing goes in before the flow, so that it lies behind the text.
    card.add(LayerColor::create({0, 0, 0, 90}, {width, height}), {0, top - height});
    card.add(flow, {10, top - 8})->setAnchor({0, 1});
    top -= height + 8;
  }
}

void skill(Node& card) {
  RichText* text = card.add(RichText::create(card.size().width), {0, card.size().height});
  // Anchored at its upper left, the text grows downward from the card's top edge however many rows
  // it wraps into.
  text->setAnchor({0, 1});
  text->setRowGap(8);
  text->addText("Độc Cô Cửu Kiếm ", {.size = 26, .color = {0xff, 0xdc, 0x50}, .outline = 1});
  text->addText("cấp 12", {.size = 16, .color = {0xa0, 0xa0, 0xa0}});
  text->addBreak();
  text->addText("Yêu cầu: ", {});
  text->addText("cấp 45", {.color = {0x8c, 0xe6, 0x9a}});
  text->addText(", ", {});
  text->addText("Kiếm pháp cấp 10", {.color = {0xff, 0x7a, 0x50}});
  text->addBreak();
  text->addText("Đánh vào chỗ sơ hở của đối phương, gây thêm 120% sát thương và làm chậm trong 3 giây.",
                {.color = {0xe8, 0xd4, 0x9c}});
}

RichText* money() {
  // Without a width nothing limits the row, so the flow ends up as wide as its text.
  RichText* text = RichText::create();
  const struct {
    const char *amount, *unit;
    Color3B color;
  } coins[] = {{"12", " Đĩnh ", {0xff, 0xd0, 0x40}},
               {"34", " Lượng ", {0xd8, 0xd8, 0xe0}},
               {"56", " Đồng", {0xd0, 0x90, 0x60}}};
  for (const auto& coin : coins) {
    text->addText(coin.amount, {.size = 20, .outline = 1});
    text->addText(coin.unit, {.size = 20, .color = coin.color, .outline = 1});
  }
  return text;
}

RichText* unbroken(float width) {
  RichText* text = RichText::create(width);
  text->addText("Mã quà tặng: ", {});
  text->addText("XUANVEHOANOKHAPNOINHANGAYQUAMUNGNAMMOI2468013579", {.color = kParty});
  return text;
}

void build(Node& area) {
  chat(card(area, "Runs, pictures and links in a flow", {0, 0, 7, 12}));
  skill(card(area, "Several sizes in a row, gaps between rows", {7, 0, 5, 5}));
  spread(card(area, "As wide as its text", {7, 5, 5, 3}), {{"", money()}});
  // The card is kept in a reference because the flow needs the card's inner width before spread
  // can place it.
  Node& last = card(area, "A word longer than the row", {7, 8, 5, 4});
  spread(last, {{"", unbroken(last.size().width)}});
}

const gallery::Page page{"Text flows", build};

}  // namespace
