/*
 * Keeps a cache of models by path and skin, and fills it directly or from worker threads. Both
 * ways store a result through Keep, which moves new content into an existing entry, so that
 * pointers handed out earlier survive a reload. A model counts as current until one of its source
 * references is null. FreeUnused and Free remove entries, and pointers to those become invalid.
 * Nothing locks the cache, so it belongs to the main thread.
 */
#include "engine/model/Model.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/model/BackgroundReader.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/ModelReader.h"
#include "engine/render/Visual.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/Template.h"
#include "engine/storage/FileErrors.h"

namespace engine {

namespace {

using Key = std::pair<std::string, std::string>;  // path and skin

// The map is never destroyed, so no model is freed during the destruction of static objects at
// exit.
auto& LoadedModels() {
  static auto& models = *new std::map<Key, std::unique_ptr<Model>>;
  return models;
}

Model* FindLoaded(const Key& key) {
  const auto known = LoadedModels().find(key);
  return known != LoadedModels().end() ? known->second.get() : nullptr;
}

}  // namespace

bool Model::IsUpToDate() const {
  return std::ranges::find(_sources, nullptr) == _sources.end();
}

bool Model::IsLoaded(std::string_view path, std::string_view skin) {
  const Model* const model = FindLoaded({std::string(path), std::string(skin)});
  return model && model->IsUpToDate();
}

Model* Model::Load(std::string_view path, std::string_view skin) {
  const Key key(path, skin);
  Model* model = FindLoaded(key);
  const bool isNew = !model;
  if (isNew || !model->IsUpToDate()) {
    ModelReader reader;
    try {
      model = Keep(key, reader.Read(path, skin));
    } catch (const ScriptError& error) {
      FileErrors::Report(path, Format("[Model] {0}", error.what()), error.missingScript);
      // If the script exists but is faulty, `model` still points to the previous version, or is
      // null if there was none.
      if (!Script::Load(path)) return nullptr;
    }
    // Also runs after a failure, so that the old model is from then on judged by the files of the
    // failed attempt.
    if (model) model->_sources = reader.Sources();
  }
  const bool isTemporary = TemporaryLoading::count > 0;
  // A repeated request under TemporaryLoading leaves both flags alone, so it does not make a
  // permanent model temporary.
  if (model && (isNew || !isTemporary)) {
    model->_wasRequested = !isTemporary;
    model->_isTemporary = isTemporary;
  }
  return model;
}

Model* Model::Keep(const Key& key, Model read) {
  static int lastVersion = 0;
  std::unique_ptr<Model>& model = LoadedModels()[key];
  if (!model) model = std::make_unique<Model>();
  *model = std::move(read);
  // Without a slash, rfind returns npos, and adding 1 wraps to 0, which keeps the whole path.
  model->SetName(key.first.substr(key.first.rfind('/') + 1));
  model->_version = ++lastVersion;
  FileErrors::Forget(key.first);
  return model.get();
}

void Model::LoadAsync(const std::string& path, const std::string& skin, Callback<> done) {
  static auto& reading = *new BackgroundReader<Key, ModelReader, Model>;
  // Even if nothing has to be read, `done` goes through the task queue and is not called from
  // here.
  if (IsLoaded(path, skin)) return TaskQueue::Post(std::move(done));
  const auto keep = [=](Model read, std::vector<Ref<Script>> sources) {
    // Load may have read the model in the meantime. The late result is then dropped, so that the
    // version does not change for nothing.
    if (!IsLoaded(path, skin)) Keep({path, skin}, std::move(read))->_sources = std::move(sources);
  };
  reading.Start(
      {path, skin}, [=](ModelReader& reader) { return reader.Read(path, skin); }, keep, std::move(done));
}

void Model::FreeUnused() {
  std::set<std::pair<std::string, std::string>> built;
  std::set<const Mesh*> shown;
  SceneInternals& world = SceneInternals::Get();
  for (const SceneObject* part : {&world.Scene(), &world.Kept(), &world.Templates(), &world.Removed()}) {
    for (const ModelInstance* instance : part->GetComponentsInChildren<ModelInstance>(true)) {
      built.emplace(instance->ModelPath(), instance->SkinPath());
    }
    for (const MeshRenderer* visual : part->GetComponentsInChildren<MeshRenderer>(true)) {
      shown.insert(visual->SharedMesh());
    }
  }
  // Compares meshes as well as keys, because a renderer can show a model's mesh without a
  // ModelInstance.
  const auto isShown = [&](const Node& node) {
    return std::ranges::any_of(node.looks, [&](const Look& look) { return shown.contains(look.mesh.get()); });
  };
  std::erase_if(LoadedModels(), [&](const auto& known) {
    const auto& [key, model] = known;
    // The exchange spares a requested model once and clears the flag, so the next call can free
    // it. Permanent models without a skin drop out before it.
    return (!key.second.empty() || model->_isTemporary) && !std::exchange(model->_wasRequested, false) &&
           !built.contains(key) && std::ranges::none_of(model->nodes, isShown);
  });
}

std::unique_ptr<Model> Model::ReadBodies(std::string_view path) {
  try {
    ModelReader reader(ModelBuilder::Kind::Bodies);
    return std::make_unique<Model>(reader.Read(path, {}));
  } catch (const ScriptError& error) {
    FileErrors::Report(path, Format("[Model] {0}", error.what()), error.missingScript);
    return nullptr;
  }
}

void Model::Free(std::string_view path) {
  Templates::Forget(path);
  // Only the entry without a skin goes; skinned versions of the same path stay.
  LoadedModels().erase({std::string(path), {}});
}

int Model::FindNode(std::string_view name) const {
  // If several nodes share the name, the first one is found.
  const auto node = std::ranges::find(nodes, name, &Node::name);
  return node == nodes.end() ? -1 : static_cast<int>(node - nodes.begin());
}

int Model::TriangleCount(int level) const {
  size_t corners = 0;
  for (const Node& node : nodes) {
    // Three indices make a triangle. A node without a look at this level adds nothing.
    for (const Look& look : node.looks) corners += look.level == level ? look.mesh->Indices().size() : 0;
  }
  return static_cast<int>(corners / 3);
}

}  // namespace engine
