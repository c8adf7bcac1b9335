#pragma once
// Readers of the texts that describe crafting: table columns, script arguments and datas/MakeObject.ini.
#include <cstdint>
#include <string_view>
#include <vector>

// Every run of digits is a number and everything else separates, also '-'. Large numbers become INT32_MAX.
std::vector<int32_t> readNumberList(std::string_view text);

// The item types that a text like "id[1001-1003,1010];type[16]" names, if they have a table row. A range
// gives at most 5,001 numbers; the items of a "type" segment are sorted by id.
std::vector<uint32_t> readFormulaList(std::string_view text);

// These two take the content of datas/MakeObject.ini and return the default if it has no usable value.
std::vector<int32_t> readRateItems(std::string_view ini);
float readWheelSeconds(std::string_view ini);

bool isRateItem(uint32_t baseId);  // an optional material that raises the chances; reads the file once
float loadWheelSeconds();
