#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/describe/ClassInfo.h"
#include "game/core/types/GameModeType.h"
#include "game/core/types/ShopCost.h"

// This folder has everything that can be set: the server's settings, the player's options and the developers' switches.
// It also has the clocks.

// One numbered setting of the settings document: its SettingId and its value.
struct JSON_FrontConfig {
  int i = 0;
  std::string v;
  static void Describe(engine::ClassBuilder<JSON_FrontConfig>& is);
};

ENGINE_ENUM(BuildType, int32_t, None, Dev, Alpha, Beta, Release);

// Client settings that can be tuned without a new build. Each has a default, which is valid until the server's settings
// document, a battle room or a start-up step changes it, so all of them can be read at any time. Read them where they
// are needed instead of copying them, because the next room may change them.
class Configuration {
 public:
  // Applies the numbered settings of a document to the current values. A price that cannot be parsed throws a
  // JsonError; the settings before it stay applied.
  static void Update(const std::vector<JSON_FrontConfig>& settings);

  // The version without its dots, as sent to the realtime servers: 2143 for "2.14.3". 0 if the version has a letter, as
  // in "2.14.3b".
  static int ApplicationIntVersion();
  // Derived from the last letter of the version: a, b and d mark test builds.
  static ::BuildType BuildType();

  // --- Numbered settings. The server sends them by these ids.
  enum SettingId : int {
    SETTING_CLEAR_STATS_COST = 10,
    SETTING_CHANGE_NAME_COST = 20,
    SETTING_DISABLE_VALIDATE_IOS_IAP_CLIENT = 43,
    SETTING_TIMEOUT_SINGLE_ROOM = 46,
    SETTING_JOIN_TO_PLAY_ROOM_TIMEOUT = 47,
    SETTING_FIND_ROOM_ITERATION_COUNT = 48,
    SETTING_FIND_ROOM_ITERATION_TIMEOUT = 49,
    SETTING_GAME_SRV_MAX_PING = 50,
    SETTING_MAX_EXP = 51,
    SETTING_BUY_USER_KIT_2_ID = 60,
    SETTING_BUY_USER_KIT_3_ID = 61,
    SETTING_BUY_USER_KIT_4_ID = 62,
    SETTING_BUY_USER_KIT_5_ID = 63,
    SETTING_BUY_USER_KIT_6_ID = 64,
    SETTING_GOLD_DURATION_SEC = 70,
    SETTING_RATE_US_LEVEL = 71,
    SETTING_FIREBASE_ENABLE = 72,
    SETTING_SQUAD_CLIENT_LIMIT = 75,
    SETTING_ADS_TIMEOUT_REFRESH = 80,
    SETTING_ADS_LUMEN_MAX_COUNT = 81,
    SETTING_ADS_GOOGLE_MAX_COUNT = 82,
    SETTING_ADS_REWARD_X2_TIMEOUT = 83,  // has no effect
    SETTING_ADS_REWARD_X2_ENABLE = 84,
    SETTING_ADS_HUAWEI_MAX_COUNT = 85,
    SETTING_ADS_IRON_SOURCE_MAX_COUNT = 86,
    SETTING_ADS_LEAVE_BATLLE_TIMEOUT = 89,  // sets the same value as SETTING_ADS_TIMEOUT_REFRESH
    SETTING_ADS_UPGRADE_TIME_DECREASE = 90,
    SETTING_ADS_CNT_VIDEO_CHEST = 91,
    SETTING_ADS_CNT_VIDEO_SUPPLY_CHEST = 92,
    SETTING_ADS_CNT_CHANGE_CONTRACT = 93,
    SETTING_ADS_CNT_LEAVE_BATTLE = 94,
    SETTING_ADS_CNT_FREE_GOLD = 95,
    SETTING_ADS_CNT_BATTLE_REWARD_X2 = 96,
    SETTING_ADS_CNT_UPGRADE_KILLSTRIKE = 97,
    SETTING_ADS_CNT_IAP_PROMO = 98,
    SETTING_ADS_CNT_LEVEL_UP = 99,
    SETTING_ADS_CNT_T10 = 100,
    SETTING_ADS_CNT_T11 = 101,
    SETTING_ADS_CNT_T12 = 102,
    SETTING_ADS_CNT_T13 = 103,
    SETTING_ADS_CNT_T14 = 104,
    SETTING_ADS_CNT_T15 = 105,
    CLAN_CREATION_PRICE_ID = 110,
    CLAN_NAME_TAG_CHANGING_COST_ID = 111,
    SETTING_CLAN_CREATE_LVL = 112,
    SETTING_CLAN_JOIN_LVL = 113,
    SETTING_CLAN_BLUEPRINT_REQUEST_TIMEOUT = 114,
    SETTING_CLAN_BLUEPRINT_REQUEST_COUNT = 115,
    SETTING_CLAN_BLUEPRINT_DONATE_COUNT = 116,
    SETTING_DEFAULT_AUTOSWITCH_WEAPON = 120,
    SETTING_DEATH_USE_ANIMATION = 149,
    SETTING_AI_SINGLE_ROOM = 151,
    SETTING_AI_ENABLE_ULVL = 152,
    REQUEST_MSEC_DELAY = 153,
  };

