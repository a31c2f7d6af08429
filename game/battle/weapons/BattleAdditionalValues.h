#pragma once

#include <cstdint>
#include <vector>

namespace battle {
struct AdditionalValueDC;
enum class ItemValueType : uint8_t;
}  // namespace battle

// One change that an item makes to a weapon.
struct BattleAdditionalValue {
  battle::ItemValueType ValueType{};
  float Value = 0;  // percent for speed and spreads, magnification for optics, metres for a silencer
};

using BattleAdditionalValues = std::vector<BattleAdditionalValue>;

BattleAdditionalValues ToBattleValues(const std::vector<battle::AdditionalValueDC>& records);
