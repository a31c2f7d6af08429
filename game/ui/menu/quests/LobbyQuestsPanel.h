#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// The line below the lobby's way to the quests: the current one and how far it has come, or what there is to wait for.
class LobbyQuestsPanelV2 : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyQuestsPanelV2>& is);

 private:
  void Fill();
  void ShowLine();
  engine::Routine CountDown();

  engine::Ref<engine::LocalisedText> _hint;
};
