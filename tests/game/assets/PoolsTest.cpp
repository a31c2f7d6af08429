/*
 * Files scene objects in the shared pool, takes them out again and checks order, messages and what
 * survives a battle; it also loads weapon and killstreak models through PersonModelLoader and
 * swaps materials on renderers. The fixture initialises the pool and collects logged lines, so
 * tests can demand an exact error or none. Several checks need a FrameLoop step first, since
 * changes may take effect with the next frame.
 */
#include <gmock/gmock.h>

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/assets/RenderController.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/assets/pools/ResourceLoader.h"
#include "game/battle/views/PersonModelLoader.h"
#include "tests/game/Support.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Notes in order what the pool tells it, so one string shows both the messages and their sequence.
struct Pooled : Component, IPoolObject {
  void OnPop() override { heard += "out "; }
  void OnSendToPool() override { heard += "in "; }
  void AddToPool() override {}
  std::string heard;
};

struct Pools : testing::Test {
  Pools() { pool.Init(); }
  PoolWrapper& pool = PoolWrapper::Instance();
  LoggedLines log;
};

}  // namespace

TEST_F(Pools, GiveBackInOrderAndLoseNothingToAnotherScene) {
  std::vector<Ref<SceneObject>> filed;
  for (int i = 0; i < 4; ++i) {
    filed.push_back(&SceneObject::Create("Gloves"));
    filed.back()->AddComponent<Pooled>();
    pool.AddObjectToPool(GroupKey::Wear, filed.back().Get(), true);
  }
  // Filing an object a second time is refused with an error and must not put it into the queue
  // twice.
  pool.AddObjectToPool(GroupKey::Wear, filed[2].Get(), true);
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre("[AddObjectToPool] Already exist. name=Gloves, go=Gloves"));
  // Three disturbances while the objects are filed: one is destroyed, one is switched off, and the
  // scene changes. The pool has to skip the first and still return the others.
  SceneObject::DestroyNow(filed[0].Get());
  filed[2]->SetActive(false);
  Scenes::Load("Battle");
  pool.CleanAfterBattle();
  FrameLoop::Step();

  // Objects come back in the order in which they were filed, 1, 2, 3. Number 2 was switched off in
  // the meantime and so hears no "out ".
  for (int i = 1; i < 4; ++i) {
    ASSERT_EQ(filed[i], pool.GetFromPool(GroupKey::Wear, "Gloves", true));
    EXPECT_FALSE(filed[i]->Parent());
    EXPECT_EQ(filed[i]->GetComponent<Pooled>()->heard, i == 2 ? "in " : "in out ");
  }
  EXPECT_FALSE(pool.GetFromPool(GroupKey::Wear, "Gloves", true));
  EXPECT_FALSE(pool.GetObjectInstance(GroupKey::Wear, "Gloves"));
}

TEST_F(Pools, MakeMapItemsAheadAndEndThemWithTheBattle) {
  Templates::Define("MapItems/Coin", [](SceneObject&) {});
  ResourceLoader& loader = *pool.GetLoader(GroupKey::MapItems);
  int ends = 0;
  loader.OnLoadAll.Add(&pool, [&] { ++ends; });
  loader.AddFile("MapItems/Coin");
  // This file has no template. Loading must still end, and end once, although it is started twice.
  loader.AddFile("MapItems/Lost");
  loader.InitializeContent();
  loader.InitializeContent();
  FrameLoop::Run(0.5f);
  EXPECT_EQ(ends, 1);

  pool.PreloadToPool(GroupKey::MapItems, "Coin", 3);
  // A preload fills up to a number and does not add to it: 3 and then 2 leave three coins, and
  // taking one leaves the two that GetInfo reports.
  pool.PreloadToPool(GroupKey::MapItems, "Coin", 2);
  const Ref<SceneObject> taken = pool.GetObjectInstance(GroupKey::MapItems, "Coin");
  EXPECT_EQ(ToText(pool.GetInfo()), "[PoolInfo] GroupsCount=18, ItemsCount=1, TotalObjectsCount=2");
  pool.CleanAfterBattle();
  FrameLoop::Step();
  // The coins still in the pool are gone after the battle, while the one taken out before lives
  // on.
  EXPECT_EQ(pool.Owner().Find("MapItems")->ChildCount(), 0);
  EXPECT_EQ(taken->Name(), "Coin");
}

