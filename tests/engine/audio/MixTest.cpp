// Checks the samples that the sound device receives.

#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Recipe.h"
#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace {

// The notes lie far apart, so that each can be measured on its own while others sound.
constexpr int kLowNote = 200, kMiddleNote = 1000, kHighNote = 6000;  // Hz

std::vector<int16_t> Tone(int hertz, float seconds) {
  std::vector<int16_t> samples(seconds * Audio::kRecordingRate);
  for (size_t i = 0; i < samples.size(); ++i)
    samples[i] = 8000 * std::sin(2 * M_PI * hertz * i / Audio::kRecordingRate);
  return samples;
}

// Opens a recorder in place of a device, so that a test can fetch the mixed samples. The manual
// clock ties the length of a recording to the frames that are run.
struct MixTest : testing::Test {
  void SetUp() override {
    Time::UseManualClock();
    ASSERT_TRUE(Audio::OpenRecorder());
    SceneObject::Create("Ears").AddComponent<AudioListener>();
  }
  void TearDown() override {
    FrameLoop::Shutdown();
    Audio::Close();
  }

  // Distance 0 makes a sound outside the world, which has no place. Any greater distance puts it
  // on the z axis, as far from the origin as asked.
  static AudioSource& Speaker(float distance = 0) {
    AudioSource& source = SceneObject::Create("Speaker").AddComponent<AudioSource>();
    source.Owner().SetPosition({0, 0, distance});
    source.isInWorld = distance > 0;
    return source;
  }
  void Listen(float seconds) {
    // Throws away what was recorded before, so that `heard` holds only the samples of this run.
    Audio::TakeRecording();
    FrameLoop::Run(seconds);
    heard = Audio::TakeRecording();
  }
  // The amplitude of a note in the recording. About 0.2 for a tone at full volume for the whole time.
  float Level(int hertz) const {
    // Compares the left channel with a cosine and a sine of the wanted pitch. Taking both makes
    // the result independent of the moment at which the tone began.
    double real = 0, imaginary = 0;
    for (size_t i = 0; i < heard.size() / 2; ++i) {
      const double phase = 2 * M_PI * hertz * i / Audio::kRecordingRate;
      real += heard[2 * i] * std::cos(phase);
      imaginary += heard[2 * i] * std::sin(phase);
    }
    // For n frames of amplitude A the sum is A * n / 2, and `heard` has 2 * n entries. The factor
    // 4 therefore gives back A: for a full tone, 8000 / 32768 or about 0.24.
    return std::hypot(real, imaginary) / heard.size() * 4 / 32768;
  }

  Sound low{Tone(kLowNote, 1), Audio::kRecordingRate}, click{Tone(kMiddleNote, 0.1f), Audio::kRecordingRate},
      high{Tone(kHighNote, 1), Audio::kRecordingRate};
  std::vector<int16_t> heard;
};

}  // namespace

TEST_F(MixTest, EverySoundOfARowIsHeardAndALoopAfterThem) {
  AudioSource& source = Speaker();
  for (int i = 0; i < 5; ++i) {
    source.PlayOnce(&click);
    Listen(0.3f);
    // The click fills a third of the recording, so even at full volume its level is only about
    // 0.08.
    EXPECT_GT(Level(kMiddleNote), 0.03f) << i;
  }
  source.clip = &low;
  source.isLooping = true;
  source.Play();
  FrameLoop::Run(2.5f);
  Listen(0.5f);
  EXPECT_GT(Level(kLowNote), 0.1f);
  source.Stop();
  // Lets the end of the stopped sound pass before the recording that must be silent.
  FrameLoop::Run(0.1f);
  Listen(0.2f);
  EXPECT_LT(Level(kLowNote), 0.001f);
}

