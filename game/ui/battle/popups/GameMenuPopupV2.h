#pragma once

#include "game/ui/battle/popups/BattlePopup.h"

class IGameMode;
namespace engine {
class CanvasGroup;
class LocalisedText;
}  // namespace engine

// The menu of a running battle: the remaining time, the settings, and the exit. Battles with rounds show no remaining
// time.
class GameMenuPopupV2 : public BattlePopup {
 public:
  static constexpr PopupType kType = PopupType::GameMenuPopup;

  void Init(const IGameMode& gameMode);
  void FillTimeLeftLabel(int seconds);

  void OnSettingsBtnClicked();  // also closes the menu
  void OnExitButton();          // asks first, unless the battle is over
  void OnCloseBtnClicked() override { Destroy(); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<GameMenuPopupV2>& is);

 private:
  void ListenTo(UI_BaseInputActionWrapper& keys) override;
  void OnLeavingAnswered(const std::string& result, const std::any&);
  void LeaveBattle();
  bool IsFinished() const;

  engine::Ref<engine::CanvasGroup> _buttons;
  engine::Ref<engine::SceneObject> _battleLeftTimePanelGO, _endsWithRoundsGO;
  engine::Ref<engine::LocalisedText> _battleTimeLeftParams;
  engine::Ref<const IGameMode> _gameMode;
  int _shownSeconds = -1;
};
