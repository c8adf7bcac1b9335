#pragma once

// Finds a way on the current map and follows it.
class FaceBook_link {
 public:
  void reSet(bool) {}
};
