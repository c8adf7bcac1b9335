#pragma once
#include "engine/engine.h"
#include "older/world/shell/Records.h"

// An item that a window shows, as it hands it to popups and buttons.
struct KUiItemdObject {
  int kind = 0;      // of UiObject
  int index = 0;     // the item's slot; of shops and stalls: the goods' position
  int position = 0;  // in the listing; -1: it was tapped
  int serverId = 0;
  int x = 0, y = 0, width = 1, height = 1;  // in cells
  int container = 0;                        // a container code of items/Places.h
  int row = 0, column = 0;                  // in a list
  Rect rect;                                // on the screen, when it was tapped

  KUiItemdObject() = default;
  template <class Object>  // KUiObjAtPlace or KUiObjAtRegion
  KUiItemdObject(const Object& object, int container)
      : kind(object.kind),
        index(object.index),
        x(object.x),
        y(object.y),
        width(object.width),
        height(object.height),
        container(container) {}

  KUiObjAtRegion in(int container) const {
    return {.kind = kind,
            .index = index,
            .x = x,
            .y = y,
            .width = width,
            .height = height,
            .container = container};
  }
};
