#pragma once
// What the tabs of the character window share.
#include <functional>
#include <string>

#include "gui/kit/Prompts.h"
#include "protocol/ItemKinds.h"

struct EquipSlot {
  int tag;  // in the layout
  uint16_t cell, subSlot = 0;
};

// The first kDressupSlots rows are also the first slots of an equipment set, in the same order.
inline constexpr EquipSlot kEquipSlots[] = {
    {500, EquipCell::Head},        {501, EquipCell::Neck},          {502, EquipCell::Wrist, 1},
    {503, EquipCell::Wrist},       {504, EquipCell::Finger, 1},     {505, EquipCell::Finger},
    {506, EquipCell::Feet},        {507, EquipCell::Belt},          {508, EquipCell::Body},
    {509, EquipCell::RightHand},   {510, EquipCell::LeftHand},      {511, EquipCell::Jewelry},
    {512, EquipCell::Jewelry, 1},  {513, EquipCell::Fashion},       {514, EquipCell::Amulet},
    {515, EquipCell::Medal},       {516, EquipCell::Wings},         {523, EquipCell::DivineWeapon},
    {524, EquipCell::DivineBeast}, {525, EquipCell::ImperialSword},
};
inline constexpr int kDressupSlots = 17;

inline constexpr int kFirstAddPointTag = 200;  // one button for each PointAttribute
inline constexpr int kCharacterPopupZ = 10000;
inline constexpr char kNotConnectedToast[] = "Chưa kết nối máy chủ!";

// The window's picture names each slot. Behind an item, that text would show through the icon's gaps.
inline void coverSlotCaption(Node* slot) {
  if (!slot || slot->children().empty()) return;
  kit::addFill(*slot, {32, 25, 19}, {2, 2, slot->size().width - 4, slot->size().height - 4}, -2);
}

// A popup that asks for one line. `onConfirm` gets it as typed and returns whether the popup closes.
struct FieldBox {
  std::string title;
  float titleSize;
  std::string placeholder;
  float fieldWidth;
  int maxLength;
  bool numeric;
  kit::PopupStyle style;
};
Layer* showFieldBox(const FieldBox&, std::function<bool(const std::string&)> onConfirm);
