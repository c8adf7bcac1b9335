#pragma once
// A least-recently-used cache of named nodes.
#include "core/memory/KNode.h"
#include "core/text/TextBuffer.h"

class KStrNode : public KNode {
 public:
  virtual const char* GetName() const { return m_name; }
  virtual void SetName(const char* name) { TextBuffer(m_name).set(name ? name : ""); }

 private:
  char m_name[80] = "";
};

class KStrList : public KList {
 public:
  KStrNode* Find(const char* name) const;
};

class KCacheNode : public KStrNode {
 public:
  void* m_data = nullptr;  // what LoadNode loaded
  bool m_used = false;     // since the last Prepare
};

class KCache {
 public:
  virtual void Init(int count);
  virtual KCacheNode* NewNode(const char* name);                    // finds the node, or creates and loads it
  virtual KCacheNode* GetNode(const char* name, KCacheNode* hint);  // returns `hint` if it has that name
  virtual bool LoadNode(KCacheNode*) { return false; }
  virtual void FreeNode(KCacheNode*) {}
  virtual void Release();  // subclasses call this in their destructor, while their FreeNode is still callable
  virtual ~KCache() { KCache::Release(); }

  void Prepare();  // call between rounds: frees the data of unused nodes
  void ClearNode(const char* name);
  int maximum() const { return m_maximum; }
  const KStrList& nodes() const { return m_nodes; }  // the most recently used first

 private:
  KCacheNode* enter(KCacheNode*, const char* name);

  int m_maximum = 256, m_keep = 256;
  KStrList m_nodes;
};
