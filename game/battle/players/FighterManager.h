#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

// Where every fighter's body comes from: the pool, or else its template in the group FighterPrefab. Each is named as
// its template, by which it finds its way back into the pool. Null, with an error, where there is no such template.
namespace FighterManager {

inline constexpr std::string_view kFirstLookFighter = "FirstLookFighter";
inline constexpr std::string_view kThirdLookFighter = "ThirdLookFighter";
inline constexpr std::string_view kFighterForSpectating = "FirstLookFighterForSpectating";
inline constexpr std::string_view kMenuCharacter = "ThirdLookFighter_menu";
inline constexpr std::string_view kPlayerCalculator = "Fighter_calculator";
inline constexpr std::string_view kAICalculator = "FighterAI_calculator";

// These are awake.
engine::SceneObject* GetLocalPlayer(engine::SceneObject* parent);
engine::SceneObject* GetLocalPlayerForSpectating(engine::SceneObject* parent);
engine::SceneObject* GetPlayerCalculator(engine::SceneObject* parent);
engine::SceneObject* GetRemotePlayerAICalculator();
engine::SceneObject* GetMenuCharacter();

// All of it on this layer. One from the pool sleeps until the caller wakes it for its spawn.
engine::SceneObject* GetRemotePlayer(int layer, engine::SceneObject* parent);

// So many more, asleep.
void PreloadToPool(std::string_view templateName, int count);

}  // namespace FighterManager
