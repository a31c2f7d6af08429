/*
 * Checks that assets are found by path below a root folder, kept until unloaded, and delivered
 * later when loaded asynchronously. The fixture writes a small tree of text and JSON files,
 * including links that lead outside, and makes its "assets" folder the root. JSON files become
 * described asset objects whose members may refer to other assets by path. Asynchronous results
 * arrive only while TaskQueue runs its posted work, so tests must pump it.
 */
#include "engine/storage/Resources.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

class ShotSettings : public Asset {
 public:
  float delay = 0.5f;
  Ref<TextAsset> notes;
  Ref<ShotSettings> next;
  static void Describe(ClassBuilder<ShotSettings>& is);
};
class BurstSettings : public ShotSettings {
 public:
  int count = 3;
  static void Describe(ClassBuilder<BurstSettings>& is);
};

struct ResourcesTest : testing::Test {
  ResourcesTest() {
    folder.Write("secret.txt", "secret");
    folder.Write("assets/notes.txt", "hello");
    // Names no class, so it is read as the type asked for. It and mp5 refer to each other, which
    // loading must survive.
    folder.Write("assets/shot/rifle.json", R"({"delay": 0.1, "notes": "notes", "next": "shot/burst/mp5"})");
    folder.Write("assets/shot/burst/mp5.json", R"({"class": "BurstSettings", "count": 5, "next": "shot/rifle"})");
    folder.Write("assets/shot/broken.json", R"({"delay": "slow"})");
    // The target is relative to the link's own folder, so it means secret.txt beside "assets". The
    // link "up" likewise leads to the folder above the root.
    std::filesystem::create_symlink("../secret.txt", folder / "assets/link.txt");
    std::filesystem::create_symlink("..", folder / "assets/up");
    Resources::SetRoot(folder / "assets");
  }
  ~ResourcesTest() override {
    // Background work is ended before the root changes, so no load can run against the wrong
    // folder.
    TaskQueue::Shutdown();
    Resources::SetRoot("");
  }
  const TestFolder folder;
};

// Would never return without RunPosted, because that is what delivers the result.
void WaitFor(const LoadHandle& load) {
  while (!load.IsDone()) TaskQueue::RunPosted();
}

}  // namespace

ENGINE_DESCRIBE(ShotSettings) {
  is.Fields<&ShotSettings::delay, &ShotSettings::notes, &ShotSettings::next>();
}
ENGINE_DESCRIBE(BurstSettings) {
  is.Base<ShotSettings>();
  is.Fields<&BurstSettings::count>();
}

TEST_F(ResourcesTest, AreFoundByPathUntilTheyAreUnloaded) {
  Ref<TextAsset> notes = Resources::Load<TextAsset>("notes");
  ASSERT_TRUE(notes);
  EXPECT_EQ(notes->text, "hello");
  EXPECT_EQ(notes->Name(), "notes");
  // A second load returns the same object and does not read the file into a new one.
  EXPECT_EQ(Resources::Load<TextAsset>("notes"), notes.Get());
  Resources::Unload(notes.Get());
  EXPECT_FALSE(notes);
  EXPECT_EQ(Resources::Load<TextAsset>("none"), nullptr);
}

TEST_F(ResourcesTest, NeverLeadOutOfTheirFolder) {
  std::string text;
  // Covers steps upwards, a linked file, a linked folder and an absolute path. The secret exists,
  // so a null result means refusal and not merely a missing file.
  for (const std::string path : {"../secret", "shot/../../secret", "link", "up/secret", "/etc/hostname"}) {
    EXPECT_FALSE(Resources::ReadText(path, text)) << path;
    EXPECT_EQ(Resources::Load<TextAsset>(path), nullptr) << path;
  }
  EXPECT_FALSE(Resources::ReadText(folder / "secret", text));
  EXPECT_TRUE(Resources::LoadAll<TextAsset>("up").empty());
}

TEST_F(ResourcesTest, DataAssetsReferToEachOther) {
  auto* const rifle = Resources::Load<ShotSettings>("shot/rifle");
  ASSERT_TRUE(rifle);
  EXPECT_EQ(rifle->delay, 0.1f);
  EXPECT_EQ(rifle->notes->text, "hello");
  auto* const mp5 = Resources::Load<BurstSettings>("shot/burst/mp5");
  EXPECT_EQ(rifle->next, mp5);
  EXPECT_EQ(mp5->next, rifle);
  EXPECT_EQ(mp5->count, 5);
  // The rifle is a plain ShotSettings and cannot be had as the derived type. The other way round
  // works, as LoadAll below returns mp5 too.
  EXPECT_EQ(Resources::Load<BurstSettings>("shot/rifle"), nullptr);
  // The damaged file is left out.
  EXPECT_EQ(Resources::LoadAll<ShotSettings>("shot/"), (std::vector<ShotSettings*>{mp5, rifle}));
}

TEST_F(ResourcesTest, TellOfSlipsThatWouldGoUnnoticed) {
  std::string logged;
  const Object listener;
  Log::OnLine.Add(&listener, [&](const LogLine& line) { logged = line.text; });
  EXPECT_EQ(Resources::Load<TextAsset>("notes.txt"), nullptr);
  // The file does exist, so a bare null would be puzzling; the log names the cause.
  EXPECT_EQ(logged, "[Resources] \"notes.txt\": leave out the file's ending");
  folder.Write("assets/slip.json", R"({"dely": 0.1})");
  // A misspelt member does not make the load fail. The asset comes with its default delay, and
  // only the log tells.
  EXPECT_TRUE(Resources::Load<ShotSettings>("slip"));
  EXPECT_EQ(logged, "[Resources] \"slip\": ShotSettings has no member \"dely\"");
}

TEST_F(ResourcesTest, ArriveLaterAndNotAfterCancel) {
  std::vector<std::string> arrived;
  const auto take = [&](ShotSettings* asset) { arrived.push_back(asset ? asset->Name() : "none"); };
  const LoadHandle rifle = Resources::LoadAsync<ShotSettings>("shot/rifle", {kNoOwner, take});
  LoadHandle cancelled = Resources::LoadAsync<ShotSettings>("shot/burst/mp5", {kNoOwner, take});
  cancelled.Cancel();
  // LoadAsync never calls back from within itself, so callers can finish their setup first.
  EXPECT_TRUE(arrived.empty());
  WaitFor(rifle);
  const LoadHandle again = Resources::LoadAsync<ShotSettings>("shot/rifle", {kNoOwner, take});
  const LoadHandle none = Resources::LoadAsync<ShotSettings>("shot/none", {kNoOwner, take});
  // Still one, although the rifle is already loaded: even a ready asset arrives later.
  EXPECT_EQ(arrived.size(), 1u);
  WaitFor(again);
  // After this the queue is drained, so a late delivery of the cancelled load would show up below.
  WaitFor(none);
  while (TaskQueue::IsBusy()) TaskQueue::RunPosted();
  EXPECT_EQ(arrived, (std::vector<std::string>{"rifle", "rifle", "none"}));
}
