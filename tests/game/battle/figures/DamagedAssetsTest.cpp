/*
 * Checks that one missing or damaged asset costs a single error line and leaves the battle
 * playable. The fixture copies the assets, spoils one file and points Resources at the copy before
 * the battle fixture is built. The test then spawns, dies, respawns, switches weapons, reloads and
 * kills.
 */
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/storage/Resources.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;

namespace {

namespace fs = std::filesystem;

// Files of every new player's rifle, and of the body that holds it.
constexpr const char* kNeededFiles[] = {"Models/Weapons/MG_Badger.model", "Animations/FirstLook/Rifle.json",
                                        "Animations/FirstLook/Gun.json",  "Animations/Arms/Rifle.clips",
                                        "Animations/Fighter/Gun.json",    "Animations/Fighter/Rifle.clips",
                                        "Animations/Fighter/Body.json",   "Animations/Fighter/Legs.clips"};

// Runs the game on a copy of its assets in which one file is missing or damaged.
struct DamagedAssetsCopy : testing::WithParamInterface<std::tuple<const char*, bool>> {
  DamagedAssetsCopy() {
    fs::copy(Resources::Root(), folder, fs::copy_options::recursive);
    const fs::path damagedFile = folder / file;
    // Fails if a listed path no longer exists among the assets.
    EXPECT_TRUE(fs::remove(damagedFile));
    // True leaves the file missing; false puts unparsable text in its place.
    if (!std::get<bool>(GetParam())) std::ofstream(damagedFile) << "{ what ( a mess";
    Resources::SetRoot(folder);
  }
  ~DamagedAssetsCopy() override { fs::remove_all(folder); }

  const fs::path file = std::get<const char*>(GetParam());
  const fs::path folder = fs::temp_directory_path() / Format("spoiled-assets-{0}", getpid());
};

// Bases are built in this order and destroyed in reverse, so the copy outlives the battle fixture.
struct DamagedAssets : DamagedAssetsCopy, ClientBattleTest {};
INSTANTIATE_TEST_SUITE_P(, DamagedAssets, testing::Combine(testing::ValuesIn(kNeededFiles), testing::Bool()));

}  // namespace

TEST_P(DamagedAssets, AreNamedOnceAndBothFightersStillFire) {
  LoggedLines lines;
  Begin();
  SpawnMe();
  Spawn(Enemy());
  ASSERT_EQ(MyWeapon().SystemName, "MG_Badger");
  // The second life needs the same file again, yet the error may appear only once.
  LetKill(Enemy(), Me());
  ASSERT_TRUE(Me().IsDead());
  Run(6);
  SpawnMe();
  for (const char* slot : {"2", "1"}) {
    Press(slot);
    Run(1.3f);
  }
  FireOnce();
  Press("r");
  Run(4);
  EXPECT_EQ(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo);
  ShootDown(BodyOf(Enemy()));
  EXPECT_TRUE(BodyOf(Enemy()).IsDead());

  // ElementsAre with one matcher demands exactly one error.
  EXPECT_THAT(lines.Take(LogLevel::Error),
              testing::ElementsAre(testing::HasSubstr(fs::path(file).replace_extension())));
  EXPECT_THAT(lines.Take(LogLevel::Exception), testing::IsEmpty());
}
