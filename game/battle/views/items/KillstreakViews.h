#pragma once

#include "game/animation/rig/TransformVersion.h"
#include "game/battle/views/items/BaseItemViewController.h"

// The devices that call killstreaks.

// In the player's own hands: his launch lasts as long as it is told to.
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
  // From the clip: "Tap_0" is the sound "Weapons/Tap".
  void AnimationFrameEventHandler(const std::string& eventIdentName);

  engine::Ref<engine::AudioSource> _mainSource;
};

class WhistleKillstreakController : public RadarKillStreakViewController {
 public:
  static void Describe(engine::ClassBuilder<WhistleKillstreakController>& is);

 private:
  std::string_view StateHandleName() const override { return "WhistleEnd"; }
  void OnWhistle();  // from the clip
};

// In the hand of another fighter, whose body moves it.
class ThirdLookTabletViewController : public BaseItemViewController {
 public:
  TransformVersion additionalTabletTransform;  // within the hand
  void Adjust();
  static void Describe(engine::ClassBuilder<ThirdLookTabletViewController>& is);
};
