#pragma once

#include <string>
#include <string_view>

#include "engine/base/Enum.h"

// This folder has small services that need no server: the language, hints, the word filter, and shared constants.

// Hints for the player: the localisation terms "Tips/HomeScreen_1", "Tips/HomeScreen_2" and so on.
class TipsManager {
 public:
  ENGINE_NESTED_ENUM(Category, int32_t, Any, LoadingScreen, HomeScreen, WeaponScreen, EquipmentsScreen, BoostersScreen,
                     ComradesScreen, QuestsScreen, ModesScreen, BankScreen_GoldTab, BankScreen_CreditsTab,
                     BankScreen_CasesTab, BankScreen_PacksTab, BankScreen_PremiumsTab, BankScreen_KeysTab, end);

  // Returns the term of a random hint for this screen.
  static std::string GetTip(Category category);
  static std::string TipByKey(std::string_view key) { return "Tips/" + std::string(key); }
};
