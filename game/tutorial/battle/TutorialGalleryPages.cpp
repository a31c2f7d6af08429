#include "game/tutorial/battle/TutorialControlMsgPopup.h"
#include "game/tutorial/battle/TutorialInGameUI.h"
#include "game/tutorial/battle/TutorialSigns.h"
#include "game/ui/battle/widgets/BattleGallery.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

TutorialInGameUI& ShowTutorialUI() {
  return BattleGallery::Show<TutorialInGameUI>(TutorialInGameUI::TEMPLATE_PATH);
}

const BattleGallery::Pages trainingPages = {
    {"TrainingMessage",
     [] {
       // The longest message, which shows whether the panel is large enough.
       ShowTutorialUI().ShowMessage("TutorialLoc/LaunchRocketLauncherKillstreak_title",
                                    "TutorialLoc/ShotWithMainWeapon_desc", "Player_Movement/Moving");
     }},
    {"TrainingProgress",
     [] {
       TutorialInGameUI& layer = ShowTutorialUI();
       layer.Owner().GetComponentInChildren<TutorialProgressUIPanel>(true)->Init(8);
       layer.ShowTutorialProgressPanel(3);
     }},
    {"TrainingControls", [] { PopupManagerV2::Instance().Show<TutorialControlMsgPopup>(); }},
};

}  // namespace
