/*
 * Plays sounds through sources and the mixer on a manual clock, and checks how long they last and
 * which of them are audible. Two OpenAL functions are defined anew here, so that flags can feign a
 * missing or unplugged device while the real library does the rest. The fixture gives each test a
 * fresh source, and afterwards shuts down the frame loop before it closes the audio.
 */
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"

using namespace engine;

// Whether the function below reports an unplugged sound device. It replaces the function of the audio library, because
// tests have no real device to unplug.
static bool isUnplugged = false;
// The program's own definition is found before that of the shared library, so the engine's calls
// arrive here. RTLD_NEXT looks up the next definition, which is the library's; a plain call by
// name would end up in this function again.
extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
  static const auto original = reinterpret_cast<decltype(&alcGetIntegerv)>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
  original(device, what, size, values);
  // Only after the real call, which would otherwise overwrite the feigned answer. Other queries
  // pass through unchanged.
  if (what == ALC_CONNECTED && isUnplugged) *values = ALC_FALSE;
}

// Likewise, while this is true, the function below finds no sound device.
static bool isDeviceMissing = false;
extern "C" ALCdevice* alcOpenDevice(const ALCchar* name) {
  static const auto original = reinterpret_cast<decltype(&alcOpenDevice)>(dlsym(RTLD_NEXT, "alcOpenDevice"));
  return isDeviceMissing ? nullptr : original(name);
}

namespace {

struct AudioTest : testing::Test {
  void SetUp() override {
    Time::UseManualClock();
    source = &SceneObject::Create("Speaker").AddComponent<AudioSource>();
  }
  void TearDown() override {
    FrameLoop::Shutdown();
    Audio::Close();
  }
  Ref<AudioSource> source;
  // 8000 samples at 8000 Hz last one second. Sources are given only its address, and as a member
  // it outlives TearDown.
  Sound second{std::vector<int16_t>(8000), 8000};
};

// A quarter of a second of silence as a WAV file: 16 bits, two channels.
std::string SmallWav() {
  // The length is given because the header contains zero bytes, at the first of which a plain C
  // string would end.
  std::string wav("RIFF\xa4\x0f\0\0WAVEfmt \x10\0\0\0\1\0\2\0\xa0\x0f\0\0\x80\x3e\0\0\4\0\x10\0data\x80\x0f\0\0", 44);
  return wav + std::string(3968, '\0');
}

}  // namespace

TEST_F(AudioTest, SoundsTakeTheirTimeWithAndWithoutADevice) {
  for (const bool hasDevice : {false, true}) {
    // The first round runs without opening any device and must keep the same time as the second.
    ASSERT_TRUE(!hasDevice || Audio::Open());
    source->clip = &second;
    source->pitch = 2;
    // After a delay of 0.2 s, the remaining 0.2 s of the run at double pitch play 0.4 s of the
    // clip.
    source->Play(0.2f);
    FrameLoop::Run(0.4f);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->PlayedSeconds(), 0.4f, 0.05f);
    source->Pause();
    // The pause takes nothing from the clip: 0.6 s of it are left, which at double pitch need 0.3
    // s, less than the 0.4 s that follow. Muting neither stops nor delays it.
    FrameLoop::Run(1);
    EXPECT_FALSE(source->IsPlaying());
    source->Resume();
    Audio::SetMuted(true);
    EXPECT_TRUE(source->IsPlaying());
    FrameLoop::Run(0.4f);
    EXPECT_FALSE(source->IsPlaying());
  }
}

TEST_F(AudioTest, AClipLoopsUntilItsObjectSleepsAndOthersPlayOnTop) {
  source->clip = &second;
  source->isLooping = true;
  source->Play();
  source->PlayOnce(&second);
  FrameLoop::Run(2.5f);
  // The position starts anew with each round of the loop: 2.5 s into a clip of one second is 0.5
  // s.
  EXPECT_NEAR(source->PlayedSeconds(), 0.5f, 0.05f);
  source->Owner().SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  source->PlayOnce(&second);
  EXPECT_FALSE(source->IsPlaying());
}