TEST_F(MixTest, ARecipesTakesDifferAndItsOwnRangeHolds) {
  Sound step(Recipe::Read("noise band 1000 decay 0.1\ntakes 3\nrange 20", "Step"));
  std::vector<int> peaks;
  for (int i = 0; i < 3; ++i) {
    // Each time from a new source, so the change of variation cannot come from the source.
    Speaker(1).PlayOnce(&step);
    Listen(0.3f);
    peaks.push_back(std::ranges::max_element(heard) - heard.begin());
    EXPECT_GT(std::ranges::max(heard), 3000);
  }
  // Each call plays another variation of the sound (`takes 3`), so the loudest sample is at another time.
  EXPECT_GT(std::ranges::max(peaks) - std::ranges::min(peaks), 20);
  // Just beyond the `range 20` of the recipe. The source's own maximum distance is left as it was.
  Speaker(21).PlayOnce(&step);
  Listen(0.3f);
  EXPECT_LT(std::ranges::max(heard), 3);
}

TEST_F(MixTest, AVoiceThatIsTakenFromAnotherSoundIsHeard) {
  // More sounds than the 48 that fill the voices in AudioTest, so the high tone has to take over a
  // voice that was playing the low one.
  for (int i = 0; i < 60; ++i) Speaker().PlayOnce(&low, 0.005f);
  FrameLoop::Run(0.1f);
  Speaker().PlayOnce(&high);
  Listen(0.5f);
  EXPECT_GT(Level(kHighNote), 0.1f);
}

TEST_F(MixTest, DistanceAndWallsDullASoundAndBeyondItsRangeItIsGone) {
  const auto hear = [&](float distance) {
    AudioSource& source = Speaker(distance);
    source.maxDistance = 60;
    source.minDistance = 5;
    source.PlayOnce(&low);
    source.PlayOnce(&high);
    // Longer than the tones of one second, so nothing of them reaches the next measurement.
    Listen(1.1f);
    // Volume alone changes both notes alike and leaves this ratio as it is. It falls only when the
    // high note loses more than the low one, which is what makes a sound dull.
    return Level(kHighNote) / Level(kLowNote);
  };
  const float near = hear(5);
  EXPECT_LT(hear(35), near / 2);
  hear(61);
  EXPECT_LT(Level(kLowNote), 0.0002f);
  AudioListener::Current()->SetEnabled(false);  // without a listener, sounds are heard from the origin
  hear(61);
  EXPECT_LT(Level(kLowNote), 0.0002f);
  EXPECT_LT(hear(35), near / 2);
  EXPECT_GT(Level(kLowNote), 0.001f);

  SceneObject& wall = SceneObject::Create("Wall");
  wall.SetPosition({0, 0, 2});
  wall.AddComponent<BoxCollider>();
  Audio::SetWallLayers(1);
  // The wall at 2 stands between the origin and the source at 5. It must take most of the high
  // note, while the low one still comes through.
  EXPECT_LT(hear(5), near / 3);
  EXPECT_GT(Level(kLowNote), 0.03f);
}

TEST_F(MixTest, BothEarsHearWhatHappensBesideHim) {
  const auto loudnessOf = [this](int ear) {
    double sum = 0;
    // Left and right samples alternate, so the ear is the index of its first sample. The 1 added
    // below keeps the logarithm finite in silence.
    for (size_t i = ear; i < heard.size(); i += 2) sum += heard[i] * heard[i];
    return 10 * std::log10(sum + 1);  // dB
  };
  // All to the right: close by, then farther away on either side along z.
  for (const Vec3 place : {Vec3{1, 0, 0}, Vec3{15, 0, 5}, Vec3{15, 0, -5}}) {
    AudioSource& source = Speaker(1);
    source.Owner().SetPosition(place);
    source.PlayOnce(&click);
    Listen(0.15f);
    const double left = loudnessOf(0), right = loudnessOf(1);
    EXPECT_GT(right, left + 5) << place.x;
    // The upper limit matters as much as the lower one: the left ear must not go deaf to a sound
    // on the right.
    EXPECT_LT(right, left + 18) << place.x;
  }
}
