/*
 * Hands out fighter bodies by template name, which is both the prefab's name and the key in the
 * pool group Characters. The getters go through TakeFighter, which asks the pool first and clones
 * the prefab only on a miss; TakeActive then adds the activation and the parent. PreloadToPool
 * fills the same group under the same key, so a body made ahead of time is found by a later
 * request.
 */
#include "game/battle/players/FighterManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/debug/Console.h"
#include "game/assets/AssetManager.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/core/utils/Utils.h"

using namespace engine;

namespace {

const ConsoleVariable<bool> isTopDownBodyWanted{"TopDownBody", false};

SceneObject* InstantiateFighter(std::string_view name) {
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::FighterPrefab);
  const SceneObject* const prefab = loader.Load<SceneObject>(name);
  if (!prefab) {
    Log::Error("[FighterManager] Can't load prefab '{0}' with {1}!", name, loader.TypeName());
    return nullptr;
  }
  SceneObject& fighter = SceneObject::Clone(*prefab);
  fighter.SetName(std::string(name));
  return &fighter;
}

// Takes a body from the pool. If the pool is empty, creates one, and logs a warning unless `operation` is empty.
SceneObject* TakeFighter(std::string_view name, std::string_view operation) {
  if (SceneObject* const pooled = PoolWrapper::Instance().GetFromPool(GroupKey::Characters, name, true)) return pooled;
  SceneObject* const made = InstantiateFighter(name);
  // If `made` is null, InstantiateFighter has already logged the error, so no warning follows.
  if (made && !operation.empty()) {
    Log::Warning("[FighterManager.{0}] '{1}' is not in the pool, instantiated {2}", operation, name,
                 made->InstanceId());
  }
  return made;
}

SceneObject* TakeActive(std::string_view name, std::string_view operation, SceneObject* parent) {
  SceneObject* const fighter = TakeFighter(name, operation);
  if (!fighter) return nullptr;
  fighter->SetActive(true);
  fighter->SetParent(parent);
  return fighter;
}

}  // namespace

// The variable is read on each call. While it is false, the mode does not matter. With it set,
// CS_BOMB is found in the list and still gives kFirstLookFighter, while a mode outside the list
// gives kTopDownFighter. TUTORIAL is listed beside the CS modes.
std::string_view FighterManager::LocalFighterOf(GameModeType mode) {
  using enum GameModeType;
  static constexpr GameModeType kFirstPersonOnly[] = {TUTORIAL, CS_TEAM_DEATHMATCH, CS_BOMB, CS_DEATHMATCH,
                                                      CS_BOMB_FAST};
  if (!isTopDownBodyWanted.Get()) return kFirstLookFighter;
  if (std::ranges::find(kFirstPersonOnly, mode) == std::end(kFirstPersonOnly)) return kTopDownFighter;
  Log::Info("[FighterManager] {0} has no TopDownBody", mode);
  return kFirstLookFighter;
}

SceneObject* FighterManager::GetLocalPlayer(std::string_view templateName, SceneObject* parent) {
  return TakeActive(templateName, "GetLocalPlayer", parent);
}

// The variable changes only the log here, not the template.
SceneObject* FighterManager::GetLocalPlayerForSpectating(SceneObject* parent) {
  if (isTopDownBodyWanted.Get()) Log::Info("[FighterManager] A spectator has no TopDownBody");
  return TakeActive(kFighterForSpectating, "GetLocalPlayerForSpectating", parent);
}

SceneObject* FighterManager::GetPlayerCalculator(SceneObject* parent) {
  return TakeActive(kPlayerCalculator, "GetPlayerCalculator", parent);
}

// Null arrives here only if the pool has no calculator and the prefab can't be loaded either.
SceneObject& FighterManager::TakePlayerCalculator() {
  SceneObject* const calculator = GetPlayerCalculator(nullptr);
  if (!calculator) throw std::runtime_error("The local fighter has nothing to walk with");
  return *calculator;
}

SceneObject* FighterManager::GetRemotePlayerAICalculator() {
  return TakeActive(kAICalculator, "GetRemotePlayerAICalculator", nullptr);
}

// The empty operation name keeps a pool miss silent.
SceneObject* FighterManager::GetMenuCharacter() {
  return TakeActive(kMenuCharacter, {}, nullptr);
}

// Uses TakeFighter instead of TakeActive, because this body must not be activated here. The layer
// is set on every call, for pooled and new bodies alike.
SceneObject* FighterManager::GetRemotePlayer(int layer, SceneObject* parent) {
  SceneObject* const fighter = TakeFighter(kThirdLookFighter, "GetRemotePlayer");
  if (!fighter) return nullptr;
  fighter->SetParent(parent);
  Utils::SetLayerRecursively(*fighter, layer);
  return fighter;
}

// Does not look at what the pool already holds: two calls with a count of 3 add 6 bodies. The
// first failure ends the loop, since the same name would only fail and log again.
void FighterManager::PreloadToPool(std::string_view templateName, int count) {
  for (int i = 0; i < count; ++i) {
    SceneObject* const fighter = InstantiateFighter(templateName);
    if (!fighter) return;
    // Callers of GetRemotePlayer rely on pooled bodies being inactive.
    fighter->SetActive(false);
    PoolWrapper::Instance().AddObjectToPool(GroupKey::Characters, fighter, templateName, true);
  }
}
