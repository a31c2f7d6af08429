// Gallery pages of the menu tutorial: each step above its window.

#include "engine/scene/Template.h"
#include "game/tutorial/menu/NavigationSteps.h"
#include "game/tutorial/menu/RewardSteps.h"
#include "game/tutorial/menu/TutorialMessagePopupV2.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// Owns the overlay, which is destroyed with the page.
struct TutorialPage : Component {
  Ref<SceneObject> overlay;
  // Created after the overlay and the collector, because its constructor takes references to both.
  std::unique_ptr<BaseMenuTutorialStepV2> step;

  // Drives the step in place of the tutorial. The result is ignored, so the page stays open after
  // the step has ended.
  void OnFrame() override { step->IsDone(); }
  // The overlay hangs under the tutorial container, not under the menu, so it would remain on the
  // screen if only the menu were destroyed.
  void OnDestroy() override { SceneObject::Destroy(overlay.Get()); }
  static void Describe(ClassBuilder<TutorialPage>& /*is*/) {}
};

// The type is the window in which the step begins, not the one it leads to.
template <class Step>
TutorialPage& ShowStep(WindowType type) {
  SceneObject& menu = MenuGallery::ShowOnStage(type, SamplePlayer::kNewcomer).Owner().Root();
  auto& references = menu.AddComponent<TutorRefCollectorV2>();
  references.SetMenu(menu);
  auto& page = menu.AddComponent<TutorialPage>();
  page.overlay = Templates::Instantiate(MenuTutorialUIV2::kTemplate);
  page.overlay->SetParent(&MainSceneGui::Instance()->MenuTutorialContainer(), false);
  page.step = std::make_unique<Step>(*page.overlay->GetComponent<MenuTutorialUIV2>(), references);
  // Runs the step once without waiting for a frame, because ShowNext looks for its button as soon
  // as this function returns.
  page.step->IsDone();
  return page;
}

// Shows a step after its first button has been pressed.
template <class Step>
void ShowNext(WindowType type) {
  const auto buttons = ShowStep<Step>(type).overlay->template GetComponentsInChildren<Button>();
  // The search returns an iterator, and [0] is the element it points to. A page can use ShowNext
  // only if its step shows a default button at once.
  std::ranges::find_if(buttons, &Button::IsDefault)[0]->Click();
}

// TutorialMainWeapon, for example, opens the Equipment window, while its step waits for Weapons.
const Gallery::Pages tutorialPages = {
    {"TutorialEquipment", [] { ShowStep<OpenEquipmentWindowStepV2>(WindowType::Lobby); }},
    {"TutorialMainWeapon", [] { ShowStep<OpenMainWeaponsWindowStepV2>(WindowType::Equipment); }},
    {"TutorialUpgrade", [] { ShowStep<OpenWeaponUpgradePopupStepV2>(WindowType::Weapons); }},
    {"TutorialPrice", [] { ShowNext<OpenWeaponUpgradePopupStepV2>(WindowType::Weapons); }},
    {"TutorialBack", [] { ShowStep<GoToEquipmentWindowStep>(WindowType::Weapons); }},
    {"TutorialSupplies", [] { ShowStep<FunctionalityStep>(WindowType::Equipment); }},
    {"TutorialKillStreaks", [] { ShowNext<FunctionalityStep>(WindowType::Equipment); }},
    {"TutorialEquip", [] { ShowStep<EquipKillStreakStep>(WindowType::KillStreaks); }},
    {"TutorialBattleButton", [] { ShowStep<PressInBattleBtnStepV2>(WindowType::Lobby); }},
    {"PopupTutorialMessage",
     [] {
       // Fills the popup directly, without a step or an overlay. The order of the terms is title,
       // text, button.
       PopupManagerV2::Instance().Show<TutorialMessagePopupV2>()->Fill("TutorialLoc/GoToBattle_menu_title",
                                                                       "TutorialLoc/GoToBattle_menu_desc", "Gui/btnOk");
     }},
};

}  // namespace
