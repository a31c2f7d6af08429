/*
 * Leads the player through the menu's windows and at last into a battle. A step typically looks up
 * a menu button, shows a copy of it on the overlay with a text and an arrow, and removes these
 * when it completes. Progress comes from the active window's type or from click handlers. A step
 * that does not find its window or button skips itself with a reason. The dark background is left
 * on between steps, so the menu below stays blocked until the battle starts.
 */
#include "game/tutorial/menu/NavigationSteps.h"

#include "engine/ui/UiRect.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/tutorial/menu/TutorialMessagePopupV2.h"
#include "game/ui/menu/armory/EquipmentWindowV2.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// Returns null both without a window manager and without an active window, so callers need only
// one test.
WindowBaseV2* OpenWindow() {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  return windows ? windows->ActiveWindow() : nullptr;
}

}  // namespace

MenuTutorialButtonToCloneV2* BaseMenuTutorialStepV2::FindButton(TutorGOType type) {
  MenuTutorialButtonToCloneV2* const reference = _refCollector->GetRef(type);
  // The skip is already requested here, so a caller that gets null only has to return. A button
  // that is found may still be inactive.
  if (!reference) ForceSkip(Format("[OnStartHandler()] {0} is null", type));
  return reference;
}

// --- opening windows

bool WindowStep::ConditionalUpdate() {
  const WindowBaseV2* const window = OpenWindow();
  // True as long as the wanted window is not the active one, also while no window is open.
  return !window || window->Type() != _winType;
}

void WindowStep::OnBeforeForceSkipWillBeActivated() {
  // A skipped step opens its window itself, because the following steps expect to find it open.
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(_winType);
}

void OpenSomeWindowStepV2::OnStartHandler() {
  MenuTutorialButtonToCloneV2* const reference = FindButton(_tutorGOType);
  if (!reference) return;
  _tutorUI->SetFaderActiveState(true, 0.7f);
  _tutorUI->ShowDescription("", DescTerm());
  _tutorUI->CloneAndPrepareButton(reference->Button());
  // Called last, so that an override can replace the text set above, as
  // OpenMainWeaponsWindowStepV2 does.
  PrepareArrowToShow(*reference);
}

void OpenSomeWindowStepV2::OnCompleteHandler() {
  _tutorUI->HideDescription();
  _tutorUI->HidePointer();
}

void OpenEquipmentWindowStepV2::PrepareArrowToShow(MenuTutorialButtonToCloneV2& btnData) {
  // A popup on top would hide the whole overlay, including the arrow and the copied button, so
  // popups of these two priorities are closed first.
  PopupManagerV2& popups = PopupManagerV2::Instance();
  popups.DestroyAllPopupsInAllLayer(PopupPriority::Low);
  popups.DestroyAllPopupsInAllLayer(PopupPriority::Normal);
  // The flags are top, bottom, left, right and frame: here one arrow on the right and no frame.
  _tutorUI->SetArrowPoint(btnData.Button().Rectangle(), false, false, false, true, false);
}

void OpenMainWeaponsWindowStepV2::PrepareArrowToShow(MenuTutorialButtonToCloneV2& btnData) {
  _tutorUI->ShowDescription("", TitleTerm());
  _tutorUI->SetArrowPoint(btnData.Button().Rectangle(), false, false, false, true, false);
}

void GoToEquipmentWindowStep::OnStartHandler() {
  _tutorUI->SetFaderActiveState(true, 0.7f);
  _tutorUI->ShowGoToEquipmentPanel(true);
  _tutorUI->GoToEquipBtn().OnClick.Add(this, [] { WindowsManagerV2::Instance()->Show(WindowType::Equipment); });
}

void GoToEquipmentWindowStep::OnCompleteHandler() {
  _tutorUI->ShowGoToEquipmentPanel(false);
  // The button belongs to the overlay, which outlives this step, so the handler must not stay on
  // it.
  _tutorUI->GoToEquipBtn().OnClick.RemoveAll();
}

// --- the other items of the kit

void FunctionalityStep::OnStartHandler() {
  WindowBaseV2* const active = OpenWindow();
  if (!active || active->Type() != WindowType::Equipment)
    return ForceSkip("[OnStartHandler()] ActiveWindow is not Equipment!");
  auto* const window = dynamic_cast<EquipmentWindowV2*>(active);
  if (!window) return ForceSkip("[OnStartHandler()] window is null!");
  // The background is transparent but still blocks the menu. The darkness comes from the masks of
  // the frame that ThirdStep requests.
  _tutorUI->SetFaderActiveState(true, 0);
  ThirdStep(*window);
}

void FunctionalityStep::ThirdStep(EquipmentWindowV2& window) {
  _tutorUI->ShowDescription("", "TutorialLoc/ExtraEquipment_menu_desc");
  _tutorUI->SetArrowPoint(window.OtherPanel(), false, false, false, true, true);
  // A press anywhere on the screen leads to FinalStep. Old handlers are removed first, so that one
  // press calls it once.
  Button& anywhere = _tutorUI->FullScreenCloseCollider();
  anywhere.OnClick.RemoveAll();
  anywhere.OnClick.Add(this, &FunctionalityStep::FinalStep);
  anywhere.Owner().SetActive(true);
}

