/*
 * Gathers fixed values as inline constants, so that every source file that includes them shares
 * one definition and a change here reaches all users after a rebuild. Nothing here has behaviour
 * or changing state. Many strings must match something outside the code, such as a stored key, a
 * localisation term or an asset, and the compiler cannot check that match. The texts are plain
 * character pointers: `==` between two of them compares addresses, so compare through
 * std::string_view.
 */
#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Math.h"

// Constants that many folders of screens and battle code share: keys of stored values, names of assets, limits and
// durations.
namespace StaticAndConstItems {

// --- Stored preferences
inline constexpr const char* PPK_AGREE_TERMS = "AgreeTerms";
// These strings are the keys under which values are already stored on players' devices. Changing
// one makes the old value unreachable, as if it had never been saved, while the constant's own
// name can change freely.
inline constexpr const char* PPK_ADS_GDPR = "AgreeGDPR";
inline constexpr const char* PPK_IAP_EXISTS = "iap.";
inline constexpr const char* PPK_SELECTED_MODE = "SELECTED_MAP_MODE";
inline constexpr const char* PP_SELECTED_TEAM = "SELECTED_TEAM";
inline constexpr const char* PPK_TIMED_VISUALS = "TIMED_VISUALS";
inline constexpr const char* TimeOfPausePrefsKey = "TimeOfPause";
inline constexpr const char* PLAYER_SKIN_PREFS_KEY = "ppsk";
inline constexpr const char* PP_KEY_ANALYTIC_BATTLE_MATCH = "AnalyticBattleMatch";

// --- Levels from which the game modes can be chosen
inline constexpr int DM_GAME_MODE_NEED_LVL = 10;
// The level itself is enough: at level 7 a player meets the values 1, 3 and 7, but not yet 10 or
// 12. A value of 1 sets no real barrier for a player who starts at level 1.
inline constexpr int TEAM_DEATHMATCH_GAME_MODE_NEED_LVL = 1;
inline constexpr int DM_KNIFE_GAME_MODE_NEED_LVL = 7;
inline constexpr int CONTROL_POINT_GAME_MODE_NEED_LVL = 3;
inline constexpr int ZOMBIE_GAME_MODE_NEED_LVL = 10;
inline constexpr int GUNGAME_GAME_MODE_NEED_LVL = 10;
inline constexpr int DEATHMATCH_PICK_WEAPON_MODE_NEED_LVL = 10;
inline constexpr int BOMB_GAME_MODE_NEED_LVL = 12;
inline constexpr int CS_TEAM_DEATHMATCH_GAME_MODE_NEED_LVL = 1;
inline constexpr int CS_BOMB_GAME_MODE_NEED_LVL = 1;
inline constexpr int CS_DEATHMATCH_GAME_MODE_NEED_LVL = 1;
inline constexpr int CS_BOMB_FAST_GAME_MODE_NEED_LVL = 1;

// --- Only players above these levels get the adverts.
inline constexpr int AdsRewardX2Lvl = 1;
// The comparison is strict, unlike the one for the game modes: with 4, a player of level 4 gets no
// advert and a player of level 5 does.
inline constexpr int AdsLeaveBattleLvl = 4;
inline constexpr int AdsNewLevelLvl = 1;

// --- Limits
inline constexpr int MAX_CHARS_LIMIT_FOR_BATTLE_CHAT_MESSAGE = 60;
// Counts characters, not bytes. In UTF-8 a Cyrillic letter takes two bytes, so 100 such letters
// have a std::string size of 200, and a check against size() would cut the message at half its
// length.
inline constexpr int MAX_CHARS_LIMIT_FOR_SQUAD_OR_FRIEND_CHAT_MESSAGE = 100;
inline constexpr int USER_HP_TO_ACTIVATE_UI_WARNING = 70;
// A fraction of 1 despite the name: 0.33 of 30 rounds is 9.9 rounds. Do not divide it by 100
// again.
inline constexpr float USER_AMMO_PERCENT_TO_ACTIVATE_RELOAD_BTN_WARNING_ANIMATION = 0.33f;
inline constexpr int PickedWeaponsMaxPool = 4;
inline constexpr float FIGHTER_HEIGHT_IN_UNITS = 1.7f;
inline constexpr float OPTICS_TARGET_DISTANCE = 0.36f;
// Zooming in means a smaller angle than this, because a narrow field of view spreads less of the
// scene over the whole screen.
inline constexpr float NORMAL_ZOOM_MODE = 45.0f;  // field of view in degrees
// The long side of the screen divided by the short one, as the value is above 1. A screen of 2400
// x 1080 has 2.22 and lies above it, while 1920 x 1080 has 1.78 and lies below.
inline constexpr float cAspectRatioIPhoneX = 2.1f;
inline constexpr float cIPhoneXFringe = 0.89f;

// --- Durations
inline constexpr int DEFAULT_WEAPON_SHOW_ANIMATION_DURATION_MSEC = 250;
// Kept apart from the show duration although both are 250, so that either can be tuned alone.
// Hiding one weapon and then showing the next takes 500 ms if the two run one after the other.
inline constexpr int DEFAULT_WEAPON_HIDE_ANIMATION_DURATION_MSEC = 250;
inline constexpr int KILLSTREAK_TABLET_LAUNCHING_DUR_MSEC = 800;
inline constexpr int BOOSTER_LAUNCHING_DUR_MSEC = 900;
inline constexpr int RETURN_WEAPON_SHOW_DUR_MSEC = 150;
inline constexpr int RELOADING_START_DUR_MSEC = 250;
inline constexpr int RELOADING_END_DUR_MSEC = 250;
inline constexpr int RELOADING_IDLE_WAITING_FOR_ITERATION_MSEC = 250;
inline constexpr int AfterGrenadeActionDelayMSec_quickfix = 500;
inline constexpr int ZOOM_OUT_DELAY = 250;           // ms
// Shorter than ZOOM_OUT_DELAY by 150 ms, so code that handles both cases has to choose by the kind
// of weapon.
inline constexpr int ZOOM_OUT_SHOT_GUN_DELAY = 100;  // ms
// Sent to the battle server as 16 bits.
inline constexpr int16_t OLD_GRENADE_LAUNCHING_DUR_MSEC = 600;
// The type allows at most 32767 ms, about 32.7 seconds. A larger number would not fit: 40000 would
// turn into -25536, so keep new values below the limit or widen the type together with the message
// that carries it.
inline constexpr int16_t OLD_C4_LAUNCHING_DURATION_MSEC = 300;
// Half of the launch duration above. Counted from the same start, the unit is due at 150 ms of
// 300, in the middle of the launch. Check this ratio when you change either number.
inline constexpr int16_t OLD_C4_DELAY_BEFORE_BATTLE_UNIT_GENERATION_MSEC = 150;
inline constexpr int16_t C4_BLOWING_DURATION_MSEC = 600;
inline constexpr int16_t OLD_MINE_LAUNCHING_DUR_MSEC = 1200;
// Also tied to its launch duration: 720 of 1200 ms is 60 percent of the way, if both are counted
// from the same start.
inline constexpr int16_t OLD_MINE_DELAY_BEFORE_BATTLE_UNIT_GENERATION_MSEC = 720;
inline constexpr int16_t OLD_CLUSTER_LAUNCHING_DUR_MSEC = 600;
// Equal to its launch duration, so with a common start the unit is due just as the launch ends,
// not partway through it as for the C4 and the mine.
inline constexpr int16_t OLD_CLUSTER_DELAY_BEFORE_BATTLE_UNIT_GENERATION_MSEC = 600;
// A float in seconds among integers in milliseconds. Multiply it by 1000 before comparing it with
// the others, which gives 2000.
inline constexpr float MVP_UI_DISPLAY_DELAY = 2.0f;  // seconds
inline constexpr int SecondsInMinute = 60;
inline constexpr int SecondsInHour = 3600;
inline constexpr int SecondsInDay = 86400;
// SecondsInDay plus SecondsInMinute, 86400 + 60. The sum is written out as a number, so it does
// not follow if one of its parts is changed.
inline constexpr int DayPlusMinuteDuration = 86460;
inline constexpr int EXPLOSION_VIBRATION_DURATION = 42;  // ms
inline constexpr int EXPLOSION_VIBRATION_STRENGTH = 80;

// --- Localisation terms
inline constexpr const char* VCurLocTerm = "Gui/txtVCur_Name";
// The currency constants hold keys to look up in Localisation, not text to show. The result
// depends on the current language, so look the term up again after a language change instead of
// keeping the old text.
inline constexpr const char* RCurLocTerm = "Gui/txtRCur_Name";
inline constexpr const char* PVPCurLocTerm = "Gui/txtPVPCur_Name";
inline constexpr const char* SCurLocTerm = "Gui/txtSCur_Name";
inline constexpr const char* BCurLocTerm = "Gui/txtBCur_Name";
inline constexpr const char* GCurLocTerm = "Gui/txtGCur_Name";
inline constexpr const char* ACurLocTerm = "Gui/txtACur_Name";
// The size is part of the type. A ninth entry would not compile, but with only seven the last
// element would silently be a null pointer, so change the number together with the list.
inline constexpr std::array<const char*, 8> CHAT_SAMPLES_TERMS = {
    "Battlescreens/chatSample_GoodLuck", "Battlescreens/chatSample_WellPlayed", "Battlescreens/chatSample_Greetings",
    "Battlescreens/chatSample_Thanks",   "Battlescreens/chatSample_Sorry",      "Battlescreens/chatSample_Oops",
    "Battlescreens/chatSample_GoodGame", "Battlescreens/chatSample_SeeYa"};

// --- Sprites. The "Prev" ones stand beside an old price, which is crossed out.
inline constexpr const char* PrevGoldSpriteName = "IconGoldWhiteMood";
inline constexpr const char* PrevGemSpriteName = "IconGemWhiteMood";
inline constexpr const char* PrevKeySpriteName = "IconKeyPupr";
inline constexpr const char* PrevSeasonPointsSpriteName = "IconSPoints";
inline constexpr const char* PrevFragmentBpSpriteName = "IconFragment";
inline constexpr const char* PrevGloryPointSpriteName = "IconAbilityPoints";
inline constexpr const char* PrevACurSpriteName = "IconAbilityPoints";
inline constexpr const char* GoldSpriteName = "IconMoney";
// Go by the constant, not by the asset's name: the gems use "IconGold", while gold uses
// "IconMoney". Swapping them to make the words agree would show the wrong currency.
inline constexpr const char* GemsSpriteName = "IconGold";
// The same asset as PrevKeySpriteName. Season points, fragments and glory points also share one
// sprite between the old and the current price, so replacing such an image changes both places.
inline constexpr const char* KeySpriteName = "IconKeyPupr";
inline constexpr const char* SeasonPointsSpriteName = "IconSPoints";
inline constexpr const char* FragmentBpSpriteName = "IconFragment";
inline constexpr const char* GloryPointSpriteName = "IconAbilityPoints";
inline constexpr const char* ACurSpriteName = "IconACur";
inline constexpr const char* SilverBuyBtnSpriteName = "BgInfoTableSilver";
inline constexpr const char* GoldBuyBtnSpriteName = "BgInfoTableGold";
inline constexpr const char* GemsBuyBtnSpriteName = "BgRewardItemGold";
inline constexpr const char* KeysBuyBtnSpriteName = "BgInfoTableKey";
inline constexpr const char* RealCurrencyBuyBtnSpriteName = "BgInfoTableLime";
inline constexpr const char* SeasonPointsBuyBtnSpriteName = "BgAzureInfoTable";
inline constexpr const char* FragmentBpBuyBtnSpriteName = "BgGreenInfoTableFragments";
inline constexpr const char* GloryBuyBtnSpriteName = "BgInfoTableGlory";
// Shares its background with GloryBuyBtnSpriteName, so a new image under this name changes the
// buttons of both currencies.
inline constexpr const char* ACurBuyBtnSpriteName = "BgInfoTableGlory";
inline constexpr const char* PositiveSignMarkerSpriteName = "IconArrowGreen";
inline constexpr const char* NegativeSignMarkerSpriteName = "IconArrowRed";
inline constexpr const char* RankActiveSpriteName = "RankBlue";
inline constexpr const char* RankInactiveSpriteName = "RankWhite";
inline constexpr const char* REWARD_ICON_VCUR = "IconMoneyContracts";
inline constexpr const char* REWARD_ICON_RCUR = "IconGoldColorContracts";
inline constexpr const char* REWARD_ICON_PCUR = "IconKeysContracts";
inline constexpr const char* REWARD_ICON_HEALTH = "IconHealth";

// --- Assets
inline constexpr const char* ERROR_ICON_PATH = "Gui/Icons/errorIcon";
// A pattern, not a path that can be loaded: fill in {0} first. The value 12 gives
// "Seasons/BackgroundSeason_12".
inline constexpr const char* SEASON_BG_PATH_FORMAT = "Seasons/BackgroundSeason_{0}";
// A trailing slash marks a folder to which a name is appended directly. Paths without one, such as
// RadarConfigPath, already name a single asset. Dropping the slash would join folder and name into
// one word.
inline constexpr const char* TIMED_VISUALS_PATH = "Gui/TimedVisuals/";
inline constexpr const char* FAKE_CHEST_ICONS_PATH = "FakeChestDropItems/";
// Repeats the folder of FAKE_CHEST_ICONS_PATH instead of being built from it. Moving the folder
// therefore means editing all the paths of this group, down to ACUR_FAKE_PATH.
inline constexpr const char* VCUR_FAKE_PATH = "FakeChestDropItems/VCUR";
inline constexpr const char* RCUR_FAKE_PATH = "FakeChestDropItems/RCUR";
inline constexpr const char* PCUR_FAKE_PATH = "FakeChestDropItems/PCUR";
inline constexpr const char* SCUR_FAKE_PATH = "FakeChestDropItems/SCUR";
inline constexpr const char* BCUR_FAKE_PATH = "FakeChestDropItems/BCUR";
inline constexpr const char* GCUR_FAKE_PATH = "FakeChestDropItems/GCUR";
inline constexpr const char* ACUR_FAKE_PATH = "FakeChestDropItems/ACUR";
inline constexpr const char* DecalGroupsPath = "Textures/Decals/Diffuse/";
inline constexpr const char* RadarConfigPath = "Config/Radar";
inline constexpr const char* SystemBannerNameFormat = "Bank/Sets/Pack_{0}_big";
// Differs from SystemBannerNameFormat only in its ending. For the pack "A" the two give
// "Bank/Sets/Pack_A_Popup" and "Bank/Sets/Pack_A_big", so a pack needs an image under each name
// that is used.
inline constexpr const char* PopupSystemBannerNameFormat = "Bank/Sets/Pack_{0}_Popup";
inline constexpr const char* LoadingAccessoriesPath = "Accessories/";
inline constexpr const char* LoadingWeaponAnimatorsThirdlookPath = "Weapons/thirdlook/";
inline constexpr const char* LoadingWeaponAnimatorsFirstlookPath = "Weapons/firstlook/";
inline constexpr const char* LoadingBoosterAnimatorsThirdlookPath = "Boosters/thirdlook/";
inline constexpr const char* LoadingGrenadeAnimatorsThirdlookPath = "Grenades/thirdlook/";
inline constexpr const char* LoadingKillstreakAnimatorsThirdlookPath = "Killstreaks/thirdlook/";
inline constexpr const char* LoadingMiscAnimatorsThirdlookPath = "Misc/thirdlook/";
inline constexpr const char* LoadingWeaponMenuPosePath = "Weapons/Poses/menu/";
inline constexpr const char* LoadingWeaponAnimatorPath = "Weapons/Animators/";
inline constexpr const char* LoadingGrenadeAnimatorPath = "Grenades/Animators/";
inline constexpr const char* LoadingBoosterAnimatorPath = "Boosters/Animators/";
inline constexpr const char* LoadingKillstreakAnimatorPath = "Killstreaks/Animators/";
inline constexpr const char* LoadingMiscAnimatorPath = "Misc/Animators/";
inline constexpr const char* LoadingCameraRecoilSettingsPath = "Weapons/Recoil/Camera/";
// A complete path to one asset. It equals LoadingCameraSettingsPath followed by "Default", so
// settings stored under that name would be the same asset as the default.
inline constexpr const char* LoadingDefaultCameraSettingsFilePath = "Weapons/Camera/Default";
inline constexpr const char* LoadingCameraSettingsPath = "Weapons/Camera/";

// Subfolders with the models for each view, below the folder of the item type.
inline constexpr const char* LoadingWeaponPath = "thirdlook/";
// Each item type has its own constant although the values are equal, so the folder of one type can
// move without touching the others. Use the constant of the matching type, or such a move would
// break the wrong loads.
inline constexpr const char* LoadingWeaponPartPath = "thirdlook/";
inline constexpr const char* LoadingSkinPath = "thirdlook/";
inline constexpr const char* LoadingGlovePath = "thirdlook/";
inline constexpr const char* LoadingWearPath = "thirdlook/";
inline constexpr const char* LoadingGrenadePath = "thirdlook/";
inline constexpr const char* LoadingKillstreakPath = "thirdlook/";
inline constexpr const char* LoadingBoosterPath = "thirdlook/";
inline constexpr const char* LoadingWeaponFirstlookPath = "firstlook/";
inline constexpr const char* LoadingWeaponPartFirstlookPath = "firstlook/";
inline constexpr const char* LoadingSkinFirstlookPath = "firstlook/";
inline constexpr const char* LoadingGloveFirstlookPath = "firstlook/";
inline constexpr const char* LoadingWearFirstlookPath = "firstlook/";
inline constexpr const char* LoadingGrenadeFirstlookPath = "firstlook/";
inline constexpr const char* LoadingKillstreakFirstlookPath = "firstlook/";
inline constexpr const char* LoadingBoosterFirstlookPath = "firstlook/";
inline constexpr const char* LoadingWeaponMenuPath = "menu/";
inline constexpr const char* LoadingWeaponPartMenuPath = "menu/";
inline constexpr const char* LoadingSkinMenuPath = "menu/";
inline constexpr const char* LoadingGloveMenuPath = "menu/";
inline constexpr const char* LoadingWearMenuPath = "menu/";
inline constexpr const char* LoadingGrenadeMenuPath = "menu/";
inline constexpr const char* LoadingKillstreakMenuPath = "menu/";
inline constexpr const char* LoadingBoosterMenuPath = "menu/";
inline constexpr const char* LoadingGrenadeMaterialMenuPath = "menu/";
inline constexpr const char* LoadingBoosterMaterialMenuPath = "menu/";

// Unlike the view subfolders above, the bomb's paths begin with their item folder, "Misc/".
// Putting another item folder in front would name a place that does not fit this layout.
inline constexpr const char* LoadingBombPath = "Misc/";
inline constexpr const char* LoadingBombFirstlookPath = "Misc/FirstLookPrefabs/";
inline constexpr const char* BombPrefabName = "Bomb";
inline constexpr const char* CS_DefuseKitPrefabName = "CS_DefuseKit";
// Equal to the prefab name today, but a separate constant: renaming the prefab must not change the
// system name along with it.
inline constexpr const char* CS_DefuseKitSystemName = "CS_DefuseKit";
inline constexpr const char* ShieldPrefabName = "Shield";
inline constexpr const char* DUMMY_BACKPACKS_NAME = "dummy_backpack";
inline constexpr const char* ChatacterRootName = "CATRigPelvis";
inline constexpr const char* EnemFighter = "Enemy_Fighter_locomotion";

inline constexpr const char* FirstTeamDefaultSkinName = "Soviet";
inline constexpr const char* SecondTeamDefaultSkinName = "Japan";
inline constexpr const char* JuggernautSkinName = "Juggernaut";
inline constexpr const char* JuggernautFlamerSkinName = "JuggernautFlamer";

// --- Names in scenes and animators
inline constexpr const char* MainCameraKey = "MainCamera";
// These strings must match the names given in scenes and animators letter by letter, including
// case. A rename on one side alone still compiles, and the mismatch shows only when the name is
// looked up at run time.
inline constexpr const char* WeaponCameraKey = "WeaponCamera";
inline constexpr const char* MachineGunWeaponKey = "MachineGunWeapon";
inline constexpr const char* SniperRifleWeaponKey = "SniperRifleWeapon";
inline constexpr const char* ShotGunWeaponKey = "ShotGunWeapon";
inline constexpr const char* HandGunWeaponKey = "HandGunWeapon";
inline constexpr const char* RocketLauncherWeaponKey = "RocketLauncherWeapon";
inline constexpr const char* OneHandedColdArmsWeaponKey = "OneHandedColdArmsWeapon";
inline constexpr const char* TwoHandedColdArmsWeaponKey = "TwoHandedColdArmsWeapon";
inline constexpr const char* GrenadeKey = "Grenade";

// --- How models are attached to a fighter
inline constexpr engine::Quat MaskModelAttachRotation;
// Takes the default value of engine::Quat. Being constexpr, it compiles only while that default
// can be worked out at compile time.
inline constexpr engine::Quat BackpackModelAttachRotation;
// Half a turn about the y axis, in degrees.
inline constexpr engine::Vec3 TrinketModelAttachRotationEuler{0, 180, 0};
// Built from the angles above, so change them there and the two forms stay in step. It is const
// but not constexpr, so it cannot be used where a compile-time constant is required.
inline const engine::Quat TrinketModelAttachRotation = engine::Quat::Euler(TrinketModelAttachRotationEuler);
inline constexpr engine::Vec3 DummyBackpacksDefaultOffset;

}  // namespace StaticAndConstItems
