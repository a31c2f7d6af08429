#pragma once

#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/hands/boosters/BattleBooster.h"

namespace engine {
class AudioSource;
}
enum class GroupKey : int32_t;

// On a fighter's body: his boosters, of which the kit's last is the one that he uses.
class BoosterController : public engine::Component {
 public:
  using KitBoosters = std::vector<std::pair<uint8_t, battle::BoosterDC>>;

  // --- driven by the body
  void Init(IBattlePlayer& owner, const KitBoosters* boosters);  // null: he has none
  void Spawn();                                                  // loads the model
  void RestartBoosters();                                        // the charges of a new life
  void SetAudioSource(engine::AudioSource* source);
  void CustomUpdate();
  virtual void Kill();  // the model goes to the pool
  void Hide() { Kill(); }
  void Clean();

  bool IsInited() const { return static_cast<bool>(_owner); }
  BattleBooster* CurrentBooster() const { return _boosters.empty() ? nullptr : _boosters.back().get(); }
  BattleBooster* GetBoosterByID(int id) const;
  virtual bool CanLaunchBooster() const;
  // The server has agreed: a charge goes, and the cooldown begins.
  void LaunchBooster();

  // Without a model nothing is seen.
  void ShowCurrentBooster();
  void HideCurrentBooster();
  void LaunchBoosterAnimation(float launchDurationSec, engine::Callback<> onComplete);

  engine::Event<IBattlePlayer&, BattleBooster&> OnBoosterHasBeenActivatedEvent;
  engine::Event<IBattlePlayer&, BattleBooster&> OnBoosterHasBeenFinishedEvent;  // the booster's cooldown is over

 protected:
  virtual void InitBooster(BattleBooster& booster) = 0;
  virtual GroupKey Pool() const = 0;

  IBattlePlayer& Fighter() const { return *_owner; }
  BaseItemViewController* CurrentView() const;
  void CleanBooster(BattleBooster& booster);  // the booster's model goes to the pool

 private:
  BaseItemViewController* ViewOrError(const char* operation) const;
  void OnBoosterHasBeenFinished(BattleBooster& booster);

  engine::Ref<IBattlePlayer> _owner;
  std::vector<std::unique_ptr<BattleBooster>> _boosters;
};
