#pragma once

#include <string>
#include <vector>

#include "engine/model/HumanBone.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Model;
class Visual;

// Shows a model: creates an object for each node below its own object, with renderers and colliders. It is the root of
// every template "Models/...". It is updated when the model's files change.
//
// When the model or its skin changes, nodes with the same name and parent keep their objects, and everything that is
// attached to them.
class ModelInstance : public Component {
 public:
  // Returns false, without a change, if the model cannot be loaded.
  bool SetModel(std::string path, std::string skin = {});
  bool SetSkin(std::string skin) { return SetModel(_model, std::move(skin)); }  // empty: the model's own paints
  const std::string& ModelPath() const { return _model; }
  const std::string& SkinPath() const { return _skin; }

  // Returns the first node with this name at any depth, or null. Ignores objects that have been attached to the model.
  SceneObject* FindNode(std::string_view name) const;
  SceneObject* FindBone(HumanBone bone) const;
  // Deforms this model with the bones of the same names in another one, for example gloves with those of a body.
  void WearOn(SceneObject& skeleton);
  // Sets the weight of a blend shape in all levels of detail. 1: full effect.
  void SetShapeWeight(std::string_view shape, float weight);
  // The bounds of everything that it shows, in its rest pose.
  Bounds WorldBounds() const;

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(ClassBuilder<ModelInstance>& is);

 private:
  void Refresh();
  void Build(const Model& model);
  void BuildNodes(const Model& model);
  void BuildLooks(const Model& model);
  void BuildBodies(const Model& model);

  std::string _model, _skin;
  int _builtVersion = 0;
  std::vector<Ref<SceneObject>> _nodes, _bodies;  // with the same indices as in the model
  std::vector<Ref<Visual>> _visuals;
  // The positions that the nodes had in the model at the last update. An update only moves the nodes whose position in
  // the model has changed.
  std::vector<Vec3> _builtPositions;
  std::vector<int> _humanBones;  // the HumanBone of each node; -1: none
  Ref<SceneObject> _wornOn;
};

}  // namespace engine
