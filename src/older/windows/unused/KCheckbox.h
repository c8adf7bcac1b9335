#pragma once
#include <string>

#include "engine/engine.h"

// A box with two pictures and a text to its right. It changes only by `click`.
class KCheckbox : public Sprite {
 public:
  static KCheckbox* create(const std::string& off, const std::string& on, const std::string& text, bool isOn);
  bool click();  // the new state
  bool getStatus() const;

 private:
  WeakPtr<Sprite> m_off, m_on;
};

// Reads a number from the beginning of a text; returns 1, or 0 without one.
int CcharToDouble(const char* text, double& value);
