#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Theme.h"
#include "game/assets/AssetManager.h"
#include "game/assets/TimedVisualsManager.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/audio/SoundManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/config/UnixTime.h"
#include "game/toolbox/effects/SoundNames.h"
#include "tests/game/Support.h"

using namespace engine;
using testing::IsEmpty;

namespace {

struct Sounds : testing::Test {
  Sounds() {
    Time::UseManualClock();
    Preferences::Open(":memory:");
  }
  static int64_t Playing() {
    return std::ranges::count_if(SoundManager::Instance().Owner().GetComponentsInChildren<AudioSource>(),
                                 &AudioSource::IsPlaying);
  }
  template <class Bank>
  static Bank& BankAt(const char* name) {
    return *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets)->Load<Bank>(name);
  }
  LoggedLines log;
};

}  // namespace

TEST_F(Sounds, EveryEventHasAClip) {
  for (const auto& event : EnumInfoOf(UISounds::SoundType{}).Entries()) {
    EXPECT_TRUE(BankAt<UISoundsAssetData>("UI/UISoundAsset").GetAudioClip(UISounds::SoundType(event.value)))
        << event.name;
  }
  const auto& game = BankAt<GameSoundsAssetData>("Game/GameSoundsAsset");
  for (const auto& event : EnumInfoOf(GameSoundEventType{}).Entries()) {
    EXPECT_TRUE(game.GetAudioClip(GameSoundEventType(event.value))) << event.name;
  }
  EXPECT_EQ(game.GetAudioClip(GameSoundEventType{99})->Name(), "Won");
  EXPECT_EQ(BankAt<FootstepAudioAssetData>("Footsteps").GetAudioClip("Marsh", false)->Name(), "StoneRight");
}

TEST_F(Sounds, EveryNameLeadsToOne) {
  std::set<std::string> paths;
  for (int key = -1; key < 20; ++key) {
    paths.insert({BattleEventSounds::GetSoundByType(BattleEventTypes{key}),
                  ChestEventSounds::GetSoundByType(ChestEventTypes{key}), TauntsSounds::GetSound(key)});
  }
  paths.erase("");
  EXPECT_EQ(paths.size(), 14u + 3 + 7);
  for (const std::string& path : paths) EXPECT_TRUE(Resources::Load<Sound>("Sounds/" + path)) << path;
  EXPECT_EQ(BattleEventSounds::GetSoundByType(RewardType::KillRevenge), "BattleEventSounds/battle_revenge");
  EXPECT_EQ(BattleEventSounds::GetSoundByType(RewardType::KillX2), "BattleEventSounds/death_A");
}

TEST_F(Sounds, SevenPlayAtOnceAndClicksOnTopOfThem) {
  for (int i = 0; i < 3; ++i) SoundManager::Instance().Init();
  for (int i = 0; i < 8; ++i)
    UISounds::PlaySoundByEvent(UISounds::SoundType::GetQuestReward);  // before the sound bank is loaded
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Playing() > 0; }));
  EXPECT_EQ(Playing(), 7);
  Theme::OnSound("click", SoundManager::Instance());
  EXPECT_EQ(Playing(), 8);
  FrameLoop::Run(3);
  SoundManager::Instance().PlayGameEvent(GameSoundEventType::TeamWon);
  FrameLoop::Step();
  EXPECT_EQ(Playing(), 1);
  SoundManager::Instance().StopAllFromPool();
  EXPECT_EQ(Playing(), 0);
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
}

TEST_F(Sounds, TheMusicGoesOnAndFollowsItsVolume) {
  UISounds::PlayMusic();
  UISounds::StopMusic();
  FrameLoop::Run(3);
  EXPECT_EQ(Playing(), 0);

  UISounds::PlayMusic();
  FrameLoop::Run(2);
  UISounds::PlayMusic();
  OptionsManager::SoundVolumeMusic.Set(0.2f);
  FrameLoop::Run(1);
  const AudioSource& music = *SoundManager::Instance().UIMusicSource();
  EXPECT_GT(music.PlayedSeconds(), 2.5f);
  EXPECT_EQ(music.volume, 0.2f);
}

