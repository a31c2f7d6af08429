#pragma once

// The app is a chain of scenes: the three first-loading ones, then the menu; a battle goes through LoadingBattle, its
// map, and UnloadBattle back to the menu.
namespace SceneNames {

inline constexpr const char* FirstLoadingPerfomance = "FirstLoadingPerfomance";
inline constexpr const char* FirstLoadingAuth = "FirstLoadingAuth";
inline constexpr const char* FirstLoadingMain = "FirstLoadingMain";
inline constexpr const char* LoadingBattle = "LoadingBattle";
inline constexpr const char* Training = "Training";
inline constexpr const char* UnloadBattle = "UnloadBattleScene";
inline constexpr const char* Menu = "LumenMenu";

}  // namespace SceneNames
