#pragma once

// Scene names. The app starts with the three FirstLoading scenes, then opens the menu. A battle goes through
// LoadingBattle, its map and UnloadBattle, and returns to the menu.
namespace SceneNames {

inline constexpr const char* FirstLoadingPerfomance = "FirstLoadingPerfomance";
inline constexpr const char* FirstLoadingAuth = "FirstLoadingAuth";
inline constexpr const char* FirstLoadingMain = "FirstLoadingMain";
inline constexpr const char* LoadingBattle = "LoadingBattle";
inline constexpr const char* Training = "Training";
inline constexpr const char* UnloadBattle = "UnloadBattleScene";
inline constexpr const char* Menu = "LumenMenu";

}  // namespace SceneNames
