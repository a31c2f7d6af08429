// Conditions for the graphs of all modes. Conditions with a probability draw a new random number for each check.
#include "engine/base/Log.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/BotTask.h"
#include "game/battle/bots/skill/BotStaticParams.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

// --- The bot and its battle

struct IsSpawnedCondition : BaseCondition {
  bool Check() override { return Bot().IsSpawned(); }
  static void Describe(ClassBuilder<IsSpawnedCondition>& is);
};
ENGINE_DESCRIBE(IsSpawnedCondition) {}

struct CheckTeamCondition : BaseCondition {
  // The struct only reads this field. It stays None unless it is set through the registration in
  // the ENGINE_DESCRIBE block below.
  BattleTeam teamToCheck = BattleTeam::None;

  bool Check() override { return Body().Team() == teamToCheck; }
  std::string Info() const override { return Format("Team == {0}", teamToCheck); }
  static void Describe(ClassBuilder<CheckTeamCondition>& is);
};
ENGINE_DESCRIBE(CheckTeamCondition) {
  is.Fields<&CheckTeamCondition::teamToCheck>();
}

struct CheckGameModeStateCondition : BaseCondition {
  GameModeState gameModeStateToCheck = GameModeState::None;

  // Tests for exactly one state, so a graph that accepts two states needs two of these conditions.
  bool Check() override { return Context().GameMode().CurrentState() == gameModeStateToCheck; }
  std::string Info() const override { return Format("GameModeState == {0}", gameModeStateToCheck); }
  static void Describe(ClassBuilder<CheckGameModeStateCondition>& is);
};
ENGINE_DESCRIBE(CheckGameModeStateCondition) {
  is.Fields<&CheckGameModeStateCondition::gameModeStateToCheck>();
}

struct CheckCurrentWeaponTypeCondition : BaseCondition {
  // The braces give the field a defined zero value, so Check never compares against an
  // uninitialized one.
  WeaponType wpnTypeToCheck{};

  bool Check() override { return Holds(wpnTypeToCheck); }
  std::string Info() const override { return Format("CurWpnType == {0}", wpnTypeToCheck); }
  static void Describe(ClassBuilder<CheckCurrentWeaponTypeCondition>& is);
};
ENGINE_DESCRIBE(CheckCurrentWeaponTypeCondition) {
  is.Fields<&CheckCurrentWeaponTypeCondition::wpnTypeToCheck>();
}

// Whether the bot can advance: its team has a destination that is closer to the enemy's spawn than the last one that
// the bot has reached.
struct HasForwardAIPointCondition : BaseCondition {
  BattlePlayerAIDestinationType aiPointType = BattlePlayerAIDestinationType::Simple;

  bool Check() override {
    // The bot's own progress, the point type and the team all go into the query, so two bots of
    // one team can get different answers at the same moment.
    return Bot().BattleAI().Points().IsContainForwardPoints(Calculator().PlayerPushProgress, aiPointType,
                                                            Body().Team());
  }
  std::string Info() const override { return Format("{0} '{1}'", TypeName(), aiPointType); }
  static void Describe(ClassBuilder<HasForwardAIPointCondition>& is);
};
ENGINE_DESCRIBE(HasForwardAIPointCondition) {
  is.Fields<&HasForwardAIPointCondition::aiPointType>();
}

// --- The target

struct HasSelectedTargetCondition : BaseCondition {
  bool Check() override { return Calculator().SelectedTarget().HasTarget(); }
  static void Describe(ClassBuilder<HasSelectedTargetCondition>& is);
};
ENGINE_DESCRIBE(HasSelectedTargetCondition) {}

struct HasAttackingTargetCondition : BaseCondition {
  bool Check() override { return Calculator().HasAttackUnit(); }
  static void Describe(ClassBuilder<HasAttackingTargetCondition>& is);
};
ENGINE_DESCRIBE(HasAttackingTargetCondition) {}

struct IsSelectedTargetVisibleCondition : BaseCondition {
  // Only reads the flag kept with the selected target; no line of sight is tested here.
  bool Check() override { return Calculator().SelectedTarget().IsVisible; }
  static void Describe(ClassBuilder<IsSelectedTargetVisibleCondition>& is);
};
ENGINE_DESCRIBE(IsSelectedTargetVisibleCondition) {}

struct IsSelectedTargetInWeaponRangeCondition : BaseCondition {
  bool Check() override { return Calculator().IsSelectedTargetInWpnRange(); }
  std::string Info() const override {
    // The text below reads the weapon's type, so a bot with empty hands must leave here.
    if (!Bot().CurrentWeapon()) return TypeName();
    // The '<' is fixed text and not the result of a comparison. With a distance of 55 and a range
    // of 40, the second line still ends in 55.0<40.0.
    return Format("{0}\n{1} {2:F1}<{3:F1}", TypeName(), Bot().CurrentWeapon()->Type,
                  Calculator().SelectedTarget().DistanceToTarget, Calculator().WeaponRange());
  }
  static void Describe(ClassBuilder<IsSelectedTargetInWeaponRangeCondition>& is);
};
ENGINE_DESCRIBE(IsSelectedTargetInWeaponRangeCondition) {}

