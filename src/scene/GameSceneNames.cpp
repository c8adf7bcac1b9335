// The names of guilds and families, fetched by id when a label first needs them.
#include "model/EventNames.h"
#include "protocol/Names.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

// Turns the ids of guilds and families into names by means of a cache. A getter returns the known
// name, or an empty string after queueing a request; sendNameRequest sends the queue one by one,
// and a setter stores a name, renews the labels that show it and emits an event. The two globals
// hold the names for the main player's own ids.
std::string g_myUnionName, g_mySeptName;

namespace {
constexpr float kRequestIntervalSeconds = 0.25f;
}

std::string ZELGameScene::getUnionNameByID(uint32_t id) {
  if (const auto known = m_unionNames.find(id); known != m_unionNames.end()) return known->second;
  // insert reports true only for a new id, so a label that asks again and again queues one
  // request.
  if (m_requestedUnionNames.insert(id).second) m_nameRequests.push_back({.id = id, .sept = false});
  return {};
}

std::string ZELGameScene::getSeptNameByID(uint32_t id) {
  if (const auto known = m_septNames.find(id); known != m_septNames.end()) return known->second;
  if (m_requestedSeptNames.insert(id).second) m_nameRequests.push_back({.id = id, .sept = true});
  return {};
}

void ZELGameScene::setUnionNameByID(uint32_t id, const std::string& name) {
  m_unionNames[id] = name;
  if (m_mainPlayer && m_mainPlayer->unionId() == id) g_myUnionName = name;
  for (const auto& [key, entity] : m_entities)
    if (entity->m_isCharacter && entity->unionId() == id) entity->refreshNameLabel();
  app().events.emit(events::kRefreshUnionSept);
}

void ZELGameScene::setSeptNameByID(uint32_t id, const std::string& name) {
  m_septNames[id] = name;
  if (m_mainPlayer && m_mainPlayer->septId() == id) g_mySeptName = name;
  for (const auto& [key, entity] : m_entities)
    if (entity->m_isCharacter && entity->septId() == id) entity->refreshNameLabel();
  app().events.emit(events::kRefreshUnionSept);
}

void ZELGameScene::sendNameRequest(float dt) {
  m_nameRequestElapsed += dt;
  // The time goes on while the queue is empty, so the first request after a pause leaves at once
  // and those behind it follow at intervals of 0.25 seconds.
  if (m_nameRequestElapsed < kRequestIntervalSeconds || m_nameRequests.empty()) return;
  m_nameRequestElapsed = 0;
  const stZELRequestUnionSeptName request = m_nameRequests.front();
  m_nameRequests.pop_front();
  // Both kinds of request are sent in the same struct and differ only in the message id.
  send(UnionNameRequest{.id = request.id}, request.sept ? SeptNameRequest::kId : UnionNameRequest::kId);
}
