#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The lobby's button for quests. It shows the current quest of the day with its chest and its progress, or the time
// until the next one. A bar for each quest of the day shows which of them are done.
class LobbyQuestsPanelV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyQuestsPanelV2>& is);

 private:
  void Fill();
  void ShowQuest();
  void ShowDay();
  engine::Routine CountDown();

  engine::Ref<engine::SceneObject> _icon, _doneMark;  // the icon replaces the chest if there is no quest
  engine::Ref<engine::Image> _rewardSprite;
  engine::Ref<engine::LocalisedText> _hint;
  engine::Ref<engine::Text> _textProgressLabel;
  std::vector<engine::Ref<engine::Image>> _progressStates;  // the bars, one for each quest of the day
};
