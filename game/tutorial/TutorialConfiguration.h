#pragma once

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/state/BattleConfig.h"

// All constants of the tutorial. Positions are on its map, and angles in degrees.
struct TutorialConfiguration {
  // The daily quest that represents the whole tutorial. Players who have collected its reward are not offered the
  // tutorial again.
  static constexpr int TUTOR_QUEST_ID = 250;

  // --- The player's items, by their ids in the catalogue
  static constexpr int FIRST_WEAPON_ID = 110, SECOND_WEAPON_ID = 310, THIRD_WEAPON_ID = 410;
  static constexpr int ROCKET_LAUNCHER_KILLSTREAK_ID = 120;
  static constexpr int EXPLOSIVE_GRENADE_ID = 2;
  static constexpr int SKIN_WEAR_ID = 401;

  // --- The fighters
  static constexpr int LOCAL_PLAYER_TUTOR_USER_ID = 1, LOCAL_PLAYER_TUTOR_ACTOR_ID = 1;
  static constexpr BattleTeam LOCAL_PLAYER_TUTOR_TEAM = BattleTeam::Swat, ENEMY_TEAM = BattleTeam::Terror;
  static constexpr float LOCAL_PLAYER_WALK_SPEED = 4.1f, LOCAL_PLAYER_CROUCH_SPEED = 3.0f,
                         LOCAL_PLAYER_RUN_SPEED = 5.2f;
  // The enemies: two folding targets and a tank.
  static constexpr int FIRST_TUTOR_ENEMY_ACTOR_ID = 2, FIRST_TUTOR_ENEMY_USER_ID = 2;
  static constexpr int FIRST_TUTOR_ENEMY_HEALTH = 100, FIRST_TUTOR_ENEMY_ARMOR = 100;
  static constexpr int SECOND_TUTOR_ENEMY_ACTOR_ID = 3, SECOND_TUTOR_ENEMY_USER_ID = 3;
  static constexpr int SECOND_TUTOR_ENEMY_HEALTH = 50, SECOND_TUTOR_ENEMY_ARMOR = 50;
  static constexpr int THIRD_TUTOR_ENEMY_ACTOR_ID = 4, THIRD_TUTOR_ENEMY_USER_ID = 4;
  static constexpr int THIRD_TUTOR_ENEMY_HEALTH = 200, THIRD_TUTOR_ENEMY_ARMOR = 200;
  // Name of the child object at which the markers on the screen point.
  static constexpr const char* ENEMY_WORLD_TARGET_CENTER_CHILD_NAME = "Center";

  static constexpr engine::Vec3 LOCAL_PLAYER_SPAWN_POS{-33.26f, 0.0025f, -33.05f}, LOCAL_PLAYER_SPAWN_ROT{0, 0, 0};
  static constexpr engine::Vec3 FIRST_ENEMY_SPAWN_POS{-17.282f, -0.016f, -13.34f}, FIRST_ENEMY_SPAWN_ROT{270, 90, 0};
  static constexpr engine::Vec3 SECOND_ENEMY_SPAWN_POS{-11.707f, -0.012f, -10.36f}, SECOND_ENEMY_SPAWN_ROT{270, 90, 0};
  static constexpr engine::Vec3 THIRD_ENEMY_SPAWN_POS{0.528f, 2.413f, 11.501f}, THIRD_ENEMY_SPAWN_ROT{0, 0, 0};

  // --- Damage per hit
  static constexpr int FIRST_WEAPON_HEALTH_DAMAGE = 10, FIRST_WEAPON_ARMOR_DAMAGE = 10;
  static constexpr int SECOND_WEAPON_HEALTH_DAMAGE = 10, SECOND_WEAPON_ARMOR_DAMAGE = 10;
  static constexpr int EXPLOSIVE_GRENADE_HEALTH_DAMAGE = 300, EXPLOSIVE_GRENADE_ARMOR_DAMAGE = 300;

  // --- The steps
  static constexpr float OVERLOOK_STEP_MIN_ANGLE = 60;
  static constexpr float PLAYER_MOVE_STEP_MIN_SQR_DISTANCE_TO_TARGET = 2;
  // Seconds for which the progress panel is shown after a step.
  static constexpr float TUTORIAL_STEP_DONE_MESSAGE_DURATION = 0.5f;
  static constexpr float TUTORIAL_END_MESSAGE_DURATION = 1.0f;  // seconds before the screen fades out

  // --- Configuration of the battle
  static constexpr int16_t WEAPON_RANDOM_SPREAD_ARRAY_LENGTH = 1000;
  static constexpr uint8_t SHOT_INDEX_TO_CHECK_WPN_SPREAD = 12;
  static const battle::ShotAssistConfigDataContract& ShotAssistData();
  static const battle::MotorSettingDataContract& MotorSettings();
};
