#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

// Flips through the frames of a player's card that moves.
class AnimationCard : public engine::Component {
 public:
  void Init(std::vector<engine::Ref<engine::Sprite>> frames) { _frames = std::move(frames); }

  // The first frame at once, and the others in turn if the image has such a component. With none it keeps its picture.
  static void Show(engine::Image& image, std::vector<engine::Ref<engine::Sprite>> frames);

  void OnStart() override;
  void OnEnable() override { _currentFrame = 0; }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimationCard>& is);

 private:
  std::vector<engine::Ref<engine::Sprite>> _frames;
  engine::Ref<engine::Image> _image;  // by default its own object's
  size_t _currentFrame = 0;
  float _delta = 0, _delay = 0.1f;  // seconds
};
