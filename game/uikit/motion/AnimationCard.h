#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

// Plays the frames of an animated player card.
class AnimationCard : public engine::Component {
 public:
  void Init(std::vector<engine::Ref<engine::Sprite>> frames) { _frames = std::move(frames); }

  // Shows the first frame on the image. The others follow if the image has an AnimationCard. Does nothing if `frames`
  // is empty.
  static void Show(engine::Image& image, std::vector<engine::Ref<engine::Sprite>> frames);

  void OnStart() override;
  void OnEnable() override { _currentFrame = 0; }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimationCard>& is);

 private:
  std::vector<engine::Ref<engine::Sprite>> _frames;
  engine::Ref<engine::Image> _image;  // null: the Image of this component's object
  size_t _currentFrame = 0;
  float _delta = 0, _delay = 0.1f;  // seconds since the last frame of the card, and between two frames
};
