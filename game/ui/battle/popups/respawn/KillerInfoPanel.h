#pragma once

#include "engine/base/Event.h"
#include "game/ui/battle/popups/BattlePopup.h"
#include "game/ui/battle/popups/respawn/KillerCard.h"

class BaseGameMode;
class IBattle;
namespace engine {
class LocalisedText;
}

// Describes the local player's latest death, and follows the killer's health and the score between the two players.
// Empty until the scoreboard has the kill.
class KillerInfoPanel : public engine::Component {
 public:
  void Init(IBattle& battle);
  void Fill(const FragKill& deathFrag);
  void Explain(std::string_view term);  // shows the cause of a death that never reaches the scoreboard

  // The grenade or killstreak that killed the player. Null for a kit's weapon, and for deaths without an item.
  static CCItem* FindDeadlyItem(const FragKill& frag);

  static void Describe(engine::ClassBuilder<KillerInfoPanel>& is);

 private:
  KillerCard::Killer DescribeKiller(const FragKill& frag) const;
  void FillDeadlyItem(const FragKill& frag, const IBattlePlayer* killer);

  engine::Ref<KillerCard> _killedByPlayerState;
  engine::Ref<engine::SceneObject> _killedByBombState, _otherCauseState;
  engine::Ref<engine::LocalisedText> _otherCause;
  engine::Ref<IBattle> _battle;
  engine::Subscriptions _deaths, _cardUpdates;
};

// KillerInfoPanel as a popup, for modes in which the player chooses no kit. Also shows the time until his next life if
// he respawns before the round ends.
class KillerInfoPopupV2 : public DeadPlayerPopup {
 public:
  static constexpr PopupType kType = PopupType::KillerInfoPopup;

  void Init(IBattle& battle, const BaseGameMode& gameMode);
  void ShowNextLife(int seconds);  // 0: not before the round ends
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<KillerInfoPopupV2>& is);

 private:
  engine::Ref<KillerInfoPanel> _killerInfoPanel;
  engine::Ref<engine::LocalisedText> _nextLifeLabel;
  engine::Ref<const BaseGameMode> _gameMode;
  int _shownSeconds = -1;
};
