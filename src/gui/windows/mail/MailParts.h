#pragma once
// What the inbox and the composer have in common.
#include "gui/kit/Widgets.h"
#include "protocol/ItemRecord.h"

namespace mail {

inline constexpr Size kPanelSize{558, 437};
inline constexpr float kLeft = 55, kContentWidth = 448;
inline constexpr Color3B kCaptionColor{255, 226, 140};
inline constexpr char kSilverIcon[] = "UI/UIcommon/Icon_money_2.png",
                      kGoldIcon[] = "UI/UIcommon/Icon_money_1.png";
inline constexpr char kBackground[] = "UI/UIcommon/Background_E16.png";

Panel* addFrame(Node& window, const std::string& title, uint8_t dimmer, std::function<void()> onClose);
Button* addButton(Node& panel, const std::string& title, Vec2 center, std::function<void()> onClick,
                  Size = {104, 31});

// A framed box for an attached item or amount, with a caption above it.
class GoodsBox : public Panel {
 public:
  static GoodsBox* create(const std::string& caption) { return make<GoodsBox>(caption); }
  bool init(const std::string& caption);

  void showItem(const _Object& item);  // base id 0: none
  void showMoney(const char* icon, uint32_t amount);
  void dimIfEmpty();

 private:
  Widget* m_frame = nullptr;
  Node* m_content = nullptr;
};

}  // namespace mail
