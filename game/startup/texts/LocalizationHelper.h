/*
 * Holds string pieces that callers join into the keys of translated texts. For example,
 * WeaponsTerm, WeaponsPrefix, "12" and Name join to "Weapons/w_12_name". The pieces are plain
 * pointers, so one side of the first `+` must be a std::string.
 */
#pragma once

// Parts of the names of localisation terms: a category, a prefix, the item's own name, and a suffix.
namespace LocalizationHelper {

// Categories end with the slash that separates them from the rest of the key. The singular and
// plural forms, such as "Weapon/" and "Weapons/", are different categories and cannot be swapped.
inline constexpr const char* WeaponTerm = "Weapon/";
inline constexpr const char* WeaponsTerm = "Weapons/";
inline constexpr const char* AssemblagesTerm = "Assemblages/";
inline constexpr const char* AbilitiesTerm = "Abilities/";
inline constexpr const char* EnhancersTerm = "Enhancers/";
// Part of a lookup key, so a change of spelling here must be matched in the texts themselves.
inline constexpr const char* AchivementsTerm = "Achivements/";
inline constexpr const char* TauntsTerm = "Taunts/";
inline constexpr const char* WearsTerm = "Wears/";
inline constexpr const char* WeaponPartsTerm = "WeaponParts/";
inline constexpr const char* WearTerm = "Wear/";
inline constexpr const char* ShopMoneyTerm = "ShopMoney/";
inline constexpr const char* ShopGemsTerm = "ShopGems/";
inline constexpr const char* TipsTerm = "Tips/";
inline constexpr const char* GUITerm = "Gui/";
// The constant's name differs from its value; search the texts for "Timers/".
inline constexpr const char* TimeTerm = "Timers/";
inline constexpr const char* MapsTerm = "Maps/";
inline constexpr const char* LocalNotifTerm = "LocalNotifications/";
inline constexpr const char* PopupsTerm = "Popups/";
inline constexpr const char* GrenadesTerm = "Grenades/";
inline constexpr const char* BoosterTerm = "Boosters/";
inline constexpr const char* KillStreakTerm = "Killstreaks/";
inline constexpr const char* CardTerm = "Card/";
inline constexpr const char* LogoTerm = "Logo/";
inline constexpr const char* AbilityTerm = "Ability/";
inline constexpr const char* GameEventTerm = "GameEvents/";
inline constexpr const char* GameEventsGroupTerm = "GameEventsGroup/";

inline constexpr const char* AssemblagesPrefix = "assemblage_";
inline constexpr const char* EnhancersPrefix = "enhancer_";
inline constexpr const char* AbilityNamePrefix = "ability_name_";
inline constexpr const char* AbilityDescPrefix = "ability_desc_";
// Has no underscore, unlike its neighbours: with "5" it gives "ach5".
inline constexpr const char* AchivementsPrefix = "ach";
inline constexpr const char* TauntsPrefix = "taunt_";
inline constexpr const char* WeaponsPrefix = "w_";
inline constexpr const char* GrenadePrefix = "g_";
inline constexpr const char* BoosterPrefix = "b_";
inline constexpr const char* KillStreakPrefix = "ks_";
inline constexpr const char* WearsPrefix = "wear_";
inline constexpr const char* WeaponPartsPrefix = "wpnParts_";
// Ends with an underscore, not a slash, so it does not form a category by itself.
inline constexpr const char* ShopSetTerm = "ShopSets_";
inline constexpr const char* AbilityPrefix = "a_";

// Suffixes bring their own leading underscore, so the item's name must not end with one.
inline constexpr const char* Name = "_name";
inline constexpr const char* Descr = "_desc";
inline constexpr const char* SubType = "_subType";
inline constexpr const char* Value = "_value";
inline constexpr const char* DescrUpgrade = "_descupgrade";
inline constexpr const char* AdditionDescr = "_desca";
inline constexpr const char* NegativeDescr = "_ndesc";
// This piece and the next have no leading underscore, so neither can be appended like the suffixes
// above.
inline constexpr const char* Discount = "txtDiscount";
inline constexpr const char* TypePrefix = "type_";

}  // namespace LocalizationHelper
