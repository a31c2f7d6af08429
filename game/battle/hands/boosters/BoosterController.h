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

// The boosters on a fighter's body. The fighter uses the last one of the kit.
class BoosterController : public engine::Component {
 public:
  using KitBoosters = std::vector<std::pair<uint8_t, battle::BoosterDC>>;

  // --- Life cycle, called by the body
  void Init(IBattlePlayer& owner, const KitBoosters* boosters);  // null: no boosters
  void Spawn();                                                  // loads the model
  void RestartBoosters();                                        // restores the charges for a new life
  void SetAudioSource(engine::AudioSource* source);
  void CustomUpdate();
  virtual void Kill();  // returns the model to the pool
  void Hide() { Kill(); }
  void Clean();

  bool IsInited() const { return static_cast<bool>(_owner); }
  BattleBooster* CurrentBooster() const { return _boosters.empty() ? nullptr : _boosters.back().get(); }
  BattleBooster* GetBoosterByID(int id) const;
  virtual bool CanLaunchBooster() const;
  // Call it when the server has allowed the launch. Uses a charge and starts the cooldown.
  void LaunchBooster();

  // The three functions below do nothing if the current booster has no model.
  void ShowCurrentBooster();
  void HideCurrentBooster();
  void LaunchBoosterAnimation(float launchDurationSec, engine::Callback<> onComplete);

  engine::Event<IBattlePlayer&, BattleBooster&> OnBoosterHasBeenActivatedEvent;
  engine::Event<IBattlePlayer&, BattleBooster&> OnBoosterHasBeenFinishedEvent;  // raised after the cooldown

 protected:
  virtual void InitBooster(BattleBooster& booster) = 0;
  virtual GroupKey Pool() const = 0;

  IBattlePlayer& Fighter() const { return *_owner; }
  BaseItemViewController* CurrentView() const;
  void CleanBooster(BattleBooster& booster);  // returns the booster's model to the pool

 private:
  BaseItemViewController* ViewOrError(const char* operation) const;
  void OnBoosterHasBeenFinished(BattleBooster& booster);

  engine::Ref<IBattlePlayer> _owner;
  std::vector<std::unique_ptr<BattleBooster>> _boosters;
};
