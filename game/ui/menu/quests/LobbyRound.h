#pragma once

#include "engine/ui/List.h"
#include "game/progression/events/GameEvents.h"

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A task of the step that the player is at.
class LobbyGECircularDescView : public engine::Component {
 public:
  void Fill(const GameEventData& event);
  static void Describe(engine::ClassBuilder<LobbyGECircularDescView>& is);

 private:
  engine::Ref<engine::LocalisedText> _descLocParam;
};

// The lobby's chest that comes round again: "Menu/LobbyRound". When one round is over, the next begins by itself.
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

  engine::Ref<engine::SceneObject> _rewardView;  // all of it: without a round nothing is shown
  engine::Ref<engine::SceneObject> _currentState, _readyState, _doneState;
  engine::Ref<engine::Image> _rewardSprite, _progressBar;
  engine::Ref<engine::Text> _progressLabel, _timer;
  engine::ListOf<LobbyGECircularDescView> _tasksContainer;
};
