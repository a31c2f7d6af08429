#include "engine/model/Model.h"

#include <gmock/gmock.h>

#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/physics/Physics.h"
#include "engine/render/LodGroup.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/Template.h"
#include "tests/engine/model/AssetFolder.h"

using namespace engine;
using testing::HasSubstr;

namespace {

struct ModelTest : AssetFolder {
  Model* Read(const std::string& text) {
    const std::string path = Format("Models/M{0}", writes);
    Write(path + ".model", text);
    return Model::Load(path);
  }
  ModelInstance& Show(const std::string& text) {
    Write("Models/Thing.model", text);
    return *Templates::Instantiate("Models/Thing")->GetComponent<ModelInstance>();
  }
};

// Returns the volume of a mesh. The result is only correct if the mesh is closed and all its fronts face outwards.
float VolumeOf(const Mesh& mesh) {
  float volume = 0;
  const auto corner = [&](size_t i) { return mesh.Points()[mesh.Indices()[i]].position - Vec3{1, 2, 3}; };
  for (size_t i = 0; i < mesh.Indices().size(); i += 3)
    volume += Dot(corner(i), Cross(corner(i + 1), corner(i + 2))) / 6;
  return volume;
}

}  // namespace

TEST_F(ModelTest, FormsAreClosedAndAsLargeAsTheySay) {
  const std::pair<const char*, float> cases[] = {{"box 1 2 3", 6},
                                                 {"box 1 1 1 round 0.5", kPi / 6},
                                                 {"box 1 1 1 taper 0.5 1 lean 1 0", 0.75f},
                                                 {"box 1 2 from 0 0 0 to 3 -4 0", 10},
                                                 {"box 1 2 3 turn 10 20 30 dirt 1", 6},
                                                 {"ramp 1 2 3", 3},
                                                 {"stairs 1 2 2 2", 3},
                                                 {"ball 1 2 3", 8 * kPi},
                                                 {"cylinder 1 2 along x", 2 * kPi},
                                                 {"cylinder 1 3 top 0", kPi},
                                                 {"capsule 1 from 0 0 0 to 0 0 2", kPi * 10 / 3},
                                                 {"lathe 1 0, 2 0, 2 1, 1 1, 1 0", 3 * kPi},
                                                 {"pull 2 0 0, 0 3, 1 3, 1 1, 2 1, 2 3, 3 3, 3 0", 14},
                                                 {"pull 2 0 0, 2 0 ~1, 2 2, 0 2 along y", 6 + kPi / 2},
                                                 {"loft 0 2 2, 1 2 2 0.5 0, 2 2 2 along z", 2 * kPi},
                                                 {"tube 0.5 0 0 0, 0 4 0, 4 4 0 round 1", 7.62f * kPi / 4},
                                                 {"mirror x box 1 1 1 at 2 0 0 turn 10 20 30", 2},
                                                 {"repeat 3 step 2 0 0 box 1 i+1 1 scale 1 1 2", 12}};
  for (const auto& [line, volume] : cases) {
    const Model* const model = Read(std::string("group fine 2\n  ") + line);
    ASSERT_TRUE(model) << line << errors;
    EXPECT_NEAR(VolumeOf(*model->nodes[0].looks[0].mesh), volume, volume * 0.05f) << line;
  }
}

TEST_F(ModelTest, AFaultIsToldWithItsLine) {
  Write("Models/Loop.model", "use Loop");
  const std::pair<const char*, const char*> cases[] = {
      {"box 1 1 1\n\nbox 1 1 1 teel", "line 3: \"teel\" means nothing"},
      {"box 1 w*2 1", "nothing is called w"},
      {"box 1 1/0 1", "has no value"},
      {"box 1 2 from 0 0 -1e30 to 3 4 0 solid", "too large"},
      {"cylinder 1", "a measure is missing"},
      {"pull 1 0 0, 1 1", "needs 3 points"},
      {"group\n  let w=1\nball w", "nothing is called w"},
      {"use ../Secret", "there is no"},
      {"use Loop", "uses itself"},
      {"in Hand", "no node Hand"}};
  for (const auto& [text, complaint] : cases) {
    EXPECT_FALSE(Read(text)) << text;
    EXPECT_THAT(std::exchange(errors, {}), HasSubstr(complaint));
  }
}

