#pragma once
#include <array>
#include <cstdint>
#include <string>

// What the server says about a character and only windows show, or nothing.
struct NpcServerValues {
  int m_ExBoxId = 0;       // how many extra boxes of the storage are open
  uint8_t m_ExItemId = 0;  // 1: it has the companion bag
  int m_MissionValue = -1;
  std::array<int, 3> m_RoleValue{};      // on the character sheet
  std::array<int, 2> m_MeridianValue{};  // on the meridian page
  std::array<int, 2> m_LuckFactor{};     // its luck is multiplied by them
  // Without a known meaning, in the order of their records
  std::array<int, 12> m_MinValue{};        // FigureState
  std::array<uint8_t, 8> m_MinBytes{};     // FigureState
  std::array<uint8_t, 8> m_ShownBytes{};   // FigureShown
  std::array<uint8_t, 8> m_PlayerBytes{};  // PlayerShown
  std::array<int, 4> m_PlayerValue{};      // PlayerShown, then PlayerState
  uint8_t m_PlayerFlag = 0;                // the fourth of PlayerState
  std::array<uint8_t, 40> m_Info{};        // the answer to `ApplySynNpcInfo`
  std::string m_SecondText;
};
