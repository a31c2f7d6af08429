#include "engine/scene/FrameLoop.h"

#include <stdexcept>
#include <thread>

#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"
#include "engine/scene/RoutineState.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/Scenes.h"

namespace engine {

// constinit, because other files subscribe before main.
constinit Event<> FrameLoop::OnInput;
constinit Event<> FrameLoop::OnSimulate;
constinit Event<> FrameLoop::OnAnimate;
constinit Event<> FrameLoop::OnDraw;

namespace {

bool isPaused = false;
bool isMinimized = false;
bool isFocused = true;
bool isQuitting = false;
bool isStepping = false;

// Calls `callback` on all components that belonged to an active object when this function was called.
template <class F>
void NotifyAll(const char* name, F callback) {
  std::vector<Ref<Component>> components;
  for (const SceneObject* part : {&SceneInternals::Get().Scene(), &SceneInternals::Get().Kept()}) {
    std::ranges::copy(part->GetComponentsInChildren<Component>(), std::back_inserter(components));
  }
  for (const Ref<Component>& component : components) {
    if (component) RunCallback(*component, name, [&] { callback(*component); });
  }
}

void NotifyOfPause(bool paused) {
  NotifyAll("OnPause", [=](Component& component) { component.OnPause(paused); });
}

}  // namespace

void FrameLoop::Step(float deltaSeconds) {
  if (isPaused) {
    if (Time::IsManual()) Time::AdvanceReal(deltaSeconds);
    return;
  }
  if (isStepping) throw std::logic_error("A frame cannot run within a frame: wait in a routine");
  isStepping = true;
  Scenes::LoadWanted();
  RunFrame(deltaSeconds);
  Scenes::LoadWanted();
  isStepping = false;
}

void FrameLoop::RunFrame(float deltaSeconds) {
  const InCallback inFrame;
  SceneInternals& world = SceneInternals::Get();
  Time::BeginFrame(deltaSeconds);
  world.gameSeconds += Time::Delta();
  const int64_t begin = Routines::NextMoment();
  OnInput();
  TaskQueue::RunPosted();
  Scenes::RunLoads();

  world.RunStarts();
  while (Time::BeginPhysicsStep()) {
    world.physicsSteps.Run("OnPhysicsStep", [](Component& component) { component.OnPhysicsStep(); });
    OnSimulate();
    Routines::Resume(RoutineStage::PhysicsStep, Routines::NextMoment());
    world.RunStarts();
    Time::EndPhysicsStep();
  }
  world.frames.Run("OnFrame", [](Component& component) { component.OnFrame(); });
  Routines::Resume(RoutineStage::Frame, begin);
  OnAnimate();
  world.RunStarts();
  world.lateFrames.Run("OnLateFrame", [](Component& component) { component.OnLateFrame(); });
  world.DestroyDue();
  OnDraw();
  Routines::Resume(RoutineStage::EndOfFrame, Routines::NextMoment());
  world.DestroyDue();
  world.FreeRemoved();
}

void FrameLoop::Run(float seconds, float deltaSeconds) {
  RunUntil([] { return false; }, seconds, deltaSeconds);
}

bool FrameLoop::RunUntil(const std::function<bool()>& condition, float maxSeconds, float deltaSeconds) {
  // The last frame is shorter if necessary. A remainder as small as a rounding error is ignored.
  for (double left = maxSeconds; left > SceneInternals::kTimeEpsilon && !condition(); left -= deltaSeconds) {
    Step(std::min(deltaSeconds, static_cast<float>(left)));
    // Worker threads need real time. Without this pause, much game time could pass before they finish.
    if (TaskQueue::IsBusy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return condition();
}

void FrameLoop::SetPaused(bool paused) {
  if (std::exchange(isPaused, paused) != paused && !isMinimized) NotifyOfPause(paused);
}

void FrameLoop::SetMinimized(bool minimized) {
  if (std::exchange(isMinimized, minimized) != minimized && !isPaused) NotifyOfPause(minimized);
}

void FrameLoop::SetFocused(bool focused) {
  if (std::exchange(isFocused, focused) == focused) return;
  NotifyAll("OnFocus", [=](Component& component) { component.OnFocus(focused); });
}

void FrameLoop::Quit() {
  if (std::exchange(isQuitting, true)) return;
  NotifyAll("OnQuit", [](Component& component) { component.OnQuit(); });
}

bool FrameLoop::IsQuitting() {
  return isQuitting;
}

void FrameLoop::Shutdown() {
  SceneInternals& world = SceneInternals::Get();
  for (SceneObject* part : {&world.Scene(), &world.Kept(), &world.Templates()}) SceneInternals::Clear(*part);
  world.FreeRemoved();
  Scenes::Reset();
  for (SceneObject* part : {&world.Scene(), &world.Kept()}) part->SetActive(true);
  isPaused = isMinimized = isQuitting = false;
  isFocused = true;
}

}  // namespace engine