TEST_F(Pools, AWeaponIsMadeOfItsModelAndThenComesFromItsPool) {
  SceneObject& hand = SceneObject::Create("Hand");
  hand.SetPosition({1, 2, 3});
  const LoadedWeaponInfo made = PersonModelLoader::LoadWeapon("MG_Badger", WeaponType::MACHINE_GUN, &hand, 10);
  ASSERT_TRUE(made.view);
  EXPECT_EQ(made.view->SystemName, "MG_Badger");
  EXPECT_EQ(made.object->Position(), hand.Position());
  EXPECT_EQ(made.object->GetComponent<RenderController>()->All().at(0)->Owner().Layer(), 10);
  pool.AddObjectToPool(GroupKey::ThirdLookWeapon, made.object.Get(), "MG_Badger", true);

  // The weapon filed above is not used for the menu, so this one is newly made; the LoadWeapon
  // call after it gets the filed object back.
  const LoadedWeaponInfo shown = PersonModelLoader::LoadWeaponMenu("MG_Badger", WeaponType::MACHINE_GUN, &hand);
  const LoadedWeaponInfo again = PersonModelLoader::LoadWeapon("MG_Badger", WeaponType::MACHINE_GUN, &hand, 10);
  EXPECT_TRUE(shown.view && !shown.isFromPool && !made.isFromPool && again.isFromPool);
  EXPECT_EQ(again.object, made.object);
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre());

  EXPECT_FALSE(PersonModelLoader::LoadGrenade("None", &hand, 0).object);
  // An unknown grenade gives an empty result, but a weapon of type NONE throws.
  EXPECT_ANY_THROW(PersonModelLoader::LoadWeaponFirstLook("None", WeaponType::NONE, &hand, 0));
}

TEST_F(Pools, TheFirstDummyOfAWrapperIsTheModel) {
  Templates::Define("Prefabs/Killstreaks/thirdlook/Tablet", [](SceneObject& wrapper) {
    // The model is the first child that is a dummy and not marked for deletion: Light and
    // Dummy_delete are passed over, Dummy_a is taken, and Dummy_b disappears with the rest.
    for (const char* name : {"Light", "Dummy_delete", "Dummy_a", "Dummy_b"}) SceneObject::Create(name, &wrapper);
  });
  const LoadedKillstreakInfo loaded = PersonModelLoader::LoadKillstreak("Tablet", nullptr, 0);
  FrameLoop::Step();
  EXPECT_EQ(loaded.object->Name(), "Dummy_a");
  EXPECT_FALSE(Scenes::FindObject("Dummy_b"));
}

TEST_F(Pools, AVisualThatIsGoneKeepsNoOtherFromItsMaterial) {
  SceneObject& model = SceneObject::Create("Rifle");
  for (int i = 0; i < 3; ++i) SceneObject::Create("Part", &model).AddComponent<MeshRenderer>();
  RenderController& renderers = model.AddComponent<RenderController>();
  renderers.FindRendersInChildren();
  // The renderer list was collected before this, so its middle element now refers to a destroyed
  // object. It is reported once, and the parts on either side still get the material.
  SceneObject::DestroyNow(&model.Child(1));
  Material gold;
  renderers.ApplyMaterial(&gold);
  EXPECT_THAT(renderers.GetSharedMaterialInstances().at("Lit"), ElementsAre(&gold, &gold));
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre("model render array element is null Model - Rifle"));
}
