#include "engine/model/Model.h"

#include <algorithm>
#include <deque>
#include <map>
#include <set>

#include "engine/model/ModelInstance.h"
#include "engine/model/ModelReader.h"
#include "engine/render/Visual.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/storage/FileFaults.h"

namespace engine {

namespace {

// By their paths and skins.
auto& LoadedModels() {
  static auto& models = *new std::map<std::pair<std::string, std::string>, std::unique_ptr<Model>>;
  return models;
}

}  // namespace

Model* Model::Load(std::string_view path, std::string_view skin) {
  auto& models = LoadedModels();
  static int lastVersion = 0;
  const std::pair<std::string, std::string> key(path, skin);
  const auto known = models.find(key);
  Model* model = known != models.end() ? known->second.get() : nullptr;
  if (model) model->_isAskedFor = true;
  if (model && std::ranges::find(model->_sources, nullptr) == model->_sources.end()) return model;

  ModelReader reader;
  try {
    Model read = reader.Read(path, skin);
    if (!model) model = (models[key] = std::make_unique<Model>()).get();
    *model = std::move(read);
    model->SetName(std::string(path.substr(path.rfind('/') + 1)));
    model->_version = ++lastVersion;
    FileFaults::Forget(path);
  } catch (const ScriptError& error) {
    FileFaults::Tell(path, Format("[Model] {0}", error.what()), error.missingScript);
    if (!Script::Load(path)) return nullptr;
  }
  if (model) model->_sources = reader.Sources();
  return model;
}

void Model::LoadSoon(std::string path, std::string skin) {
  static auto& waiting = *new std::deque<std::pair<std::string, std::string>>;
  static const Object reader;
  static const auto readOne = [] {
    if (waiting.empty()) return;
    const auto [next, paints] = std::move(waiting.front());
    waiting.pop_front();
    Load(next, paints);
  };
  static const bool isReading = (FrameLoop::OnInput.Add(&reader, readOne), true);
  if (isReading) waiting.emplace_back(std::move(path), std::move(skin));
}

void Model::FreeUnused() {
  std::set<std::pair<std::string, std::string>> built;
  std::set<const Mesh*> shown;
  World& world = World::Get();
  for (const SceneObject* part : {&world.Scene(), &world.Kept(), &world.Templates(), &world.Removed()}) {
    for (const ModelInstance* instance : part->GetComponentsInChildren<ModelInstance>(true)) {
      built.emplace(instance->ModelPath(), instance->SkinPath());
    }
    for (const MeshRenderer* visual : part->GetComponentsInChildren<MeshRenderer>(true)) {
      shown.insert(visual->SharedMesh());
    }
  }
  const auto isShown = [&](const Node& node) {
    return std::ranges::any_of(node.looks, [&](const Look& look) { return shown.contains(look.mesh.get()); });
  };
  std::erase_if(LoadedModels(), [&](const auto& known) {
    const auto& [key, model] = known;
    return !key.second.empty() && !std::exchange(model->_isAskedFor, false) && !built.contains(key) &&
           std::ranges::none_of(model->nodes, isShown);
  });
}

std::unique_ptr<Model> Model::ReadBodies(std::string_view path) {
  try {
    ModelReader reader(ModelBuilder::Kind::Bodies);
    return std::make_unique<Model>(reader.Read(path, {}));
  } catch (const ScriptError& error) {
    FileFaults::Tell(path, Format("[Model] {0}", error.what()), error.missingScript);
    return nullptr;
  }
}

void Model::Free(std::string_view path) {
  Templates::Forget(path);
  LoadedModels().erase({std::string(path), {}});
}

int Model::FindNode(std::string_view name) const {
  const auto node = std::ranges::find(nodes, name, &Node::name);
  return node == nodes.end() ? -1 : static_cast<int>(node - nodes.begin());
}

int Model::TriangleCount(int level) const {
  size_t corners = 0;
  for (const Node& node : nodes) {
    for (const Look& look : node.looks) corners += look.level == level ? look.mesh->Indices().size() : 0;
  }
  return static_cast<int>(corners / 3);
}

}  // namespace engine
