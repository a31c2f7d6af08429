#include "game/uikit/motion/AnimationCard.h"

#include "engine/base/Time.h"
#include "engine/ui/Image.h"

using namespace engine;

ENGINE_DESCRIBE(AnimationCard) {
  is.Fields<&AnimationCard::_frames, &AnimationCard::_image, &AnimationCard::_delay>();
}

void AnimationCard::Show(Image& image, std::vector<Ref<Sprite>> frames) {
  if (!frames.empty()) image.SetSprite(frames.front().Get());
  if (frames.size() == 1) frames.clear();
  if (AnimationCard* const animation = image.GetComponent<AnimationCard>()) animation->Init(std::move(frames));
}

void AnimationCard::OnStart() {
  if (!_image) _image = GetComponent<Image>();
}

void AnimationCard::OnLateFrame() {
  if (_frames.empty() || !_image || (_delta += Time::Delta()) < _delay) return;
  _delta = 0;
  if (_currentFrame >= _frames.size()) _currentFrame = 0;
  _image->SetSprite(_frames[_currentFrame++].Get());
}
