#include "game/ui/battle/popups/ScoresCopy.h"

#include "engine/scene/SceneObject.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

IHUDManager* DisplayOfBattle() {
  return IBattleUI::Current() ? IBattleUI::Current()->HUD() : nullptr;
}

}  // namespace

void AddScoresCopy(Component& popup) {
  if (IHUDManager* const hud = DisplayOfBattle()) hud->InstantiateHUDScoresPanelCopy(popup.Owner(), true);
}

void AddScoresButton(Component& popup) {
  IHUDManager* const hud = DisplayOfBattle();
  BaseHUDScoresV2* const scores = hud ? hud->InstantiateHUDScoresPanelCopy(popup.Owner(), false) : nullptr;
  if (scores) scores->SetOnClickHandler({&popup, [] { ShowScoresOfBattle(); }});
}

// They go with the popup that they cover: his next life must not begin behind them.
void ShowScoresOfBattle() {
  IBattleUI* const screens = IBattleUI::Current();
  PopupInfoV2* const covered = PopupManagerV2::Instance().TopPopup();
  PopupInfoV2* const scores = screens ? screens->ShowTabScorePopup() : nullptr;
  if (!covered || !scores || covered == scores) return;
  covered->AddDestroyEventListener(scores, [scores](auto&&...) {
    if (!scores->IsDestroyed()) scores->Destroy();
  });
}
