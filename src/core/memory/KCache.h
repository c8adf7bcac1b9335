#pragma once
// Named nodes, and a cache of them that forgets what was not used for longest.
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
  virtual KCacheNode* NewNode(const char* name);                    // the node of that name, loaded when new
  virtual KCacheNode* GetNode(const char* name, KCacheNode* hint);  // the hint is used when it has that name
  virtual bool LoadNode(KCacheNode*) { return false; }
  virtual void FreeNode(KCacheNode*) {}
  virtual void Release();  // a subclass calls it in its destructor, while its FreeNode still answers
  virtual ~KCache() { KCache::Release(); }

  void Prepare();  // between two rounds: frees the data of cold nodes
  void ClearNode(const char* name);
  int maximum() const { return m_maximum; }
  const KStrList& nodes() const { return m_nodes; }  // the most recently used first

 private:
  KCacheNode* enter(KCacheNode*, const char* name);

  int m_maximum = 256, m_keep = 256;
  KStrList m_nodes;
};
