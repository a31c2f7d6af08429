#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/WindowType.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

// Selects the background of the active window: the yard, which is the menu's 3D scene, or an image that covers it.
class MenuBackgroundsManager : public engine::Component {
 public:
  // Raised to get the id of the current season, which selects the background image. Handlers set the id of its paid
  // pass, or leave it empty if no season is running.
  static inline engine::Event<std::optional<int>&> OnSeasonWanted;

  void OnStart() override;
  static void Describe(engine::ClassBuilder<MenuBackgroundsManager>& is);

 private:
  void UpdateBackground();
  engine::Sprite* SeasonPicture() const;

  engine::Ref<engine::SceneObject> _cover;               // while it is active, the yard is not drawn
  engine::Ref<engine::Image> _seasonImage;               // on the cover; hidden outside the season's windows
  engine::Ref<engine::SceneObject> _additionMenuEffect;  // shown with the yard; may be null
  WindowType _currentWindow = WindowType::Lobby;
};
