#pragma once
// The waves that the add-in records of a map send out at water edges.
#include <optional>
#include <vector>

#include "render/map/MapFile.h"
#include "render/map/MapView.h"

// The motion of one wave.
struct SurfWave {
  enum Type { Slow, Fast };

  static SurfWave launch(Type);  // with a random speed
  void step(float dt);           // the wave is over when its opacity is negative

  Type type = Slow;
  float distance = 0, speed = 0, acceleration = 0;
  float opacity = 0, opacitySpeed = 0, opacityAcceleration = 0;
  float scale = 1, scaleSpeed = 0, scaleAcceleration = 0;
};

class SurfWaves {
 public:
  // Forgets the waves of the former map. New ones become children of `surfNode`.
  void initSurfGenerators(const std::vector<stMapAddinData>&, Node* surfNode);
  void updateSurf(float dt, const MapView&);
  void removeWaves();
  size_t waveCount() const { return _surfObjects.size(); }

 private:
  struct SurfGeneratorState {
    stMapAddinData source;
    int64_t nextWaveMs = 0;
  };
  struct SurfObject {
    SurfWave wave;
    Vec2 origin, heading;
    RefPtr<Sprite> sprite;
  };

  void spawnSurfObject(const SurfGeneratorState&);

  Node* _surfNode = nullptr;
  std::vector<SurfGeneratorState> _surfGenerators;
  std::vector<SurfObject> _surfObjects;
};