TEST_F(ModelTest, WhatWouldTakeAllTimeOrMemoryIsRefused) {
  const auto times = [](int count, const std::string& text) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
  };
  std::string stairway;
  for (int i = 0; i < 500; ++i) stairway += std::string(i, ' ') + "group\n";
  const std::pair<std::string, const char*> cases[] = {
      {times(50'000, "if 1 ") + "ball 1", "nests too deeply"},
      {stairway, "nests too deeply"},
      {"repeat 10000 repeat 10000 repeat 10000", "repeats too much"},
      {"repeat 45 repeat 10000\nrepeat 100 ball 1 sides 256", "too large"},
      {"let a=x\n" + times(60, "let a={a}{a}\n"), "name is too long"},
      {"node " + times(50'000, "{1}"), "name is too long"},
      {"pull 1 0 0" + times(30'000, ", 1 1"), "too many points"},
      {"repeat 10000 node A", "too many nodes"}};
  for (const auto& [text, complaint] : cases) {
    EXPECT_FALSE(Read(text)) << complaint;
    EXPECT_THAT(std::exchange(errors, {}), HasSubstr(complaint));
  }
}

TEST_F(ModelTest, PiecesTakeParametersAndNodesAreMirroredWithoutTurningInsideOut) {
  Write("Models/Lamp.model", "param height=1\nlevels 0.5 0.1\nsocket Top{height} at 0 height 0");
  const ModelInstance& thing = Show(R"(
define Pair gap=1 height=2
  mirror x node Arm{R|L} at gap 0 0 turn 0 90 0
    use Lamp height=height*2 at 0 0 1
use Pair gap=3 at 0 0 5
use Lamp)");
  EXPECT_NEAR_VEC(thing.Owner().Find("ArmR/Top4")->Position(), 4, 4, 5);
  EXPECT_NEAR_VEC(thing.Owner().Find("ArmL/Top4")->Position(), -4, 4, 5);
  EXPECT_NEAR_VEC(thing.FindNode("ArmL")->Forward(), -1, 0, 0);
  EXPECT_NEAR_VEC(thing.FindNode("Top1")->Position(), 0, 1, 0);
  EXPECT_FALSE(thing.Owner().GetComponentInChildren<LodGroup>());
}

TEST_F(ModelTest, PaintsOfOneFinishAreOnePartAndASkinChangesThem) {
  Write("Models/Red.model", "paint hull #ff0000 gloss");
  ModelInstance& thing = Show("levels 0.5 0.1\npaint hull #0000ff\nbox 1 1 1 hull\nbox 1 1 1 #00ff00\nball 1 detail");
  const std::vector<LodGroup::Level>& levels = thing.GetComponent<LodGroup>()->levels;
  const Ref<Visual> fine = levels[0].visuals[0];
  EXPECT_EQ(fine->DrawnMesh()->PartCount(), 1);
  EXPECT_EQ(levels[1].visuals[0]->DrawnMesh()->Indices().size(), 2 * 36u);
  ASSERT_TRUE(thing.SetSkin("Models/Red"));
  EXPECT_EQ(fine->DrawnMesh()->PartCount(), 2);
  EXPECT_EQ(fine->DrawnMesh()->Colors()[0], 0xff0000ffu);
  EXPECT_FALSE(thing.SetSkin("Models/Blue"));
  EXPECT_EQ(thing.SkinPath(), "Models/Red");
  Write("Models/Glass.model", "paint any #808080 alpha 0.5");
  ASSERT_TRUE(thing.SetSkin("Models/Glass"));
  EXPECT_EQ(fine->DrawnMesh()->Colors()[0], 0x80808080u);
}

TEST_F(ModelTest, APaintedOneGoesOnceNothingShowsItAndNobodyAsks) {
  Write("Models/Red.model", "paint wall #ff0000");
  ModelInstance& thing = Show("paint wall #00ff00\nbox 1 1 1 wall");
  ASSERT_TRUE(thing.SetSkin("Models/Red"));
  const Ref<Model> red = Model::Load("Models/Thing", "Models/Red"), plain = Model::Load("Models/Thing");
  for (int battle = 0; battle < 3; ++battle) Model::FreeUnused();
  EXPECT_TRUE(red) << "it is still shown";
  thing.SetSkin("");
  Model::Load("Models/Thing", "Models/Red");
  Model::FreeUnused();
  EXPECT_TRUE(red) << "somebody has just asked for it";
  Model::FreeUnused();
  EXPECT_FALSE(red);
  EXPECT_TRUE(plain);
  EXPECT_TRUE(thing.SetSkin("Models/Red")) << "and it is read again";
}

TEST_F(ModelTest, OneThatWasOnlyGlancedAtGoesUnlessSomebodyAsksForIt) {
  Write("Models/Seen.model", "box 1 1 1 #ffffff");
  Write("Models/Used.model", "box 1 1 1 #ffffff");
  const Ref<Model> used = Model::Load("Models/Used");
  Ref<Model> seen;
  {
    const Model::TemporaryLoading loading;
    seen = Model::Load("Models/Seen");
    Model::Load("Models/Used");
  }
  for (int battle = 0; battle < 2; ++battle) Model::FreeUnused();
  EXPECT_FALSE(seen);
  EXPECT_TRUE(used);
}

TEST_F(ModelTest, PaintsShareTheirFormUntilItChanges) {
  Write("Models/Red.model", "paint wall #ff0000");
  Show("paint wall #00ff00\nbox 1 1 1 wall solid");
  const auto meshIn = [](const char* skin) { return Model::Load("Models/Thing", skin)->nodes[0].looks[0].mesh.get(); };
  Mesh &plain = *meshIn(""), &red = *meshIn("Models/Red");
  EXPECT_EQ(plain.Points().data(), red.Points().data());
  EXPECT_EQ(plain.Indices().data(), red.Indices().data());
  EXPECT_NE(plain.Colors()[0], red.Colors()[0]);
  red.Append(plain, Mat4());
  EXPECT_EQ(red.Points().size(), 2 * plain.Points().size());

  const auto bodies = Model::ReadBodies("Models/Thing");
  EXPECT_EQ(bodies->bodies.size(), 1u);
  EXPECT_TRUE(bodies->nodes[0].looks.empty());
}

TEST_F(ModelTest, AWorkerReadsTheSame) {
  Write("Models/Red.model", "paint wall #ff0000 gloss");
  Write("Models/Palette.model", "paint wall #00ff00\npattern Rust\n  patch 0 0 1 1 #884422");
  Write("Models/Post.model", "cylinder 0.1 2 wall solid");
  for (const char* name : {"Models/Thing.model", "Models/Twin.model"}) {
    Write(name, "levels 0.5 0.1\npaint rusty wall pattern Rust 1\nbox 1 2 3 rusty\nuse Post at 2 0 0");
  }
  int calls = 0;
  for (int i = 0; i < 3; ++i) Model::LoadAsync("Models/Thing", "Models/Red", {this, [&] { ++calls; }});
  EXPECT_FALSE(Model::IsLoaded("Models/Thing", "Models/Red"));
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return calls == 3; }));
  ASSERT_TRUE(Model::IsLoaded("Models/Thing", "Models/Red"));
  const Model &thing = *Model::Load("Models/Thing", "Models/Red"), &twin = *Model::Load("Models/Twin", "Models/Red");
  ASSERT_EQ(thing.nodes[0].looks.size(), 2u);
  for (int level = 0; level < 2; ++level) {
    const Model::Look &look = thing.nodes[0].looks[level], &same = twin.nodes[0].looks[level];
    EXPECT_EQ(look.mesh->Points().data(), same.mesh->Points().data()) << "they share their form";
    EXPECT_EQ(look.mesh->Colors(), same.mesh->Colors());
    EXPECT_EQ(look.materials, same.materials);
  }
  EXPECT_EQ(thing.bodies.size(), 1u);

  // Models are updated when their files change. Errors are only reported by Load, and not by LoadAsync.
  Write("Models/Post.model", "box 1 1 wall");
  Script::ForgetChanged();
  EXPECT_FALSE(Model::IsLoaded("Models/Thing", "Models/Red"));
  Model::LoadAsync("Models/Thing", "Models/Red", {this, [&] { ++calls; }});
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return calls == 4; }));
  EXPECT_EQ(errors, "");
  Model::Load("Models/Thing", "Models/Red");
  EXPECT_THAT(errors, HasSubstr("Models/Post, line 1"));
}

