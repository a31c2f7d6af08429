#pragma once

#include <span>

#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"

class GunGameGameMode;
class TweenAlphaV3;
struct ScorePlayer;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// Base of the panels for modes without teams. Shows the player's position on the scoreboard, and the leader's score.
class HUDScoresWithoutTeams : public BaseHUDScoresV2 {
 public:
  void FillPlace(int place);
  void FillLeader(std::optional<int> hisScore);  // empty if there is no leader
  static void Describe(engine::ClassBuilder<HUDScoresWithoutTeams>& is);

 protected:
  // The scores of the local player and of the leader. Null if there is none.
  const ScorePlayer* MyScore() const;
  const ScorePlayer* Leader() const;

 private:
  engine::Ref<engine::Text> _placeValueLabel, _bestPlayerScoreLabel;
};

// Shows the player's kills.
class HUDScoresDeathmatchV2 : public HUDScoresWithoutTeams {
 public:
  void FillKills(int kills, int fragLimit);
  void UpdateScores() override;
  static void Describe(engine::ClassBuilder<HUDScoresDeathmatchV2>& is);

 private:
  engine::Ref<engine::Text> _scoreValueLabel;
};
using CS_HUDScoresDeathmatch = HUDScoresDeathmatchV2;

// Shows the player's progress in a gun game, in which each stage has another weapon. Two skulls show his kills with the
// current weapon. Stages count from 0, and `weaponIDs` has the weapons of all stages.
class HUDScoresGunGame : public HUDScoresWithoutTeams {
 public:
  void Init(IBattle& battle) override;
  void UpdateScores() override;

  void FillStage(int stage, std::span<const int> weaponIDs);
  void OnPlayerKillsChanged(int kills = 1);  // `kills`: the player's kills with his current weapon
  void OnPlayerWpnDataChanged(int stage, std::span<const int> weaponIDs);
  void OnWarmupFinished();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<HUDScoresGunGame>& is);

 private:
  void ShowKills();
  void OnStageChanged(int stage);
  void Light(engine::Image& skull, TweenAlphaV3& fade) const;
  void FadeToInactive(engine::Image& skull, TweenAlphaV3& fade) const;

  engine::Ref<engine::Image> _firstKill, _secondKill, _nextWpn;
  engine::Ref<TweenAlphaV3> _firstKillAlphaTween, _secondKillAlphaTween;
  engine::Ref<engine::LocalisedText> _nextLoc;
  engine::Ref<engine::Text> _progressLabel;
  engine::Color _activeSkullColor = engine::Color::FromBytes(255, 235, 4), _inactiveSkullColor;
  int _prevStageIndex = 0;
};
