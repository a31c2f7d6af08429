#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Sprite;
class Text;
}  // namespace engine

// Shows the current daily quest while the game searches for a battle.
class LoadingBattleQuestsPanelV2 : public engine::Component {
 public:
  struct Quest {
    int index = 0;  // position among the day's quests
    int currentValue = 0, targetValue = 0;
    std::string descriptionTerm;  // localisation term; its parameter "VALUE" is `targetValue`
    std::string chestNameTerm;
    engine::Sprite* chestPicture = nullptr;
  };
  // Raised to get the current quest. The handler sets it if it is in progress and can be completed.
  static inline engine::Event<std::optional<Quest>&> OnQuestWanted;

  void Fill(const std::optional<Quest>& quest);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<LoadingBattleQuestsPanelV2>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGO;
  engine::Ref<engine::Image> _rewardSprite, _progressBar;
  engine::Ref<engine::Text> _textProgressLabel, _textProgressLabelAll, _descriptionLabel;
};
