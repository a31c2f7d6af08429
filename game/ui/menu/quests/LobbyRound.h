#pragma once

#include "engine/ui/List.h"
#include "game/progression/events/GameEvents.h"

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Describes a task in the current step of the lobby's circular event.
class LobbyGECircularDescView : public engine::Component {
 public:
  // `isOnlyTask`: the widget itself shows how far the player is.
  void Fill(const GameEventData& event, int userValue, bool isOnlyTask);
  static void Describe(engine::ClassBuilder<LobbyGECircularDescView>& is);

 private:
  engine::Ref<engine::LocalisedText> _descLocParam;
};

// The circular event in the lobby, whose reward is a chest (template "Menu/LobbyRound"). It consists of rounds with a
// time limit, and each round is followed by another one.
class LobbyGameEventCircular : public engine::Component {
 public:
  void OnRewardItemClicked();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyGameEventCircular>& is);

 private:
  void CheckAndActivateGroupIfNeeded();
  void Fill();
  void ShowTime();
  engine::Routine CountDown();

  engine::Ref<engine::SceneObject> _rewardView;  // the whole widget; hidden while no round is running
  engine::Ref<engine::SceneObject> _currentState, _readyState, _doneState, _timerGo;
  engine::Ref<engine::Image> _rewardSprite, _progressBar;
  engine::Ref<engine::Text> _progressLabel, _timer;
  engine::ListOf<LobbyGECircularDescView> _tasksContainer;
};
