/*
 * Looks up effect templates by name for battle units and by event for weapons. PrepareData turns
 * the battle unit list into maps by prefab name, and has to run before GetEffect and
 * GetEffectPoolSize can find anything. The weapon bank needs no preparation: it searches its
 * entries in order through FirstOf. Missing entries give null, no value or a default pool size,
 * not an error.
 */
#include "game/assets/effects/EffectBanks.h"

#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/BattleUnitEffects.h"

using namespace engine;

namespace {

using EffectBank = WeaponEffectAssetData::EffectBank;

// The result points into the vector, so it is valid only until the entries change.
const EffectBank* FirstOf(const std::vector<EffectBank>& entries, std::string_view eventIdentName) {
  const auto found = std::ranges::find(entries, eventIdentName, &EffectBank::EventIdentName);
  return found != entries.end() ? &*found : nullptr;
}

}  // namespace

void BattleUnitsEffectAssetData::PrepareData() {
  // Starts from empty maps, so that a repeated call drops names that are no longer in the list.
  _effects.clear();
  _views.clear();
  _poolSizes.clear();
  for (const auto& [prefab, poolSize] : _battleUnitsEffectObjects) {
    // The null check must come before Name(). emplace fails for a name that is already known, so
    // the first entry wins: sizes 4 and 8 for the same prefab name keep 4.
    if (!prefab || !_poolSizes.emplace(prefab->Name(), poolSize).second) continue;
    if (auto* const effect = prefab->GetComponent<BaseBattleUnitParticleEffect>()) {
      _effects[prefab->Name()] = effect;
    } else {
      // Prefabs without the effect component are kept apart. GetEffect returns null for them, but
      // their pool size is found as usual.
      _views[prefab->Name()] = prefab;
    }
  }
}

BaseBattleUnitParticleEffect* BattleUnitsEffectAssetData::GetEffect(std::string_view effectSystemName) const {
  const auto found = _effects.find(effectSystemName);
  return found != _effects.end() ? found->second.Get() : nullptr;
}

int BattleUnitsEffectAssetData::GetEffectPoolSize(std::string_view effectSystemName) const {
  const auto found = _poolSizes.find(effectSystemName);
  return found != _poolSizes.end() ? found->second : _defaultPoolSize;
}

ENGINE_DESCRIBE(BattleUnitsEffectAssetData::BattleUnitsEffectObject) {
  is.Fields<&BattleUnitsEffectObject::prefab, &BattleUnitsEffectObject::poolSize>();
}

ENGINE_DESCRIBE(BattleUnitsEffectAssetData) {
  is.Fields<&BattleUnitsEffectAssetData::_battleUnitsEffectObjects, &BattleUnitsEffectAssetData::_defaultPoolSize>();
}

const EffectTemplates* WeaponEffectAssetData::GetEffects(std::string_view eventIdentName) const {
  const EffectBank* const entry = FirstOf(EffectsBank, eventIdentName);
  // Null means that there is no entry for the event, while an entry without effects gives a
  // pointer to its empty list. The list still belongs to the bank.
  return entry ? &entry->effectsClips : nullptr;
}

std::optional<std::string> WeaponEffectAssetData::GetBulletEffects(std::string_view eventIdentName) const {
  const EffectBank* const entry = FirstOf(EffectsBank, eventIdentName);
  // An entry without a bullet effect gives the same result as a missing entry.
  return entry && entry->bulletEffect ? std::optional(entry->bulletEffect->Name()) : std::nullopt;
}

bool WeaponEffectAssetData::IsDuplicatesPresent() const {
  // HasDuplicates reads AnimationType for its error message, so the entry type needs that field.
  // The key includes it too, whereas FirstOf compares just the event name.
  return HasDuplicates(*this, EffectsBank,
                       [](const EffectBank& entry) { return std::tie(entry.AnimationType, entry.EventIdentName); });
}

ENGINE_DESCRIBE(WeaponEffectAssetData::EffectBank) {
  is.Fields<&EffectBank::AnimationType, &EffectBank::EventIdentName, &EffectBank::effectsClips,
            &EffectBank::bulletEffect>();
}

ENGINE_DESCRIBE(WeaponEffectAssetData) {
  is.Fields<&WeaponEffectAssetData::EffectsBank>();
}

ENGINE_DESCRIBE(WeaponPartEffectAssetData) {
  is.Fields<&WeaponPartEffectAssetData::effectsClips>();
}

ENGINE_DESCRIBE(GameplayDamageTextEffectsAssetData) {
  is.Fields<&GameplayDamageTextEffectsAssetData::canvasPrefab>();
}
