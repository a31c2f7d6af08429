#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// The line below the lobby's quest button: the current quest with its progress, or the time until the next one.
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
