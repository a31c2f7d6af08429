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

// The card at the feet of one of the best.
class MvpPlayerInfoView : public engine::Component {
 public:
  void Fill(const PlayerMvpInfo& mvp);  // the view is not seen yet
  void FadeInAfter(float seconds);
  void SetPosition(engine::Vec2 position);  // of his feet, from the popup's middle
  static void Describe(engine::ClassBuilder<MvpPlayerInfoView>& is);

 private:
  engine::Vec2 _offset{0, 100};
  engine::Ref<engine::Tween> _alphaTween;
  engine::Ref<engine::CanvasGroup> _canvasGroup;
  engine::Ref<engine::SceneObject> _localPlayerPanel;
  engine::Ref<engine::Text> _killsLabel, _pointsLabel, _nicknameLabel, _levelLabel, _clanTag;
  engine::Ref<engine::Image> _logo, _card, _clanIco;
};

// What lies over the podium: the word for the battle, a card for each of the best, and the time that is left. To close
// it is to skip the rest.
class MvpPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::MvpPopup;

  void Init(const GameScore& score, std::span<const PlayerMvpInfo> mvpPlayers, float seconds);
  // As the camera sets out: the cards come towards the end of its flight.
  void StartTimer(float flightSeconds);
  engine::UiRect* MainRect() const;
  void SetPlayerInfoPositions(std::span<const engine::Vec2> positions);

  void OnCloseBtnClicked() override { Destroy(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MvpPopup>& is);

 private:
  void ShowTime();

  engine::Ref<BattleOutcomeView> _outcome;
  std::vector<engine::Ref<MvpPlayerInfoView>> _playerInfoViews;  // the first place first
  engine::Ref<engine::LocalisedText> _whose, _timerParams;
  float _currentTime = 0;
  int _shownSeconds = -1;
  bool _isCounting = false;
};
