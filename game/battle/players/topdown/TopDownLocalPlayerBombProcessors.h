#pragma once

#include "game/battle/contracts/IControllerProcessor.h"

class FigureHands;

// Occupies the hands of a local player seen over the shoulder while planting or defusing, until the game mode releases
// them. Both use the same animation, but only the player who plants holds the bomb.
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
