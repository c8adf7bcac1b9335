#pragma once

// The values of "actionId" in the layout file.
namespace HudAction {
enum : int {
  Attack = 100,
  FirstSkillKey = 101,
  LastSkillKey = 107,
  Settings = 110,
  CharacterWindow = 200,  // from here to LastSceneAction: see ZELGameScene::openGuiByID
  LastSceneAction = 212,
  ZoomOutMiniMap = 208,
  QuestJournal = 220,
  Rankings = 221,
  Nearby = 222,
  NextPlayerTarget = 301,
  NextMonsterTarget = 302,
};
}
