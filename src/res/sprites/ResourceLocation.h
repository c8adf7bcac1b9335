#pragma once
// Where a picture or an animation lies: a pack or folder such as "interfaces", a group in it, a frame in
// that.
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

  // What counts everywhere: the number, or what stands in for -1.
  int32_t effectiveGroup() const { return group != -1 ? group : groupFallback; }
  int32_t effectiveFrame() const { return frame != -1 ? frame : frameFallback; }

  std::string name;  // may begin with "data/" and carry an extension
  int32_t group = 0, groupFallback = 0;
  int32_t frameFallback = 0;
  int32_t frame = 0;  // in files of several animations: which of them
};

// Parts of the map have no single pictures: where their group's file is missing, all of the group is.
bool isMapResourceName(const stResourceLocation&);
