/*
 * Scales a handheld device's launch animation to the requested time, plays the sounds its
 * animation events name, and poses the device that other players see. The whistle reuses the
 * radar's launch and audio source and adds its own sound. The audio source has to be set before
 * events arrive, or they stay silent.
 */
#include "game/battle/views/items/KillstreakViews.h"

#include "engine/animation/Animator.h"
#include "game/battle/views/items/FirstLookKeys.h"
#include "game/battle/views/items/ItemSounds.h"

using namespace engine;

void RadarKillStreakViewController::Launch(Done onComplete, float launchDurationSec) {
  constexpr float kMinSeconds = 0.01f;
  BaseItemViewController::Launch(std::move(onComplete), launchDurationSec);
  if (!animator()) return;
  const auto clips = animator()->CurrentClips(0);
  const float length = clips.empty() ? kMinSeconds : clips.front().clip->length;
  // The speed is clip length over wanted time: a 2 s clip launched over 4 s gets 0.5. The minimum
  // keeps a zero duration from dividing by zero.
  animator()->SetFloat(FirstLookKeys::kLaunchSpeed, length / std::max(launchDurationSec, kMinSeconds));
}

void RadarKillStreakViewController::AnimationFrameEventHandler(const std::string& eventIdentName) {
  if (!_mainSource) return;
  // Without an underscore, `find` returns npos and the whole event name is used.
  const std::string name = eventIdentName.substr(0, eventIdentName.find('_'));
  ItemSounds::Play(*_mainSource, Resources::Load<Sound>("Sounds/Weapons/" + name));
}

void WhistleKillstreakController::OnWhistle() {
  if (Speaker()) ItemSounds::Play(*Speaker(), Resources::Load<Sound>("Sounds/Taunts/Taunt1"));
}

void ThirdLookTabletViewController::Adjust() {
  Owner().SetLocalPosition(additionalTabletTransform.position);
  Owner().SetLocalRotation(additionalTabletTransform.rotation);
}

ENGINE_DESCRIBE(RadarKillStreakViewController) {
  is.Base<BaseItemViewController>();
  is.Methods<&RadarKillStreakViewController::AnimationFrameEventHandler>();
}
ENGINE_DESCRIBE(WhistleKillstreakController) {
  is.Base<RadarKillStreakViewController>();
  is.Methods<&WhistleKillstreakController::OnWhistle>();
}
ENGINE_DESCRIBE(ThirdLookTabletViewController) {
  is.Base<BaseItemViewController>();
  is.Fields<&ThirdLookTabletViewController::additionalTabletTransform>();
}
