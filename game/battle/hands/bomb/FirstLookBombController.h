#pragma once

#include "engine/scene/SceneObject.h"
#include "game/animation/states/BaseStateHandler.h"
#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"

// This folder is the bomb in the local player's hands. While he plants it or defuses it, they can do nothing else.
class FirstLookBombController : public engine::Component, public IControllerProcessor, public IFirstLookSkinManager {
 public:
  engine::Ref<engine::SceneObject> HandsContainer;
  bool isPlanting = false;  // the bomb is in hand then; a defuser has cutters for the one that lies there

  void LoadView();  // before his arms are dressed

  void OnSetProcessor() override;
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override;
  void OnFrame() override;
  void Abort() override;
  bool Process() override { return true; }  // until the mode gives them back

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;
  static void Describe(engine::ClassBuilder<FirstLookBombController>& is);

 private:
  void OnAwayState(StateEventType type);

  engine::SceneObject* View() const { return _views[isPlanting].Get(); }

  // The arms at a planted bomb, and with the one that they plant; asleep while they have something else.
  engine::Ref<engine::SceneObject> _views[2];
  engine::Callback<> _onHidden;
};
