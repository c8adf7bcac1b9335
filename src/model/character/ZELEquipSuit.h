#pragma once
// The bonuses that worn pieces of one maker earn together. They are only shown; the server applies them.
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "protocol/ItemRecord.h"

struct SuitRule;
struct SuitTier;
struct _ObjectBase;

class ZELEquipSuit {
 public:
  struct Section {
    std::string title;
    engine::Color3B color;
    std::vector<std::string> lines;
  };

  static constexpr engine::Color3B kValueColor{244, 249, 168}, kFooterColor{86, 255, 0};
  static constexpr char kFooterNote[] = "Khiên và chiến kỳ không tính vào hệ thống bộ trang bị";

  struct Reached {
    const SuitRule* rule;
    const SuitTier* tier;
  };
  static std::vector<Reached> reachedBy(const std::vector<_Object>& items,
                                        const std::function<const _ObjectBase*(uint32_t baseId)>& findRow);
  // The quality section first, then one for each rule that is reached. The items' locations are not tested.
  static std::vector<Section> Build(const std::vector<_Object>& items);
  // The best quality set: 0 to 3 are partial sets and 4 to 7 full ones, of fine, gold, holy and purple
  // pieces. -1: none.
  static int makerSetLevel(const std::vector<_Object>& items);
};
