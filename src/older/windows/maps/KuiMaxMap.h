#pragma once
// The map window: a tap on the picture shows a place, two quick taps or typed coordinates send the player
// there.
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/maps/OlderMap.h"

struct MapRefusals {  // keys of the texts that say why the player can't go
  const char* isLoading = "MaxMap_Is_Loading";
  const char* playsByItself = "MaxMap_Is_Finding";
  const char* isNowhere = "MaxMap_Dest_Invalid";
};

class KuiMaxMap : public OlderDialog {
 public:
  static KuiMaxMap* create() { return make<KuiMaxMap>(); }  // null without its panel's picture
  bool init();
  void addDialogData() override;

 protected:
  void addMap(Size window, Vec2 middle);
  EditBox* addField(Size, const char* picture, Vec2 at);  // for coordinates
  void oktouchEvent();                                    // runs to the typed coordinates
  virtual void tapped(const OlderMap::Tap&);
  static bool canRun(const MapRefusals& = {});           // otherwise it says why
  bool runTo(OlderMap::Place, const MapRefusals& = {});  // false: refused, or the place is beside the map
  WeakPtr<EditBox> m_field;
  WeakPtr<OlderMap> m_map;

 private:
  static void warn(const char* key);
};
