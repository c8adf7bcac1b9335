#pragma once
// The player's choices for a new character, and the available options. No drawing.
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
  void setFace(int face);                           // also updates gender and hair
  bool setGender(Gender);                           // selects its first face; false if unchanged
  void cycleFace(int step);                         // 1 or -1, among those of the gender
  void turn(int step);                              // 1 or -1

  void refreshHairChoices();  // from the table of hair styles, which is loaded if need be
  int hairIndex() const;      // index in hairChoices; 0 if not found
  std::string hairStyleName() const;
  int currentHairActionPicID() const;  // the group of "hair" that shows the style
  Color3B hairColor() const { return HAIR_COLOR_PRESETS[hairColorIndex].color; }

  void refreshCountryChoices();  // from CCountry; keeps the selection if it is still offered
  void setCountry(int id);       // an id that isn't offered clears the selection
  int countryId() const { return countryChoices[countryIndex].id; }  // 0: none

  int faceId = 1;
  Gender gender = kMale;
  int hairStyleId = 1;
  int hairColorIndex = 0;
  int countryIndex = 0;
  int previewDirection = 4;  // 0 to 7; 4 faces the player

  std::vector<int> maleFaces{1}, femaleFaces{2};  // never empty
  std::vector<Choice> hairChoices;
  std::vector<Choice> countryChoices{{0, "Chọn Quốc gia"}};  // the first entry is the prompt
};

std::string randomName(unsigned familyDraw, unsigned givenDraw);  // accepts any two random numbers
