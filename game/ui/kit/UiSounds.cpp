// What the widgets' sounds are. They come from one object that outlives the scenes, so that the click that ends a scene
// is heard to its end.

#include "engine/audio/AudioSource.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/Theme.h"

using namespace engine;

namespace {

struct UiSound {
  std::string_view name;
  Sound& (*sound)();
  float pitch, volume;
};
constexpr UiSound kSounds[] = {
    {"click", &Sound::Click, 1, 0.8f},       {"toggle", &Sound::Click, 1.25f, 0.7f},
    {"hover", &Sound::Click, 1.9f, 0.12f},   {"back", &Sound::Click, 0.75f, 0.8f},
    {"open", &Sound::Confirm, 1.5f, 0.22f},  {"close", &Sound::Click, 0.55f, 0.6f},
    {"RoomFound", &Sound::Confirm, 1, 0.9f},
};

void Play(std::string_view name, const Component&) {
  static Ref<AudioSource> sources[std::size(kSounds)];  // a source has one pitch for all that it plays
  const UiSound* const found = std::ranges::find(kSounds, name, &UiSound::name);
  if (found == std::end(kSounds) || FrameLoop::IsQuitting()) return;
  Ref<AudioSource>& source = sources[found - kSounds];
  if (!source) {
    SceneObject& object = SceneObject::Create("UiSound");
    SceneObject::KeepAcrossScenes(object);
    source = &object.AddComponent<AudioSource>();
    source->pitch = found->pitch;
  }
  source->PlayOnce(&found->sound(), found->volume);
}

[[maybe_unused]] const bool isHooked = (Theme::OnSound.Add(&Play), true);

}  // namespace
