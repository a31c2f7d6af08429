#pragma once

#include "game/battle/contracts/IControllerProcessor.h"

class FigureHands;

// The bomb has the hands of a local player who is seen over his shoulder, until the mode gives them back.
class TopDownLocalPlayerDefuseProcessor : public engine::Object, public IControllerProcessor {
 public:
  void OnSetProcessor() override {}
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override { completeChangeProcessor(); }
  void Abort() override {}
  bool Process() override { return true; }
};

// He holds it while he plants it.
class TopDownLocalPlayerDeployProcessor : public TopDownLocalPlayerDefuseProcessor {
 public:
  explicit TopDownLocalPlayerDeployProcessor(FigureHands& figure);

  void OnSetProcessor() override;
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override;

 private:
  const engine::Ref<FigureHands> _figure;
};
