#pragma once

#include <span>

#include "game/ui/battle/popups/podium/MvpRecords.h"
#include "game/uikit/PopupInfoV2.h"

class BattleOutcomeView;
class GameScore;
namespace engine {
class CanvasGroup;
class Image;
class LocalisedText;
class Text;
class Tween;
}  // namespace engine

// The card at the feet of one of the best players.
class MvpPlayerInfoView : public engine::Component {
 public:
  void Fill(const PlayerMvpInfo& mvp);  // the view stays transparent until FadeInAfter
  void FadeInAfter(float seconds);
  void SetPosition(engine::Vec2 position);  // position of the player's feet, relative to the popup's centre
  static void Describe(engine::ClassBuilder<MvpPlayerInfoView>& is);

 private:
  engine::Vec2 _offset{0, 100};
  engine::Ref<engine::Tween> _alphaTween;
  engine::Ref<engine::CanvasGroup> _canvasGroup;
  engine::Ref<engine::SceneObject> _localPlayerPanel;
  engine::Ref<engine::Text> _killsLabel, _pointsLabel, _nicknameLabel, _levelLabel, _clanTag;
  engine::Ref<engine::Image> _logo, _card, _clanIco;
};

// The popup over the podium: the battle's outcome, a card for each of the best players, and the remaining time. The
// player can close it early.
class MvpPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::MvpPopup;

  void Init(const GameScore& score, std::span<const PlayerMvpInfo> mvpPlayers, float seconds);
  // Call it when the camera starts. The cards appear towards the end of its flight.
  void StartTimer(float flightSeconds);
  engine::UiRect* MainRect() const;
  void SetPlayerInfoPositions(std::span<const engine::Vec2> positions);

  void OnCloseBtnClicked() override { Destroy(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MvpPopup>& is);

 private:
  void ShowTime();

  engine::Ref<BattleOutcomeView> _outcome;
  std::vector<engine::Ref<MvpPlayerInfoView>> _playerInfoViews;  // from the first place to the third
  engine::Ref<engine::LocalisedText> _whose, _timerParams;
  float _currentTime = 0;
  int _shownSeconds = -1;
  bool _isCounting = false;
};
