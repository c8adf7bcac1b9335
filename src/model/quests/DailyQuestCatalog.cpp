// The daily activities, their guides and their NPCs.
#include "model/quests/DailyQuests.h"

// A row and its guide in g_dailyGuides are tied only by position, so a row that is added, removed
// or moved needs the same change there. Names can't serve as the link, since several differ from
// the guide's title: "Hoa Anh Hùng" goes with the guide for "Thử Luyện Anh Hùng". The numbers
// don't identify a row either: 50015 stands in two rows, and the two planting rows share all ten
// of theirs. Two rows have no numbers, so code that takes the first one must test for an empty
// list. Too few rows still compile and leave empty ones at the end.
const std::array<DailyQuestRow, kDailyRowCount> g_dailyQuestRows{{
    {"Nhiệm vụ Tây Thi", {80040}},
    {"Nhiệm vụ Long Mạch", {21151}},
    {"Nhiệm vụ Cửu Công Chúa", {20701}},
    {"Khâm Sai Đại Thần", {}},
    {"Cửu Thiên Huyền Nữ", {20613}},
    {"Nhiệm vụ Quốc Gia", {25553}},
    {"Hoa Sơn Tổng Đà", {50015}},
    {"Huấn luyện Tân Thủ", {20612}},
    {"Nhiệm vụ gia tộc", {50003, 50006, 50022}},
    {"Vận tiêu", {21005, 21006, 21007, 21008, 21009, 21030, 21035, 21036, 21037, 21038, 21039, 22005, 22006}},
    {"Thần Nông (trồng trọt)", {21201, 21211, 21221, 21231, 21241, 21251, 21261, 21271, 21281, 21291}},
    {"Đồng Tử Trồng Trọt", {21201, 21211, 21221, 21231, 21241, 21251, 21261, 21271, 21281, 21291}},
    {"Chăn nuôi", {21411, 21421, 21431, 21441, 21451, 21461, 21471, 21481}},
    {"Nhiệm vụ do thám", {20614, 20615, 20619}},
    {"Sơn ngoại sơn", {20650}},
    {"Hoa Anh Hùng", {20711}},
    {"Thu thập (Hoa Sơn)", {50015}},
    {"12 con giáp", {20660}},
    {"Nộ Sát Tiểu Yêu Nữ", {21152}},
    {"Kích sát Đế Vương", {25513}},
    {"Thiêu Đốt Đầu Lâu", {}},
}};

// Each entry is keyed by a number that comes first in one of the rows above, such as 21005 for
// "Vận tiêu". Many rows have no entry here, for example the one with 80040, so a lookup must
// expect to find nothing. The text is a single paragraph without the body tag that encloses a
// guide, so it is a piece to be put into one and not a whole document. The coordinates stand
// twice, in the goto link and in the words the player reads, and both have to be changed together.
// The array's size is written out and grows with a new entry.
const std::array<DailyNpcLine, 6> g_dailyNpcLines{{
    {20613,
     "<p><n>NPC nhận: </n><a href=\"goto 856,510\">Vương Thành - Cửu Thiên Huyền Nữ (856,510)</a></p>"},
    {20614,
     "<p><n>NPC nhận: </n><a href=\"goto 832,441\">Vương Thành - Binh Mã Đại Nguyên Soái (832,441)</a></p>"},
    {20660, "<p><n>NPC nhận: </n><a href=\"goto 802,513\">Vương Thành - Quản Lý Gia Tộc (802,513)</a></p>"},
    {20711, "<p><n>NPC nhận: </n><a href=\"goto 814,525\">Vương Thành - Hoa Anh Hùng (814,525)</a></p>"},
    {21005, "<p><n>NPC nhận: </n><a href=\"goto 828,528\">Vương Thành - Trịnh Tiêu Đầu (828,528)</a></p>"},
    {50003, "<p><n>NPC nhận: </n><a href=\"goto 795,488\">Vương Thành - Long Tiêu Đầu (795,488)</a></p>"},
}};

