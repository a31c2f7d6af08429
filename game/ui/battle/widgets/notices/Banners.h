#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/BattleTeam.h"

class TweenAlphaV3;
struct ScorePlayer;
namespace engine {
class Image;
class LocalisedText;
class Sound;
class Sprite;
class Text;
}  // namespace engine

// Base of the banners, which fade in by a tween. Temporary banners are hidden at the end of the tween, or with the HUD.
class BannerBase : public engine::Component {
 public:
  bool IsShowed() const { return Owner().IsActiveSelf(); }
  void Hide() { Owner().SetActive(false); }
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BannerBase>& is);

 protected:
  void Appear();  // stays visible until Hide is called
  void ShowTemporarily();
  // Sets the text, and the colours of the background and of the glow.
  void Say(std::string_view term, const engine::Color& back, const engine::Color& glow);

  engine::Ref<engine::LocalisedText> _locLabel;

 private:
  engine::Ref<TweenAlphaV3> _tweenAlpha;
  engine::Ref<engine::Image> _background;
  std::vector<engine::Ref<engine::Image>> _glows;
  bool _isTemporary = false;
};

// The time until the end of the warm-up. The last three seconds are shown larger.
class WarmupMessage : public BannerBase {
 public:
  void Show();  // fades in only at the first call
  void UpdateTimerLabel(int secToCurStateFinishing);
  static void Describe(engine::ClassBuilder<WarmupMessage>& is);

 private:
  engine::Ref<engine::SceneObject> _timerPanel, _beReadyPanel;
  engine::Ref<engine::Text> _countingDownLabel;
  bool _playTweenAlphaWhenEnabled = true;
  std::optional<int> _shownSeconds;
};

class RoundBeginningMessage : public BannerBase {
 public:
  void Show(int currentRound, int totalRounds);
  static void Describe(engine::ClassBuilder<RoundBeginningMessage>& is);
};

// The objective of the mode, shown at the start of a battle.
class ObjectiveMessage : public BannerBase {
 public:
  void Show(std::string_view term);
  // Adds a second line until the next Show: the team's points for a kill, and the points that it needs to win.
  void ShowKillValue(std::string_view term, int killPoints, int pointsToWin);
  static void Describe(engine::ClassBuilder<ObjectiveMessage>& is);

 private:
  engine::Ref<engine::SceneObject> _worthPanel;
  engine::Ref<engine::LocalisedText> _worthLabel;
};

// The time until an event of the mode. Hides itself when the time is over.
class ModeCountdownPanel : public engine::Component {
 public:
  // `whenWillFinish` is battle time in milliseconds. `isGood`: whether the event is good for the player, which selects
  // the colour.
  void Show(std::string_view term, int whenWillFinish, bool isGood);
  void Hide() { Owner().SetActive(false); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ModeCountdownPanel>& is);

 private:
  engine::Ref<engine::LocalisedText> _locLabel;
  engine::Ref<engine::Image> _edge;
  engine::Color _goodColor{0, 0, 1, 1}, _badColor{1, 0, 0, 1};
  int _whenWillFinish = 0;
  std::optional<int> _shownSeconds;
};
using DeadlineRushTimerPanel = ModeCountdownPanel;

// The result of a round: won, lost or a draw.
class WinnerTeamMsgPanel : public BannerBase {
 public:
  // Shows the result with a fade-in. If a parent of the banner is inactive, the fade-in starts when the parent becomes
  // active, or is skipped if `hard` is true.
  void Show(BattleTeam winnerTeam, BattleTeam localPlayerTeam, bool hard);
  void Explain(std::string_view term);  // the text below the result; empty: none
  // Plays the sound of the result. Show also plays it.
  void PlaySound(BattleTeam winnerTeam, BattleTeam localPlayerTeam) const;
  static void Describe(engine::ClassBuilder<WinnerTeamMsgPanel>& is);

 private:
  engine::Color _blueTeamWinBackColor{0, 0, 1, 1}, _redTeamWinBackColor{1, 0, 0, 1};
  engine::Color _bleuTeamGlowsColor{0, 0, 1, 1}, _redTeamGlowsColor{1, 0, 0, 1};
  engine::Ref<engine::Sound> _victorySound, _defeatSound, _drawSound;
  engine::Ref<engine::LocalisedText> _reasonLabel;
};

// Says that the player has reached another stage of the gun game, and shows the new weapon. A stage that is not higher
// than the last one is shown as a demotion.
class GunGameMsgPanel : public BannerBase {
 public:
  // Sets the stage with which the next Show compares its own.
  void SetStage(int stage) { _userStage = stage; }
  void Show(int stage, std::string_view weaponTerm = {}, engine::Sprite* outline = nullptr);
  static void Describe(engine::ClassBuilder<GunGameMsgPanel>& is);

 private:
  engine::Color _levelUpColor{0, 0, 1, 1}, _levelDownColor{1, 0, 0, 1};
  engine::Color _glowLeveUpColor{0, 1, 0, 1}, _glowLevelDownColor{1, 0, 0, 1};
  engine::Ref<engine::LocalisedText> _weaponLabel;
  engine::Ref<engine::Image> _weaponOutline;
  int _userStage = 0;
};

// Announces the new leader of the gun game.
class GunGameBecomeLeaderPanel : public BannerBase {
 public:
  void Show(const ScorePlayer& bestPlayer);
  static void Describe(engine::ClassBuilder<GunGameBecomeLeaderPanel>& is);

 private:
  engine::Ref<engine::Image> _cardTex;
  engine::Ref<engine::Text> _userNameLabel;
};
