#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/Global.h"
#include "net/Message.h"
#include "older/world/shell/Records.h"
#include "protocol/older/ItemViews.h"

// Goods of another player's stall, and the item that someone linked in the chat. All are real items, so that
// windows can describe them.
class KSellItem {
 public:
  static constexpr size_t kMost = 60;
  struct Entry {
    int ItemIndex = 0;  // 0: empty
    std::array<int, 2> Extra{};
    int Price = 0;
    uint8_t PriceCurrency = 0;
  };

  uint32_t OwnerId = 0;
  std::string OwnerName;

  void ApplyViewItem(uint32_t owner);  // asks the server for a stall's goods
  void GetData(const Message&, int update);
  int GetDataL(const Message&, int keep);  // 0: the link has expired
  void Check(int serverCount, uint32_t owner);
  static void UpdateItem(uint32_t owner);
  void DeleteAll(int keep);  // keep: the items live until the next call, for windows that still show them
  void DeleteLAll(int keep);
  int FindIdx(int item) const;
  const Entry& saleEntry(int i) const { return m_sale.entries[static_cast<size_t>(i)]; }

  // Nothing calls these.
  void Init();
  static void UpdateLianItem(uint32_t, const char*) {}
  static void CheckLian(int ok, uint32_t, const char*);
  int FindIdx_lian(int item) const;
  int GetCount() const { return m_sale.count; }
  int GetLCount() const { return m_link.count; }

 private:
  struct List {
    std::array<Entry, kMost> entries;
    std::array<int, kMost> ids{}, oldItems{};
    int count = 0;
    void add(const Entry&, int id);
    void clear(bool keep);
    int idOf(int item) const;
  };
  List m_sale, m_link;
  std::vector<OfferedItem> m_pending;  // of pages that others follow
};
inline Global<KSellItem> g_cSellItem;

KUiPlayerItem playerItem(uint32_t id);  // of a character by its id; empty if it isn't in sight