  // Prices are empty until the server has sent them.
  static inline std::optional<ShopCost> CHANGE_NAME_COST;
  static inline std::optional<ShopCost> SecondUserKitSlotPrice, ThirdUserKitSlotPrice, FourthUserKitSlotPrice,
      FifthUserKitSlotPrice, SixthUserKitSlotPrice;
  static inline std::optional<ShopCost> ClanCreationCost, ClanNameTagChangingCost;
  static inline int CLEAR_STATS_COST = 100;  // price in gold (RCur)
  static inline int SaleDurationSec = 0;     // 0 or less: no sale timer

  static inline int GAME_SRV_MAX_PING = 1000;       // ms; battle servers with a higher ping are not offered
  static inline int JoinToPlayRoomTimeoutSec = 60;  // seconds after the start of a battle until which players can join
  static inline int FindRoomIterationCount = 5;     // attempts to find a room; only used to estimate the waiting time
  static inline int FindRoomIterationTimeout = 2;   // seconds between two of these attempts
  static inline int OpenedSquadCapacityTM = 2;      // maximum size of an open squad in team modes
  static inline float RequestSecDelay = 1.0f;       // seconds; see Ajax::GetRequestDelayed
  static inline bool DefaultAutoswitchWpn = true;   // initial value of the option AutoSwitchWeapon

  static inline int MinLevelToCreateClan = 5;
  static inline int MinLevelToEnterClan = 5;
  static inline int MinSecBetweenBlueprintsRequestsInClan = 28800;
  static inline int MaxBlueprintDonationCount = 2;  // copies of a blueprint that a member can donate for each request

  static inline bool EnableFirebase = true;  // whether the analytics and push service starts
  // The player is asked to rate the game at exactly this level; 0 or less: never.
  static inline int UserLvlToShowRateUs = 3;
  static bool EnabledRateUs() { return UserLvlToShowRateUs > 0; }

  // Adverts. The settings with Place in their names limit how many adverts a player can watch in one place of the game,
  // the others how many of one advert network. The counters are reset every AdsTimeoutRefresh minutes.
  static inline int AdsTimeoutRefresh = 60;
  static inline int AdsIronSourceCount = 0;  // 0: no adverts at all
  static inline int AdsHuaweiMaxCount = 5;
  static inline int AdsPlaceVideoChest = 6;
  static inline int AdsPlaceVideoSupplyChest = 6;
  static inline int AdsPlaceChangeContract = 3;
  static inline int AdsPlaceLeaveBattle = 1;
  static inline int AdsPlaceFreeGold = 6;
  static inline int AdsPlaceBattleRewardX2 = 2;
  static inline int AdsPlaceUpgradeKillstrike = 5;
  static inline int AdsPlaceIapPromo = 1;
  static inline int AdsPlaceLevelUp = 6;
  static inline int AdsPlaceT10 = 2;
  static inline int AdsPlaceT11 = 1;
  static inline int AdsPlaceT12 = 1;
  static inline int AdsPlaceT13 = 1;
  static inline int AdsPlaceT14 = 1;
  static inline int AdsPlaceT15 = 1;
  static inline bool AdsRewardX2Enable = true;
  static inline int ADSUpgradeTimeDecreaseMinutes = 0;

