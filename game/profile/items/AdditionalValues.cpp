#include "game/profile/items/AdditionalValues.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/records/ItemRecords.h"

AdditionalValues::AdditionalValues(const JSON_AdditionalValues& json) {
  for (const auto& item : json.items) {
    Values.push_back(
        {static_cast<ValueType>(item.t), static_cast<ImpactType>(item.it), item.v, static_cast<EstimateType>(item.vt)});
  }
}

bool AdditionalValues::HasImpactType(ImpactType impactType) const {
  return std::ranges::find(Values, impactType, &Value::ImpactType) != Values.end();
}

std::string AdditionalValues::ToString() const {
  std::string text = "[AdditionalValues] Values:\n";
  for (const Value& value : Values) {
    if (&value != Values.data()) text += ",\n";
    text += engine::Format("[Value] Type={0}, ImpactType={1}, Val={2}, ValueType={3}", value.Type, value.ImpactType,
                           value.Val, value.ValueType);
  }
  return text;
}
