/*
 * Two probes that are attached to a fighter to watch its animation. BoneProbe joins the animation
 * flow as a layer and redraws its lines whenever that layer is processed. StateProbe compares
 * controllers once a frame and listens to the states of the current one, logging against a clock
 * that its creator can set beforehand.
 */
#include "tools/viewer/Probes.h"

#include "engine/animation/AnimatorController.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/animation/flow/FlowLayerDebug.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "tools/viewer/Studio.h"

using namespace engine;

void BoneProbe::AddTo(SceneObject& body, Studio& studio) {
  BoneProbe& probe = body.AddComponent<BoneProbe>();
  probe._studio = &studio;
  // Lines drawn through FlowLayerDebug reach the studio by this handler. It holds a reference, so
  // the studio must outlive the subscription.
  FlowLayerDebug::OnLine.Add(
      &probe, [&studio](const Vec3& from, const Vec3& to, const Color& color) { studio.AddLine(from, to, color); });
  // The new layer needs no call of DeployLayers(), because it looks up no components.
  body.GetComponent<AnimationFlowCore>()->animationFlowLayers.emplace_back(&probe);
}

void BoneProbe::Process(Pose& pose, FlowRigStreamData& rig, float) {
  constexpr float kSize = 0.1f;
  // Without this, the lines of earlier poses would stay in the picture.
  _studio->ClearLines();
  rig.DrawDebugSceletonForStream(pose, {1, 1, 1});
  for (const FlowLimb* limb : {&rig.rightArm, &rig.leftArm, &rig.rightLeg, &rig.leftLeg}) {
    if (!limb->IsWhole()) continue;
    // Places in the pose are relative to its root, so the root's own place is applied to get world
    // positions.
    FlowLayerDebug::DrawAxis(pose.RootInWorld() * pose.PlaceOf(limb->effector), kSize);
    FlowLayerDebug::DrawPoint(pose.RootInWorld() * pose.PlaceOf(limb->hint), {1, 1, 0}, kSize / 2);
  }
}

void StateProbe::OnStart() {
  _legs = std::make_unique<AnimatorControllerAdapter>(GetComponent<Animator>());
  _watched.push_back({"body", _legs.get()});
  // A body without this layer, and so without separate hands, is watched through its legs alone.
  if (auto* const hands = GetComponent<AnimatorLayer>()) _watched.push_back({"hands", hands});
}

void StateProbe::OnLateFrame() {
  seconds += Time::Delta();
  for (Watched& watched : _watched) {
    const AnimatorController* const controller = watched.animator->runtimeAnimatorController();
    // Taking up another item can bring a new controller with other states, so the listeners are
    // made anew. The stored controller starts as null, so the first one found counts as a change
    // too.
    if (std::exchange(watched.controller, controller) != controller) Listen(watched);
    if (watched.observer) watched.observer->Update();
  }
}

void StateProbe::Listen(Watched& watched) {
  watched.observer = std::make_unique<AnimatorObserver>(watched.animator);
  // A controller with a base is followed down to the last one, whose layers list the states. With
  // no controller the loop below does nothing.
  const AnimatorController* source = watched.controller;
  while (source && source->base) source = source->base.Get();
  for (int layer = 0; source && layer < watched.observer->layersCount(); ++layer) {
    for (const AnimatorController::State& state : source->layers[layer].states) {
      // The state's name is copied, since the listener outlives the loop, while `seconds` is read
      // through `this` when the line is logged.
      const auto tell = [this, who = watched.name, name = state.name](StateAction action,
                                                                      const AnimatorLayerObserverInfo&) {
        using enum StateAction;
        if (action != StartEnter && action != SwitchStateEnter && action != LoopEnd) return;
        Log::Info("[Look] {0:F2} s, {1}: {2} {3}", seconds, who, name, action);
      };
      watched.observer->Layer(layer)->AddListener(state.name, {this, tell});
    }
  }
}