TEST_F(ModelTest, AFreedOneIsReadAgainWithItsTemplate) {
  Write("Models/Map.model", "box 1 1 1 solid");
  const Ref<SceneObject> first = Templates::Load("Models/Map");
  Model::Free("Models/Map");
  EXPECT_FALSE(first);
  EXPECT_TRUE(Templates::Instantiate("Models/Map")->GetComponentInChildren<Visual>()->DrawnMesh());
}

TEST_F(ModelTest, BodiesCarryTheirSurface) {
  Show(R"(
paint plank #aa8844 tag Wood
box 2 1 4 on 0 0 0 turn 0 90 0 plank solid
ramp 2 2 2 on 5 0 0 body tag Stone
ball 1 at 9 0 0)");
  const auto drop = [](float x, float z) { return Physics::Raycast({{x, 9, z}, {0, -1, 0}}); };
  EXPECT_NEAR_VEC(drop(1.9f, 0).point, 1.9f, 1, 0);
  EXPECT_EQ(drop(1.9f, 0).Object()->Tag(), "Wood");
  EXPECT_FALSE(drop(0, 1.9f));
  EXPECT_NEAR_VEC(drop(5, 0.5f).point, 5, 1.5f, 0.5f);
  EXPECT_EQ(drop(5, 0.5f).Object()->Tag(), "Stone");
  EXPECT_FALSE(drop(9, 0));
}

