#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/render/Gpu.h"
#include "engine/render/TriangleCuller.h"
#include "engine/render/Visual.h"

namespace engine {

class Frustum;

// Everything that can be seen in a frame: gathered once, then drawn from as many sides as there are cameras and lights.
// Equal things go to the GPU at one call. Part of the renderer.
class DrawList {
 public:
  void Open();

  // Takes in every active visual as it stands. `fineness`: of the levels of detail, see LodGroup.
  void Gather(float fineness);

  // Only depths, for shadows and for what lies in corners.
  void DrawShadowCasters(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers);
  void DrawDepths(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers);
  // Materials take the picture units 0 and 1.
  // Roughly from near to far, so that little is shaded only to be hidden. With a culler, which has begun, only
  // what passes through it.
  void DrawOpaque(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers, const Vec3& eye,
                  TriangleCuller* culler);
  // From far to near.
  void DrawSeeThrough(const gpu::Shader& shader, const gpu::Shader& forParticles, const Frustum& frustum,
                      uint32_t layers, const Vec3& eye);
  // Draws the outlines of one kind, with the stencil's help. `aspect`: the picture's width to its height.
  enum class Outlines { Plain, ThroughWalls };
  void DrawOutlines(Outlines kind, const gpu::Shader& shader, const Frustum& frustum, uint32_t layers, float aspect);

  // The picture units that the shaders' kInstance part reads.
  static constexpr int kInstancesUnit = 4, kChosenUnit = 5;

 private:
  // One part of a visual.
  struct Item {
    Bounds bounds;
    uint32_t layer;  // one bit
    bool castsShadow, liesInFront, isMirrored;
    const Material::Surface* surface;
    Material::Surface::Blend blend;    // the surface's, unless the visual is fading
    const Material::Surface* outline;  // null: it has none
    const Visual* visual;
    Mesh* mesh;
    int part;
    unsigned array, texture, smoothness;                 // handles of the GPU
    std::optional<TriangleCuller::Stretch> keptIndices;  // within the running draw: its corners in place of the part's
  };
  struct Instance {
    Vec4 fields[8];  // see kInstance in SceneShaders.h
  };
  struct Place {
    uint64_t order;
    uint32_t item;
  };

  void FindFading();
  void Add(const Visual& visual, Mesh& mesh, const Bounds& bounds, int part);
  void Cull(TriangleCuller& culler);
  void Draw(const gpu::Shader& shader, bool isForDepth);
  template <class Matches>
  void Choose(std::span<const Place> places, Matches matches);
  static bool IsDrawnAlike(const Item& a, const Item& b, bool isForDepth);

  std::unordered_map<const Visual*, float> _opacities;  // of those that are fading
  std::vector<Item> _items;
  std::vector<Instance> _instances;         // of the same numbers
  std::vector<Place> _opaque, _seeThrough;  // what the GPU has to switch for them least often, and by queue
  std::vector<Place> _outlined;             // with equal outlines together
  std::vector<Place> _sorted;               // for the running camera
  std::vector<uint32_t> _chosen;            // the items of the running draw

  Texture* _white = nullptr;
  unsigned _instanceBuffer = 0, _instanceTexture = 0, _chosenBuffer = 0, _chosenTexture = 0;
  unsigned _keptIndexBuffer = 0;
  size_t _maxItems = 0;
};

}  // namespace engine
