#pragma once
#include <array>

#include "engine/engine.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"

// The character's eight meridians with their sixteen points. Opening one asks the server.
class Meridians : public Node {
 public:
  static constexpr int kCount = 8, kPoints = 16;
  bool init(Size);
  void touchMeridianBtnEvent(int meridian);  // shows it; 0: the points of breath
  void pointCallback_Meridian(int point);    // from 1; asks whether to open it
  void draw(engine::Painter&, const engine::Transform&) override;
  void update(float) override;
  int setMeridianLevelInfo(int meridian);  // shows its values; returns the highest open point, 0: none

 private:
  void getPosText(int meridian) { m_texts = ask(query::MeridianTexts{meridian - 1}); }  // from 1
  void placePoints();

  int m_meridian = 0;
  KUiMeridianInfo m_info;
  KUiMeridianText m_texts;
  std::array<WeakPtr<Button>, kPoints> m_points;
  std::array<WeakPtr<Label>, kPoints> m_names;
  std::array<WeakPtr<Button>, kCount> m_breath;
  std::array<WeakPtr<Button>, kCount + 1> m_keys;
  WeakPtr<Label> m_money, m_present;
};