TEST_F(ModelTest, FollowsItsFilesAndKeepsWhatWasPutOnIt) {
  Write("Models/Size.model", "let size=1");
  const ModelInstance& thing = Show("include Size\nbox size 1 1\nsocket Hook at size 0 0");
  const Ref<SceneObject> coat = &SceneObject::Create("Coat", thing.FindNode("Hook"));
  for (const char* text : {"let size=3", "let size="}) {
    Write("Models/Size.model", text);
    Script::ForgetChanged();
    EXPECT_EQ(thing.WorldBounds().extents.x, 1.5f);
    EXPECT_NEAR_VEC(coat->Position(), 3, 0, 0);
  }
  Write("Models/Thing.model", "");  // as if the file was just being saved
  Script::ForgetChanged();
  ASSERT_TRUE(coat);
  Write("Models/Thing.model", "include Size\nbox size 1 1\nsocket Hook at size 0 0");
  Write("Models/Size.model", "let size=4");
  Script::ForgetChanged();
  EXPECT_EQ(thing.WorldBounds().extents.x, 2);
  EXPECT_NEAR_VEC(Templates::Instantiate("Models/Thing")->Find("Hook")->Position(), 4, 0, 0);
}

TEST_F(ModelTest, BonesAndShapesBendTheSkin) {
  ModelInstance& arm = Show(R"(
bone Upper at 0 1 0 human 13
  bone Lower at 0 1 0 human 15
in Upper
  loft 0 0.002 0.002, 1 0.002 0.002, 2 0.002 0.002 bend Upper Lower soft 1.5 fine 0.5 shift Long 0 1 0)");
  const Visual& skin = *arm.GetComponent<SkinnedMeshRenderer>();
  const auto tip = [&] { return skin.DrawnMesh()->Points().back().position; };
  EXPECT_NEAR_VEC(tip(), 0, 3, 0);
  arm.FindBone(HumanBone::LeftLowerArm)->SetLocalEulerAngles({90, 0, 0});
  const float share = 25.0f / 27;  // the weight of the lower bone for a vertex that is one metre beyond the joint
  EXPECT_NEAR_VEC(tip(), 0, 3 - share, share);
  arm.SetShapeWeight("Long", 0.5f);
  EXPECT_NEAR_VEC(tip(), 0, 3.5f - 1.5f * share, 1.5f * share);
  // A copy is deformed by its own bones.
  const SceneObject& copy = SceneObject::Clone(arm.Owner());
  copy.Find("Upper/Lower")->SetLocalRotation({});
  EXPECT_NEAR_VEC(copy.GetComponent<Visual>()->DrawnMesh()->Points().back().position, 0, 3.5f, 0);
  EXPECT_FALSE(arm.FindBone(HumanBone::Head));
}

// Models that are used as parts may need the colours of the models that include them. They are only read as part of
// these models.
TEST(Models, AllOfTheGameCanBeRead) {
  const std::filesystem::path root = Resources::Root();
  std::set<std::string> all, read;
  for (const auto& file : std::filesystem::recursive_directory_iterator(root / "Models")) {
    if (file.path().extension() != ".model") continue;
    const Model* const model = Model::Load(*all.insert(file.path().lexically_relative(root).replace_extension()).first);
    for (size_t i = 0; model && i < model->Sources().size(); ++i) read.insert(model->Sources()[i]->Path());
  }
  EXPECT_GT(all.size(), 10u);
  for (const std::string& path : all) EXPECT_TRUE(read.contains(path)) << path;
}

TEST_F(ModelTest, LettersAreAsHighAsTheySayAndLegibleInAMirror) {
  const Model* const model = Read("mirror x letters 2 L at 5 0 0");
  ASSERT_TRUE(model);
  const Mesh& mesh = *model->nodes[0].looks[0].mesh;
  EXPECT_NEAR(mesh.LocalBounds().extents.y, 1, 1e-3f);
  for (const Mesh::Point& corner : mesh.Points()) {
    EXPECT_EQ(corner.normal, -Vec3::Forward());
    // Only the stem of the letter reaches into the upper half, and it is on the left.
    if (corner.position.y > 0) EXPECT_LT(corner.position.x, corner.position.x > 0 ? 5 : -5);
  }
  EXPECT_FALSE(Read("letters 1 Small"));
}
