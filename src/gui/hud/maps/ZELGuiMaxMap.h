#pragma once
// The full-screen world map. The player picks a map, pans and zooms it, and taps a place or an NPC to run or
// fly there. The window manager keeps the window while it is closed.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "gui/kit/ZELGuiDialog.h"

class ZELGameScene;

class ZELGuiMaxMap : public ZELGuiDialog {
 public:
  struct MapChoice {
    std::string displayName;
    std::string fileKey;      // the map file's stem
    std::string scenePrefix;  // empty: the map belongs to the player's country
  };
  struct NpcRow {
    std::string name;
    Vec2 cell;
  };

  static ZELGuiMaxMap* create();
  bool init();
  void onEnter() override;
  void onExit() override;

  void selectMapChoice(int index);
  bool isCurrentMapSelected() const;
  std::string selectedMapFileKey() const;
  std::string buildDestSceneName() const;  // as the server calls the selected map; empty: unknown

  Vec2 gridToDraw(Vec2 cell) const;  // in the fitted picture, before zoom and panning
  Vec2 gridToScreen(Vec2 cell) const { return viewOrigin() + m_offset + gridToDraw(cell) * m_zoom; }
  float zoom() const { return m_zoom; }
  void zoomAround(float zoom, Vec2 focus);  // the map point under the screen point `focus` stays there
  void updateMap();

  void onMapClicked(Vec2 location);
  void showActionMenu(Vec2 cell, const std::string& name);
  void hideActionMenu();
  void doRunTo();
  void doDragonfly();

 private:
  struct Gesture {
    std::map<int, Vec2> touches;  // the last location of each
    bool pinching = false, onPanel = false;
    float startDistance = 0, startZoom = 0;
    float movement = 0;
  };

  const MapChoice* selectedChoice() const;
  Vec2 viewOrigin() const { return {m_viewRect.x, m_viewRect.y}; }
  bool hasMapSize() const { return m_mapSize.width > 0 && m_mapSize.height > 0; }
  void buildMapChoices();
  void rebuild();
  void closeCallback();
  void buildFrame();
  void listenToGestures();

  // WorldMapSidePanel.cpp
  void buildSidePanel(Rect);
  void rebuildMapList();
  void rebuildNpcList();
  void rebuildNpcListUI();

  // WorldMapView.cpp
  void buildMapView();
  Sprite* createPicture() const;
  void applyMapTransform();
  void buildZoneLabels();
  void drawEntities();
  void drawRoute(ZELGameScene&, float unit);
  void drawTeam(ZELGameScene&, float unit);
  void drawPlayer(Vec2 cell, float unit);

  void touchBegan(const Touch&);
  void touchMoved(const Touch&);
  void touchEnded(const Touch&);

  std::vector<MapChoice> m_choices;
  int m_selected = 0;
  std::vector<NpcRow> m_npcRows;
  std::string m_searchKey;
  std::string m_destinationMap;         // the map of the destination, by its file
  std::optional<NpcRow> m_destination;  // its name is empty for a plain place

  Rect m_viewRect, m_sideRect;
  Size m_mapSize;   // cells; 0 when unknown
  Size m_drawSize;  // of the fitted picture
  float m_zoom = 1;
  Vec2 m_offset;  // of the zoomed picture inside the view
  Gesture m_gesture;

  Node* m_view = nullptr;
  Node* m_inner = nullptr;  // zoomed and panned; null without a picture, like the next two
  Node* m_zoneLabels = nullptr;
  Node* m_marks = nullptr;
  Node* m_actionStrip = nullptr;
  ScrollView* m_mapList = nullptr;
  ScrollView* m_npcList = nullptr;
  TextField* m_searchField = nullptr;
};
