#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

// Creates the bodies of all fighters: taken from the pool, or else instantiated from the templates in the group
// FighterPrefab. A body has the name of its template, under which it returns to the pool. The functions return null and
// log an error if there is no such template.
namespace FighterManager {

inline constexpr std::string_view kFirstLookFighter = "FirstLookFighter";
inline constexpr std::string_view kTopDownFighter = "TopDownLocalPlayerFighter";
inline constexpr std::string_view kThirdLookFighter = "ThirdLookFighter";
inline constexpr std::string_view kFighterForSpectating = "FirstLookFighterForSpectating";
inline constexpr std::string_view kMenuCharacter = "ThirdLookFighter_menu";
inline constexpr std::string_view kPlayerCalculator = "Fighter_calculator";
inline constexpr std::string_view kAICalculator = "FighterAI_calculator";

// The template for the local player's body. The console variable "TopDownBody" selects the body seen over the shoulder
// from the next battle on, but not in modes with a shop, because that body does not support their weapons.
std::string_view LocalFighterOf(GameModeType mode);

// All functions that return an object activate it, except GetRemotePlayer.
engine::SceneObject* GetLocalPlayer(std::string_view templateName, engine::SceneObject* parent);
engine::SceneObject* GetLocalPlayerForSpectating(engine::SceneObject* parent);
engine::SceneObject* GetPlayerCalculator(engine::SceneObject* parent);
engine::SceneObject& TakePlayerCalculator();  // throws std::runtime_error instead of returning null
engine::SceneObject* GetRemotePlayerAICalculator();
engine::SceneObject* GetMenuCharacter();

// Sets the layer of the whole body. A body from the pool is inactive; the caller activates it for its spawn.
engine::SceneObject* GetRemotePlayer(int layer, engine::SceneObject* parent);

// Adds `count` inactive bodies to the pool.
void PreloadToPool(std::string_view templateName, int count);

}  // namespace FighterManager
