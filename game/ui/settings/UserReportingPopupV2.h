#pragma once

#include <memory>
#include <vector>

#include "engine/base/Enum.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Dropdown;
class Image;
class InputField;
class LocalisedText;
class Sprite;
class Text;
class Texture;
}  // namespace engine

// Lets the player send a report to the developers, with a screenshot taken when the popup was opened.
class UserReportingPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::UserReportingPopup;
  static constexpr int MIN_SUMMARY_CHARACTERS_COUNT = 10, MAX_SUMMARY_CHARACTERS_COUNT = 100;
  static constexpr int MIN_DESCRIPTION_CHARACTERS_COUNT = 50, MAX_DESCRIPTION_CHARACTERS_COUNT = 1000;
  static constexpr int MIN_EMAIL_CHARACTERS_COUNT = 5, MAX_EMAIL_CHARACTERS_COUNT = 60;
  ENGINE_NESTED_ENUM(ViewState, int32_t, Loading, Creating, Submitting, SubmittingSuccess, SubmittingFailed);

  void OnSubmitBtnClicked();
  void OnSendAllLogsBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }

  UserReportingPopupV2();
  ~UserReportingPopupV2() override;
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<UserReportingPopupV2>& is);

 private:
  void InitForm();
  void SetViewState(ViewState state);
  void ShowForm(engine::Texture* screenshot);
  bool CheckForm() const;
  void OnPopupWasDestroyed() override;

  std::vector<engine::Ref<engine::SceneObject>> _stateViews;  // one per state, in the order of the enum
  engine::Ref<engine::SceneObject> _closeBtn, _sendAllLogsGo, _screenshotFrame;
  engine::Ref<engine::Image> _screenshotThumbnailTex;
  engine::Ref<engine::InputField> _summaryInput, _emailInput, _descriptionInput;
  engine::Ref<engine::Dropdown> _reportTypeDropdownList;
  engine::Ref<engine::Text> _descriptionLengthLabel, _submittingProgressLabel;
  engine::Ref<engine::LocalisedText> _successText;
  std::unique_ptr<engine::Sprite> _thumbnail;
};

// Offers the report popup on a screen that is visible for longer than expected.
class HelpButtonV2 : public engine::Component {
 public:
  void SetVisibility(bool visible);
  void OnBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<HelpButtonV2>& is);

 private:
  engine::Routine WaitAndShow();

  engine::Ref<engine::SceneObject> _mainGo;
};
