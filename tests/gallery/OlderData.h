#pragma once
#include "Gallery.h"
#include "app/GameApplication.h"
#include "core/files/Paths.h"
#include "core/packs/KPakList.h"
#include "core/settings/Settings.h"
#include "core/text/CXmlStream.h"
#include "core/text/Translate.h"
#include "res/ResFile.h"
#include "res/archives/PakManifest.h"
#include "world/shell/ClientValues.h"

// The sample data of the older game, for the pages that show its windows.
inline void openOlderData() {
  app().files.setSearchPaths({ZEL_SAMPLE_DATA "/update/", ZEL_SAMPLE_DATA "/packaged/"});
  setSettings(Settings(app().files.readText("client.ini")));  // with the key of the packs
  setUpDataFiles();
  ForgetAllPacks();
  PakManifest::getInstance().scanDir(ZEL_SAMPLE_DATA "/update/data");
  m_SDcardDirPath = ZEL_SAMPLE_DATA "/update/";
  m_SDcardDirPathNoLine = ZEL_SAMPLE_DATA "/update";
  _clientlanguage = 2;
  language_mobile = "string_vn.xml";
  _language_FontPath = "fonts/simli.ttf";
  __FontSize = 14;
  static KPakList packs;
  packs.Open("\\data\\older.ini");
}
