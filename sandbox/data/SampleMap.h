#pragma once
// The text maps of maps/, whose README explains them. Mistakes in them are thrown, with their file.
#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct SampleMap {
  static constexpr int kMargin = 22;  // blocked cells around the drawing

  struct Cell {
    int x = 0, y = 0;
  };
  struct Area {
    int x = 0, y = 0, width = 0, height = 0;
    bool contains(int cellX, int cellY) const {
      return cellX >= x && cellX < x + width && cellY >= y && cellY < y + height;
    }
    Cell center() const { return {x + width / 2, y + height / 2}; }
  };
  struct Exit {
    std::string name;
    Area area;
    std::string toMap, toSpot;
  };
  struct Zone {
    std::string name;
    Area area;
    std::string music;  // "": the map's
  };
  struct Sound {
    std::string name;
    Cell cell;
  };
  struct PieceKind {
    int image = 0, left = 0;  // see maps/pieces.txt
    std::vector<Area> blocks, opens;
  };
  struct Piece {
    PieceKind kind;
    Cell foot;
  };
  enum class Ground { Grass, Earth, Paving, Water };

  bool isPassable(int x, int y) const {
    return x >= 0 && x < width && y >= 0 && y < height && passable[static_cast<size_t>(y) * width + x];
  }
  // At the top-left corner of cell (x, 2 * row). Beyond the drawing, that of its nearest letter.
  Ground groundAt(int x, int row) const;
  bool isRoadBesideDrawing(int x, int y) const;  // behind an exit

  std::string name, displayName, music;  // name: the file's, without folder and ending
  int picture = 0;                       // its number on the mini map
  int width = 0, height = 0;             // in cells, with the margin
  std::map<std::string, Cell> spots;     // all passable
  std::map<std::string, Area> areas;     // may hold blocked cells
  std::vector<Exit> exits;
  std::vector<Zone> zones;
  std::vector<Sound> sounds;
  std::vector<Piece> pieces;
  std::vector<std::vector<Ground>> ground;  // of the drawing, row by row
  std::vector<bool> passable;               // of all cells, row by row
};

// `folder` is sandbox/data/maps.
std::vector<SampleMap> readSampleMaps(const std::filesystem::path& folder);
std::map<std::string, SampleMap::PieceKind> readPieceKinds(const std::filesystem::path& folder);  // by name
