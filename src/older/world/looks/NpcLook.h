#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "older/world/looks/KRUImage.h"

// What a character looks like and what is shown over its head.
struct NpcLook {
  std::string m_ResType;  // a row of the table of kinds; "MainMan" or "MainLady" for players
  int m_HelmType = 1, m_ArmorType = 1, m_WeaponType = 1;
  int m_HorseType = -1;  // -1: none
  int m_RideHorse = 0;
  int m_PiFeng = 0;           // the cloak, and on the plate the rank of fortune; 0: none
  int m_BianShen = 0;         // the template whose look it takes; 0: its own
  int m_BianShenApplied = 0;  // the one that is loaded
  KRUImage m_ShadowImage;
  int m_ShownDir = 0;  // follows m_Dir
  int m_HeadImage = 0;
  int m_Stature = 0;  // height of the body in pixels

  // The plate
  int m_RankId = 0, m_TitleId = 0, m_TitleId2 = 0;  // table rows; the second title wins
  uint8_t m_RankFF = 0;                             // honor; 88: a cart, 99: a companion
  uint8_t m_AutoFight = 0;
  int m_Totem = 0;
  int m_GmMark = 0;
  int m_FactionAdvance = 0;
  int m_TimerSeconds = -1, m_TimerSecondsSaved = 0;
  int m_ClearTong = 1;  // the plate clears the guild's name
  uint8_t m_IsStall = 0;
  int m_AutoTargetMark = 0;  // automatic play has chosen it
  bool m_PlateCleared = false;
  bool m_MenuDrawn = false;

  // The bubble
  std::string m_ChatText;  // "": none
  int m_ChatLen = 0;
  uint32_t m_ChatTime = 0;  // when it appeared, in milliseconds

  struct Blood {
    int value = 0;
    uint32_t since = 0;  // IR_GetCurrentTime()
  };
  std::array<Blood, 5> m_Blood{};  // numbers that rise from it, the newest first
  bool m_BloodCleared = false;
  std::string m_BloodText;
  std::array<int, 20> m_ClientSprFrame{};
  std::array<uint32_t, 20> m_ClientSprTime{};
};
