#pragma once

#include "game/ui/kit/PopupInfoV2.h"

namespace engine {
class Button;
class LocalisedText;
}  // namespace engine

// The servers no longer speak with this version of the game. It leads to the store and stays: nobody can play on.
class UpdateGamePopupV2 : public PopupInfoV2 {
 public:
  void ProceedPressed();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<UpdateGamePopupV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _titleLocLabel, _descLocLabel, _updateBtnLocLabel;
  engine::Ref<engine::Button> _updateBtn;
};
