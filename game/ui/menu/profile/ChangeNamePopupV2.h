#pragma once

#include "game/profile/ChangeNameManager.h"
#include "game/ui/menu/shop/SellingPopup.h"

class BigPriceViewV2;
namespace engine {
class Button;
class InputField;
class LocalisedText;
}  // namespace engine

// Lets the player change his name. The first change is free.
class ChangeNamePopupV2 : public SellingPopup {
 public:
  static constexpr PopupType kType = PopupType::ChangeNamePopup;

  void OnChangeButtonClicked();
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ChangeNamePopupV2>& is);

 private:
  void OnChangeNameCheck(ChangeNameManager::NameState state);
  void ShowError(ErrorInfo::CODE error);
  void SelectPrice();
  void UpdateButtons();

  engine::Ref<engine::InputField> _input;
  engine::Ref<engine::LocalisedText> _error;
  // One of them is shown.
  engine::Ref<engine::Button> _freeFooter;
  engine::Ref<BigPriceViewV2> _paidFooter;
  bool _isPaid = false;
};
