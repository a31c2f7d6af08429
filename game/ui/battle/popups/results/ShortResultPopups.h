#pragma once

#include <vector>

#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"
#include "game/ui/battle/popups/BattlePopup.h"

class BattleOutcomeView;
class GameScore;
class PopupRewardItem;
class TeamViewPanelV2;
struct ScorePlayer;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Shown over the map for some seconds after a battle: its outcome, and the trophies.
class BattleShortResultPopup : public TimedPopup {
 public:
  virtual void Fill(const GameScore& gameScore, float lifeTime);
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<BattleShortResultPopup>& is);

 private:
  engine::Ref<BattleOutcomeView> _outcome;
  engine::Ref<PopupRewardItem> _trophiesLabel;
};

// The short result of a battle between two teams. Also shows their points.
class TMBattleShortResultPopupV2 : public BattleShortResultPopup {
 public:
  static constexpr PopupType kType = PopupType::TMBattleShortResultPopup;
  void Fill(const GameScore& gameScore, float lifeTime) override;
  static void Describe(engine::ClassBuilder<TMBattleShortResultPopupV2>& is);

 private:
  engine::Ref<TeamViewPanelV2> _myView, _enemyView;
};

using CS_TDMBattleShortResultPopup = TMBattleShortResultPopupV2;

// One of the best three players, with his kills, or in a gun game with his current weapon.
class DMBattleShortResultPopupPlayerItemV2 : public engine::Component {
 public:
  void Fill(const ScorePlayer& sp);
  static void Describe(engine::ClassBuilder<DMBattleShortResultPopupPlayerItemV2>& is);

 private:
  engine::Ref<engine::Text> _nameLabel, _killsCountLabel;
  engine::Ref<engine::Image> _cardTex, _stageSprite;
};

// The short result of a battle without teams. Also shows the best three players, and the local player if he is not
// among them.
class DMBattleShortResultPopupV2 : public BattleShortResultPopup {
 public:
  static constexpr PopupType kType = PopupType::DMBattleShortResultPopup;
  void Fill(const GameScore& gameScore, float lifeTime) override;
  static void Describe(engine::ClassBuilder<DMBattleShortResultPopupV2>& is);

 private:
  std::vector<engine::Ref<DMBattleShortResultPopupPlayerItemV2>> _players;
  engine::Ref<DMBattleShortResultPopupPlayerItemV2> _own;
};

using GGBattleShortResultPopupV2 = DMBattleShortResultPopupV2;
using GGBattleShortResultPopupPlayerItemV2 = DMBattleShortResultPopupPlayerItemV2;

// Shown after each round, in modes with several rounds.
class CS_TDMComplexRoundResultPopup : public TimedPopup {
 public:
  static constexpr PopupType kType = PopupType::CS_TDMComplexRoundResultPopup;
  // `why` is a localisation term, or empty.
  void Init(BattleTeam localPlayerTeam, BattleTeam winnerTeam, std::string_view why, float lifeTimeSec);
  static void Describe(engine::ClassBuilder<CS_TDMComplexRoundResultPopup>& is);

 private:
  engine::Ref<engine::LocalisedText> _resultLocalizeLabel, _reasonLabel;
};
