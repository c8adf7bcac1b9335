// The first byte chooses the kind of file.
#include "res/DataFolder.h"
#include "res/tables/ZELPropertyManager.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
  static DataFolder data;
  if (!size) return 0;
  // The name decides which loader meets the bytes, so each of the four gets its share of inputs.
  constexpr const char* kNames[] = {"data/datas/magic/0000.pro", "data/datas/magic/0001.pro",
                                    "data/datas/character/0001.pro",
                                    "data/datas/tables/characterstatebase.tbl"};
  const std::string name = kNames[bytes[0] % 4];
  const std::string path =
      data.write(name, std::string_view(reinterpret_cast<const char*>(bytes) + 1, size - 1));
  // The folder is shared by all inputs, so what was looked up for the previous one must not answer
  // for this one.
  ForgetAllPacks();

  ZELPropertyManager properties;
  properties.loadMagicProperty();
  properties.loadCharacterStateBase();
  for (int id = 0; id < 5; ++id) {
    properties.computeEffectImpactDelayMs(id, 200);
    if (const auto* magic = properties.getMagicProperty(id))
      properties.getMagicPropertyIDByName(magic->name.text());
  }
  const CharacterDataProperty* model = properties.getCharacterProperty(1);
  // Comparing the priority reads from the action itself, not just its address.
  for (int i = 0; const auto* action = model->action(i); ++i)
    if (action->priority == INT32_MIN) break;
  // Otherwise the next input, under another name, would be loaded together with this file.
  std::filesystem::remove(path);
  return 0;
}
