#pragma once
#include <functional>
#include <vector>

#include "engine/engine.h"
#include "older/windows/items/ItemRef.h"
#include "older/world/items/ItemLines.h"

class KItem;

// Describes one item on a panel beside its cell. The first touch closes it; it also reaches a key of the
// window.
class KuiItemdesc : public Layer {
 public:
  using Closed = std::function<void()>;
  static KuiItemdesc* create(const KUiItemdObject&, Closed, ItemView::Mode = ItemView::Plain);
  static KuiItemdesc* createForGoods(int shop, const KUiItemdObject&);
  bool init(const KUiItemdObject&, Closed, ItemView::Mode);
  ~KuiItemdesc() override;

  Size getLayerSize() const { return m_panel->size(); }
  Vec2 getLayerPos() const { return m_panel->position(); }
  virtual void setLayerPos(Vec2 at) { m_panel->setPosition(at); }
  // A touch on that node closes the popup and still reaches the node.
  void letThrough(Node* node) { m_through = node; }

 protected:
  virtual void addDialogData();        // of one of the player's items
  virtual void addshopdesc(int shop);  // of a shop's goods
  virtual std::vector<ItemLine> linesOf(const KItem&, const ItemView&) const;
  virtual float titleSize() const { return 0; }  // 0: as the other lines
  void fill(const KItem&, const std::vector<ItemLine>&);
  void closePopLayer();
  ItemView viewOf() const;
  Node& panel() const { return *m_panel; }

  KUiItemdObject m_object;
  ItemView::Mode m_mode = ItemView::Plain;

 private:
  bool began(const Touch&);
  bool letsThrough(Vec2 at) const;
  float addPicture(const KItem&, float height);  // how much it takes at the left
  void place();

  Closed m_closed;
  WeakPtr<Node> m_panel;
  WeakPtr<Node> m_through;
};
