#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

struct RewardData;

// The killstreaks that one fighter carries, the points that pay for them, and which of them he has launched. He gets
// points for what he does in the battle. The manager tells it what the server has said, and his body tells of his life.
class BattleKillstreaksController : public engine::Object {
 public:
  using KitKillstreaks = std::vector<std::pair<uint8_t, battle::KillstreakDC>>;
  static constexpr uint8_t TEMP_KILLSTREAK_SLOT_INDEX = 255;

  BattleKillstreaksController(IBattlePlayer& owner, IBattle& battle);
  ~BattleKillstreaksController() override;

  // --- What he carries
  // Null: nothing. What he has had before keeps its state and its cooldown.
  void InitUserKillstreaksData(const KitKillstreaks* kssData);
  void SetTempKillstreak(const battle::KillstreakDC& tempKillstreakData);
  BattleKillstreakBase* GetKillstreak(uint8_t slot) const;  // null for an empty one

  // --- What he uses
  const std::map<int, engine::Ref<BattleKillstreakBase>>& GetActiveKillstreaks() const { return _activeKillstreaks; }
  BattleKillstreakBase* FindActive(int ksID) const;  // or null
  BattleKillstreakBase* FindActive(KillStreakType type) const;
  BattleKillstreakBase* LastLaunchedKillstreak() const { return _lastLaunchedKillstreak.Get(); }  // until it is over
  bool IsBusyByKillstreak() const;     // the fighter is launching one, or gives one back
  bool IsSpyKillstreakActive() const;  // the enemies' aids do not find him
  // The killstreaks of this name that count against the team's limit.
  int CountOf(int systemNameHash) const;

  // --- His points
  int16_t KillstreakScores() const { return _killstreakScores; }
  void SetKillstreakScores(int16_t scores);
  void AddRewardKillstreakScore(const RewardData& r);
  void IncreaseKillstreakScore(int16_t scoresToAdd);
  void ResetKillstreakScores() { SetKillstreakScores(0); }
  engine::Event<int16_t, int16_t> OnKillstreakScoreHasBeenChangedEvent;  // the new ones, the old ones

  // --- For the manager
  bool IsKeptBackByAnother(KillStreakType wanted) const;  // which he has now
  bool CanLaunch(uint8_t slot) const;                     // without his team's limit
  // Answers with the killstreak, or null with an error.
  BattleKillstreakBase* Launch(uint8_t slot);  // pays for it; whoever calls then launches it
  BattleKillstreakBase* Activate(uint8_t slot, std::optional<int> timeOfFinishingMSec);
  BattleKillstreakBase* SetupActivatedKillstreak(const battle::KillstreakDC& ksData, std::optional<int> finishTime);
  BattleKillstreakBase* Finish(int ksID);
  void Update();

  // --- For his body
  void InitKillstreakViews();  // at each spawn
  void ProcessOwnerDeath();    // what he was launching comes to nothing
  void ProcessOwnerHiding();   // only the devices go
  void AbandonLaunch();        // whoever has acted for him is gone
  void Clean();                // the fighter leaves the battle, or it is over

  std::string ToString() const;

 protected:
  // The device in his hand, hidden; null without a model.
  virtual BaseItemViewController* LoadView(const BattleKillstreakBase& killstreak) = 0;
  virtual void PoolView(BaseItemViewController& view, const std::string& systemName) = 0;
  std::vector<BaseItemViewController*> Views() const;

 private:
  BattleKillstreakBase* Make(const battle::KillstreakDC& ksData);
  BattleKillstreakBase* FindMade(int ksID) const;
  void GiveView(BattleKillstreakBase& killstreak);
  void TakeView(BattleKillstreakBase& killstreak);
  void AddToPool();

  const engine::Ref<IBattlePlayer> _owner;
  const engine::Ref<IBattle> _battle;
  std::vector<std::unique_ptr<BattleKillstreakBase>> _cache;                // all that he has ever had in this battle
  std::map<uint8_t, engine::Ref<BattleKillstreakBase>> _curKitKillstreaks;  // by slot
  std::map<int, engine::Ref<BattleKillstreakBase>> _activeKillstreaks;      // by id
  std::vector<engine::Ref<BattleKillstreakBase>> _killstreaksInLaunching;   // that the server has not activated yet
  engine::Ref<BattleKillstreakBase> _lastLaunchedKillstreak;
  int16_t _killstreakScores = 0;
};