  // --- Set by every battle room that the player joins.
  static inline int MotorPrediction = 10;  // ms; extra delay of the local player's displayed movement
  static inline float MotorPredictionSmooth = 0.25f;
  static inline float RunOnDelay = 0.9f;  // seconds of walking before the local player starts to run
  static inline float CameraWalkShake = 1.0f;
  static inline float ZoomSniper = 0.2f;
  static inline bool IsJumpingAllowed = false;
  static inline bool IsCrouchingAllowed = false;
  static inline bool CanUserChangeAutoShot = true;
  static inline bool CanUserChangeWeaponAutoSwitch = true;
  static inline int RespawnDelay = 4;  // seconds
  // true: battle messages are exchanged at the intervals of SimulationConfig, and moves arrive in snapshots. false:
  // messages are exchanged in every physics step, and each move is sent separately.
  static inline bool ENABLE_SIM_TICK = false;
  static inline int MoveRotationDataSendKoef = 10;  // factor for the pitch angle in sent messages
  static inline float DroppedWeaponPickRadiusInUnits = 2.0f;
  // Whether the local player collides with the bodies of teammates and of enemies.
  static bool EnableTeammateCollision() { return _enableTeammateCollision; }
  static void SetEnableTeammateCollision(bool enabled);
  static bool EnableEnemyCollision() { return _enableEnemyCollision; }
  static void SetEnableEnemyCollision(bool enabled);

  static inline float JumpSpread = 0;  // degrees; above 0, replaces the weapon's spread while the player is in the air

  // --- Set by start-up steps.
  static int AgeCheckValue() { return _ageCheckValue; }
  static void SetAgeCheckValue(int value);
  // The player's consent to the use of personal data for adverts, attribution and social networks.
  static bool EnableGDPR() { return _enableGDPR; }
  static void SetEnableGDPR(bool enabled);
  static inline bool EnableFirebaseAnalytic = false;  // whether the analytics service runs and accepts events

  // --- Set by the debug console.
  static inline bool ShowLineRendererForGrenadeLaunchers = false;
  static inline bool RejectInAppPurchasesConfirmationForDebug = false;
  static inline bool SimulateFrontPurchaseRejecting = false;

  // --- Menu
  // The idle animations that suit a menu character with this weapon.
  static std::vector<int> GetAllowedMenuAnimationsByWeaponName(std::string_view weaponSystemName);
  static inline std::string DefaultMaskSystemName = "gasmask_modern";
  static inline bool IsSingleSkinSlot = false;
  static inline int MinLevelToUseBlackMarket = 3;
  static inline int MinLevelToUseLeagerboards = 5;
  static inline int MinLevelToUseSquads = 5;
  static inline int MinLevelToUseFriends = 3;
  static inline int MinLevelToUseAbilities = 5;
  static inline int OpenedSquadCapacityDM = 4;  // maximum size of an open squad in all-against-all modes
  static inline int PrivateSquadCapacity = 8;
  static inline int SquadSentInvitationLifeTime = 15;  // seconds
  static inline int LobbyRandomPopups = 3;             // number of offers that the lobby opens by itself
  static inline int LobbyAfterBattleRandomPopups = 0;
  static inline bool SkipBankSetIfAnyItemBought = true;

  // --- Joining a battle
  static inline int JoinToPlayRoomTimeoutSecBombMode = 25;  // JoinToPlayRoomTimeoutSec for the bomb modes
  static inline bool AllowSwitchGameLogicServerOnStucking = true;
  static inline bool CheckEquippedWeaponsAndWearsOnStartBattle = true;
  static inline std::array<int, 3> PingLevelValues{300, 350, 450};  // ms; thresholds of the bad-connection icon
  static int MaxSuitablePingForBattle() { return PingLevelValues[0]; }
  static constexpr float DelaySecBeforeBattleServerInfoStartedToUpdate = 1.0f;
  static constexpr int RefreshBattleServerAttemptsCount = 3;
  static constexpr float TimoutSecForGetBattleServerInfoResponse = 3.0f;

