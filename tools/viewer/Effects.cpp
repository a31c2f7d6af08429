// Helps to design effects: draws a row of pictures over the lifetime of each.

#include <cstdio>

#include "engine/base/Usage.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/assets/effects/BattleUnitEffects.h"
#include "game/assets/effects/WeaponsEffectsPool.h"
#include "tools/viewer/Studio.h"

using namespace engine;

namespace {

constexpr char kUsage[] = R"(Usage: effects FILE.png [NAME]...
Draws the templates of these names in assets/templates/Effects, or all of them.
)";

constexpr int kWidth = 264, kHeight = 198;
constexpr float kMoments[] = {0, 0.03f, 0.08f, 0.18f, 0.35f, 0.6f, 0.85f};  // as fractions of the effect's lifetime
constexpr float kStep = 1.0f / 120, kMaxLifeSeconds = 20;
constexpr float kRocketSpeed = 8;

// Plays a copy of the effect. Effects of battle units stand on the ground. All others point sideways across the
// picture, a little above the ground.
SceneObject& Begin(const SceneObject& source) {
  SceneObject& effect = SceneObject::Clone(source);
  if (!effect.GetComponent<BaseBattleUnitParticleEffect>())
    effect.SetPositionAndRotation(Vec3::Up() * 0.6f, Quat::Euler(0, -90, 0));
  for (ParticleSystem* system : effect.GetComponentsInChildren<ParticleSystem>(true)) {
    system->Owner().SetActive(true);  // some particle systems are inactive until a battle needs them
    system->Play();
  }
  return effect;
}

// Returns false once the effect is over.
bool Step(SceneObject& effect) {
  if (effect.GetComponent<WeaponsEffectsPool::PooledRocketEffect>() && effect.Position().x > -6) {
    effect.SetPosition(effect.Position() + effect.Forward() * (kRocketSpeed * kStep));
  }
  FrameLoop::Step(kStep);
  return std::ranges::any_of(effect.GetComponentsInChildren<ParticleSystem>(), [](const ParticleSystem* system) {
    return !system->isLooping && system->ParticleCount() > 0;
  });
}

// Plays the effect once to measure its duration, and the space that its largest particles take.
std::pair<float, Bounds> Measure(const SceneObject& source) {
  SceneObject& effect = Begin(source);
  const std::vector<ParticleSystem*> systems = effect.GetComponentsInChildren<ParticleSystem>();
  const ParticleSystem* const largest = std::ranges::max(systems, {}, [](auto* system) { return system->size.high; });
  Bounds room{effect.Position(), Vec3::One() * 0.25f};
  float life = 0;
  for (; (Step(effect) || life < 0.1f) && life < kMaxLifeSeconds; life += kStep) {
    room.Encapsulate(largest->WorldBounds());
  }
  SceneObject::DestroyNow(&effect);
  return {life, room};
}

void DrawRow(Studio& studio, const SceneObject& source) {
  const auto [life, room] = Measure(source);
  std::printf("%s: %.2f s\n", source.Name().c_str(), life);
  studio.Frame(room, 15, 8);
  studio.BeginRow();
  SceneObject& effect = Begin(source);
  float time = -kStep / 2;
  for (const float moment : kMoments) {
    for (; time < moment * life; time += kStep) Step(effect);
    studio.TakePicture();
  }
  SceneObject::DestroyNow(&effect);
}

bool Draw(std::vector<std::string> names, const std::string& file) {
  constexpr std::string_view kFolder = "templates/Effects";
  const bool isAll = names.empty();
  if (isAll) {
    for (const std::string& path : Resources::FindAll(kFolder, ClassOf<TextAsset>())) {
      if (path.rfind('/') == kFolder.size()) names.push_back(path.substr(kFolder.size() + 1));
    }
  }
  Studio studio(kWidth, kHeight);
  studio.AddFloor(0);
  SceneObject::Create("Ground").AddComponent<BoxCollider>().SetBox({0, -0.5f, 0}, {200, 1, 200});
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);  // only the pictures are drawn, not the frames between them
  for (const std::string& name : names) {
    const SceneObject* const source = Templates::Load("Effects/" + name);
    if (!source || !source->GetComponentInChildren<ParticleSystem>(true)) {
      if (isAll) continue;  // an effect that consists of sounds only
      std::fprintf(stderr, "There is no effect %s\n", name.c_str());
      return false;
    }
    DrawRow(studio, *source);
  }
  return studio.Save(file);
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2 || !std::string_view(argv[1]).ends_with(".png")) return ShowUsage(argc, argv, kUsage);
  const bool isDrawn = Renderer::Open({.width = kWidth, .height = kHeight, .isOffscreen = true}) &&
                       Draw({argv + 2, argv + argc}, argv[1]);
  FrameLoop::Shutdown();
  Renderer::Close();
  return isDrawn ? 0 : 1;
}
