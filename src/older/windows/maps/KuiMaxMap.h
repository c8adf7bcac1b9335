#pragma once
// The map window: a tap on the picture shows a place; the key, two quick taps or typed coordinates send the
// player there.
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/maps/OlderMap.h"

struct MapRefusals {  // keys of the texts that say why the player can't go
  const char* isLoading = "MaxMap_Is_Loading";
  const char* playsByItself = "MaxMap_Is_Finding";
  const char* isNowhere = "MaxMap_Dest_Invalid";
};

class KuiMaxMap : public OlderDialog {
 public:
  static KuiMaxMap* create() { return make<KuiMaxMap>(); }
  bool init();
  void addDialogData() override;

 protected:
  void addMap(Size window, PanelPlace middle);
  void addField(Size, const char* picture, PanelPlace at, float letters);  // for coordinates
  void oktouchEvent();  // runs to the typed coordinates, or to the kept place
  virtual void tapped(const OlderMap::Tap&);
  // Shows the place and sends the player there if he `runs`. False: refused, or it is beside the map.
  bool choose(OlderMap::Place, bool runs, const MapRefusals& = {});
  WeakPtr<EditBox> m_field;
  WeakPtr<OlderMap> m_map;

 private:
  TextStyle m_fieldStyle;
  std::optional<OlderMap::Place> m_kept, m_goal;  // the one that the field keeps; the last one he was sent to
  void keep(OlderMap::Place);                     // in the field, until other coordinates are typed
  static bool canRun(const MapRefusals& = {});    // otherwise it says why
  static void warn(const char* key);
};
