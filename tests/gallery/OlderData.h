#pragma once
#include <filesystem>

#include "Gallery.h"
#include "app/GameApplication.h"
#include "core/files/Paths.h"
#include "core/packs/KPakList.h"
#include "core/settings/Settings.h"
#include "core/text/CXmlStream.h"
#include "core/text/Translate.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "res/ResFile.h"
#include "res/archives/PakManifest.h"

// The sample data of the older game, for the pages that show its windows. They write files beside it, so it
// is seen through links in a folder of the gallery's own.
inline void openOlderData() {
  namespace fs = std::filesystem;
  g_ScenePlace->ClosePlace();  // an earlier page's map: its loader reads the packs
  const fs::path data = ZEL_SAMPLE_DATA "/update", storage = app().files.writableFolder() + "older";
  fs::remove_all(storage);
  fs::create_directories(storage);
  for (const auto& entry : fs::recursive_directory_iterator(data)) {
    const fs::path place = storage / entry.path().lexically_relative(data);
    if (entry.is_directory())
      fs::create_directories(place);
    else
      fs::create_symlink(entry.path(), place);
  }
  app().files.setSearchPaths({storage.string() + "/", ZEL_SAMPLE_DATA "/packaged/"});
  setSettings(Settings(app().files.readText("client.ini")));  // with the key of the packs
  setUpDataFiles();
  ForgetAllPacks();
  PakManifest::getInstance().scanDir((storage / "data").string());
  m_SDcardDirPath = storage.string() + "/";
  m_SDcardDirPathNoLine = storage.string();
  _clientlanguage = 2;
  language_mobile = "string_vn.xml";
  _language_FontPath = "fonts/simli.ttf";
  __FontSize = 14;
  static KPakList packs;
  packs.Open("\\data\\older.ini");
}

// The same for windows of the running game, which ask the older world for what they show.
inline KCoreShell& openOlderWorld() {
  openOlderData();
  static KCoreShell shell;
  g_pCoreShell = &shell;
  g_InitCore();
  return shell;
}
