#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

// This folder builds models from their text: the scripts and their formulas, forms, paints and bones, and a model's
// instance in a scene.

namespace engine {

class Script;

// What a file .model has become: a tree of nodes with merged triangles, and bodies for collisions. The scene gets it as
// a template of the same path, or through a ModelInstance. assets/Models/README.md teaches the file's form.
class Model : public Asset {
 public:
  // "Models/Weapons/MG_Badger", in the paints of a skin such as "Models/Skins/Sunset" or in its own. Of two skins with
  // a
  // '+' between them, the second one's paints win. Each model is read once, and again when one of its files has
  // changed. Null, with the reason in the log, when it is missing or faulty; one that was sound before its last change
  // stays.
  static Model* Load(std::string_view path, std::string_view skin = {});
  // The same on a worker thread: once it calls back, Load finds the model at once, or says what is wrong with it.
  static void LoadAsync(const std::string& path, const std::string& skin = {}, Callback<> done = {});
  // Load would find it at once.
  static bool IsLoaded(std::string_view path, std::string_view skin = {});
  // While one stands, models are loaded for a moment only: FreeUnused may take them in their own paint, too, unless
  // others ask for them.
  struct TemporaryLoading {
    TemporaryLoading() { ++count; }
    TemporaryLoading(const TemporaryLoading&) = delete;
    ~TemporaryLoading() { --count; }
    static inline int count = 0;
  };
  // Frees models in the paints of a skin that nothing shows and that nobody has asked for since the last call. Between
  // two battles, so that the fighters and weapons of the one before the last do not stay.
  static void FreeUnused();

  // What a model collides with, and nothing to be seen: for a server. Null as with Load; the model is the caller's own.
  static std::unique_ptr<Model> ReadBodies(std::string_view path);
  // One in its own paint, with its template: for something large that comes back seldom. Whoever shows it still shows
  // nothing from here on.
  static void Free(std::string_view path);

  // A node's triangles in one level of detail.
  struct Look {
    int level = 0;
    std::unique_ptr<Mesh> mesh;
    std::vector<Material*> materials;  // one for each part; they are never freed
    std::vector<int> bones;            // the nodes of the mesh's skin
  };
  struct Node {
    std::string name, tag;
    int parent = -1;
    Vec3 position;  // within the parent
    Quat rotation;
    int layer = 0;
    int humanBone = -1;
    bool isBone = false, isActive = true, castsShadow = true;
    // The node whose levels of detail it follows, and that node's heights as LodGroup takes them.
    int levelOwner = 0;
    std::vector<float> levelHeights;
    std::vector<Look> looks;
  };
  struct Body {
    enum class Form { Box, Ball, Capsule, Triangles } form = Form::Box;
    int node = 0;
    Vec3 position;  // within the node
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
  // Another one for each model, and each time that one is read.
  int Version() const { return _version; }
  // The files that it was made of.
  const std::vector<Ref<Script>>& Sources() const { return _sources; }

 private:
  bool IsUpToDate() const;
  static Model* Keep(const std::pair<std::string, std::string>& key, Model read);

  std::vector<Ref<Script>> _sources;
  int _version = 0;
  bool _isAskedFor = true, _isSpare = false;
};

}  // namespace engine
