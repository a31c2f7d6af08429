#include "game/ui/battle/popups/PopupScores.h"

#include "engine/scene/SceneObject.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"

using namespace engine;

namespace {

IHUDManager* CurrentHud() {
  return IBattleUI::Current() ? IBattleUI::Current()->HUD() : nullptr;
}

}  // namespace

void AddScoresPanel(Component& popup) {
  if (IHUDManager* const hud = CurrentHud()) hud->InstantiateHUDScoresPanelCopy(popup.Owner(), true);
}

void AddScoresButton(Component& popup) {
  IHUDManager* const hud = CurrentHud();
  BaseHUDScoresV2* const scores = hud ? hud->InstantiateHUDScoresPanelCopy(popup.Owner(), false) : nullptr;
  if (scores) scores->SetOnClickHandler({&popup, [] { ShowScoresOfBattle(); }});
}

void ShowScoresOfBattle() {
  if (IBattleUI* const screens = IBattleUI::Current()) screens->ShowTabScorePopup();
}
