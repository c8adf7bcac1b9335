#pragma once
#include <string>

#include "gui/kit/ZELBottomProgressBar.h"

// Covers the screen while a map loads: a picture, a tip, the map's name and a progress bar.
class ZELLoadingLayer : public LayerColor {
 public:
  static constexpr float kMinShowSeconds = 1.2f;

  static ZELLoadingLayer* show(Node* parent, const std::string& mapName);  // null without a parent
  bool init();
  void setMapName(const std::string& mapName);
  void setProgress(float share);  // 0 to 1; the bar follows smoothly
  void close();                   // fades out and removes itself
  float shownSeconds() const { return m_shownSeconds; }
  bool isClosing() const { return m_closing; }

 private:
  void buildTipContent();
  void onTick(float dt);

  Sprite* m_picture = nullptr;
  Label* m_tipLabel = nullptr;
  Label* m_mapNameLabel = nullptr;
  Label* m_percentLabel = nullptr;
  ZELBottomProgressBar m_bar;
  float m_shownSeconds = 0;
  float m_targetProgress = 0;
  float m_shownProgress = 0;
  bool m_closing = false;
};
