/*
 * Covers the general code helpers: priority queues, the enum value list, batched raycasts, step
 * sequences and the AI state machine. The containers and raycasts are checked by direct calls. The
 * sequence runs as a routine and needs FrameLoop to get past its wait. An AI controller is built
 * or loaded, initialized and then moved on by explicit UpdateStateMachine calls, with parameters
 * set in between to open links.
 */
#include <gmock/gmock.h>

#include "engine/physics/Collider.h"
#include "engine/scene/FrameLoop.h"
#include "game/core/types/ItemTypes.h"
#include "game/toolbox/code/AIController.h"
#include "game/toolbox/code/BaseMethodSequence.h"
#include "game/toolbox/code/EnumArray.h"
#include "game/toolbox/code/PriorityQueue.h"
#include "game/toolbox/code/RaycastUtils.h"

using namespace engine;

TEST(PriorityQueue, GivesItsElementsInOrder) {
  // The value 3 appears twice, and both copies have to come out again.
  MinQueue<int> queue({5, 3, 8, 3});
  EXPECT_EQ(queue.PeekRoot(), 3);
  queue.Enqueue(1);
  queue.Enqueue(6);
  std::vector<int> taken;
  while (queue.Count() > 0) taken.push_back(queue.DequeueRoot());
  EXPECT_EQ(taken, (std::vector<int>{1, 3, 3, 5, 6, 8}));
  // Peeking into an empty queue gives a default value, 0 for int, and doesn't throw.
  EXPECT_EQ(queue.PeekRoot(), 0);
  EXPECT_EQ(MaxQueue<int>({5, 3, 8, 3}).PeekRoot(), 8);
}

TEST(PriorityQueue, LetsEqualElementsKeepTheirPlaces) {
  struct Target {
    int angle = 0;
    char name = 0;
    // The queue needs just this operator. Since it also holds for equal angles, ties are settled
    // by the queue's handling of places, and the name shows which element won.
    bool operator<=(const Target& other) const { return angle <= other.angle; }
  };
  MinQueue<Target> queue;
  for (const char name : {'a', 'b', 'c'}) queue.Enqueue({10, name});
  EXPECT_EQ(queue.PeekRoot().name, 'a');
  // When the queue is built from a list, 20 has to give way at the root to one of two equal
  // elements, and the earlier one rises.
  EXPECT_EQ(MinQueue<Target>({{20, 'x'}, {10, 'l'}, {10, 'r'}}).PeekRoot().name, 'l');
}

TEST(EnumArray, ListsValuesInAscendingOrder) {
  const EnumArray<ItemRarityType> values;
  EXPECT_EQ(values[0], ItemRarityType::Common);
  EXPECT_EQ(values[values.Lenght() - 1], ItemRarityType::None);  // None is -1, and negative values are last
  // Common and COMMON are separate enumerators with different values: the first is at index 0,
  // this one at index 5.
  EXPECT_EQ(values.GetIndex(ItemRarityType::COMMON), 5);
  // A value that isn't in the enum gives -1, whereas an index past the end throws.
  EXPECT_EQ(values.GetIndex(static_cast<ItemRarityType>(99)), -1);
  EXPECT_THROW(values[values.Lenght()], std::out_of_range);
}

TEST(RaycastUtils, TellsWhetherAnyRayMeetsSomething) {
  SceneObject::Create("Wall").AddComponent<BoxCollider>();
  // The rays start at height 5 and pass over the wall at the origin, until one of them is lowered
  // to 0.
  std::vector<Ray> rays(5, Ray{{0, 5, -3}, Vec3::Forward()});
  std::vector<RaycastHit> hits;
  EXPECT_FALSE(RaycastUtils::AsyncRaycast({}, hits, 100, -1));
  EXPECT_FALSE(RaycastUtils::AsyncRaycast(rays, hits, 100, -1));
  rays[2].origin.y = 0;
  EXPECT_TRUE(RaycastUtils::AsyncRaycast(rays, hits, 100, -1));
  // Results keep the order of the rays, with a slot for each one, so hits[2] belongs to rays[2]
  // and a miss leaves an empty slot.
  ASSERT_EQ(hits.size(), 5u);
  EXPECT_FALSE(hits[1]);
  EXPECT_EQ(hits[2].Object()->Name(), "Wall");
}

