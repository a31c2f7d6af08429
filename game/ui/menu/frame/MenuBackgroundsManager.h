#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/WindowType.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

// Chooses what is behind the active window: the yard, or a cover that hides it.
class MenuBackgroundsManager : public engine::Component {
 public:
  // Whoever knows the player's current season pass answers with the id of its legendary season.
  static inline engine::Event<std::optional<int>&> OnSeasonWanted;

  void OnStart() override;
  static void Describe(engine::ClassBuilder<MenuBackgroundsManager>& is);

 private:
  void UpdateBackground();
  engine::Sprite* SeasonPicture() const;

  engine::Ref<engine::SceneObject> _cover;               // while it shows, the yard is not drawn
  engine::Ref<engine::Image> _seasonImage;               // on the cover, which is plain without it
  engine::Ref<engine::SceneObject> _additionMenuEffect;  // seen with the yard; may be missing
  WindowType _currentWindow = WindowType::Lobby;
};
