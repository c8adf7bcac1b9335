/*
 * Loads particle textures by name and keeps the outcome of each attempt. A loaded texture is found
 * again in the application's picture store, and a name that failed goes into a shared set, so
 * neither case reads the file twice. The table gives the names that particle files refer to by
 * number.
 */
#include "render/particles/ParticleTextures.h"

#include <unordered_set>

#include "core/Singleton.h"
#include "res/ResFile.h"

namespace {

struct FailedTextures {
  std::unordered_set<std::string> names;
};

}  // namespace

// Files store positions in this table, so entries must keep their order. The number in a name is
// no guide: index 39 is particle040_quake.
const char* const g_zelParticleTexName[] = {
    "Particle000_bubble",
    "Particle001_circle",
    "Particle002_cloud",
    "Particle003_flare",
    "Particle004_spark",
    "Particle005_FireSprite",
    "Particle006_BlowRed0",
    "Particle007_BlowRed1",
    "Particle008_BlowRed2",
    "Particle009_BlueDirt",
    "Particle010_BlueFlare",
    "Particle011_Cloud",
    "Particle012_Corona0",
    "Particle013_Corona1",
    "Particle014_Ring",
    "Particle015_BigFlare",
    "Particle016_RainDrop",
    "Particle017_Fire1",
    "Particle018_Fire2",
    "Particle019_Fire3",
    "Particle020_FireGray",
    "Particle021_FountainBlack",
    "Particle022_FountainBlue",
    "Particle023_Grass",
    "Particle024_Green",
    "Particle025_Marble",
    "Particle026_NebulaSprite",
    "Particle027_Rain",
    "Particle028_Snow",
    "Particle029_Dot0",
    "Particle030_Dot1",
    "Particle031_Dot2",
    "Particle032_Dot3",
    "Particle033_ParticleBlue1",
    "Particle034_ParticleYellow",
    "Particle035_RedFlare",
    "Particle036_Star",
    "particle037_corona2",
    "particle038_corona3",
    "particle040_quake",
    "particle041_bluelover",
    "particle041_bluerose9and99",
    "particle041_money",
    "particle042_bluerose999",
    "yanhua0001",
    "yanhua0005",
    "yanhua0008",
    "yujinxiang9",
    "yujinxiang99",
};

Texture* ZELLoadParticleTexture(const std::string& name) {
  if (name.empty()) return nullptr;
  // The prefix separates these textures from other pictures in the store.
  const std::string key = "zel_particle/" + name;
  if (Texture* known = app().pictures.texture(key)) return known;
  auto& failed = singleton<FailedTextures>().names;
  if (failed.contains(name)) return nullptr;

  const auto bytes = readResFile("datas\\particle\\" + name + ".tga");
  Texture* texture = bytes ? app().pictures.add(key, Bytes(*bytes)) : nullptr;
  // A file that can't be read and one that yields no texture are both remembered, and nothing here
  // empties the set.
  if (!texture) failed.insert(name);
  return texture;
}
