// The same maps for the older runtime, cut into regions. See src/older/world/map/RegionFormat.h for their
// files.
#include <cstring>

#include "core/settings/Json.h"
#include "engine/engine.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/map/RegionFormat.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/MapLayout.h"
#include "sandbox/data/OlderMapPlace.h"

namespace {

using Ground = SampleMap::Ground;

constexpr int kTile = 64;                          // pixels of a ground picture
constexpr int kTiles = map::kRegionWidth / kTile;  // of a region, both ways
constexpr int kFoot = 64;  // pixels from the lower edge of a piece's picture to its foot

template <class Record>
void append(std::string& to, const Record& record) {
  // Writes the record's bytes as they lie in memory, so a record has to be a plain struct whose
  // layout is that of the file.
  to.append(reinterpret_cast<const char*>(&record), sizeof record);
}

template <size_t N>
void setName(char (&field)[N], const std::string& name) {
  // Longer names are cut to N - 1 characters. The last byte is not written here, so the name is
  // terminated only because callers start from a zeroed record.
  std::strncpy(field, name.c_str(), N - 1);
}

struct Picture {
  int width = 0, height = 0;
  bool isAnimated = false;
};

// Makes the bytes of one region at a time from a sample map. It holds the map by reference, so the
// map must outlive the maker; pictures and pieces are its own copies.
class RegionMaker {
 public:
  RegionMaker(const SampleMap& source, const std::map<std::string, SampleMap::PieceKind>& kinds,
              std::map<int, Picture> pictures)
      : m_source(source), m_pictures(std::move(pictures)), m_pieces(source.pieces) {
    // Pieces planted in the margin join those of the map itself, so buildings() sorts both into
    // regions in the same way.
    const auto margin = plantedMargin(source, kinds);
    m_pieces.insert(m_pieces.end(), margin.begin(), margin.end());
  }

  // Both counts round up, so a map that fills its last region only partly still gets that region.
  // The height is halved first because a tile is as high as two rows of cells.
  int columns() const { return (m_source.width + kTiles - 1) / kTiles; }
  int rows() const { return (m_source.height / 2 + kTiles - 1) / kTiles; }

  std::string region(int column, int row) const {
    // The position in this array is the part's number in the file. The three empty parts keep
    // their entries in the table, with size 0, so that ground and buildings stay fifth and sixth.
    const std::string parts[] = {obstacles(column, row), {}, {}, {}, ground(column, row),
                                 buildings(column, row)};
    std::string table, data;
    append(table, static_cast<uint32_t>(std::size(parts)));
    for (const std::string& part : parts) {
      // The offset is taken before the part is appended and counts from the end of the table: the
      // first part has offset 0, the second the size of the first.
      append(table, StoredPart{static_cast<uint32_t>(data.size()), static_cast<uint32_t>(part.size())});
      data += part;
    }
    return table + data;
  }

 private:
  std::string obstacles(int column, int row) const {
    std::string cells;
    // The outer loop runs over x, so the cells are stored column by column, each as one int.
    // Swapping the loops would mirror the obstacles across the diagonal.
    for (int x = 0; x < map::kColumns; ++x)
      for (int y = 0; y < map::kRows; ++y)
        append(cells, olderObstacle(m_source, column * map::kColumns + x, row * map::kRows + y));
    return cells;
  }

  std::string ground(int column, int row) const {
    StoredGround head{};
    // Tiles and covers are gathered apart because the head, which comes first, needs the number of
    // both and the place where the covers begin.
    std::string tiles, covers;
    for (int y = 0; y < kTiles; ++y)
      for (int x = 0; x < kTiles; ++x) {
        // Positions count across the whole map, not within the region, so quarters, variants and
        // borders carry on over the edge between regions.
        const int tileX = column * kTiles + x, tileY = row * kTiles + y;
        const auto [name, frame] = tileAt(tileX, tileY);
        const std::string image = "\\spr\\map\\ground\\" + name + ".spr";
        // Positions are stored in half tiles, so tile 3 is written as 6. The image's name follows
        // its record directly, without a terminator; the size in the record tells where the next
        // tile begins.
        append(tiles, StoredTile{static_cast<uint16_t>(2 * x), static_cast<uint16_t>(2 * y),
                                 static_cast<uint16_t>(frame), static_cast<uint16_t>(image.size())});
        tiles += image;
        ++head.tiles;
        // Borders have other names, so meadows grow only on tiles with grass at all four corners,
        // where the noise is a multiple of 24.
        if (name == "grass" && mapNoise(tileX, tileY, 2) % 24 == 0) {
          append(covers, meadow(tileX, tileY));
          ++head.covers;
        }
      }
    // Counted from the start of this part, head included, and so known only when all tiles are
    // written.
    head.coverOffset = static_cast<uint32_t>(sizeof head + tiles.size());
    std::string part;
    append(part, head);
    return part + tiles + covers;
  }

