#pragma once

#include "game/uikit/PopupInfoV2.h"

// Offers the tutorial to a new player. It is only skipped by the player's own choice; every other closing result starts
// it.
class StartTutorialPromptPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::StartTutorialPromptPopup;
  static constexpr const char* START_TUTORIAL_BTN_CLICKED = "START_TUTORIAL_BTN_CLICKED";
  static constexpr const char* SKIP_TUTORIAL_BTN_CLICKED = "SKIP_TUTORIAL_BTN_CLICKED";

  void OnStartTutorialBtnClicked() { Destroy(START_TUTORIAL_BTN_CLICKED); }
  void OnSkipTutorialBtnClicked() { Destroy(SKIP_TUTORIAL_BTN_CLICKED); }
  void OnCloseBtnClicked() override { OnSkipTutorialBtnClicked(); }

  void OnCreate() override { SetClosingResult(START_TUTORIAL_BTN_CLICKED); }
  static void Describe(engine::ClassBuilder<StartTutorialPromptPopupV2>& is);
};
