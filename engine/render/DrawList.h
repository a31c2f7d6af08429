#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/render/Gpu.h"
#include "engine/render/TriangleCuller.h"
#include "engine/render/Visual.h"

namespace engine {

class Frustum;

// Everything visible in a frame. It is gathered once, then drawn for each camera and shadow map. Equal items are drawn
// in one call (instancing). Used only by the renderer.
class DrawList {
 public:
  void Open();

  // Collects every active visual. `fineness` scales the levels of detail, see LodGroup.
  void Gather(float fineness);

  // DrawShadowCasters and DrawDepths draw only depth, for shadow maps and ambient occlusion.
  void DrawShadowCasters(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers);
  void DrawDepths(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers);
  // Draws the opaque items, roughly from near to far, so that few hidden surfaces are shaded. Binds the textures of
  // their materials to the units 0 and 1. If `culler` is not null, call its Begin first: only the triangles that it
  // keeps are drawn.
  void DrawOpaque(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers, const Vec3& eye,
                  TriangleCuller* culler);
  // Draws from far to near.
  void DrawSeeThrough(const gpu::Shader& shader, const gpu::Shader& forParticles, const Frustum& frustum,
                      uint32_t layers, const Vec3& eye);
  // Draws the outlines of one kind with the stencil buffer. `aspect` is the target's width divided by its height.
  enum class Outlines { Plain, ThroughWalls };
  void DrawOutlines(Outlines kind, const gpu::Shader& shader, const Frustum& frustum, uint32_t layers, float aspect);

  // The texture units that kInstance in SceneShaders.h reads.
  static constexpr int kInstancesUnit = 4, kChosenUnit = 5;

 private:
  // One part of a visual's mesh.
  struct Item {
    Bounds bounds;
    uint32_t layer;  // a mask with one bit
    bool castsShadow, liesInFront, isMirrored;
    const Material::Surface* surface;
    Material::Surface::Blend blend;    // the blend mode of `surface`, or transparent while the visual is fading
    const Material::Surface* outline;  // null if it has none
    const Visual* visual;
    Mesh* mesh;
    int part;
    unsigned array, texture, smoothness;  // GPU handles
    // Set while culling: the range of indices to draw instead of the whole part.
    std::optional<TriangleCuller::Stretch> keptIndices;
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

  std::unordered_map<const Visual*, float> _opacities;  // of the visuals that are fading, 0..1
  std::vector<Item> _items;
  std::vector<Instance> _instances;         // with the same indices as _items
  std::vector<Place> _opaque, _seeThrough;  // sorted by queue, and within it by GPU state
  std::vector<Place> _outlined;             // sorted by outline material
  std::vector<Place> _sorted;               // visible items of the current camera, in drawing order
  std::vector<uint32_t> _chosen;            // the items of the current draw call

  Texture* _white = nullptr;
  unsigned _instanceBuffer = 0, _instanceTexture = 0, _chosenBuffer = 0, _chosenTexture = 0;
  unsigned _keptIndexBuffer = 0;
  size_t _maxItems = 0;
};

}  // namespace engine
