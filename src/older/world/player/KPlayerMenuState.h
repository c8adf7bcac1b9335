#pragma once
#include <array>
#include <string>

namespace MenuState {  // what a character offers to others; its sign is shown over its head
inline constexpr int kNone = 0, kTeamOpen = 1, kTradeOpen = 2, kTrading = 3, kOther = 4, kCount = 5;
}

struct KPlayerMenuState {
  void Release() { *this = {}; }
  void SetState(int state) {
    if (state >= 0 && state < MenuState::kCount) m_nState = state;
  }

  int m_nState = MenuState::kNone;
  int m_nPartner = -1;   // id of the trade partner
  std::string m_szText;  // the offer
};

// The sprites of the menu states.
class KPlayerMenuStateGraph {
 public:
  int Init();                                       // 0: no table
  const std::string& GetStateSpr(int state) const;  // "": none

 private:
  std::array<std::string, MenuState::kCount> m_Sprites;
};
