#pragma once
// What the player chooses for a new character, and what there is to choose from. It knows no pictures.
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

struct NewCharacter {
  enum Gender { kMale = 1, kFemale = 2 };
  static Gender genderOf(int face) { return face % 2 != 0 ? kMale : kFemale; }

  struct HairColorPreset {
    const char* name;
    Color3B color;
  };
  static constexpr int HAIR_COLOR_PRESET_COUNT = 10;
  static constexpr std::array<HairColorPreset, HAIR_COLOR_PRESET_COUNT> HAIR_COLOR_PRESETS{{
      {"Đen", {30, 28, 26}},
      {"Nâu đậm", {74, 47, 32}},
      {"Nâu", {120, 80, 45}},
      {"Hạt dẻ", {163, 105, 60}},
      {"Vàng", {214, 178, 100}},
      {"Đỏ", {150, 55, 40}},
      {"Bạc", {200, 200, 205}},
      {"Trắng", {245, 245, 245}},
      {"Xanh", {60, 110, 190}},
      {"Hồng", {220, 130, 170}},
  }};

  struct Choice {
    int id;
    std::string name;
  };

  void setFaces(const std::vector<int>& existing);  // in increasing order
  void setFace(int face);                           // gender and hair follow it
  bool setGender(Gender);                           // with its first face; false: it is that already
  void cycleFace(int step);                         // 1 or -1, among those of the gender
  void turn(int step);                              // 1 or -1

  void refreshHairChoices();  // from the table of hair styles, which is loaded if need be
  int hairIndex() const;      // in hairChoices; 0 when it isn't there
  std::string hairStyleName() const;
  int currentHairActionPicID() const;  // the group of "hair" that shows the style
  Color3B hairColor() const { return HAIR_COLOR_PRESETS[hairColorIndex].color; }

  void refreshCountryChoices();  // from CCountry; the chosen one stays as long as it is offered
  void setCountry(int id);       // one that isn't offered: none
  int countryId() const { return countryChoices[countryIndex].id; }  // 0: none

  int faceId = 1;
  Gender gender = kMale;
  int hairStyleId = 1;
  int hairColorIndex = 0;
  int countryIndex = 0;
  int previewDirection = 4;  // 0 to 7; 4 faces the player

  std::vector<int> maleFaces{1}, femaleFaces{2};  // never empty
  std::vector<Choice> hairChoices;
  std::vector<Choice> countryChoices{{0, "Chọn Quốc gia"}};  // the first asks for a choice
};

std::string randomName(unsigned familyDraw, unsigned givenDraw);  // any two numbers give one