TEST(Sound, ReadsFilesAndRefusesDamage) {
  const std::string wav = SmallWav();
  const auto sound = Sound::FromFile(wav);
  ASSERT_TRUE(sound);
  EXPECT_EQ(sound->Channels(), 2);
  EXPECT_NEAR(sound->Seconds(), 0.25f, 0.01f);
  EXPECT_FALSE(Sound::FromFile(wav.substr(0, 20)));
  EXPECT_FALSE(Sound::FromFile("no sound"));
}

TEST_F(AudioTest, TheLeastGivesWayWhenAllVoicesAreTaken) {
  ASSERT_TRUE(Audio::Open());
  SceneObject::Create("Ears").AddComponent<AudioListener>();
  const auto play = [&](float distance, int priority) -> AudioSource& {
    AudioSource& made = SceneObject::Create("Gun").AddComponent<AudioSource>();
    made.Owner().SetPosition({distance, 0, 0});
    made.isInWorld = true;
    made.priority = priority;
    made.PlayOnce(&second);
    return made;
  };
  const AudioSource& farthest = play(90, 128);
  // Together with the farthest one, 48 sounds now play, and all voices are taken.
  for (int i = 0; i < 47; ++i) play(10, 128);
  FrameLoop::Step();
  EXPECT_TRUE(Mixer::IsAudible(farthest));
  // The lower number is the more important one, so the alarm gets a voice in spite of its
  // distance. The whisper is nearer than the farthest sound but farther than the 47 others of its
  // priority, so it gets none.
  const AudioSource &alarm = play(200, 0), &whisper = play(50, 128);
  FrameLoop::Step();
  EXPECT_TRUE(Mixer::IsAudible(alarm));
  EXPECT_FALSE(Mixer::IsAudible(farthest) || Mixer::IsAudible(whisper));
  // A sound without a voice goes on silently and is not stopped.
  EXPECT_TRUE(farthest.IsPlaying());
  Audio::Close();
}

TEST_F(AudioTest, ASlowFrameTakesNothingOfASoundsBeginning) {
  ASSERT_TRUE(Audio::Open());
  // 400 samples at 8000 Hz last 0.05 s, half of one frame below. If the frame in which it starts
  // counted as played time, the click would be over before anybody heard it.
  Sound click{std::vector<int16_t>(400), 8000};
  source->clip = &click;
  source->Play();
  FrameLoop::Step(0.1f);
  EXPECT_TRUE(Mixer::IsAudible(*source));
  EXPECT_EQ(source->PlayedSeconds(), 0);
  FrameLoop::Step(0.1f);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, SoundsContinueOnAnotherDeviceWhenOneIsUnplugged) {
  ASSERT_TRUE(Audio::Open());
  source->clip = &second;
  source->isLooping = true;
  source->Play();
  FrameLoop::Run(0.5f);
  const int session = Mixer::Session();
  isUnplugged = true;
  // Gives the mixer time to notice the loss. The changed session number then shows that the device
  // was opened anew, and the loop must have a voice there.
  FrameLoop::Run(4);
  isUnplugged = false;
  FrameLoop::Step();
  EXPECT_NE(Mixer::Session(), session);
  EXPECT_TRUE(Mixer::IsAudible(*source));
}

TEST_F(AudioTest, ADeviceThatIsPluggedInAfterTheStartIsUsed) {
  isDeviceMissing = true;
  EXPECT_FALSE(Audio::Open());
  source->clip = &second;
  source->isLooping = true;
  source->Play();
  FrameLoop::Run(4);
  EXPECT_FALSE(Mixer::IsAudible(*source));
  isDeviceMissing = false;
  // Nobody calls Open again: the mixer has to find the device by itself while the frames run.
  FrameLoop::Run(16);
  EXPECT_TRUE(Mixer::IsAudible(*source));
}
