// One text as each of the XML files, and as chat text.
#include "render/catalogs/ZELEffectManager.h"
#include "render/catalogs/ZELEmotionInfo.h"
#include "render/catalogs/ZELFaceInfo.h"
#include "render/map/GraphicPacks.h"
#include "render/particles/WeatherTable.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  ZELEffectManager().parseXml(text);
  ZELEmotionInfo().parseXml(text);
  GraphicPacks().parseXml(text);
  parseWeatherTable(text, "m");
  ZELFaceInfo faces;
  faces.parseXml(text);
  faces.picCharToEsc(faces.escToPicChar(text));
  return 0;
}
