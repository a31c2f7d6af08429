#include "game/battle/weapons/BattleAdditionalValues.h"

#include "game/net/battle/state/KitRecords.h"

BattleAdditionalValues ToBattleValues(const battle::AdditionalValuesDC& records) {
  BattleAdditionalValues values;
  for (const battle::AdditionalValueDC& record : records) values.push_back({record.ValueType, record.Value});
  return values;
}
