#pragma once

#include "game/animation/rig/TransformVersion.h"
#include "game/battle/views/items/BaseItemViewController.h"

// The devices that call killstreaks.

// A device in the local player's first-person hands. Its animation lasts `launchDurationSec`.
class RadarKillStreakViewController : public BaseItemViewController {
 public:
  void Launch(Done onComplete, float launchDurationSec) override;
  void SetAudioSource(engine::AudioSource* source) override { _mainSource = source; }
  static void Describe(engine::ClassBuilder<RadarKillStreakViewController>& is);

 protected:
  std::string_view StateHandleName() const override { return "TabletEnd"; }
  std::string GetLookFolder() const override { return "firstlook/"; }
  engine::AudioSource* Speaker() const { return _mainSource.Get(); }

 private:
  // Animation event: "Tap_0" plays the sound "Weapons/Tap".
  void AnimationFrameEventHandler(const std::string& eventIdentName);

  engine::Ref<engine::AudioSource> _mainSource;
};

class WhistleKillstreakController : public RadarKillStreakViewController {
 public:
  static void Describe(engine::ClassBuilder<WhistleKillstreakController>& is);

 private:
  std::string_view StateHandleName() const override { return "WhistleEnd"; }
  void OnWhistle();  // animation event
};

// A device in the hand of a fighter that other players see. The body's animation moves it.
class ThirdLookTabletViewController : public BaseItemViewController {
 public:
  TransformVersion additionalTabletTransform;  // relative to the hand
  void Adjust();
  static void Describe(engine::ClassBuilder<ThirdLookTabletViewController>& is);
};