struct CanReachSelectedTargetWithCurrentWeaponCondition : BaseCondition {
  bool Check() override {
    const CurrentTargetData& target = Calculator().SelectedTarget();
    // HasTarget() must come first, because OwnerUnit is dereferenced right after it. Without a
    // target the answer is false and no reach is calculated.
    return target.HasTarget() && Calculator().CanReachTargetWithCurrentWeapon(target.OwnerUnit->WorldPosition());
  }
  std::string Info() const override {
    return Bot().CurrentWeapon() ? Format("{0}\n{1}", TypeName(), Bot().CurrentWeapon()->Type) : TypeName();
  }
  static void Describe(ClassBuilder<CanReachSelectedTargetWithCurrentWeaponCondition>& is);
};
ENGINE_DESCRIBE(CanReachSelectedTargetWithCurrentWeaponCondition) {}

// --- Random decisions

struct CanMoveAroundWhileAttackCondition : BaseCondition {
  // The skill value works as a percentage, and equality counts as a pass. With 30, a draw of 30
  // passes and a draw of 31 does not; a value of 100 passes with every draw.
  bool Check() override { return Skill().BattleMovement >= Random::Range(0, 100); }
  static void Describe(ClassBuilder<CanMoveAroundWhileAttackCondition>& is);
};
ENGINE_DESCRIBE(CanMoveAroundWhileAttackCondition) {}

// Whether the bot approaches a distant target. It always approaches another bot; for players, its skill determines how
// often.
struct CanMoveTowardsWhileAttackCondition : BaseCondition {
  bool Check() override {
    const BaseCombatUnit* const target = Calculator().TryGetTargetUnit();
    // Uses the same limit as AttackAndMoveTowardsAction, which succeeds at this distance or less.
    // If the two limits differed, the graph could start an approach that ends at once. Both sides
    // are squared, which avoids a square root.
    if (!target || (target->WorldPosition() - Bot().GetPosition()).SqrLength() <= BotStaticParams::ApproachSqrDistance)
      return false;
    // For a bot target the right side is skipped, so no number is drawn. For a player and a skill
    // value of 40, a draw of 40 starts the approach and a draw of 41 does not.
    return Calculator().SelectedTarget().IsBot || Skill().BattleMovementApproach >= Random::Range(0, 100);
  }
  static void Describe(ClassBuilder<CanMoveTowardsWhileAttackCondition>& is);
};
ENGINE_DESCRIBE(CanMoveTowardsWhileAttackCondition) {}

struct CanUseBoosterCondition : BaseCondition {
  bool Check() override {
    // The order matters: Needs runs only for a booster that is ready, and the draw is made only if
    // the bot needs it. As each check draws again, the chance adds up while the bot stays hurt:
    // with a chance of 20, about 36% of bots have passed after two checks. A chance of 0 never
    // passes, because the comparison is strict.
    return Bot().BotShotController().IsBoosterReady() && Needs(*Body().BoosterController()->CurrentBooster()) &&
           Random::Range(0.f, 100.f) < static_cast<float>(Skill().BoosterUseChance);
  }

  // Both kits share one limit, but the plain kit looks at health alone, while the armour kit looks
  // at health and armour together. Being exactly at the limit counts as a need.
  bool Needs(const BattleBooster& booster) const {
    using BotStaticParams::BoosterHealthLevelPerc;
    if (booster.Type == BoosterType::First_AidKit) return Body().NormalizedTotalHealth() <= BoosterHealthLevelPerc;
    if (booster.Type == BoosterType::First_AidKit_Armor)
      return Body().NormalizedTotalHealthAndArmor() <= BoosterHealthLevelPerc;
    // A new booster type needs its own branch above. Until then bots never use it, and this error
    // is logged for each check made with such a booster ready.
    Log::Error("[CanUseBoosterCondition.OnProcess] Unknown booster type={0}!", booster.Type);
    return false;
  }

  std::string Info() const override { return Format("{0}\nUseChance={1}", TypeName(), Skill().BoosterUseChance); }
  static void Describe(ClassBuilder<CanUseBoosterCondition>& is);
};
ENGINE_DESCRIBE(CanUseBoosterCondition) {}

// Also selects the killstreak that UseKillstreakAction launches.
struct CanUseKillstreakCondition : BaseCondition {
  bool Check() override {
    // Here the draw comes first, so the search for a ready killstreak is skipped when it fails. A
    // chance of 0 always ends here, since no draw is below 0.
    if (Random::Range(0.f, 100.f) >= static_cast<float>(Skill().KillstreakUseChance)) return false;
    const std::optional<uint8_t> slot = Bot().BotShotController().FindReadyKillstreak();
    // Written only when a slot was found, so a failed check leaves the earlier selection in place.
    // UseKillstreakAction reads the value when it starts, so this check has to pass before it.
    if (slot) Context().KillstreakSlotIndexToLaunch = *slot;
    // Tests for presence and not for the number, because slot 0 is a valid result.
    return slot.has_value();
  }
  std::string Info() const override { return Format("{0}\nUseChance={1}", TypeName(), Skill().KillstreakUseChance); }
  static void Describe(ClassBuilder<CanUseKillstreakCondition>& is);
};
ENGINE_DESCRIBE(CanUseKillstreakCondition) {}
