#pragma once
#include "gui/hud/controls/CenterMessages.h"
#include "gui/hud/controls/CountdownLines.h"
#include "gui/hud/controls/DressupRow.h"
#include "gui/hud/controls/GroupToggles.h"
#include "gui/hud/controls/HudStick.h"
#include "gui/hud/controls/ItemShortcutCells.h"
#include "gui/hud/controls/MailNotice.h"
#include "gui/hud/controls/MakeToSlots.h"
#include "gui/hud/controls/PkModeButton.h"
#include "gui/hud/controls/PlayerGauges.h"
#include "gui/hud/controls/PostureButtons.h"
#include "gui/hud/controls/SkillKeys.h"
#include "gui/hud/controls/StatPointButton.h"

// The parts of the HUD. Each finds its laid-out elements by name and works without those that are missing.
// The HUD owns them and their nodes, so their handlers may capture `this`.
struct HudControls {
  explicit HudControls(ZELGuiMain& hud);

  ItemShortcutCells itemCells;
  GroupToggles groupToggles;
  MailNotice mailNotice;
  PlayerGauges gauges;
  PkModeButton pkMode;
  StatPointButton statPoints;
  HudStick joystick;
  SkillKeys skillKeys;
  PostureButtons posture;
  MakeToSlots makeToSlots;
  DressupRow dressupRow;
  CountdownLines countdowns;
  CenterMessages centerMessages;
};
