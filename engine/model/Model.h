#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

// This folder builds models from text files. It has the scripts with their formulas, the primitives, paints and bones,
// and the component that shows a model in a scene.

namespace engine {

class Script;

// A model built from a .model file: a tree of nodes with meshes, and colliders. Scenes use it as a template with the
// same path, or through a ModelInstance. assets/Models/README.md explains the format.
class Model : public Asset {
 public:
  // Loads a model such as "Models/Weapons/MG_Badger", with its own paints or those of a skin such as
  // "Models/Skins/Sunset". Two skins can be combined with a '+'; the second one overrides the first. The model is
  // cached until one of its files changes. Returns null, and logs an error, if it is missing or faulty. If a change has
  // made it faulty, the previous version is returned.
  static Model* Load(std::string_view path, std::string_view skin = {});
  // Loads the model on a worker thread. After `done` has been called, Load returns the model at once, or logs its
  // error.
  static void LoadAsync(const std::string& path, const std::string& skin = {}, Callback<> done = {});
  // Whether Load would return the model at once.
  static bool IsLoaded(std::string_view path, std::string_view skin = {});
  // While such an object exists, models that are loaded for the first time are temporary: FreeUnused frees them even if
  // they have no skin. A temporary model becomes permanent when it is loaded again without such an object.
  struct TemporaryLoading {
    TemporaryLoading() { ++count; }
    TemporaryLoading(const TemporaryLoading&) = delete;
    ~TemporaryLoading() { --count; }
    static inline int count = 0;
  };
  // Frees models with a skin that are not used in a scene, and have not been requested since the last call. Called
  // between battles, so that the fighters and weapons of earlier battles do not stay in memory.
  static void FreeUnused();

  // Loads only the colliders of a model, for a server. The caller owns the result. Null, as with Load, if the model is
  // missing or faulty.
  static std::unique_ptr<Model> ReadBodies(std::string_view path);
  // Frees a model without a skin, and its template. Intended for large models that are rarely used. Objects that still
  // show it become invisible.
  static void Free(std::string_view path);

  // A node's triangles in one level of detail.
  struct Look {
    int level = 0;
    std::unique_ptr<Mesh> mesh;
    std::vector<Material*> materials;  // one for each part of the mesh; never freed
    std::vector<int> bones;            // indices of the nodes that are the mesh's bones
  };
  struct Node {
    std::string name, tag;
    int parent = -1;
    Vec3 position;  // relative to the parent
    Quat rotation;
    int layer = 0;
    int humanBone = -1;
    bool isBone = false, isActive = true, castsShadow = true;
    // Index of the node whose LodGroup selects this node's level of detail. If it is this node's own index, the node
    // has a LodGroup, and `levelHeights` are the heights at which the group changes its level.
    int levelOwner = 0;
    std::vector<float> levelHeights;
    std::vector<Look> looks;
  };
  struct Body {
    enum class Form { Box, Ball, Capsule, Triangles } form = Form::Box;
    int node = 0;
    Vec3 position;  // relative to the node
    Quat rotation;
    Vec3 size;
    std::unique_ptr<Mesh> mesh;
    std::string tag;
    int layer = 0;
    bool isTrigger = false;
  };

  std::vector<Node> nodes;  // the root first, parents before their children
  std::vector<Body> bodies;

  int FindNode(std::string_view name) const;  // -1: none
  int TriangleCount(int level = 0) const;
  // Changes each time that the model's files are read. No two models have the same version.
  int Version() const { return _version; }
  // The files from which it was built.
  const std::vector<Ref<Script>>& Sources() const { return _sources; }

 private:
  bool IsUpToDate() const;
  static Model* Keep(const std::pair<std::string, std::string>& key, Model read);

  std::vector<Ref<Script>> _sources;
  int _version = 0;
  bool _wasRequested = true, _isTemporary = false;
};

}  // namespace engine
