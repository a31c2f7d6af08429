#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"

struct JSON_AdditionalValues;

// The effects of a hit besides its damage.
ENGINE_ENUM(ImpactType, int32_t, None, Fire, Blood, Poison, Electro, Frost, Biohazard, Stunning, Blindness);

// The additional effects of an item's hits, such as fire: their duration and damage.
struct AdditionalValues {
  ENGINE_NESTED_ENUM(ValueType, uint8_t, None = 0, ImpactTime = 50, ImpactDamage = 51);
  ENGINE_NESTED_ENUM(EstimateType, uint8_t, None, Point, Percent);
  struct Value {
    AdditionalValues::ValueType Type{};
    ::ImpactType ImpactType{};
    int Val = 0;
    EstimateType ValueType{};
  };

  AdditionalValues() = default;
  explicit AdditionalValues(const JSON_AdditionalValues& json);

  bool HasImpactType(ImpactType impactType) const;
  std::string ToString() const;

  std::vector<Value> Values;
};
