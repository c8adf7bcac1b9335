#pragma once
// The map window: a tap on the picture shows a place, two quick taps or typed coordinates send the player
// there.
#include "legacy/ui/kit/OlderDialog.h"
#include "legacy/ui/maps/OlderMap.h"

class KuiMaxMap : public OlderDialog {
 public:
  static KuiMaxMap* create() { return make<KuiMaxMap>(); }  // null without its panel's picture
  bool init();
  void addDialogData() override;

 protected:
  virtual void addControls();  // the field for coordinates and the buttons
  void oktouchEvent();         // runs to the typed coordinates
  virtual void tapped(OlderMap::Place, bool twice);
  static bool canRun();         // otherwise it says why
  bool runTo(OlderMap::Place);  // false: refused, or the place is beside the map
  WeakPtr<EditBox> m_field;
  WeakPtr<OlderMap> m_map;

 private:
  static void warn(const char* key);
};
