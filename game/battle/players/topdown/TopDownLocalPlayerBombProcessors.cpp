/*
 * Passes changes of the hands' processor to the figure: taking over starts planting, being
 * replaced stops it. The figure receives the completion callback.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerBombProcessors.h"

#include "game/battle/hands/figure/FigureHands.h"

TopDownLocalPlayerDeployProcessor::TopDownLocalPlayerDeployProcessor(FigureHands& figure) : _figure(&figure) {}

void TopDownLocalPlayerDeployProcessor::OnSetProcessor() {
  _figure->PlantBomb();
}

void TopDownLocalPlayerDeployProcessor::OnChangeProcessor(engine::Callback<> completeChangeProcessor) {
  _figure->StopPlanting(std::move(completeChangeProcessor));
}