  std::pair<std::string, int> tileAt(int x, int y) const {
    // Ground pictures span two by two tiles, and each frame shows a quarter: 0 and 1 above, 2 and
    // 3 below. Tile (3, 1) takes quarter 1 + 2 = 3.
    const int quarter = x % 2 + y % 2 * 2;
    const Ground corners[] = {m_source.groundAt(x, y), m_source.groundAt(x + 1, y),
                              m_source.groundAt(x + 1, y + 1), m_source.groundAt(x, y + 1)};
    if (std::all_of(corners, std::end(corners), [&](Ground corner) { return corner == corners[0]; })) {
      constexpr const char* kNames[] = {"grass", "earth", "paving", "water"};
      // Repeated entries are weights: of ten noise values, three give variant 0, four give 1, two
      // give 2 and one gives 3.
      constexpr int kVariants[] = {0, 0, 0, 1, 1, 1, 1, 2, 2, 3};
      // The noise is asked at half the position, so the four tiles of a block share one variant
      // and their quarters fit together.
      const int variant =
          corners[0] == Ground::Grass ? kVariants[mapNoise(x / 2, y / 2, 1) % std::size(kVariants)] : 0;
      return {kNames[static_cast<int>(corners[0])], 4 * variant + quarter};
    }
    int value = 0;
    // Two bits for each corner, clockwise from the upper left in the lowest bits. Corners 0, 1, 1,
    // 0 give 4 + 16 = 20 and the name "border_020". The values of Ground must therefore stay
    // within 0 to 3.
    for (int i = 0; i < 4; ++i) value |= static_cast<int>(corners[i]) << 2 * i;
    return {textf("border_%03d", value), quarter};
  }

  static StoredCover meadow(int tileX, int tileY) {
    constexpr int kSize = 128, kPatches = 4;
    StoredCover cover{};
    cover.x = OlderMapPlace::kLeft + tileX * kTile + static_cast<int>(mapNoise(tileX, tileY, 10) % kTile);
    // A pixel downwards is two map units, so the vertical position is doubled while the horizontal
    // one is not.
    cover.y =
        OlderMapPlace::kTop + 2 * (tileY * kTile + static_cast<int>(mapNoise(tileX, tileY, 11) % kTile));
    setName(cover.image, "\\spr\\map\\ground\\meadow.spr");
    cover.width = cover.height = kSize;
    cover.frame = static_cast<uint16_t>(mapNoise(tileX, tileY, 3) % kPatches);
    return cover;
  }

  // Buildings that are wider than a cell have a base line; rows of fences divide the ground. Roofs that one
  // can walk under come last.
  std::string buildings(int column, int row) const {
    std::string points, lines, fences, roofs;
    StoredBuildings head{};
    for (const SampleMap::Piece& piece : m_pieces) {
      const OlderMapPlace foot = OlderMapPlace::of(piece.foot);
      // A piece is stored only in the region that holds its foot, even if its picture reaches into
      // others, so it never appears twice.
      if (map::regionAt(foot.x, foot.y) !=
          map::Region{OlderMapPlace::kColumn + column, OlderMapPlace::kRow + row})
        continue;
      const StoredBuilding building = buildingOf(piece, foot);
      // Roofs and fences are told by their image before the flags are looked at. A fence always
      // has a base line, so testing the flags first would count it among the ordinary lines.
      if (piece.kind.image == kRoof) {
        append(roofs, building);
        ++head.aboveHead;
      } else if (piece.kind.image == kFence) {
        append(fences, building);
        ++head.branches;
      } else if (building.flags != 0) {
        append(lines, building);
        ++head.lines;
      } else {
        append(points, building);
        ++head.points;
      }
      ++head.count;
    }
    std::string part;
    append(part, head);
    // The records carry no mark of their group; the order here has to agree with the counts in the
    // head.
    return part + points + lines + fences + roofs;
  }

