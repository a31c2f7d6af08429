#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

struct RewardData;

// The killstreaks that a fighter has, the points that pay for them, and the ones in use. The fighter earns points with
// actions in the battle. BattleKillstreaksManager calls it for the server's messages, and the fighter's body for spawns
// and deaths.
class BattleKillstreaksController : public engine::Object {
 public:
  using KitKillstreaks = std::vector<std::pair<uint8_t, battle::KillstreakDC>>;
  static constexpr uint8_t TEMP_KILLSTREAK_SLOT_INDEX = 255;

  BattleKillstreaksController(IBattlePlayer& owner, IBattle& battle);
  ~BattleKillstreaksController() override;

  // --- Available killstreaks
  // Null removes all. Killstreaks that the fighter has had before keep their state and cooldown.
  void InitUserKillstreaksData(const KitKillstreaks* kssData);
  void SetTempKillstreak(const battle::KillstreakDC& tempKillstreakData);
  BattleKillstreakBase* GetKillstreak(uint8_t slot) const;  // null if the slot is empty

  // --- Killstreaks in use
  const std::map<int, engine::Ref<BattleKillstreakBase>>& GetActiveKillstreaks() const { return _activeKillstreaks; }
  // Both return null if no such killstreak is active.
  BattleKillstreakBase* FindActive(int ksID) const;
  BattleKillstreakBase* FindActive(KillStreakType type) const;
  // The killstreak that was launched last. Null when it is over.
  BattleKillstreakBase* LastLaunchedKillstreak() const { return _lastLaunchedKillstreak.Get(); }
  bool IsBusyByKillstreak() const;     // whether a killstreak is being launched, or its weapon put away
  bool IsSpyKillstreakActive() const;  // tracking devices of enemies do not find the fighter
  // The number of killstreaks with this name that count towards the team's limit.
  int CountOf(int systemNameHash) const;

  // --- Points
  int16_t KillstreakScores() const { return _killstreakScores; }
  void SetKillstreakScores(int16_t scores);
  void AddRewardKillstreakScore(const RewardData& r);
  void IncreaseKillstreakScore(int16_t scoresToAdd);
  void ResetKillstreakScores() { SetKillstreakScores(0); }
  engine::Event<int16_t, int16_t> OnKillstreakScoreHasBeenChangedEvent;  // the new and the old number of points

  // For a player who has rejoined: sets when the cooldowns of the killstreaks that he used before end. Maps killstreak
  // ids to milliseconds of server time.
  void SetCooldowns(std::map<int, int> endsMSec);

  // --- For the manager
  bool IsBlockedByActive(KillStreakType wanted) const;  // an active killstreak prevents the launch
  bool CanLaunch(uint8_t slot) const;                   // does not check the team's limit
  // These functions return the killstreak. If there is none, they log an error and return null.
  BattleKillstreakBase* Launch(uint8_t slot);  // subtracts the cost; the caller then launches the killstreak
  BattleKillstreakBase* Activate(uint8_t slot, std::optional<int> timeOfFinishingMSec);
  BattleKillstreakBase* SetupActivatedKillstreak(const battle::KillstreakDC& ksData, std::optional<int> finishTime);
  BattleKillstreakBase* Finish(int ksID);
  void Update();

  // --- For the fighter's body
  void InitKillstreakViews();  // at each spawn
  void ProcessOwnerDeath();    // cancels a launch in progress
  void ProcessOwnerHiding();   // returns the models to the pool; the killstreaks stay active
  void AbandonLaunch();        // this client no longer controls the fighter
  void Clean();                // called when the fighter leaves, or when the battle ends

  std::string ToString() const;

 protected:
  // Loads the device into the fighter's hand, hidden. Returns null if it has no model.
  virtual BaseItemViewController* LoadView(const BattleKillstreakBase& killstreak) = 0;
  virtual void PoolView(BaseItemViewController& view, const std::string& systemName) = 0;
  std::vector<BaseItemViewController*> Views() const;

 private:
  BattleKillstreakBase* Make(const battle::KillstreakDC& ksData);
  BattleKillstreakBase* FindInCache(int ksID) const;
  void GiveView(BattleKillstreakBase& killstreak);
  void TakeView(BattleKillstreakBase& killstreak);
  void AddToPool();

  const engine::Ref<IBattlePlayer> _owner;
  const engine::Ref<IBattle> _battle;
  std::vector<std::unique_ptr<BattleKillstreakBase>> _cache;  // all that the fighter has had in this battle
  std::map<uint8_t, engine::Ref<BattleKillstreakBase>> _curKitKillstreaks;  // by slot
  std::map<int, engine::Ref<BattleKillstreakBase>> _activeKillstreaks;      // by id
  std::vector<engine::Ref<BattleKillstreakBase>> _killstreaksInLaunching;   // not activated by the server yet
  engine::Ref<BattleKillstreakBase> _lastLaunchedKillstreak;
  std::map<int, int> _savedCooldownEnds;  // by killstreak id, see SetCooldowns; also for killstreaks of other kits
  int16_t _killstreakScores = 0;
};