void FunctionalityStep::FinalStep() {
  Button& anywhere = _tutorUI->FullScreenCloseCollider();
  // The collider is switched off before the button's copy appears, so the next press is meant for
  // that copy.
  anywhere.OnClick.RemoveAll();
  anywhere.Owner().SetActive(false);
  MenuTutorialButtonToCloneV2* const reference = FindButton(TutorGOType::KillStreakBtn);
  if (!reference) return;
  _tutorUI->ShowDescription("", "TutorialLoc/EquipKillStreak_menu_desc");
  _tutorUI->CloneAndPrepareButton(reference->Button());
  _tutorUI->SetArrowPoint(reference->Button().Rectangle(), false, false, false, true, true);
}

void FunctionalityStep::OnCompleteHandler() {
  // FinalStep normally does this already. It is repeated for a step that completes before the
  // player has pressed anywhere.
  _tutorUI->FullScreenCloseCollider().Owner().SetActive(false);
  _tutorUI->SetFaderActiveState(true, 0.7f);
  _tutorUI->HidePointer();
  _tutorUI->HideDescription();
}

// --- the killstreak, and the first battle

void EquipKillStreakStep::OnStartHandler() {
  // The cast gives null both for no window and for a window of another class, so one test covers
  // both.
  auto* const window = dynamic_cast<KillStreaksWindowV2*>(OpenWindow());
  if (!window) return ForceSkip("[OnStartHandler()] window is null!");
  // An item must be selected before the button is looked up, because the equip button appears with
  // the selection.
  if (!window->SelectTutorialItem()) return ForceSkip("[OnStartHandler()] KillStreaks Items not Inited!");
  UiRect::Of(window->Owner()).RebuildLayout();  // the button has just appeared and has no position yet
  MenuTutorialButtonToCloneV2* const reference = FindButton(TutorGOType::EquipKillStreakBtn);
  if (!reference) return;
  // The button is inactive if the killstreak is already in the kit, or if the player does not own it.
  if (!reference->Owner().IsActive()) return ShowBattlePanel();
  _tutorUI->SetFaderActiveState(true, 0);
  _tutorUI->ShowDescription("", "TutorialLoc/EquipKillStreakSecondSlot_menu_desc");
  // The original is pressed first, which equips the killstreak, and only then does the battle
  // panel appear.
  _tutorUI->CloneAndPrepareButton(reference->Button(), {this, &EquipKillStreakStep::ShowBattlePanel});
  _tutorUI->SetArrowPoint(reference->Button().Rectangle(), false, false, true, false, false);
  // Must follow SetArrowPoint, which has just switched the frame off. The arrow points at the
  // button, while the frame surrounds the whole panel.
  _tutorUI->ShowFrame(true, window->KillstreaksPanel());
}

// Reached after the copy is pressed, or directly if there is nothing to equip. The step then waits
// for the battle button.
void EquipKillStreakStep::ShowBattlePanel() {
  _tutorUI->HideDescription();
  _tutorUI->HidePointer();
  _tutorUI->SetFaderActiveState(true, 0.7f);
  _tutorUI->ShowBattlePanel(true);
  _tutorUI->BattleButtonBtn().OnClick.Add(this, &EquipKillStreakStep::GoToBattle);
}

void EquipKillStreakStep::GoToBattle() {
  _tutorUI->ShowBattlePanel(false);
  // Here the background is really switched off, which ends the blocking of the menu; the alpha no
  // longer matters.
  _tutorUI->SetFaderActiveState(false, 0.7f);
  _tutorUI->BattleButtonBtn().OnClick.RemoveAll();
  _isStepProcessed = true;
  RoomConnectorsFactory::FastJoinRoom(GameModeType::TEAM_DEATHMATCH);
}

// --- not used in either tutorial

void ShowMessagePopupStepV2::OnStartHandler() {
  auto* const popup = PopupManagerV2::Instance().Show<TutorialMessagePopupV2>();
  if (!popup) return ForceSkip("[OnStartHandler()] popup is null");
  popup->Fill(_titleLocTerm, _descLocTerm, _okBtnLocTerm);
  // Reacts to the popup's destruction, so closing it in any way counts, not only with its button.
  // The listener's arguments are ignored.
  popup->AddDestroyEventListener(this, [this](auto&&...) { _closeBtnHasBeenClicked = true; });
}

void PressInBattleBtnStepV2::OnStartHandler() {
  // The lobby is opened before the lookup, so that its button can be found and copied.
  WindowsManagerV2::Instance()->ShowInstantly(WindowType::Lobby);
  MenuTutorialButtonToCloneV2* const reference = FindButton(TutorGOType::FastBattleBtn);
  if (!reference) return;
  _tutorUI->ShowDescription(TitleTerm(), DescTerm());
  // The flag is set after the original has been pressed, because CloneAndPrepareButton calls this
  // handler last.
  _tutorUI->CloneAndPrepareButton(reference->Button(), {this, [this] { _fastBattleBtnHasBeenClicked = true; }});
}

void PressInBattleBtnStepV2::OnCompleteHandler() {
  _tutorUI->HideDescription();
}
