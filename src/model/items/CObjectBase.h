#pragma once
// The base of the things that a player owns and a table cell can show: items and learned skills.
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Text.h"

class CObjectBase {
 public:
  static constexpr uint32_t kNoId = 0xFFFFFFFF;
  static constexpr size_t kMaxNameBytes = 128;

  virtual ~CObjectBase() = default;

  virtual void Run(long /*elapsedMs*/) {}
  virtual void Draw(engine::Vec2 /*at*/, unsigned /*flags*/) {}
  virtual void Release() { m_id = kNoId; }

  uint32_t GetID() const { return m_id; }
  void SetID(uint32_t id) { m_id = id; }
  const std::string& GetName() const { return m_name; }
  void SetName(std::string_view name) { m_name = engine::cutText(name, kMaxNameBytes); }

  // Nothing calls these.
  virtual bool CanRemove() const { return m_removable; }
  virtual bool IsDie() const { return false; }
  virtual bool IsVisible() const { return true; }
  virtual bool IsEnabled() const { return true; }

 protected:
  std::string m_name;
  bool m_removable = false;
  uint32_t m_id = kNoId;
};
