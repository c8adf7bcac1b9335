/*
 * Keeps numbered task values in two maps and reports a changed saved one to the game layer.
 */
#include "older/world/player/KPlayerTask.h"

#include <utility>

#include "older/world/shell/GameLayer.h"

namespace {

constexpr bool isTask(int id) { return id >= 0 && id <= 9999; }

}  // namespace

int KPlayerTask::get(const Values& values, int id) {
  const auto found = values.find(static_cast<uint32_t>(id));
  return isTask(id) && found != values.end() ? found->second : 0;
}

void KPlayerTask::SetSaveVal(int id, int value) {
  if (!isTask(id)) return;
  // A missing entry starts as 0, so storing 0 under a new id reports nothing.
  const bool isNew = std::exchange(m_Save[static_cast<uint32_t>(id)], value) != value;
  if (isNew) gameLayer().upTaskdata(id);
}

void KPlayerTask::SetClearVal(int id, int value) {
  if (isTask(id)) m_Clear[static_cast<uint32_t>(id)] = value;
}
