#pragma once

#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/hands/boosters/BoosterController.h"

// The local player's boosters. While one is used, it occupies the hands.
class FirstLookBoosterController : public BoosterController, public IControllerProcessor, public IFirstLookSkinManager {
 public:
  engine::Ref<engine::SceneObject> HandsContainer;

  bool CanLaunchBooster() const override;  // also requires that the player is hurt
  // Shows the use that LaunchBooster has started. Process calls `onCompleteCallback` at its end.
  void Launch(engine::Callback<> onCompleteCallback);

  void OnSetProcessor() override {}
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override;
  void Abort() override {}
  bool Process() override;

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;
  static void Describe(engine::ClassBuilder<FirstLookBoosterController>& is);

 protected:
  virtual void ShowUse(float durationSec);

 private:
  void InitBooster(BattleBooster& booster) override;
  GroupKey Pool() const override;

  engine::Callback<> _onComplete;
};
