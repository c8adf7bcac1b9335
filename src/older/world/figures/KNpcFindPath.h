#pragma once

// Finds the direction of the next step to a destination: straight on, or round an obstacle along the eight
// main directions. It plans no path.
class KNpcFindPath {
 public:
  void Init(int npcIndex);
  // The position is in 1/1024 map units, destination and step are in map units.
  // 1: go to `outDir`; 0: stand; -1: the character is in no valid region.
  int GetDir(int x, int y, int currentDir, int destX, int destY, int step, int* outDir);
  int CheckBarrierMin(int dx, int dy) const;  // 0: free, 255: outside of the map

  // Nothing calls these.
  static int CheckDistance(int x1, int y1, int x2, int y2, int distance);  // 1: at least so far apart
  static int Dir64To8(int dir) { return (dir + 4) / 8 % 8; }
  static int Dir8To64(int dir) { return dir * 8; }

 private:
  int avoid(int dir, int step, int* outDir);
  int beginToAvoid(int dir, int step, int* outDir);
  int probe(int dir, int step) const;
  void forget();

  int m_NpcIndex = 0;
  int m_DestX = 0, m_DestY = 0;
  int m_TryCount = 0, m_MaxTry = 30;
  bool m_Avoiding = false;
  int m_TurnSide = 0;  // 1: towards higher directions
  int m_BlockedStart = 0;
};
