#pragma once

#include "engine/base/Enum.h"

// All events that have sounds. The banks in assets/SoundsAssets/ define the sounds for each event.

ENGINE_ENUM(GameSoundEventType, int32_t, TeamWon = 1, TeamLost, ZeroSumGame, UseWalkieTalkie, KillstreakUsedByTeammate,
            KillstreakUsedByEnemy, KillstreakIsReady, ShowMedal, BattleEndingCountdown, Headshot, Freezing, Defrosting,
            Killing, ThreeKillLeft, TwoKillLeft, OneKillLeft, PointsLeftFive, PointsLeftFour, PointsLeftThree,
            PointsLeftTwo, PointsLeftOne);

ENGINE_ENUM(VoiceEventType, int32_t, FirstBlood = 1, DoubleKill, Death, Revival, Reloading, FirstHit, Hit,
            HitHalfHealth, Burning, Cough, ExplosiveGrenade, GazGrenade, SmokeGrenade, MolotovGrenade, Radar,
            BombHasBeenPlanted, BombHasBeenDefused, KnifeHit, JuggernautHit, JuggernautActivation, FlamerActivation,
            RCBombCarActivation, FlashbangGrenade, DogActivation, PlantingStarted, DefusingStarted);

// The menu's sounds.
namespace UISounds {

ENGINE_ENUM(SoundType, int32_t, BtnCancel, BtnEquip, BtnMain, BtnMoney, BtnMoney_second, BtnPlay, BtnSecondary,
            EnterRoom_second, Message, PopupError, PopupGood_fifth, UseEquip, ShowCaseItem, GetQuestReward, RoomFound,
            GameMusicTheme, ChestDrop);

void PlaySoundByEvent(SoundType type);
void PlayMusic();  // has no effect if the music is already playing
void StopMusic();

}  // namespace UISounds
