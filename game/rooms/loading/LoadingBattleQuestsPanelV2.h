#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Reminds the player, while he searches for a battle, of the daily quest that it may bring on.
class LoadingBattleQuestsPanelV2 : public engine::Component {
 public:
  struct Quest {
    int index = 0;  // among those of the day
    int currentValue = 0, targetValue = 0;
    std::string descriptionTerm;  // "{[VALUE]}" is the target
    std::string chestNameTerm, chestSpriteName;
  };
  // Whoever keeps the quests writes the current one down, if it is in progress and can be done.
  static inline engine::Event<std::optional<Quest>&> OnQuestWanted;

  void Fill(const std::optional<Quest>& quest);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<LoadingBattleQuestsPanelV2>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGO;
  engine::Ref<engine::Image> _rewardSprite, _progressBar;
  engine::Ref<engine::Text> _textProgressLabel, _textProgressLabelAll, _descriptionLabel;
};
