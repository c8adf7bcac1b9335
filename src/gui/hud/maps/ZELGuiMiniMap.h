#pragma once
// The round map at the top right of the game screen. A tap on it opens or closes the world map.
#include <memory>
#include <string>
#include <vector>

#include "engine/picture/Picture.h"
#include "engine/scene/Layer.h"

namespace engine {
class Label;
class Shapes;
class Sprite;
}  // namespace engine
class KLuaScript;
class MapDots;
class ZELEntity;
class ZELGameScene;
struct lua_State;

class ZELGuiMiniMap : public engine::Layer {
 public:
  static ZELGuiMiniMap* create();
  ZELGuiMiniMap();
  ~ZELGuiMiniMap() override;
  bool init();
  void update(float dt) override;

  // The player's cell and the map's size in cells; a size below 1 counts as 1,000.
  void updateMinimap(int x, int y, int mapWidth, int mapHeight);
  void setMapName(const std::string& name);  // the map file's stem; loads its picture
  void setMapDisplayName(const std::string& text);
  engine::Texture* mapTexture() const;  // of the picture that is shown; null: none

  // The picture number that "datas/minimap.ini" gives a map; 0: none.
  static int ResolveMapImageId(const std::string& name);

  void OnOffMiniMap();  // hides or shows the dots
  void OnLargeMiniMap();
  void OnSmallMiniMap();
  float zoom() const { return m_zoom; }

  // For a scripted layout: passes a click to its "OnGuiEvent".
  void onButtonClicked(int id);

  // Nothing calls these.
  void OnOffLageMap() {}
  void loadFromXML(const std::string& path);  // a scripted layout: runs its script

 private:
  static int Lua_OnOffMiniMap(lua_State*);
  static int Lua_OnOffLageMap(lua_State*);
  static int Lua_OnLargeMiniMap(lua_State*);
  static int Lua_OnSmallMiniMap(lua_State*);
  static ZELGuiMiniMap* s_instance;  // the one that scripts act on

  void startScript();
  void runScript(std::string_view source);
  void buildFrame();
  void buildSafetyButton();
  void refreshSafetyButton();
  bool isInsideCircle(engine::Vec2 world) const;
  void loadMapImage(const std::string& name);
  void showName(const std::string& name);
  void refreshMinimap();
  float pointsPerCell() const;
  bool offsetOfCell(engine::Vec2 cell, engine::Vec2& offset) const;  // false: outside the circle
  void drawRoute(const ZELEntity& player);
  void drawEntities(ZELGameScene&);
  void showIcon(size_t index, engine::Frame*, engine::Vec2 at);

  std::unique_ptr<KLuaScript> m_script;
  engine::Node* m_container = nullptr;
  engine::Node* m_clip = nullptr;
  MapDots* m_dots = nullptr;
  engine::Shapes* m_route = nullptr;
  engine::Label* m_nameLabel = nullptr;
  engine::Label* m_positionLabel = nullptr;
  engine::Sprite* m_arrow = nullptr;
  engine::Sprite* m_mapImage = nullptr;
  engine::Shapes* m_safetyDisc = nullptr;
  engine::Label* m_safetyLabel = nullptr;
  std::vector<engine::Sprite*> m_icons;  // quest markers, reused from frame to frame
  engine::RefPtr<engine::Frame> m_questMarkerA, m_questMarkerB;
  std::string m_mapName;
  engine::Size m_mapSize{1000, 1000};
  engine::Vec2 m_playerCell;
  float m_zoom = 1, m_radius = 55;
  bool m_shown = true;
  bool m_refreshed = false;  // since the last update
};
