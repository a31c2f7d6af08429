/*
 * Declares a popup with three labels, which the caller fills after showing it.
 */
#pragma once

#include <string_view>

#include "game/uikit/PopupInfoV2.h"

namespace engine {
class LocalisedText;
}

// Shows a message with an "OK" button.
class TutorialMessagePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::TutorialMessagePopup;

  void Fill(std::string_view titleTerm, std::string_view textTerm, std::string_view btnTerm);
  void OnOkBtnClicked() { Destroy(ClosingResult()); }
  // Closing counts as "OK", so the popup gives the same result either way.
  void OnCloseBtnClicked() override { OnOkBtnClicked(); }
  static void Describe(engine::ClassBuilder<TutorialMessagePopupV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _titleLocLabel, _descLocLabel, _okBtnLocLabel;
};
