// Only story scripts use this, and nothing runs those.
#include "core/memory/KCache.h"

#include <cstdio>

#include "core/text/Strings.h"

KStrNode* KStrList::Find(const char* name) const {
  for (KNode* node = GetHead(); node; node = node->GetNext())
    if (auto* const named = static_cast<KStrNode*>(node); g_StrCmp(named->GetName(), name)) return named;
  return nullptr;
}

void KCache::Init(int count) {
  m_maximum = m_keep = count;
  std::printf(" KCache::Init(%d) OK!!!..\n", count);
}

// Names the node before LoadNode, so that the loader can tell from it what to load. The result of
// the load is ignored: the node stays listed either way.
KCacheNode* KCache::enter(KCacheNode* node, const char* name) {
  node->SetName(name);
  m_nodes.AddHead(node);
  LoadNode(node);
  node->m_used = true;
  return node;
}

KCacheNode* KCache::NewNode(const char* name) {
  if (KStrNode* const known = m_nodes.Find(name)) return static_cast<KCacheNode*>(known);
  auto* const coldest = static_cast<KCacheNode*>(m_nodes.GetTail());
  if (!coldest || m_nodes.GetCount() < m_maximum) return enter(new KCacheNode, name);
  // The node at the tail was used in this round and its data may still be needed, so the cache
  // grows instead: a full 256 becomes 257.
  if (coldest->m_used) {
    ++m_maximum;
    return enter(new KCacheNode, name);
  }
  coldest->Remove();
  FreeNode(coldest);
  return enter(coldest, name);
}

KCacheNode* KCache::GetNode(const char* name, KCacheNode* hint) {
  // A node that was recycled for another name fails this test. A deleted one can't be tested, so
  // hints must be dropped after ClearNode or Release.
  if (!hint || !g_StrCmp(hint->GetName(), name)) return NewNode(name);
  // AddHead unlinks the node first, so this moves it to the front.
  m_nodes.AddHead(hint);
  hint->m_used = true;
  return hint;
}

void KCache::Prepare() {
  auto* node = static_cast<KCacheNode*>(m_nodes.GetTail());
  for (int count = m_maximum; count > m_keep && node && !node->m_used; --count) {
    FreeNode(node);
    node = static_cast<KCacheNode*>(node->GetPrevious());
  }
  // Starts a new round: NewNode may recycle a node again until its next use.
  for (KNode* all = m_nodes.GetHead(); all; all = all->GetNext())
    static_cast<KCacheNode*>(all)->m_used = false;
}

void KCache::ClearNode(const char* name) {
  if (!name || !*name) return;
  auto* const node = static_cast<KCacheNode*>(m_nodes.Find(name));
  if (!node) return;
  node->Remove();
  FreeNode(node);
  delete node;
}

void KCache::Release() {
  while (auto* const node = static_cast<KCacheNode*>(m_nodes.TakeHead())) {
    FreeNode(node);
    delete node;
  }
}
