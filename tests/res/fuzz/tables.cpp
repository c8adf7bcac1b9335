// The first byte chooses the table.
#include <iterator>

#include "res/DataFolder.h"
#include "res/tables/ZELTableManager.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
  static DataFolder data;
  if (!size) return 0;
  data.write("data/t/table", std::string_view(reinterpret_cast<const char*>(bytes) + 1, size - 1));
  using Load = bool (ZELTableManager::*)(const std::string&);
  // The six loaders have the same signature, so the first byte modulo their number can pick one.
  constexpr Load kLoaders[] = {&ZELTableManager::loadObjectBase, &ZELTableManager::loadHairStyle,
                               &ZELTableManager::loadHeadList,   &ZELTableManager::loadKnight,
                               &ZELTableManager::loadSkillBase,  &ZELTableManager::loadSkillLevelBase};
  ZELTableManager tables;
  // The getters run after a successful load, whichever table it was, so they also meet tables that
  // are still empty. The input's size serves as a varying id.
  if ((tables.*kLoaders[bytes[0] % std::size(kLoaders)])("t/table")) {
    tables.getKnightName(size);
    tables.getSkillLevelBase(1, 1);
    tables.getSkillMagicID(1);
  }
  return 0;
}
