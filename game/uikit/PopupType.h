#pragma once

#include "engine/base/Enum.h"

// The layer of a popup. Higher layers hide lower ones.
ENGINE_ENUM(PopupPriority, int32_t, Low = -1, Normal, Critical);

// The name of a type is also the name of its template.
ENGINE_ENUM(PopupType, int32_t, None = 0, SettingsPopup = 1, DailyRewardPopup = 2, ResetSettingsPopup = 3,
            ChangeNamePopup = 5, GameErrorPopup = 8, RespawnPopup = 9, BattleResultsPopup = 10, DCTabScorePopup = 11,
            CS_TDMBattleShortResultPopup = 12, EnterBattlePopup = 13, CS_TDMComplexRoundResultPopup = 14,
            WaitingPopup = 15, LeaveBattlePopup = 17, UpdateGamePopup = 18, NewLevelPopup = 19,
            RewardAchievmentPopup = 21, WaitingPlayerPopup = 23, ConnectSwitchAccountPopup = 24,
            DisconnectAccountPopup = 25, PromptPopup = 29, BankSetsPopup = 30, FindUserPopup = 33,
            LeagueUserActionPopup = 36, ClanChangeNameTagPopup = 41, ClanMemberOptionsPopup = 42,
            ClanEnterRequestPopup = 43, ClanAskBlueprintsPopup = 44, BlueprintsPurchasePopup = 46, TMTabScorePopup = 47,
            KillerInfoPopup = 48, GameMenuPopup = 49, TMBattleShortResultPopup = 50, KeysPurchasingPopup = 51,
            ChestInfoPopup = 52, TutorialMessagePopup = 53, BuyConsumableCCItemPopup = 54,
            PurchaseConfirmationPopup = 55, ChangeQuestPopup = 56, ClanChangeDescriptionPopup = 57,
            ClanCreatePopup = 58, RewardPopup = 59, SpecialOfferPopup = 60, RateUsPopup = 61, DMTabScorePopup = 62,
            DMBattleShortResultPopup = 63, HUDLayoutConstructorPopup = 64, SelectSquadGameModePopup = 65,
            SelectSquadMapPopup = 66, SelectSquadLobbyTypePopup = 67, TDMComplexGameModeHalfResultPopup = 68,
            TDMComplexChangingTeamPopup = 69, WaitingForEndOfRoundPopup = 70, UserReportingPopup = 71,
            UpgradePopup_Killstreak = 72, UpgradePopup_Wear = 73, UpgradePopup_Weapon = 74,
            RespawnPopup_DEATHMATCH_KNIVES = 75, LogInIOSPopup = 76, StartTutorialPromptPopup = 77, NewMedalPopup = 78,
            NewLeaguePopup = 79, NewAvailableEquipmentPopup = 80, RespawnPopup_GUN_GAME = 81,
            SeasonPassRewardPopup = 82, GGTabScorePopup = 83, GGBattleShortResultPopup = 84, SeasonLevelUpPopup = 85,
            NewLevelVideoPopup = 86, CompleteAchievmentsPopup = 87, ScurPurchasingPopup = 88,
            PickWeaponModeTeamSwappingPopup = 93, TutorialControlMsgPopup = 94, GameEventRewardPopup = 95,
            RespawnPopup_CS_TEAM_DEATHMATCH_COMPLEX = 100, BankSetPurchasedPopup = 162, WaitingPurchasePopup = 165,
            InfoPopup = 166, ChatPopup = 167, FreeCurPopup = 168, GloryRewardPopup = 171, OnlyTodayBankSetPopup = 172,
            KillStreaksSlotErrorPopup = 173, AbilityUpgradePopup = 174, CompleteUpgradePopup = 175,
            GloryPointsPurchasingPopup = 176, BuyedItemRewardPopup = 177, RestartGamePopup = 178,
            BattleModeInfoPopup = 179, SeasonsAboutPopup = 180, ConfirmPromptPopup = 181, MoneyBoxInfoPopup = 182,
            SubscriptionInfoPopup = 183, SubscriptionRewardPopup = 184, SubscriptionInfoPricePopup = 185,
            BannedUserPopup = 187, ConnectIOSAccountPopup = 200, CrosshairSettingsPopup = 202,
            ItemRankUpgradePopup = 203, CompleteUpgradePopup_Wear = 204, NewSeasonBeginingPopup = 205,
            ChangeClanLogoPopup = 206, ClanUpgradePopup = 207, ClanSearchPopup = 208,
            GameEventCircularRewardPopup = 209, BankSetsInfoPopup_DEV = 300, UpgradePopup_Specialization = 301,
            GameRebootPopup = 302, MvpPopup = 303, SeasonPassRewardPromoPopup = 304, GachaInfoPopup = 305,
            LobbyBankSetPopup = 306, AbilityGachaRewardPopup = 307, NewLevelPopupComplex = 308, GachaRewardPopup = 309,
            ACurPurchasingPopup = 310, AssemblagePopup = 311);

// Whether it is one of the popups in which the player waits for the respawn.
constexpr bool IsRespawnPopup(PopupType type) {
  using enum PopupType;
  return type == RespawnPopup || type == RespawnPopup_DEATHMATCH_KNIVES || type == RespawnPopup_GUN_GAME ||
         type == RespawnPopup_CS_TEAM_DEATHMATCH_COMPLEX || type == KillerInfoPopup ||
         type == WaitingForEndOfRoundPopup;
}