  StoredBuilding buildingOf(const SampleMap::Piece& piece, const OlderMapPlace& foot) const {
    const SampleMap::PieceKind& kind = piece.kind;
    // Throws if the image has no entry, so picturesOf() must have covered every kind that a map
    // uses.
    const Picture& picture = m_pictures.at(kind.image);
    StoredBuilding building{};
    // Heights are doubled into map units. A picture 192 pixels high starts 2 * (192 - 64) = 256
    // units above the foot and ends 128 below it, which is the 64 pixels of kFoot.
    const int left = foot.x - kind.left * kTile, top = foot.y - 2 * (picture.height - kFoot);
    const int right = left + picture.width, bottom = top + 2 * picture.height;
    const MapPoint3 corners[] = {{left, top, 0}, {right, top, 0}, {right, bottom, 0}, {left, bottom, 0}};
    std::memcpy(building.corners, corners, sizeof corners);
    building.width = static_cast<int16_t>(picture.width);
    building.height = static_cast<int16_t>(picture.height);
    setName(building.image, textf("\\spr\\map\\piece_%02d.spr", kind.image));
    building.frameCount = 1;
    if (picture.isAnimated) building.interval = kFromPicture;
    building.base = {foot.x, foot.y, 0};
    // Who walks on it is drawn in front of it, also on the upper edge of its highest cells.
    if (!kind.opens.empty()) building.base.y -= OlderMapPlace::kCell / 2 + 1;
    // Both start at 0, so the foot's own cell always belongs to the span. A block with x = -1 and
    // width 3 gives west = -1 and east = 1.
    int west = 0, east = 0;  // of its lowest blocked cells
    for (const SampleMap::Area& area : kind.blocks) {
      west = std::min(west, area.x);
      east = std::max(east, area.x + area.width - 1);
    }
    // A piece one cell wide keeps the single point set above and flags of 0, by which buildings()
    // files it under points. A fence goes on, as even a single one divides the ground.
    if (east == west && kind.image != kFence) return building;
    constexpr int kFront = 28;  // the lower edge of its cells
    building.flags = 1;
    // The line runs from the left edge of the westmost cell to the right edge of the eastmost. For
    // west = -1 and east = 1 that is from 96 units left of the foot to 96 right of it, three cells
    // of 64.
    building.base = {foot.x + west * kTile - kTile / 2, foot.y + kFront, 0};
    building.baseEndX = foot.x + east * kTile + kTile / 2;
    building.baseEndY = foot.y + kFront;
    building.offset = static_cast<float>(building.baseEndY);
    return building;
  }

  static constexpr int kFence = 14, kRoof = 46;  // their images in maps/pieces.txt
  static constexpr int kFromPicture = 1;         // the frames' number and interval

  const SampleMap& m_source;
  std::map<int, Picture> m_pictures;
  std::vector<SampleMap::Piece> m_pieces;
};

std::map<int, Picture> picturesOf(const std::map<std::string, SampleMap::PieceKind>& kinds,
                                  const std::filesystem::path& drawn) {
  std::map<int, Picture> pictures;
  for (const auto& [name, kind] : kinds) {
    rapidjson::Document list;
    list.Parse(readFile(drawn / textf("sprites/spr/map/piece_%02d.json", kind.image)).c_str());
    // Kinds that share an image share one entry. More than one frame makes a picture animated.
    pictures[kind.image] = {list["size"][0].GetInt(), list["size"][1].GetInt(), list["frames"].Size() > 1};
  }
  return pictures;
}

}  // namespace

void addOlderMaps(DataBundle& bundle, const std::filesystem::path& folder,
                  const std::filesystem::path& drawn) {
  const auto kinds = readPieceKinds(folder);
  const auto pictures = picturesOf(kinds, drawn);
  std::string list = "[List]\n";
  // The number of a map is its place in the order of readSampleMaps(), from 1, so a map put in
  // between shifts the numbers of all later ones.
  for (int id = 1; const SampleMap& source : readSampleMaps(folder)) {
    const RegionMaker maker(source, kinds, pictures);
    // The corners of the rectangle are inclusive: three columns reach from 100 to 102.
    const int right = OlderMapPlace::kColumn + maker.columns() - 1,
              bottom = OlderMapPlace::kRow + maker.rows() - 1;
    bundle.add("\\maps\\" + source.name + ".wor",
               textf("[MAIN]\nrect=%d,%d,%d,%d\nIsInDoor=0\n", OlderMapPlace::kColumn, OlderMapPlace::kRow,
                     right, bottom));
    for (int row = 0; row < maker.rows(); ++row)
      for (int column = 0; column < maker.columns(); ++column)
        bundle.add(textf("\\maps\\%s\\v_%03d\\%03d_Region_C.dat", source.name.c_str(),
                         OlderMapPlace::kRow + row, OlderMapPlace::kColumn + column),
                   maker.region(column, row));
    const char* const type = source.music == "town" ? "City" : "Field";
    list += textf("%d=%s\n%d_name=%s\n%d_MapType=%s\n", id, source.name.c_str(), id,
                  source.displayName.c_str(), id, type);
    ++id;
  }
  bundle.add("\\settings\\MapList.ini", list);
}
