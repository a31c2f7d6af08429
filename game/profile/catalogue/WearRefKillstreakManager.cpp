/*
 * Resolves the killstreaks of each piece of clothing while loading, so that a lookup needs only
 * the wear id and the slot.
 */
#include "game/profile/catalogue/WearRefKillstreakManager.h"

#include "engine/base/Format.h"
#include "game/profile/kits/KitSlots.h"
#include "game/records/ItemRecords.h"

std::string WearKillstreak::ToString() const {
  return engine::Format("JSON_WearRefKillstrike id:{0} ks id 1:{1} ks id 2:{2}", WearId, KillstreakFirstId,
                        KillstreakSecondId);
}

void WearRefKillstreakManager::LoadWearKillstreak(const JSON_WEAR_REF_KILLSTREAK& json,
                                                  const ItemList<KillStreak>& killstreaks) {
  for (const JSON_WearRefKillstrike& record : json.d) {
    // A later record for the same wear replaces the earlier one. The ids are kept even if FindItem
    // finds nothing, so ToString can still show them.
    _wearRefKillstreak[record.i] = {record.i, record.i1, record.i2, FindItem(killstreaks, record.i1),
                                    FindItem(killstreaks, record.i2)};
  }
}

KillStreak* WearRefKillstreakManager::GetKillstreak(int wearId, int slot) const {
  const auto found = _wearRefKillstreak.find(wearId);
  if (found == _wearRefKillstreak.end()) return nullptr;
  // Other slot values give null, as does an unknown wear above.
  if (slot == KillStreakSlot::First) return found->second.KillstreakFirst.Get();
  return slot == KillStreakSlot::Second ? found->second.KillstreakSecond.Get() : nullptr;
}
