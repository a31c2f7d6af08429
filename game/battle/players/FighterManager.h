#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

// Where every fighter's body comes from: the pool, or else its template in the group FighterPrefab. Each is named as
// its template, by which it finds its way back into the pool. Null, with an error, where there is no such template.
namespace FighterManager {

inline constexpr std::string_view kFirstLookFighter = "FirstLookFighter";
inline constexpr std::string_view kTopDownFighter = "TopDownLocalPlayerFighter";
inline constexpr std::string_view kThirdLookFighter = "ThirdLookFighter";
inline constexpr std::string_view kFighterForSpectating = "FirstLookFighterForSpectating";
inline constexpr std::string_view kMenuCharacter = "ThirdLookFighter_menu";
inline constexpr std::string_view kPlayerCalculator = "Fighter_calculator";
inline constexpr std::string_view kAICalculator = "FighterAI_calculator";

// The template of the local player's body. Testers see him over his shoulder with the console's "TopDownBody", from the
// next battle on; not in modes with a shop, whose weapons that body does not know.
std::string_view LocalFighterOf(GameModeType mode);

// These are awake.
engine::SceneObject* GetLocalPlayer(std::string_view templateName, engine::SceneObject* parent);
engine::SceneObject* GetLocalPlayerForSpectating(engine::SceneObject* parent);
engine::SceneObject* GetPlayerCalculator(engine::SceneObject* parent);
engine::SceneObject& TakePlayerCalculator();  // std::runtime_error without one
engine::SceneObject* GetRemotePlayerAICalculator();
engine::SceneObject* GetMenuCharacter();

// All of it on this layer. One from the pool sleeps until the caller wakes it for its spawn.
engine::SceneObject* GetRemotePlayer(int layer, engine::SceneObject* parent);

// Makes so many more, asleep.
void PreloadToPool(std::string_view templateName, int count);

}  // namespace FighterManager
