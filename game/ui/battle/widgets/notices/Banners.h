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

// What all banners do: they come with a fade, and some go when it ends, or with the display that holds them.
class BannerBase : public engine::Component {
 public:
  bool IsShowed() const { return Owner().IsActiveSelf(); }
  void Hide() { Owner().SetActive(false); }
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BannerBase>& is);

 protected:
  void Appear();  // and stay
  void AppearAndGo();
  // The banner's words, on a ground in this colour.
  void Say(std::string_view term, const engine::Color& back, const engine::Color& glow);

  engine::Ref<engine::LocalisedText> _locLabel;

 private:
  engine::Ref<TweenAlphaV3> _tweenAlpha;
  engine::Ref<engine::Image> _background;
  std::vector<engine::Ref<engine::Image>> _glows;
  bool _isPassing = false;
};

// The time until the battle begins in earnest; its last three seconds are large.
class WarmupMessage : public BannerBase {
 public:
  void Show();  // fades in the first time only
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

// What a mode wants of its players, for one who begins a battle.
class ObjectiveMessage : public BannerBase {
 public:
  void Show(std::string_view term);
  // Below it, until the next: what a kill brings to the team, and with how many points it wins.
  void ShowKillValue(std::string_view term, int killPoints, int pointsToWin);
  static void Describe(engine::ClassBuilder<ObjectiveMessage>& is);

 private:
  engine::Ref<engine::SceneObject> _worthPanel;
  engine::Ref<engine::LocalisedText> _worthLabel;
};

// How long until something that the mode has set a time for. It goes by itself when that has passed.
class ModeCountdownPanel : public engine::Component {
 public:
  // On the battle server's clock.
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

// Whether the player's side has won a round. A draw is not won.
class WinnerTeamMsgPanel : public BannerBase {
 public:
  // Shown while what holds it sleeps, it fades in when that wakes, unless it is `hard`.
  void Show(BattleTeam winnerTeam, BattleTeam localPlayerTeam, bool hard);
  void Explain(std::string_view term);  // below it; may be empty
  static void Describe(engine::ClassBuilder<WinnerTeamMsgPanel>& is);

 private:
  engine::Color _blueTeamWinBackColor{0, 0, 1, 1}, _redTeamWinBackColor{1, 0, 0, 1};
  engine::Color _bleuTeamGlowsColor{0, 0, 1, 1}, _redTeamGlowsColor{1, 0, 0, 1};
  engine::Ref<engine::Sound> _victorySound, _defeatSound;
  engine::Ref<engine::LocalisedText> _reasonLabel;
};

// The player has moved along the gun game's ladder, to the weapon of this name and outline. To stay is to go down.
class GunGameMsgPanel : public BannerBase {
 public:
  void Show(int stage, std::string_view weaponTerm = {}, engine::Sprite* outline = nullptr);
  static void Describe(engine::ClassBuilder<GunGameMsgPanel>& is);

 private:
  engine::Color _levelUpColor{0, 0, 1, 1}, _levelDownColor{1, 0, 0, 1};
  engine::Color _glowLeveUpColor{0, 1, 0, 1}, _glowLevelDownColor{1, 0, 0, 1};
  engine::Ref<engine::LocalisedText> _weaponLabel;
  engine::Ref<engine::Image> _weaponOutline;
  int _userStage = 0;
};

// Another player leads the gun game.
class GunGameBecomeLeaderPanel : public BannerBase {
 public:
  void Show(const ScorePlayer& bestPlayer);
  static void Describe(engine::ClassBuilder<GunGameBecomeLeaderPanel>& is);

 private:
  engine::Ref<engine::Image> _cardTex;
  engine::Ref<engine::Text> _userNameLabel;
};
