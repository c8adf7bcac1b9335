#pragma once
// Identifies a picture or an animation: a pack or folder such as "interfaces", a group in it, and a frame.
#include <cstdint>
#include <string>

struct stResourceLocation {
  stResourceLocation() = default;
  stResourceLocation(const char* resource, int32_t groupNumber, int32_t frameNumber)
      : name(resource ? resource : ""),
        group(groupNumber),
        groupFallback(groupNumber),
        frameFallback(frameNumber),
        frame(frameNumber) {}
  stResourceLocation(const std::string& resource, int32_t groupNumber, int32_t frameNumber)
      : stResourceLocation(resource.c_str(), groupNumber, frameNumber) {}

  // The values to use: each number, or its fallback if it is -1.
  int32_t effectiveGroup() const { return group != -1 ? group : groupFallback; }
  int32_t effectiveFrame() const { return frame != -1 ? frame : frameFallback; }

  std::string name;  // may begin with "data/" and carry an extension
  int32_t group = 0, groupFallback = 0;
  int32_t frameFallback = 0;
  int32_t frame = 0;  // in a file with several animations: the animation number
};

// Map resources have no single-picture files: if the group's file is missing, the whole group is missing.
bool isMapResourceName(const stResourceLocation&);
