#pragma once

#include "engine/base/Event.h"
#include "game/ui/battle/popups/BattlePopup.h"
#include "game/ui/battle/popups/respawn/KillerCard.h"

class BaseGameMode;
class IBattle;
namespace engine {
class LocalisedText;
}

// Tells of the player's latest death, and follows the killer's health. It is empty until the scoreboard has that kill.
class KillerInfoPanel : public engine::Component {
 public:
  void Init(IBattle& battle);
  void Fill(const FragKill& deathFrag);
  void Explain(std::string_view term);  // a death of which the scoreboard never hears

  // The grenade or the killstreak that has done it; null for a weapon of a kit, and where no thing has.
  static CCItem* FindDeadlyItem(const FragKill& frag);

  static void Describe(engine::ClassBuilder<KillerInfoPanel>& is);

 private:
  KillerCard::Killer DescribeKiller(const FragKill& frag) const;
  void FillWhatKilled(const FragKill& frag, const IBattlePlayer* killer);

  engine::Ref<KillerCard> _killedByPlayerState;
  engine::Ref<engine::SceneObject> _killedByBombState, _otherCauseState;
  engine::Ref<engine::LocalisedText> _otherCause;
  engine::Ref<IBattle> _battle;
  engine::Subscriptions _deaths, _killersVitals;
};

// The same by itself, below the scores, where the player has nothing to choose for his next life. It says when that
// begins, if he comes back before the round ends.
class KillerInfoPopupV2 : public DeadPlayerPopup {
 public:
  static constexpr PopupType kType = PopupType::KillerInfoPopup;

  void Init(IBattle& battle, const BaseGameMode& gameMode);
  void ShowNextLife(int seconds);  // 0: the round must end first
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<KillerInfoPopupV2>& is);

 private:
  engine::Ref<KillerInfoPanel> _killerInfoPanel;
  engine::Ref<engine::LocalisedText> _nextLifeLabel;
  engine::Ref<const BaseGameMode> _gameMode;
  int _shownSeconds = -1;
};
