/*
 * Gives each test a fake connection that is already open and a data folder with a small hair style
 * table, and fills the shared country list. The singletons outlive a test, so the fixture drops
 * the old tables before it writes its own and clears everything again at the end.
 */
#pragma once
// A client with some hair styles and countries, which are reset afterwards.
#include <gtest/gtest.h>

#include "FakeConnection.h"
#include "model/countries/CCountry.h"
#include "protocol/Characters.h"
#include "res/DataFolder.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "sandbox/data/PackWriter.h"

// At most as many bytes as the field holds are copied, and the rest stays zero.
inline std::string nameChecked(std::string_view name, uint8_t result) {
  stCheckCharNameUserCmd record{{24, 5}, {}, result};
  name.copy(record.name.bytes, sizeof record.name);
  return bytesOf(record);
}

struct CharacterTest : testing::Test {
  FakeConnection connection;
  DataFolder data;

  explicit CharacterTest(Size screen = {1072.36f, 603.2f}) : data(screen) {
    connection.open = true;
    ZELTableManager::destroyInstance();
    // id, name, gender, picture, two that don't matter here, for new characters
    data.write("data/datas/tables/hairstyle.tbl", tableFile<_HairStyle>({{2, {"Dài"}, 2, 20, 0, 0, 1},
                                                                         {3, {"Hiếm"}, 1, 30, 0, 0, 0},
                                                                         {5, {"Ngắn"}, 1, 50, 0, 0, 1},
                                                                         {7, {"Búi"}, 1, 70, 0, 0, 1},
                                                                         {260, {"Bím"}, 2, 40, 0, 0, 1}}));
    // The last id needs more than 16 bits, which shows how it is shortened when sent.
    CCountry::Singleton->m_countries = {
        {2, 1, 1, {"Văn Lang"}}, {3, 0, 1, {"Kín"}}, {0x10104, 1, 0, {"Âu Lạc"}}};
  }
  ~CharacterTest() override {
    CCountry::Singleton->m_countries.clear();
    ZELTableManager::destroyInstance();
    ZELPakManager::destroyInstance();
  }
};
