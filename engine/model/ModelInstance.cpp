/*
 * Turns a loaded model into scene objects below the owner, and later changes them in place. Build
 * compares versions, then runs BuildNodes, BuildLooks and BuildBodies; nodes come first because
 * the other two find their objects through _nodes by the model's node index. Nodes and renderers
 * are matched with those of the last build, and what finds no match is destroyed, while colliders
 * are made anew. A change of scripts and the enabling of the component both lead to Build through
 * Refresh.
 */
#include "engine/model/ModelInstance.h"

#include <algorithm>
#include <optional>

#include "engine/model/Model.h"
#include "engine/model/Script.h"
#include "engine/physics/Collider.h"
#include "engine/render/LodGroup.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/TemplateSource.h"

namespace engine {

namespace {

// Ball and capsule take their radius from half of size.x, so a size.x of 0.6 gives 0.3. Triangles
// leaves the switch and gets a mesh collider, which only borrows the mesh from the body.
Collider& AddCollider(SceneObject& object, const Model::Body& body) {
  switch (body.form) {
    case Model::Body::Form::Box: {
      BoxCollider& box = object.AddComponent<BoxCollider>();
      box.SetBox({}, body.size);
      return box;
    }
    case Model::Body::Form::Ball: {
      SphereCollider& ball = object.AddComponent<SphereCollider>();
      ball.SetSphere({}, body.size.x / 2);
      return ball;
    }
    case Model::Body::Form::Capsule: {
      CapsuleCollider& capsule = object.AddComponent<CapsuleCollider>();
      capsule.SetCapsule({}, body.size.x / 2, body.size.y);
      return capsule;
    }
    case Model::Body::Form::Triangles:
      break;
  }
  MeshCollider& triangles = object.AddComponent<MeshCollider>();
  triangles.SetSharedMesh(body.mesh.get());
  return triangles;
}

// Removes the first suitable element from a list of reusable ones, and returns it. Null if there is none.
template <class T, class Fits>
T* TakeSpare(std::vector<Ref<T>>& spares, Fits fits) {
  // The entry that is taken becomes null, so it cannot be handed out twice, and only unused
  // elements are left for the caller to destroy.
  const auto spare =
      std::ranges::find_if(spares, [&](const Ref<T>& candidate) { return candidate && fits(*candidate); });
  return spare == spares.end() ? nullptr : std::exchange(*spare, nullptr).Get();
}

// Null for paths outside "Models/" and for models that fail to load. "Models/Props/Barrel" gives a
// template named Barrel.
SceneObject* MakeTemplate(std::string_view path) {
  if (!path.starts_with("Models/") || !Script::Load(path) || !Model::Load(path)) return nullptr;
  SceneObject& object = SceneObject::Create(path.substr(path.rfind('/') + 1), &SceneInternals::Get().Templates());
  object.AddComponent<ModelInstance>().SetModel(std::string(path));
  return &object;
}
// The comma expression registers MakeTemplate while static variables are initialized; the value
// itself is not needed.
[[maybe_unused]] const bool isHooked = (SetTemplateSource(&MakeTemplate), true);

}  // namespace

// Loads before it changes a member, so that a failure keeps the old model, paths and objects.
bool ModelInstance::SetModel(std::string path, std::string skin) {
  const Model* const model = Model::Load(path, skin);
  if (!model) return false;
  _model = std::move(path);
  _skin = std::move(skin);
  Build(*model);
  return true;
}

void ModelInstance::OnCreate() {
  Script::OnChanged.Add(this, &ModelInstance::Refresh);
}

// Rebuilds the model if necessary, because a copy may come from an outdated template.
void ModelInstance::OnEnable() {
  Refresh();
}

// If the changed files no longer load, the objects of the last successful build stay.
void ModelInstance::Refresh() {
  if (const Model* const model = _model.empty() ? nullptr : Model::Load(_model, _skin)) Build(*model);
}

void ModelInstance::Build(const Model& model) {
  // Stores the new version and compares the old one in a single step. A copy brings its version
  // along, so it is only rebuilt if its template was outdated.
  if (std::exchange(_builtVersion, model.Version()) == model.Version()) return;
  BuildNodes(model);
  BuildLooks(model);
  BuildBodies(model);
  // BuildLooks has just pointed the bones at this model's own nodes, so the binding to the other
  // skeleton must be repeated.
  if (_wornOn) WearOn(*_wornOn);
}

void ModelInstance::BuildNodes(const Model& model) {
  std::vector<Ref<SceneObject>> spares = std::exchange(_nodes, {&Owner()});
  const std::vector<Vec3> positionsBefore = std::exchange(_builtPositions, {{}});
  // TakeSpare clears entries in spares, so this untouched copy is needed to find the index of an
  // object in positionsBefore.
  const std::vector<Ref<SceneObject>> before = spares;
  _humanBones = {-1};
  // The first entry is the owner itself. Without this line the loop at the end would destroy it.
  if (!spares.empty()) spares.front() = nullptr;
  for (const Model::Node& node : std::span(model.nodes).subspan(1)) {
    // Requires that parents precede their children in the model, since _nodes grows as the loop
    // proceeds.
    SceneObject* const parent = _nodes[node.parent].Get();
    SceneObject* object = TakeSpare(
        spares, [&](const SceneObject& spare) { return spare.Parent() == parent && spare.Name() == node.name; });
    // Compares two positions from the model, not the object's current one. A node that was moved
    // in the scene therefore stays there until its position in the model changes.
    const bool isKept = object && positionsBefore[std::ranges::find(before, object) - before.begin()] == node.position;
    if (!object) {
      object = &SceneObject::Create(node.name, parent);
      object->SetLayer(node.layer != 0 ? node.layer : Owner().Layer());
      object->SetActive(node.isActive);
    }
    if (!node.tag.empty()) object->SetTag(node.tag);
    if (!isKept) object->SetLocalPosition(node.position);
    // A kept bone retains its rotation, so that a rebuild does not disturb its current pose.
    if (!isKept || !node.isBone) object->SetLocalRotation(node.rotation);
    _nodes.emplace_back(object);
    _builtPositions.push_back(node.position);
    _humanBones.push_back(node.humanBone);
  }
  for (const Ref<SceneObject>& spare : spares) SceneObject::DestroyNow(spare.Get());
}

void ModelInstance::BuildLooks(const Model& model) {
  std::vector<Ref<Visual>> spares = std::exchange(_visuals, {});
  for (size_t i = 0; i < model.nodes.size(); ++i) {
    const Model::Node& node = model.nodes[i];
    SceneObject& object = *_nodes[i];
    if (!node.levelHeights.empty()) {
      LodGroup* const known = object.GetComponent<LodGroup>();
      LodGroup& group = known ? *known : object.AddComponent<LodGroup>();
      group.levels.clear();
      for (const float height : node.levelHeights) group.levels.push_back({height});
    } else if (LodGroup* const group = object.GetComponent<LodGroup>()) {
      SceneObject::DestroyNow(group);
    }
    for (const Model::Look& look : node.looks) {
      const ClassInfo& type = look.mesh->GetSkin() ? ClassOf<SkinnedMeshRenderer>() : ClassOf<MeshRenderer>();
      // The class must match exactly: when a mesh gains or loses a skin, its renderer is replaced.
      Component* const spare = TakeSpare(
          spares, [&](const Visual& visual) { return &visual.Owner() == &object && &visual.Class() == &type; });
      auto& renderer = static_cast<MeshRenderer&>(spare ? *spare : *object.AddComponent(type));
      renderer.SetSharedMesh(look.mesh.get());
      renderer.castsShadow &= node.castsShadow;
      renderer.SetMaterialCount(0);
      for (Material* material : look.materials) renderer.SetSharedMaterial(material, renderer.MaterialCount());
      if (auto* const skinned = dynamic_cast<SkinnedMeshRenderer*>(&renderer)) {
        skinned->bones.clear();
        for (const int bone : look.bones) skinned->bones.push_back(_nodes[bone]);
      }
      LodGroup* const group = _nodes[node.levelOwner]->GetComponent<LodGroup>();
      // The owner of the levels must not come after this node, or its group would be cleared once
      // this renderer is in it. With two heights, a look of level 2 joins no group.
      if (group && look.level < std::ssize(group->levels)) group->levels[look.level].visuals.emplace_back(&renderer);
      _visuals.emplace_back(&renderer);
    }
  }
  for (const Ref<Visual>& spare : spares) SceneObject::DestroyNow(spare.Get());
}

void ModelInstance::BuildBodies(const Model& model) {
  for (const Ref<SceneObject>& body : std::exchange(_bodies, {})) SceneObject::DestroyNow(body.Get());
  for (const Model::Body& body : model.bodies) {
    SceneObject& object = SceneObject::Create("Body", _nodes[body.node].Get());
    // Keeps the object inactive until its place, layer and collider are complete.
    object.SetActive(false);
    object.SetLocalPosition(body.position);
    object.SetLocalRotation(body.rotation);
    object.SetTag(body.tag);
    object.SetLayer(body.layer != 0 ? body.layer : Owner().Layer());
    AddCollider(object, body).SetTrigger(body.isTrigger);
    object.SetActive(true);
    _bodies.emplace_back(&object);
  }
}

SceneObject* ModelInstance::FindNode(std::string_view name) const {
  const auto node = std::ranges::find_if(_nodes, [&](const auto& object) { return object && object->Name() == name; });
  return node == _nodes.end() ? nullptr : node->Get();
}

// _humanBones and _nodes share their indices, so the position of the number is that of the object.
SceneObject* ModelInstance::FindBone(HumanBone bone) const {
  const auto number = std::ranges::find(_humanBones, static_cast<int>(bone));
  return number == _humanBones.end() ? nullptr : _nodes[number - _humanBones.begin()].Get();
}

void ModelInstance::WearOn(SceneObject& skeleton) {
  _wornOn = &skeleton;
  for (const Ref<Visual>& visual : _visuals) {
    if (auto* const skinned = dynamic_cast<SkinnedMeshRenderer*>(visual.Get())) skinned->BindTo(skeleton);
  }
}

void ModelInstance::SetShapeWeight(std::string_view shape, float weight) {
  for (const Ref<Visual>& visual : _visuals) {
    auto* const skinned = dynamic_cast<SkinnedMeshRenderer*>(visual.Get());
    // Each mesh looks up the shape by name, because its index may differ between meshes.
    if (skinned) skinned->SetShapeWeight(skinned->FindShape(shape), weight);
  }
}

Bounds ModelInstance::WorldBounds() const {
  // Starts without bounds rather than with empty ones, which would wrongly include the origin. If
  // there are no visuals, the result lies at the owner's position.
  std::optional<Bounds> all;
  for (const Ref<Visual>& visual : _visuals) {
    if (visual) all ? all->Encapsulate(visual->WorldBounds()) : static_cast<void>(all = visual->WorldBounds());
  }
  return all.value_or(Bounds{Owner().Position(), {}});
}

ENGINE_DESCRIBE(ModelInstance) {
  is.Base<Component>();
  is.Fields<&ModelInstance::_model, &ModelInstance::_skin>();
  // These fields are only listed so that copies of the object have them. Otherwise each copy would have to build the
  // model again.
  is.Fields<&ModelInstance::_builtVersion, &ModelInstance::_nodes, &ModelInstance::_bodies, &ModelInstance::_visuals,
            &ModelInstance::_builtPositions, &ModelInstance::_humanBones, &ModelInstance::_wornOn>();
}

}  // namespace engine