  // --- Battle
  static inline float FaderInDuration = 0.2f;  // seconds of fading to black before a spawn is requested
  static inline bool NeedShowMvp = false;      // whether the podium is shown after a battle; set in Config/Features
  static inline bool UseJuggernautOverlay = true;
  static inline bool FlamerUseJuggernautSkin = true;
  static inline bool HasTargetRedCrosshair = false;
  static inline bool NeedDisableCrosshairIfZoom = false;
  static inline bool CanUserChangeExtraShootButton = true;
  static inline bool DefaultUseFloataingJoy = false;
  static inline bool IsCrouchingAllowedWhileMove = false;
  static inline bool EnableDroppedWeaponAutoPicking = true;
  static inline float LocalPlayerReadyStateDelaySec = 3.0f;  // how long the weapon-ready pose lasts after a shot
  static inline float PlayerHPAndEnergyProgressBarsFadingSpeed = 1.0f;
  static inline float PlayerHPAndEnergyProgressBarsFadingDelaySec = 0.5f;
  static constexpr bool MaintainEquipmentLayers = true;
  static constexpr bool UseSniperSensitivity = false;
  static constexpr uint8_t MoveEventChannel = 1;
  static constexpr float ROT_X_QUANT_SCALE = 256.0f;
  static constexpr float IMPACT_UPDATE_INTERVAL_FIRST_LOOK_SEC = 0.7f;
  static constexpr float IMPACT_UPDATE_INTERVAL_THIRD_LOOK_SEC = 0.7f;
  static constexpr float AI_RATIO_INDEXATION_KOEF = 25.0f;

  // Cameras. The weapon camera has its own shake; a negative strength inverts the direction.
  static inline float CameraWeaponRunShakeSpeed = 1.5f;
  static inline float CameraWeaponWalkShakeSpeed = 1.0f;
  static inline float CameraWeaponRunShake = -1.0f;
  static inline float CameraWeaponWalkShake = 1.0f;
  static inline float SpecCamKillerSwitchDelay = 1.9f;  // seconds for which the kill camera shows the killer
  static inline bool EnableOpticsCutOffRenderQueue = true;

  // Display of other players.
  static inline bool EnableThirdLookWeaponModelAnimation = true;
  static inline bool LaserTraceObstacles = false;
  static inline float MaxDepenetrationVelocity = 2.0f;  // limits how fast the bodies of a ragdoll are pushed apart

  // Projectiles.
  static inline float RocketActivationSqrRadius = 9.0f;
  static inline float RocketHomingActivationSqrRadius = 4.0f;
  static inline float KnifeSpeed = 1.0f;
  static inline float GrenadeBlowOnContactWithCombatUnitActivationSqrRadius = 4.0f;

  // --- Without effect. These can be set, but the game does not use them.
  // Settings that the server sends.
  static inline int TimeoutSingleRoom = 30;
  static inline int MAX_EXP = 0;
  static inline bool UseAnimationOnDeath = false;
  static inline bool AIBattleOnIdle = true;
  static inline int AIEnableUserLevel = 0;
  static inline int BlueprintsCountByOneRequest = 10;
  static inline int DisableIosIapClientValidate = 1;
  static inline int AdsLumenMaxCount = 5;
  static inline int AdsGoogleMaxCount = 5;
  // Switches of the debug console.
  static inline bool ForceUseOldNavMeshForBots = false;
  static inline bool SimulateDeferredIOSPurchasing = false;
  // Others.
  static inline bool LoadingSkinByMaterial = true;
  static inline bool LoadingTextureViewByMaterial = false;
  static inline BattleAIMode DefaultAIModeForAIBattleOnIdle = BattleAIMode::SinglePlayerAI;
  static inline BattleAIMode DefaultAIModeForFirstBattles = BattleAIMode::SinglePlayerAI;
  static constexpr GameModeType DefaultGameModeTypeForFastRoomConnection = GameModeType::TEAM_DEATHMATCH;
  static inline float SniperDelayNegative = 0.5f;
  static inline bool IsThirdLookShellEffectAllowed = true;
  static inline float KillStreakSpeed = 1.0f;
  static inline float GrenadeGravityInUnits = 0.17f;
  static inline float GrenadeSpeedPercentAfterReflection = 0.35f;
  static inline int GrenadePointsToFlightDurationRatio = 100;
  static constexpr float GRENADE_MIN_SPEED_TO_SLEEP = 0.2f;
  static constexpr float GrenadeAngle = 8.0f;
  static constexpr float GrenadeThrowSpeed = 2.0f;
  static constexpr float BoosterSpeed = 1.0f;
  // Only used in game/toolbox/.
  static inline float DroppedBombGravity = 0.04f;
  static inline float DroppedBombBounce = 0.35f;

 private:
  static inline bool _enableTeammateCollision = false;
  static inline bool _enableEnemyCollision = true;
  static inline int _ageCheckValue = 0;
  static inline bool _enableGDPR = false;
};
