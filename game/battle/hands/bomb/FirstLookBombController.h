#pragma once

#include "engine/scene/SceneObject.h"
#include "game/animation/states/BaseStateHandler.h"
#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"

// This folder has the bomb in the local player's hands. While the player plants or defuses it, the hands can do nothing
// else.
class FirstLookBombController : public engine::Component, public IControllerProcessor, public IFirstLookSkinManager {
 public:
  engine::Ref<engine::SceneObject> HandsContainer;
  bool isPlanting = false;  // true: the hands hold the bomb; false: they hold cutters, to defuse a planted one

  void LoadView();  // call before the arms get their clothing

  void OnSetProcessor() override;
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override;
  void OnFrame() override;
  void Abort() override;
  bool Process() override { return true; }  // keeps the hands until the game mode releases them

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;
  static void Describe(engine::ClassBuilder<FirstLookBombController>& is);

 private:
  void OnPutAwayAnimation(StateEventType type);

  engine::SceneObject* View() const { return _views[isPlanting].Get(); }

  // The arms for defusing and for planting. Inactive while the hands hold something else.
  engine::Ref<engine::SceneObject> _views[2];
  engine::Callback<> _onHidden;
};
