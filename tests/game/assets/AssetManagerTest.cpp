/*
 * Runs the asset manager through its start, its loads and its pack downloads, with a fake store in
 * place of the real one where packs matter. A test installs the store, starts the manager through
 * InitAndCountEnds and then asks the loaders what they can serve. The manager is a single shared
 * instance, so every test here that needs a particular store installs it before calling Init.
 * Answers arrive in later frames, which is why FrameLoop has to run before results are compared.
 */
#include "game/assets/AssetManager.h"

#include <gmock/gmock.h>

#include "engine/render/Sprite.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/AssetBundlesContentCache.h"
#include "game/assets/AssetPackDownloader.h"
#include "game/assets/audio/SoundBanks.h"
#include "tests/game/Support.h"

using namespace engine;
using State = AssetBundleLoaderState;

namespace {

// A store in which only the packs in `installed` are installed.
struct PackStore : AssetPacks {
  // Goes by the installed set alone, whatever state the test has told the store to report.
  void Locate(const std::string& pack, Answer<AssetPackPlace> done) override {
    installed.contains(pack) ? Reply(done, kDone, {pack}) : Refuse(done);
  }
  // Repeats what the test has put into outcome and state, without a look at the installed set. The
  // two answers can therefore contradict each other, which the COMPLETED case relies on.
  void QueryState(const std::string& pack, Answer<AssetPackState> done) override {
    Reply(done, outcome, {pack, state.error, state.status});
  }
  // The pack counts as installed at once. A repeated request for the same name returns false,
  // because the set already holds it.
  bool Fetch(const std::string& pack) override { return installed.insert(pack).second; }

  std::set<std::string> installed;
  Outcome outcome;
  AssetPackState state{.status = AssetPackStatus::NOT_INSTALLED};
};

int InitAndCountEnds() {
  Object listener;
  int ends = 0;
  // The handler writes to a local variable, so it must not outlive this call; the listener is its
  // owner and goes out of scope together with the counter.
  AssetManager::Instance().OnInit.Add(&listener, [&] { ++ends; });
  AssetManager::Instance().Init();
  FrameLoop::Run(0.2f);
  return ends;
}

}  // namespace

TEST(AssetManager, FindsWhatCameWithTheGameByAnyCase) {
  EXPECT_EQ(InitAndCountEnds(), 1);
  const IAssetLoader& sounds = *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets);
  EXPECT_TRUE(sounds.Load<FootstepAudioAssetData>("FOOTSTEPS"));
  // The name exists, but under another type, so the load yields nothing.
  EXPECT_FALSE(sounds.Load<VoiceAudioAssetData>("Footsteps"));
  // A path that climbs out of the group's folder is not accepted as an asset.
  EXPECT_FALSE(sounds.IsValidAsset("../Config/GameConfig"));
  EXPECT_EQ(sounds.LoadAll<UISoundsAssetData>("SoundAsset").size(), 1u);
  EXPECT_EQ(AssetBundlesContentCache::GetAssetBundleNameByAssetFileName("ERRORICON.png"), "guiitems_icons");
  EXPECT_FALSE(AssetManager::Instance().GetLoader(AssetGroupType::AccessoryMaterial));
}

TEST(AssetManager, ALoadAnswersOnceAndLaterUnlessItIsCancelled) {
  const IAssetLoader& icons = *AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons);
  const IAssetLoader& weapons = *AssetManager::Instance().GetLoader(AssetGroupType::WeaponPrefab);
  std::vector<bool> answers;
  const auto note = [&](const Object* found) { answers.push_back(found); };
  // One existing and one missing asset are requested twice: here with tokens that get cancelled,
  // and below without.
  AssetManager::LoadTokens tokens = {{0, icons.LoadAsync<Sprite>("errorIcon", {kNoOwner, note})},
                                     {1, weapons.LoadAsync<SceneObject>("menu/None", {kNoOwner, note})}};
  icons.LoadAsync<Sprite>("errorIcon", {kNoOwner, note});
  weapons.LoadAsync<SceneObject>("menu/None", {kNoOwner, note});
  AssetManager::CancelLoadTokens(tokens);
  EXPECT_TRUE(answers.empty() && tokens.empty());
  // Waits for a third answer that must not come. Stopping at two would miss a late answer to a
  // cancelled load.
  FrameLoop::RunUntil([&] { return answers.size() > 2; }, 2);
  EXPECT_THAT(answers, testing::UnorderedElementsAre(true, false));
}

TEST(AssetManager, EndsWhateverTheStoreSaysOfAPack) {
  PackStore& store = AssetPacks::Install(std::make_unique<PackStore>());
  // A network error leads to NeedToDownload whether it comes as a failed call or inside a
  // successful answer; other errors end in Failed. COMPLETED fails as well, since nothing is in
  // the installed set and Locate refuses the pack.
  const struct {
    Outcome outcome;
    AssetPackState answer;
    State state;
  } cases[] = {{kDone, {.status = AssetPackStatus::NOT_INSTALLED}, State::NeedToDownload},
               {kDone, {.status = AssetPackStatus::COMPLETED}, State::Failed},
               {kDone, {.error = AssetPackError::NETWORK_ERROR}, State::NeedToDownload},
               {kDone, {.error = AssetPackError::ACCESS_DENIED}, State::Failed},
               {{AssetPackError::NETWORK_ERROR, "offline"}, {}, State::NeedToDownload},
               {{AssetPackError::INTERNAL_ERROR, "broken"}, {}, State::Failed}};
  for (const auto& each : cases) {
    store.outcome = each.outcome;
    store.state = each.answer;
    AssetManager::Instance().Init();  // a second call while the first one is still waiting
    // Both Init calls together must announce one end.
    EXPECT_EQ(InitAndCountEnds(), 1);
    EXPECT_EQ(AssetManager::Instance().GetLoaderState(AssetGroupType::ItemIcons), each.state);
    EXPECT_FALSE(AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons)->Load<Sprite>("errorIcon"));
  }
}

TEST(AssetManager, ADownloadedPackServesFromTheNextInitOn) {
  AssetPacks::Install(std::make_unique<PackStore>());
  InitAndCountEnds();
  // This reference is kept across the second Init below, and the same loader then serves the
  // sprite.
  const IAssetLoader& icons = *AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons);
  AssetPackDownloader downloader(icons);
  EXPECT_TRUE(downloader.DownloadAssetBundleAndPrepare());
  EXPECT_FALSE(downloader.DownloadAssetBundleAndPrepare());
  AssetPacks::OnStateChanged({.pack = "guiitems_icons", .status = AssetPackStatus::PENDING});
  // News of another pack must leave this downloader's state at PENDING.
  AssetPacks::OnStateChanged({.pack = "maps", .status = AssetPackStatus::DOWNLOADING});
  EXPECT_FALSE(downloader.CancelDownload());
  EXPECT_EQ(downloader.State().status, AssetPackStatus::PENDING);
  InitAndCountEnds();
  EXPECT_TRUE(icons.Load<Sprite>("errorIcon"));

  // Two entries share a name, and the first one wins: one entry remains, with level 4 rather than
  // 9.
  const auto listed = OnDemandAssetBundleData::ReadAll(R"({"d":[{"n":"maps_DEV","l":4},{"n":"maps_DEV","l":9}]})");
  ASSERT_EQ(listed.size(), 1u);
  EXPECT_TRUE(listed[0].OnlyForDev() && listed[0].MinLevel == 4);
}
