/*
 * Defines the scene that stands between a battle and the menu. On start it picks the results or an
 * advert by the reason for leaving, and goes straight to the menu if neither can be shown. After
 * an advert, its callback loads the menu; after the results, this component does not load it
 * itself.
 */
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Widgets.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/platform/ADSManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

namespace {

// The scene between a battle and the menu. It shows the results, or an advert if the player has left early.
class UnloadBattleScene : public Component {
 public:
  void OnStart() override {
    const BattleLeaveReasonType reason = LastFinishedBattleDataContainer::LastBattleLeaveReason;
    Log::Info("<color=red>[UnloadBattleScene] LastBattleLeaveReason={0}</color>", reason);
    if (reason == BattleLeaveReasonType::EndOfBattle && ShowResults()) return;
    if (reason == BattleLeaveReasonType::LeaveByUser && ShowAdvert()) return;
    Complete();
  }

 private:
  static bool ShowResults() {
    using Last = LastFinishedBattleDataContainer;
    if (!Last::HasValidData()) Log::Info("[UnloadBattleScene] LastFinishedBattleResultDataBackup is null");
    // False if there is no data, no handler, or Raise returns false; OnStart then goes on to the
    // menu.
    return Last::HasValidData() && Last::OnShowResults.HasHandlers() && Last::OnShowResults.Raise();
  }

  bool ShowAdvert() {
    constexpr int kMinLevel = 5;
    // A player of level 4 goes straight to the menu, while one of level 5 may see an advert.
    if (LocalUser::Level() < kMinLevel || !ADSManager::HaveAds(ADSType::LeaveBattle)) return false;
    _waitingPopup = PopupManagerV2::Instance().Show<WaitingPopupV2>();
    // The arguments of the callback are ignored, so the menu follows whatever the outcome. If Show
    // returns false, OnStart calls Complete, which also removes the popup.
    return ADSManager::Show(ADSType::LeaveBattle, {this, [this](auto&&...) { Complete(); }});
  }

  void Complete() {
    if (_waitingPopup) _waitingPopup->Destroy();
    Log::Info("<color=red>[UnloadBattleScene.Complete] Menu scene will be loaded!</color>");
    CustomSceneManager::LoadScene(SceneNames::Menu);
  }

  Ref<WaitingPopupV2> _waitingPopup;
};

void BuildUnloadScene() {
  // The backdrop is below the popups. It stays visible while another popup, such as a question, hides the results.
  Templates::Instantiate("Kit/Backdrop", &widgets::AddCanvas("Backdrop").Owner());
  SceneObject::Create("UnloadBattleScene").AddComponent<UnloadBattleScene>();
}
// The comma expression yields a bool, so the scene is registered during static initialisation
// without an explicit call.
[[maybe_unused]] const bool isUnloadSceneDefined = (Scenes::Define(SceneNames::UnloadBattle, &BuildUnloadScene), true);

}  // namespace
