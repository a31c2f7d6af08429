/*
 * Reads sound recipes from text, turns them into samples and measures the result. Pitch is checked
 * by counting waves, so no recorded reference is needed. Faulty texts must fail with a message
 * that names the recipe and, where one line is to blame, that line. The last test holds the game's
 * own sounds to limits of loudness and balance.
 */
#include "engine/audio/Recipe.h"

#include <gtest/gtest.h>

#include "engine/audio/Sound.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace {

// Counts how often the samples cross zero upwards between two times in seconds.
int Waves(const std::vector<int16_t>& samples, float from, float to) {
  int count = 0;
  // Starts one sample late because each step looks at the sample before it. A tone crosses upwards
  // once per wave, so 440 Hz over 0.25 s count 110.
  for (auto i = static_cast<size_t>(from * Recipe::kRate) + 1; i < static_cast<size_t>(to * Recipe::kRate); ++i) {
    count += samples.at(i - 1) < 0 && samples.at(i) >= 0;
  }
  return count;
}

}  // namespace

TEST(Recipe, PlaysNotesAtTheirPitchAndTime) {
  // Each step lasts 0.5 s: A4, a rest, then C#5, which the dash prolongs by one more step. The
  // last note thus begins at 1 s and ends at 1 + 0.5 + 0.4 + 0.05 = 1.95 s. Half of the greatest
  // sample, 32767, is about 16383.
  const Recipe recipe = Recipe::Read("sine hold 0.4 decay 0.05 notes 0.5 A4 . C#5 -  // a third\npeak 0.5", "");
  const std::vector<int16_t> samples = recipe.Make();
  EXPECT_NEAR(recipe.Seconds(), 1.95f, 0.01f);
  EXPECT_NEAR(Waves(samples, 0.1f, 0.35f), 110, 1);
  EXPECT_EQ(Waves(samples, 0.5f, 0.99f), 0);
  EXPECT_NEAR(Waves(samples, 1.3f, 1.8f), 277, 1);
  EXPECT_NEAR(std::ranges::max(samples), 16383, 20);
}

TEST(Recipe, FiltersTakeWhatTheySay) {
  // Over exactly one second, the number of waves is the frequency in Hz.
  const auto waves = [](const char* text) { return Waves(Recipe::Read(text, "").Make(), 0, 1); };
  EXPECT_LT(waves("noise hold 1 low 300"), 600);
  EXPECT_NEAR(waves("noise hold 1 band 2000 resonance 30"), 2000, 200);
  EXPECT_GT(waves("noise hold 1 high 8000"), 10000);
}

TEST(Recipe, SaysWhatIsWrongAndWhere) {
  const std::pair<const char*, const char*> cases[] = {
      {"\nsine 440 decay", "x.sound, line 2: something belongs after \"decay\""},
      {"sine 440 decay soon", "x.sound, line 1: \"soon\" is no fitting number"},
      {"sine notes 1 H2", "x.sound, line 1: \"H2\" is no note"},
      {"use ../Secret", "x.sound, line 1: there is no \"../Secret\" beside it"},
      {"noise hold 9999", "x.sound, line 1: it takes too long"},
      {"room 1 1", "x.sound has nothing to hear"}};
  for (const auto& [text, reason] : cases) {
    try {
      Recipe::Read(text, "x.sound");
      // Reached only if the text was accepted, which is the failure here.
      ADD_FAILURE() << text;
    } catch (const RecipeError& error) {
      EXPECT_STREQ(error.what(), reason);
    }
  }
}

TEST(Recipe, EverySoundOfTheGameIsAudibleAndCentred) {
  const std::vector<std::string> paths = Resources::FindAll("Sounds", ClassOf<Sound>());
  // Without this, a wrong folder would let the loop below check nothing and pass.
  ASSERT_FALSE(paths.empty());
  for (const std::string& path : paths) {
    Sound* const sound = Resources::Load<Sound>(path);
    ASSERT_TRUE(sound) << path;
    double sum = 0, power = 0;
    for (const double sample : sound->Samples()) {
      sum += sample;
      power += sample * sample;
    }
    const auto count = static_cast<double>(sound->Samples().size());
    // The root mean square tells the loudness. The mean below tells how far the wave sits from
    // zero.
    EXPECT_GT(std::sqrt(power / count), 200) << path;
    EXPECT_LT(std::fabs(sum / count), 400) << path;
  }
}