TEST_F(Sounds, AFighterStepsAndSpeaksUnlessEffectsAreOff) {
  SceneObject& fighter = SceneObject::Create("Fighter");
  const AudioSource& source = fighter.AddComponent<AudioSource>();
  auto& steps = fighter.AddComponent<FootstepAudioPlayer>();
  auto& voice = fighter.AddComponent<VoiceAudioPlayer>();
  voice.Init("SkinWithoutABank");
  FrameLoop::Run(1);
  for (const float volume : {0.01f, 0.02f}) {
    OptionsManager::SoundVolumeEffect.Set(volume);
    steps.PlayClip("HitZoneWood", true);
    EXPECT_EQ(source.IsPlaying(), volume > 0.01f);
    FrameLoop::Run(1);
    voice.PlayClip(VoiceEventType::Death);
    EXPECT_EQ(source.IsPlaying(), volume > 0.01f);
  }
}

TEST_F(Sounds, AFighterHitByEightPelletsIsNotLouder) {
  ASSERT_TRUE(Audio::OpenRecorder());
  SceneObject& fighter = SceneObject::Create("Fighter");
  fighter.AddComponent<AudioSource>();
  auto& voice = fighter.AddComponent<VoiceAudioPlayer>();
  voice.Init("Default");
  FrameLoop::Run(1);
  const auto peakOf = [&](int pellets) {
    Audio::TakeRecording();
    // KnifeHit has only one clip, so the volumes with one pellet and with eight can be compared.
    for (int i = 0; i < pellets; ++i) voice.PlayClip(VoiceEventType::KnifeHit);
    FrameLoop::Run(0.6f);
    return std::ranges::max(Audio::TakeRecording());
  };
  const int single = peakOf(1);
  EXPECT_GT(single, 1000);
  EXPECT_LT(peakOf(8), single * 1.5f);
  Audio::Close();
}

TEST_F(Sounds, ABombBeepsFasterAndFaster) {
  SceneObject& bomb = *Templates::Read(R"({"components": [
      {"class": "AudioSource", "clip": "Sounds/Battle/BombBeep", "playsOnWake": false},
      {"class": "BombBeepSoundPlayer", "audioSource": "."}]})",
                                       "Bomb");
  SceneObject& planted = SceneObject::Clone(bomb);
  planted.GetComponent<BombBeepSoundPlayer>()->Play(40);
  const auto beepsIn = [&](int seconds) {
    int beeps = 0;
    AudioSource& source = *planted.GetComponent<AudioSource>();
    for (int step = 0; step < seconds * 100; ++step) {
      FrameLoop::Step(0.01f);
      beeps += source.IsPlaying();
      source.Stop();
    }
    return beeps;
  };
  EXPECT_EQ(beepsIn(20), 40);
  EXPECT_NEAR(beepsIn(14), 14 / 0.3, 1);
  EXPECT_NEAR(beepsIn(4), 4 / 0.15, 1);
  EXPECT_NEAR(beepsIn(3), 2 / 0.05, 3);
  EXPECT_EQ(beepsIn(2), 0);
}

TEST(TimedVisuals, AreKeptForTheirPeriodOnly) {
  Time::UseManualClock();
  Preferences::Open(":memory:");
  using enum TimedVisualsManager::VisualType;
  const int64_t now = UnixTime::CurrentPHPTime();
  TimedVisualsManager::Instance().AddOrUpdateVisual(Background, "SeasonBackground_1", now - 5, now);
  TimedVisualsManager().GetVisualObject(Background);
  EXPECT_THAT(Preferences::GetString("TIMED_VISUALS"), testing::HasSubstr("SeasonBackground_1"));
  FrameLoop::Run(1.5f);
  EXPECT_FALSE(TimedVisualsManager().GetVisualObject(Background));
  EXPECT_EQ(Preferences::GetString("TIMED_VISUALS"), R"({"Visuals":[]})");
}
