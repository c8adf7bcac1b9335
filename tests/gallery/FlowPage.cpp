#include "Gallery.h"

namespace {

constexpr Color3B kWorld{0xff, 0xd2, 0x4a}, kParty{0x7f, 0xd0, 0xff}, kGuild{0x8c, 0xe6, 0x9a};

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
    {"[Thế giới] ", "Bùi Thị Xuân: ", "Vừa nhặt được ", "[Ỷ Thiên Kiếm]", 3, kWorld}};

void build(Node& room) {
  gallery::note(room, "a flow of runs, pictures and links; links can be pressed", {40, 500});
  Label* told = gallery::note(room, "", {560, 500});
  float top = 485;
  for (const Line& line : kChat) {
    RichText* flow = RichText::create(460);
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
    const Size size = flow->size();
    room.add(LayerColor::create({0, 0, 0, 90}, {476, size.height + 8}), {40, top - size.height - 8});
    room.add(flow, {48, top - 4})->setAnchor({0, 1});
    top -= size.height + 14;
  }

  gallery::note(room, "runs of several sizes share a line; gaps between rows; money", {560, 460});
  RichText* skill = room.add(RichText::create(440), {560, 440});
  skill->setAnchor({0, 1});
  skill->setRowGap(6);
  skill->addText("Độc Cô Cửu Kiếm ", {.size = 26, .color = {0xff, 0xdc, 0x50}, .outline = 1});
  skill->addText("cấp 12", {.size = 16, .color = {0xa0, 0xa0, 0xa0}});
  skill->addBreak();
  skill->addText("Yêu cầu: ", {});
  skill->addText("cấp 45", {.color = kGreen});
  skill->addText(", ", {});
  skill->addText("Kiếm pháp cấp 10", {.color = {0xff, 0x5a, 0}});
  skill->addBreak();
  skill->addText("Đánh vào chỗ sơ hở của đối phương, gây thêm 120% sát thương và làm chậm trong 3 giây.",
                 {.color = {0xca, 0xa6, 0x0a}});
  RichText* money = room.add(RichText::create(), {560, 250});
  money->setAnchor({0, 1});
  const struct {
    const char *amount, *unit;
    Color3B color;
  } coins[] = {{"12", " Đĩnh ", {0xff, 0xd0, 0x40}},
               {"34", " Lượng ", {0xd8, 0xd8, 0xe0}},
               {"56", " Đồng", {0xd0, 0x90, 0x60}}};
  for (const auto& coin : coins) {
    money->addText(coin.amount, {.size = 20, .outline = 1});
    money->addText(coin.unit, {.size = 20, .color = coin.color, .outline = 1});
  }
}

const gallery::Page page{"Text flows", build};

}  // namespace
