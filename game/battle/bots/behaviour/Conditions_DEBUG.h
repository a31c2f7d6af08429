// Conditions with which testers control the bots, through the static fields.
#pragma once

#include "engine/base/Enum.h"
#include "game/battle/bots/behaviour/BotTask.h"

// If the flag is set, the next bot that can use its booster does so, even if the bot is not hurt.
struct CanUseBoosterCondition_DEBUG : BaseCondition {
  static inline bool NeedToTryToLaunchBooster = false;

  bool Check() override;
  static void Describe(engine::ClassBuilder<CanUseBoosterCondition_DEBUG>& is);
};

// The next bot that has a killstreak ready in the given slot launches it. -1: no slot.
struct CanUseKillstreakCondition_DEBUG : BaseCondition {
  static inline int SlotToLaunchKillstreakForDebug = -1;

  bool Check() override;
  std::string Info() const override;
  static void Describe(engine::ClassBuilder<CanUseKillstreakCondition_DEBUG>& is);
};

// Despite its name, MoveTypeToBlockMask has the bits of the movements that bots may use in a fight.
struct CanMoveWhileAttackCondition_DEBUG : BaseCondition {
  ENGINE_NESTED_ENUM(MoveType, uint8_t, None = 0, AttackAndMoveTowards = 1, AttackAndMoveAround = 2,
                     ChaseAttackTarget = 4);
  static inline int MoveTypeToBlockMask = 7;
  MoveType moveTypeToCheck = MoveType::None;

  bool Check() override;
  std::string Info() const override;
  static void Describe(engine::ClassBuilder<CanMoveWhileAttackCondition_DEBUG>& is);
};