TEST(BaseMethodSequence, StartsOverOnlyWhenForced) {
  struct TwoSteps : BaseMethodSequence {
    using BaseMethodSequence::BaseMethodSequence;
    Routine OnProcess() override {
      OnSequenceStep();
      co_await WaitSeconds{1};
      OnSequenceStep();
    }
  };
  Component& holder = SceneObject::Create("Holder").AddComponent<Component>();
  std::string heard;
  TwoSteps sequence(holder, {&holder, [&] { heard += "step "; }},
                    {&holder, [&] { heard += sequence.IsPlaying() ? "playing" : "end"; }});
  // The first call starts and steps at once, the second is ignored while the sequence plays, and
  // the forced third drops the waiting run and steps again. One second later the surviving run
  // adds its second step and the end.
  for (const bool forceRestart : {false, false, true}) sequence.PlaySequence(forceRestart);
  FrameLoop::Run(2);
  EXPECT_EQ(heard, "step step step end");
}

TEST(AIController, ACopyLeavesAMachineWhoseLinksFailAndEntersItAgain) {
  // Writes down entries and exits in the order they are told, with machines in square brackets and
  // states bare.
  struct Diary : Object, IAIStateBehaviour {
    using Name = std::string_view;
    void OnEnterStateMachine(RuntimeAIController&, Name name, Name) override { text += Format("+[{0}] ", name); }
    void OnExitStateMachine(RuntimeAIController&, Name name, Name) override { text += Format("-[{0}] ", name); }
    void OnEnterState(RuntimeAIController&, const AIStateInfo& state) override {
      text += Format("+{0} ", state.stateName);
    }
    void OnExitState(RuntimeAIController&, const AIStateInfo& state) override {
      text += Format("-{0} ", state.stateName);
    }
    void OnUpdateState(RuntimeAIController&, const AIStateInfo&, float, bool) override {}
    std::string text;
  } diary;
  AIController original;
  original.AddParameter({"Calm", AIController::Type::Bool});
  // A taken parameter name gets a space before its number, "Calm 0"; a taken state name gets none,
  // "Idle0".
  EXPECT_EQ(original.ValidateParameterNameForThisController("Calm"), "Calm 0");
  // These references and the defaultState pointers are used after further additions, so adding a
  // state or machine must not move earlier ones.
  AIStateMachine &root = original.AddLayer("Base"), &combat = root.AddChildStateMachine("Combat");
  root.defaultState = &root.AddState("Idle");
  EXPECT_EQ(root.AddState("Idle").Name(), "Idle0");
  root.defaultState->links.push_back(std::make_unique<AILink>(combat));
  combat.defaultState = &combat.AddState("Aim");
  // This link has no target: taking it leaves Combat for the machine above.
  combat.defaultState->links.push_back(std::make_unique<AILink>());
  // The way from Combat to Idle is open while Calm is true, so it fails in the first updates.
  combat.links.emplace_back(std::make_unique<AILink>(*root.defaultState))
      ->AddCondition("Calm", AIController::Type::Bool);

  const auto copy = original.DoInstance();
  // Taking the layer from the original before the copy runs shows that the copy owns its machines
  // and that its links point to its own states.
  original.RemoveLayer("Base");
  copy->Initialize();
  copy->UpdateStateMachine(true);
  EXPECT_EQ(copy->GetLayerStateInfo(0).StateFullPath, "BaseCombat");
  copy->AddLayerHandler(0, &diary);
  copy->UpdateStateMachine(true);
  // Aim's link leads up to Base. Calm is false, so Combat's own link fails and Combat is entered
  // again in the same update, machines being told before states.
  EXPECT_EQ(diary.text, "-[Combat] +[Base] -[Base] +[Combat] -Aim +Aim ");
  copy->SetBool("Calm", true);
  copy->UpdateStateMachine(true);
  EXPECT_EQ(copy->GetLayerStateInfo(0).StateName, "Idle");
  EXPECT_FALSE(original.GetBool("Calm"));
}

TEST(AIController, IsLoadedForEachUserAnew) {
  const char* const kPath = "Weapons/WeaponPoseStateMachines/Default";
  // Each load has to give a controller of its own. Both come from the same path, yet setting
  // IsMove on one leaves the other in Idle.
  const auto one = RuntimeAIController::LoadController(kPath), other = RuntimeAIController::LoadController(kPath);
  ASSERT_TRUE(one && other);
  for (const auto& controller : {one.get(), other.get()}) controller->Initialize();
  EXPECT_EQ(one->GetLayerStateInfo(0).StateName, "Get");
  one->SetBool("IsMove", true);
  for (int step = 0; step < 2; ++step) {
    one->UpdateStateMachine(true);
    other->UpdateStateMachine(true);
  }
  EXPECT_EQ(one->GetLayerStateInfo(0).StateName, "Move");
  EXPECT_EQ(other->GetLayerStateInfo(0).StateName, "Idle");
  EXPECT_FALSE(RuntimeAIController::LoadController("Weapons/Nothing"));
}
