#pragma once

#include "game/battle/contracts/IControllerProcessor.h"

class FigureHands;

// The bomb has the hands of a local player who is seen over his shoulder, until the mode gives them back. They key in
// its code; whoever plants it holds it.
class TopDownLocalPlayerDeployProcessor : public engine::Object, public IControllerProcessor {
 public:
  explicit TopDownLocalPlayerDeployProcessor(FigureHands& figure);

  void OnSetProcessor() override;
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override;
  void Abort() override {}
  bool Process() override { return true; }

 private:
  const engine::Ref<FigureHands> _figure;
};
using TopDownLocalPlayerDefuseProcessor = TopDownLocalPlayerDeployProcessor;
