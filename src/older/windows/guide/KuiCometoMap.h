#pragma once
// The guide: rankings, awards for time online, maps to go to, events and the report of a battle, a page each.
#include <span>

#include "older/windows/guide/GuidePage.h"
#include "older/windows/guide/RankingStore.h"
#include "older/windows/kit/OlderDialog.h"

GuidePage* makeRankingPage(engine::Size);    // a line for each row
GuidePage* makeRankingPageVN(engine::Size);  // with the places
GuidePage* makeAwardPage(engine::Size);
GuidePage* makeMapPage(engine::Size, const char* file);    // the settings that name the maps
GuidePage* makeEventPage(engine::Size, const char* file);  // the settings that name the events
GuidePage* makeBattlePage(engine::Size);

class KuiCometoMap : public OlderDialog {
 public:
  struct Page {
    const char* title;  // a text's key
    GuidePage* (*make)(engine::Size);
    float buttonX = 0;  // the middle of its button; 0: it has none
  };
  struct Edition {
    const char* panel;
    const char* close;
    float closeScale;
    const char* logo;   // a picture
    const char* title;  // a text's key; "": it stands in the panel's picture
    std::span<const Page> pages;
  };
  // Shows the first page with a button.
  static KuiCometoMap* create(const Edition& edition) { return make<KuiCometoMap>(edition); }
  bool init(const Edition&);
  void showPage(size_t page);
  RankingStore& rankings() { return m_rankings; }

 private:
  Button* addPageButton(size_t page);

  std::span<const Page> m_pages;
  RankingStore m_rankings;
  std::vector<Button*> m_buttons;  // children of the panel; null for a page without one
  WeakPtr<GuidePage> m_page;
  WeakPtr<Sprite> m_ground;  // behind the page
};

extern const KuiCometoMap::Edition kGuide, kGuideVN;
