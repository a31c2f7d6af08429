/*
 * Describes the answers about weapons and boosters, and adds the rules that a list of keys cannot
 * express. SwitchWeaponResponse accepts a second form of its ammunition data, and
 * ActivateBoosterResponse insists on a booster. Both also log their refusals themselves, together
 * with the record as far as it has been decoded.
 */
#include "game/net/battle/responses/WeaponResponses.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(LaunchColdWeaponResponse) {
  is.Base<ActionResponse>();
  is.OptionalKey<&LaunchColdWeaponResponse::BotActorNr>(0);
  // If the key is missing, the field stays false.
  is.OptionalKey<&LaunchColdWeaponResponse::IsQuickShot>(1);
}

ENGINE_DESCRIBE(SwitchWeaponResponse) {
  using Self = SwitchWeaponResponse;
  is.Base<ActionResponse>();
  is.OptionalKey<&Self::WpnSlotIndexToSelect>(2);
  is.OptionalKey<&Self::WpnIDToRevert>(5);
  is.OptionalKey<&Self::WhenSwitchingWillFinish>(4);
  is.OptionalKey<&Self::BotActorID>(1);
  is.OptionalKey<&Self::InterruptedReloadingWpnData>(9);
}

void SwitchWeaponResponse::ReadRest(const Dictionary& table) {
  // In an older form of the response, the weapon's id and its loaded and reserved ammunition have separate keys.
  constexpr uint8_t kWeaponKey = 6, kLoadedKey = 7, kReservedKey = 8;
  // Relies on the described keys having been read before. Data from key 9 has priority; otherwise
  // all three older keys must be there, since some of them alone would not make a complete value.
  // For example, 40, 12 and 90 under keys 6, 7 and 8 give {40, 12, 90}; without key 8 the field
  // stays empty.
  if (InterruptedReloadingWpnData || !table.Has(kWeaponKey) || !table.Has(kLoadedKey) || !table.Has(kReservedKey))
    return;
  InterruptedReloadingWpnData = {table.Get<int>(kWeaponKey), table.Get<int16_t>(kLoadedKey),
                                 table.Get<int16_t>(kReservedKey)};
}
// Logs every refusal, without the test for IsSuperseded that ActionResponse makes.
void SwitchWeaponResponse::OnRefused(const ClassInfo&, const OperationResponse& response) const {
  Log::Error("SwitchWeaponResponse invalid response. ReturnCode={0}({0:D}), DebugMessage={1}, parsedData={2}",
             ReturnCode{response.returnCode}, response.debugMessage, *this);
}

ENGINE_DESCRIBE(ReloadWeaponResponse) {
  using Self = ReloadWeaponResponse;
  is.Base<ActionResponse>();
  is.Key<&Self::WeaponID>(1);
  is.OptionalKey<&Self::TimeWhenReloadingWillBeFinished>(2);
  is.OptionalKey<&Self::LoadedAmmo>(3);
  is.OptionalKey<&Self::ReservedAmmo>(4);
  is.OptionalKey<&Self::BotActorID>(0);
}

ENGINE_DESCRIBE(DropWeaponResponse) {
  is.Base<ActionResponse>();
  is.OptionalKey<&DropWeaponResponse::BotActorID>(0);
  // Key 1 is a whole dictionary here, but the number of the drop in DroppedWeaponVerdict.
  is.Key<&DropWeaponResponse::DropData>(1);
}

ENGINE_DESCRIBE(DroppedWeaponVerdict) {
  is.Base<ActionResponse>();
  is.OptionalKey<&DroppedWeaponVerdict::BotActorID>(0);
  is.Key<&DroppedWeaponVerdict::DropID>(1);
}

ENGINE_DESCRIBE(PickDroppedWeaponResponse) {
  is.Base<DroppedWeaponVerdict>();
  is.OptionalKey<&PickDroppedWeaponResponse::PickedWeaponData>(2);
  is.OptionalKey<&PickDroppedWeaponResponse::LoadedAmmo>(3);
  is.OptionalKey<&PickDroppedWeaponResponse::ReservedAmmo>(4);
}

ENGINE_DESCRIBE(WeaponPartVerdict) {
  is.Base<ActionResponse>();
  is.OptionalKey<&WeaponPartVerdict::BotActorID>(0);
  is.Key<&WeaponPartVerdict::WeaponID>(1);
  is.Key<&WeaponPartVerdict::WeaponPartType>(2);
}

ENGINE_DESCRIBE(AttachWeaponPartResponse) {
  is.Base<WeaponPartVerdict>();
  is.OptionalKey<&AttachWeaponPartResponse::WhenAttachingWillFinish>(3);
}

ENGINE_DESCRIBE(DetachWeaponPartResponse) {
  is.Base<WeaponPartVerdict>();
  is.OptionalKey<&DetachWeaponPartResponse::WhenDetachingWillFinish>(3);
}

// Shared by the description and ReadRest, which must look for the same key.
constexpr uint8_t kBoosterIdKey = 6;

ENGINE_DESCRIBE(BoosterVerdict) {
  is.Base<ActionResponse>();
  is.OptionalKey<&BoosterVerdict::BoosterId>(kBoosterIdKey);
  is.OptionalKey<&BoosterVerdict::BotActorID>(11);
}

ENGINE_DESCRIBE(ActivateBoosterResponse) {
  is.Base<BoosterVerdict>();
  is.OptionalKey<&ActivateBoosterResponse::BoosterUsedCount>(12);
}

// BoosterVerdict allows the id to be missing, but a success must have it. The field cannot show
// this, as it would just be 0, so the table itself is checked. Refusals are read as BoosterVerdict
// and are not subject to this rule.
void ActivateBoosterResponse::ReadRest(const Dictionary& table) {
  if (!table.Has(kBoosterIdKey)) throw WireError("[ActivateBoosterResponse] names no booster");
}
void ActivateBoosterResponse::OnRefused(const ClassInfo&, const OperationResponse& response) const {
  // Repeated from ActionResponse::OnRefused, which this version hides.
  if (IsSuperseded(response)) return;
  Log::Error("[ActivateBoosterResponse] Invalid response! returnCode={0}, msg={1}, {2}", response.returnCode,
             response.debugMessage, *this);
}

}  // namespace battle
