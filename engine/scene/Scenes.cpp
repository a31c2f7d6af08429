#include "engine/scene/Scenes.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"

namespace engine {

constinit Event<const Scene&> Scenes::OnUnloaded;
constinit Event<const Scene&, const Scene&> Scenes::OnActiveChanged;
constinit Event<const Scene&> Scenes::OnLoaded;

namespace {

Scene active;

// The functions that create scenes without a file, by name. Define adds them before main.
std::unordered_map<std::string, std::function<void()>>& Builders() {
  static std::unordered_map<std::string, std::function<void()>> builders;
  return builders;
}

// The loads that were requested, in order. Finished ones are removed at the next request.
std::vector<std::unique_ptr<SceneLoad>> loads;

std::optional<std::string> wanted;  // the scene that was requested within a callback

using TextOf = const std::string& (SceneObject::*)() const;
SceneObject* FindActive(const SceneObject& parent, TextOf textOf, std::string_view text) {
  for (SceneObject& child : parent.Children()) {
    if (!child.IsActive()) continue;
    if ((child.*textOf)() == text) return &child;
    if (SceneObject* found = FindActive(child, textOf, text)) return found;
  }
  return nullptr;
}

}  // namespace

bool Scene::IsValid() const {
  return id == active.id;
}

std::vector<SceneObject*> Scene::RootObjects() const {
  std::vector<SceneObject*> roots;
  if (!IsValid()) return roots;
  for (SceneObject& object : SceneInternals::Get().Scene().Children()) roots.push_back(&object);
  return roots;
}

void Scenes::Load(std::string_view name) {
  for (const auto& load : loads) load->_progress = 1;
  wanted = name;
  if (InCallback::depth == 0) LoadWanted();
}

void Scenes::LoadWanted() {
  // Loads only a few scenes in each frame, because scenes could request each other endlessly.
  for (int i = 0; i < 8 && wanted; ++i) {
    const std::string name = *std::exchange(wanted, std::nullopt);
    std::string text;
    const bool hasFile = Resources::ReadText("scenes/" + name, text);
    Change(name, hasFile ? &text : nullptr);
  }
}

void Scenes::Change(const std::string& name, const std::string* file) {
  SceneInternals& world = SceneInternals::Get();
  const Scene last = active;
  Scene next{name, last.id + 1};
  const InCallback inCallback;
  // The scene is inactive while its objects are destroyed. OnDisable or OnDestroy may create new objects. These are
  // destroyed, too.
  world.Clear(world.Scene());
  active = next;
  OnUnloaded(last);
  if (file) {
    Templates::ReadScene(*file, name, world.Scene());
    active.isDamaged = next.isDamaged = active.RootObjects().empty();
  } else if (const auto builder = Builders().find(name); builder != Builders().end()) {
    Log::Guard("Scenes.Load", builder->second);
  } else {
    Log::Info("[Scenes] {0} is empty: it has no file assets/scenes/{0}.json, and nobody has defined it", name);
  }
  OnActiveChanged(last, next);
  world.Scene().SetActive(true);
  OnLoaded(next);
}

SceneLoad& Scenes::LoadAsync(std::string_view name) {
  std::erase_if(loads, [](const auto& load) { return load->IsDone(); });
  SceneLoad& load = *loads.emplace_back(std::make_unique<SceneLoad>());
  load._name = name;
  return load;
}

void Scenes::RunLoads() {
  const auto next = std::ranges::find_if(loads, [](const auto& load) { return !load->IsDone(); });
  if (next == loads.end()) return;
  SceneLoad& load = **next;
  if (load._progress == 0) {
    load._hasFile = Resources::ReadText("scenes/" + load._name, load._file);
    load._progress = 0.9f;
  } else if (load._isAllowed) {
    // A callback may load another scene, which removes this load from the list.
    const Ref<SceneLoad> ref = &load;
    const std::string name = load._name, file = std::move(load._file);
    Change(name, load._hasFile ? &file : nullptr);
    if (ref) ref->_progress = 1;
  }
}

const Scene& Scenes::Active() {
  return active;
}

void Scenes::Define(std::string_view name, std::function<void()> build) {
  Builders()[std::string(name)] = std::move(build);
}

SceneObject* Scenes::FindObject(std::string_view name) {
  for (const SceneObject* world : SearchedRoots()) {
    if (SceneObject* found = FindActive(*world, &SceneObject::Name, name)) return found;
  }
  return nullptr;
}

SceneObject* Scenes::FindByTag(std::string_view tag) {
  for (const SceneObject* world : SearchedRoots()) {
    if (SceneObject* found = FindActive(*world, &SceneObject::Tag, tag)) return found;
  }
  return nullptr;
}

std::array<const SceneObject*, 2> Scenes::SearchedRoots() {
  return {&SceneInternals::Get().Scene(), &SceneInternals::Get().Kept()};
}

void Scenes::Reset() {
  loads.clear();
  wanted.reset();
  active = {{}, active.id + 1};
}

}  // namespace engine