// In the same order as g_dailyQuestRows. Adjacent literals join into one string, and only the
// comma after the closing body tag ends a guide. If one is lost, two guides merge, all later ones
// move up a row and the last pointer becomes null, without a compile error. Blanks at the end of a
// literal belong to the text; in the last guide one even separates a tag's name from its href.
// Every guide closes with a diffcult tag that holds a level; its spelling is the same throughout,
// so it can't be changed in one guide alone. Where the words also name a level, as with 20 for the
// beginners' training, keep both equal.
const std::array<const char*, kDailyRowCount> g_dailyGuides{
    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Tây Thi (Tân thủ)</n></p>"
    "<p><n>Tới Thanh Khê gặp Tây Thi nhận nhiệm vụ trợ giúp nhân dân. Hoàn thành nhận được lượng lớn kinh "
    "nghiệm.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 123,142\">Thanh Khê - Tây Thi (123,142)</a></p>"
    "<diffcult level=\"1\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Thánh Linh Long Mạch</n></p>"
    "<p><n>Người chơi có thể tới Hoàng Thành gặp Thánh Linh Long Mạch để nhận nhiệm vụ kích sát quái vật bảo "
    "vệ Long Mạch.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 395,960\">Hoàng Thành - Long Mạch (395,960)</a></p>"
    "<diffcult level=\"50\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Ám Sát (Cửu Công Chúa)</n></p>"
    "<p><n>Tới Hoàng Thành gặp Cửu Công Chúa nhận nhiệm vụ ám sát tướng địch, hoàn thành nhận thưởng kinh "
    "nghiệm và vật phẩm quý.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 425,988\">Hoàng Thành - Cửu Công Chúa (425,988)</a></p>"
    "<diffcult level=\"70\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Phúc lợi Khâm Sai Đại Thần</n></p>"
    "<p><n>Mỗi ngày từ </n><n color=\"255,0,255,0\">20:00 - 22:00</n><n>, Quốc vương và Thành chủ có thể tới "
    "gặp </n><a href=\"goto 858,467\">Vương Thành - Khâm Sai Đại Thần (858,467)</a><n> để nhận bổng lộc hàng "
    "ngày: Vàng, Bạc và Thùng vật liệu ngẫu nhiên.</n></p>"
    "<diffcult level=\"30\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Cửu Thiên Huyền Nữ (Hồi ức)</n></p>"
    "<p><n>Mỗi ngày từ </n><n color=\"255,0,255,0\">12:00 - 23:59</n><n>, người chơi cấp 50 trở lên có thể "
    "tới gặp </n><a href=\"goto 856,510\">Vương Thành - Cửu Thiên Huyền Nữ (856,510)</a><n> để nhận nhiệm vụ "
    "Hồi ức: đến Phượng Hoàng Thành thu thập 20 viên Đá Nhớ.</n></p>"
    "<p><n color=\"255,255,0,255\">Mục tiêu: </n><n>Đến Phượng Hoàng Thành thu thập 20 viên Đá Nhớ.</n></p>"
    "<p><n color=\"255,0,255,0\">Phần thưởng: </n><n>Nhận lượng lớn kinh nghiệm theo cấp độ và 2000 "
    "Bạc.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 856,510\">Vương Thành - Cửu Thiên Huyền Nữ (856,510)</a></p>"
    "<diffcult level=\"50\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Quốc Gia Bảo Vệ</n></p>"
    "<p><n>Tới Vương Thành gặp Binh Mã Đại Nguyên Soái nhận nhiệm vụ bảo vệ quốc gia, hoàn thành nhận lượng "
    "lớn kinh nghiệm và công huân.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 832,441\">Vương Thành - Binh Mã Đại Nguyên Soái (832,441)</a></p>"
    "<diffcult level=\"50\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Hoa Sơn Tổng Đà (Thu thập)</n></p>"
    "<p><n>Tới khu thu thập tài nguyên của Hoàng Thành, tiến hành thu thập nguyên liệu 50 lần rồi giao nhiệm "
    "vụ cho Nhân Viên Thu Thập Bang Hội.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 103,113\">Hoàng Thành - Nhân Viên Thu Thập Bang Hội (103,113)</a></p>"
    "<p><n>Khu thu thập: </n><a href=\"goto 106,119\">Hoàng Thành - Khu Thu Thập (106,119)</a></p>"
    "<diffcult level=\"100\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Huấn luyện Tân Thủ (Khởi nghiệp)</n></p>"
    "<p><n>Người chơi cấp 20 trở lên tới gặp Huấn Luyện Viên Tân Thủ nhận nhiệm vụ rèn luyện bản lĩnh, tiêu "
    "diệt quái vật tăng cường thực lực.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 856,510\">Vương Thành - Huấn Luyện Tân Thủ (856,510)</a></p>"
    "<diffcult level=\"20\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Tài Chính Gia Tộc</n></p>"
    "<p><n>Tới gặp Quản Lý Gia Tộc tại Vương Thành hoặc Người Giao Nhiệm Vụ Gia Tộc tại Phượng Hoàng Thành "
    "nhận chuỗi nhiệm vụ phát triển gia tộc.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 802,513\">Vương Thành - Quản Lý Gia Tộc (802,513)</a></p>"
    "<p><n>Hoặc: </n><a href=\"goto 295,432\">Phượng Hoàng Thành - Giao Nhiệm Vụ Gia Tộc (295,432)</a></p>"
    "<diffcult level=\"30\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Vận Tiêu (Hộ Tống)</n></p>"
    "<p><n>Bảo vệ xe tiêu từ Trịnh Tiêu Đầu ở Vương Thành đến Long Tiêu Đầu ở Biên Giới (có thể đi qua Đông "
    "Giao hoặc Nam Giao).</n></p>"
    "<p><n color=\"255,0,255,0\">Lưu ý khi hộ tống:</n></p>"
    "<p><n>1. Xe tiêu bị phá hủy sẽ mất tiền đặt cọc.</n></p>"
    "<p><n>2. Đưa xe tiêu an toàn đến Biên Giới nhận 100% kinh nghiệm và bạc.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 828,528\">Vương Thành - Trịnh Tiêu Đầu (828,528)</a></p>"
    "<diffcult level=\"50\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Thần Nông (Trồng trọt)</n></p>"
    "<p><n>Đến Phượng Hoàng Thành nhận hạt giống từ Thần Nông, sau đó tới hỗ trợ Đồng Tử Trồng Trọt chăm sóc "
    "mùa vụ.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 285,421\">Phượng Hoàng Thành - Thần Nông (285,421)</a></p>"
    "<p><n>Đồng tử: </n><a href=\"goto 187,590\">Phượng Hoàng Thành - Đồng Tử Trồng Trọt (187,590)</a></p>"
    "<diffcult level=\"21\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Đồng Tử Trồng Trọt</n></p>"
    "<p><n>Giúp Đồng Tử Trồng Trọt tại Phượng Hoàng Thành tưới nước, bón phân chăm sóc cây trồng, hoàn thành "
    "quay lại Thần Nông trả thưởng.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 187,590\">Phượng Hoàng Thành - Đồng Tử Trồng Trọt (187,590)</a></p>"
    "<p><n>Thần Nông: </n><a href=\"goto 285,421\">Phượng Hoàng Thành - Thần Nông (285,421)</a></p>"
    "<diffcult level=\"21\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Chăn Nuôi Gia Cầm</n></p>"
    "<p><n>Tới Vương Thành gặp Bác Nuôi Gia Cầm hỗ trợ nuôi gà/ngựa, hoàn thành đến gặp Bá Nhạc báo cáo lĩnh "
    "thưởng.</n></p>"
    "<p><n>Bác Nuôi Gia Cầm: </n><a href=\"goto 889,524\">Vương Thành - Bác Nuôi Gia Cầm (889,524)</a></p>"
    "<p><n>Bá Nhạc: </n><a href=\"goto 851,504\">Vương Thành - Bá Nhạc (851,504)</a></p>"
    "<diffcult level=\"40\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Trinh Sát Quốc Tình (Do Thám)</n></p>"
    "<p><n>Trinh sát tình hình địch quốc và báo cáo với Binh Mã Đại Nguyên Soái tại Vương Thành bản "
    "quốc.</n></p>"
    "<p><n color=\"255,0,240,0\">Hướng dẫn xuất ngoại:</n></p>"
    "<p><n>Dưới cấp 100: Đến gần Phong Âm Đàm ở Phượng Hoàng Thành địch quốc tìm Kẻ Lang Thang "
    "(65,327).</n></p>"
    "<p><n>Từ cấp 100 trở lên: Đến tầng 1 Bạch Cốt Động ở Vương Thành địch quốc tìm Kẻ Lang Thang "
    "(37,205).</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 832,441\">Vương Thành - Binh Mã Đại Nguyên Soái (832,441)</a></p>"
    "<diffcult level=\"40\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Sơn Ngoại Sơn (Thần Thủ Phi Thiên)</n></p>"
    "<p><n>Mỗi ngày tới gặp Hoa Anh Hùng tại Vương Thành nhận nhiệm vụ truy bắt Thần Thủ Phi Thiên - đại đạo "
    "tặc.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 814,525\">Vương Thành - Hoa Anh Hùng (814,525)</a></p>"
    "<diffcult level=\"100\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Thử Luyện Anh Hùng</n></p>"
    "<p><n>Để vượt qua Thử Luyện Anh Hùng, hãy tiêu diệt quái vật theo yêu cầu cấp độ rồi báo cáo với Hoa "
    "Anh Hùng tại Vương Thành.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 814,525\">Vương Thành - Hoa Anh Hùng (814,525)</a></p>"
    "<diffcult level=\"60\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Thu Thập Tài Nguyên</n></p>"
    "<p><n>Tới khu thu thập tài nguyên của Hoàng Thành, thu thập nguyên liệu 50 lần rồi giao nhiệm vụ cho "
    "Nhân Viên Thu Thập Bang Hội.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 103,113\">Hoàng Thành - Nhân Viên Thu Thập Bang Hội (103,113)</a></p>"
    "<diffcult level=\"100\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Thẻ Mười Hai Con Giáp</n></p>"
    "<p><n>Đến Bạch Cốt Động của địch quốc thu thập thẻ Mười Hai Con Giáp rồi về nộp cho Gia Tộc Sưu Tầm Gia "
    "tại Vương Thành.</n></p>"
    "<p><n>NPC nhận: </n><a href=\"goto 871,478\">Vương Thành - Gia Tộc Sưu Tầm Gia (871,478)</a></p>"
    "<diffcult level=\"100\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Nộ Sát Tiểu Yêu Nữ</n></p>"
    "<p><n>Tấn công và tiêu diệt Tiểu Yêu Nữ trong khu trung lập Đảo Ven Biển để trừ hại cho bá tánh.</n></p>"
    "<p><n>Vị trí mục tiêu: </n><a href=\"goto 83,92\">Đảo Ven Biển - Tiểu Yêu Nữ (83,92)</a></p>"
    "<diffcult level=\"100\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Nhiệm vụ: Khiêu Chiến Đế Vương Bá Chủ</n></p>"
    "<p><n>Đến Lăng Đế Vương hoặc Hoàng Thành khiêu chiến và kích sát Đế Vương Bá Chủ để đoạt bảo "
    "vật.</n></p>"
    "<p><n>Vị trí mục tiêu: </n><a href=\"goto 397,966\">Hoàng Thành - Đế Vương Bá Chủ (397,966)</a></p>"
    "<diffcult level=\"100\"/></body>",

    "<body><p><n color=\"255,255,0,255\">Sự kiện: Thiêu Đốt Đầu Lâu</n></p>"
    "<p><n>Mỗi ngày từ </n><n color=\"255,0,255,0\">18:00 - 23:59</n><n>, người chơi có thể tới gặp </n><a "
    "href=\"goto 860,490\">Vương Thành - Thiêu Đốt Đầu Lâu (860,490)</a><n> để thiêu đốt đầu lâu nhận vật "
    "phẩm: Bạc/Kim Nguyên Bảo, Thẻ VIP, Đá cường hóa, Đá hồn cấp 1-5...</n></p>"
    "<diffcult level=\"60\"/></body>",
};
