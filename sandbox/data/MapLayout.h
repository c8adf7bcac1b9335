#pragma once
#include "render/map/MapFile.h"
#include "sandbox/data/SampleMap.h"

// Chooses the tiles, objects, waves and sounds that show a text map. The image numbers are those of
// sandbox/pictures/land/tiles.py; a zone's id is its place in the map's list, from 1.
MapFile layOutMap(const SampleMap&, const std::map<std::string, SampleMap::PieceKind>& pieceKinds);

// The hedge and the forest around the walkable land.
std::vector<SampleMap::Piece> plantedMargin(const SampleMap&,
                                            const std::map<std::string, SampleMap::PieceKind>& pieceKinds);

// A fixed pseudo-random number for a place, so that the same sources give the same map.
uint32_t mapNoise(int x, int y, uint32_t purpose);
