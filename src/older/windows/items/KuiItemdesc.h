#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/engine.h"
#include "older/windows/items/ItemRef.h"
#include "older/world/items/ItemLines.h"

class KItem;

// Describes one item on a panel beside its cell. The first touch closes it; it also reaches a key or another
// item of a window, so that the keys act on the item that was tapped last. It also closes once the item has
// moved, gone or got another price, so its keys never act on another.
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
  void update(float) override;
  // A touch on that node closes the popup and still reaches the node.
  void letThrough(Node* node);

 protected:
  virtual void addDialogData();        // of one of the player's items
  virtual void addshopdesc(int shop);  // of a shop's goods
  virtual std::vector<ItemLine> linesOf(const KItem&, const ItemView&) const;
  virtual std::vector<ItemLine> goodsLinesOf(const KItem&, int number) const;
  virtual float titleSize() const { return 0; }  // 0: as the other lines
  void fill(const KItem&, const std::vector<ItemLine>&);
  void closePopLayer();
  ItemView viewOf() const;

  KUiItemdObject m_object;
  int m_shop = -1;  // whose goods it describes
  ItemView::Mode m_mode = ItemView::Plain;

 private:
  bool began(const Touch&);
  bool letsThrough(Vec2 at) const;
  float addPicture(const KItem&, float height);  // how much it takes at the left
  void place();

  struct Thing {
    uint32_t id = 0;
    int price = 0;  // in a stall
    int place = 0, x = 0, y = 0;
    bool operator==(const Thing&) const = default;
  };
  Thing thing() const;  // what its slot holds now

  std::optional<Thing> m_thing;  // as it was described; none: goods of a shop
  Closed m_closed;
  WeakPtr<Node> m_panel;
  WeakPtr<Node> m_through;
  engine::TouchListener* m_listener = nullptr;
};
