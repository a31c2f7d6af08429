/*
 * Collects the parts of the active visuals and draws them in as few calls as it can. After Open,
 * Gather fills the items, a table of their instance data on the card and sorted lists of places.
 * Each drawing method then filters a list by layer and frustum into `_chosen`, and Draw joins
 * neighbours that are drawn alike into instanced calls. An item's number is its index in both
 * `_items` and `_instances`. Items hold plain pointers to visuals, meshes and surfaces, which must
 * outlive the drawing.
 */
#include "engine/render/DrawList.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Fading.h"
#include "engine/render/LodGroup.h"

namespace engine {

using Blend = Material::Surface::Blend;

namespace {

// Visuals with `liesInFront` are drawn with depths from 0 to this value, and all others with depths from 0 to 1. The
// others are therefore hidden behind them, unless they are closer to the camera than twice the distance of its near
// plane.
constexpr double kFrontDepth = 0.5;

// Splits `all` into runs of consecutive elements with an equal key, and calls take(run) for each.
template <class T>
void ForEachRun(const std::vector<T>& all, auto key, auto take) {
  // `end` starts at `first`, so a run has at least one element. Keys 5, 5, 7 give two runs, of two
  // and one.
  for (size_t first = 0, end = 0; first < all.size(); first = end) {
    while (end < all.size() && std::invoke(key, all[end]) == std::invoke(key, all[first])) ++end;
    take(std::span(all).subspan(first, end - first));
  }
}

void MakeTable(unsigned& buffer, unsigned& texture, unsigned format) {
  glGenBuffers(1, &buffer);
  glBindBuffer(GL_TEXTURE_BUFFER, buffer);
  // Gives the buffer some storage for now. FillTable replaces it later, and the texture stays
  // attached to the buffer.
  glBufferData(GL_TEXTURE_BUFFER, 16, nullptr, GL_STREAM_DRAW);
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_BUFFER, texture);
  glTexBuffer(GL_TEXTURE_BUFFER, format, buffer);
}

template <class T>
void FillTable(unsigned buffer, const std::vector<T>& rows) {
  glBindBuffer(GL_TEXTURE_BUFFER, buffer);
  // Allocates new storage instead of writing into the old, so earlier draw calls keep the rows
  // they were given.
  glBufferData(GL_TEXTURE_BUFFER, rows.size() * sizeof(T), rows.data(), GL_STREAM_DRAW);
}

void SetBlend(Blend blend) {
  if (blend == Blend::Opaque) {
    glDisable(GL_BLEND);
  } else if (blend == Blend::Multiply) {
    glEnable(GL_BLEND);
    // Multiplies the colour with what is behind: at alpha 1, 0.5 over 0.8 gives 0.4. The target's
    // alpha stays as it is.
    glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
  } else {
    const unsigned behind = blend == Blend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, behind, GL_ONE, behind);
  }
  // See-through things leave the depth unchanged, so they do not hide what is drawn after them.
  glDepthMask(blend == Blend::Opaque);
}

}  // namespace

void DrawList::Open() {
  MakeTable(_instanceBuffer, _instanceTexture, GL_RGBA32F);
  MakeTable(_chosenBuffer, _chosenTexture, GL_R32UI);
  glGenBuffers(1, &_keptIndexBuffer);
  int texels = 0;
  glGetIntegerv(GL_MAX_TEXTURE_BUFFER_SIZE, &texels);
  // Each field of an Instance takes one texel of the table, so the driver's limit on texels also
  // limits the items.
  _maxItems = texels / std::size(Instance().fields);
  static const std::unique_ptr<Texture> white = Texture::FromPixels(1, 1, {0xffffffff});
  _white = white.get();
}

void DrawList::Gather(float fineness) {
  _items.clear();
  _instances.clear();
  _opaque.clear();
  _seeThrough.clear();
  _outlined.clear();
  // This and FindFading come before the loop, which reads the hidden flags and, in Add, the
  // opacities.
  LodGroup::ChooseAll(fineness);
  FindFading();
  for (const Visual* visual : Visual::Active()) {
    Mesh* const mesh = visual->_isHiddenByLod ? nullptr : visual->DrawnMesh();
    if (!mesh) continue;
    const Bounds bounds = mesh->LocalBounds().Transformed(visual->DrawnPlace());
    for (int part = 0; part < mesh->PartCount(); ++part) Add(*visual, *mesh, bounds, part);
  }
  // `_seeThrough` stays unsorted here, because its order depends on the eye and is made in
  // DrawSeeThrough.
  std::ranges::sort(_opaque, {}, &Place::order);
  std::ranges::sort(_outlined, {}, &Place::order);
  FillTable(_instanceBuffer, _instances);
}

void DrawList::FindFading() {
  _opacities.clear();
  for (const Fading* fading : Fading::Active()) {
    if (fading->opacity >= 1) continue;
    for (const Visual* visual : fading->Owner().GetComponentsInChildren<Visual>()) {
      // Nested fadings multiply: 0.5 inside 0.5 gives 0.25. Negative opacities count as 0, and Add
      // leaves such visuals out.
      _opacities.try_emplace(visual, 1.0f).first->second *= std::max(fading->opacity, 0.0f);
    }
  }
}

void DrawList::Add(const Visual& visual, Mesh& mesh, const Bounds& bounds, int part) {
  if (_items.size() == _maxItems) {
    // The static's initialiser runs once, so the error is logged once, however many items are left
    // out.
    static const bool isTold = (Log::Error("[Renderer] The driver takes no more than {0} things", _maxItems), true);
    return static_cast<void>(isTold);
  }
  // Parts beyond the last material use the last one: with 2 materials, part 3 gives clamp(1, 0, 3)
  // = 1 and part 0 gives clamp(1, 0, 0) = 0. Without materials the index is 0.
  const Material* const material = visual.SharedMaterial(std::clamp(visual.MaterialCount() - 1, 0, part));
  const Material::Surface& surface = (material ? *material : visual.PlainMaterial()).Look();
  const auto fading = _opacities.empty() ? _opacities.end() : _opacities.find(&visual);
  const bool isFading = fading != _opacities.end();
  if (isFading && fading->second == 0) return;
  // An opaque surface has to blend while it fades, which moves the item to `_seeThrough`. It then
  // has no outline and casts no shadow.
  const Blend blend = isFading && surface.blend == Blend::Opaque ? Blend::Transparent : surface.blend;
  const Material::Surface& outline = visual.outline ? visual.outline->Look() : surface;
  const auto handleOf = [this](Texture* texture) { return (texture ? *texture : *_white).GpuHandle(); };
  Texture* const texture = visual.DrawnTexture();
  const Mat4& place = visual.DrawnPlace();
  const bool isMirrored = place.LossyScale().x < 0;
  const Item item{.bounds = bounds,
                  .layer = 1u << visual.Owner().Layer(),
                  .castsShadow = visual.castsShadow,
                  .liesInFront = visual.liesInFront,
                  .isMirrored = isMirrored,
                  .surface = &surface,
                  .blend = blend,
                  .outline = outline.outlineWidth > 0 ? &outline : nullptr,
                  .visual = &visual,
                  .mesh = &mesh,
                  .part = part,
                  .array = mesh.GpuHandle(),
                  .texture = handleOf(texture ? texture : surface.texture.Get()),
                  .smoothness = handleOf(surface.smoothnessTexture.Get())};

  Instance& instance = _instances.emplace_back();
  // Three rows are enough, since the last row of such a matrix is 0, 0, 0, 1.
  for (int r = 0; r < 3; ++r) instance.fields[r] = {place.m[r][0], place.m[r][1], place.m[r][2], place.m[r][3]};
  std::ranges::copy(surface.numbers, instance.fields + 3);
  if (isFading) {
    instance.fields[3].w *= fading->second;
    // The opacity does not affect emitted light, so reduce the light itself.
    const Vec4 glow = instance.fields[4];
    instance.fields[4] = {glow.x * fading->second, glow.y * fading->second, glow.z * fading->second, glow.w};
  }

  const auto number = static_cast<uint32_t>(_items.size());
  constexpr int kSeeThroughQueue = 3000;
  // A surface that became transparent by fading leaves its own queue for the see-through one.
  const int order = blend == surface.blend ? surface.queue : kSeeThroughQueue;
  const auto queue = static_cast<uint64_t>(Clamp(order, 0, 0xffff)) << 48;
  if (blend == Blend::Opaque) {
    // The queue fills the top 16 bits and decides first. Below it come the states that are costly
    // to switch, so that equal items become neighbours and can share a call. Cut-off handles may
    // collide, but that affects only the grouping, as IsDrawnAlike compares the full values.
    const uint64_t switches = uint64_t{surface.isTwoSided} << 47 | uint64_t{item.isMirrored} << 46 |
                              uint64_t{item.texture & 0xffffu} << 28 | uint64_t{item.array & 0xffffffu} << 4 |
                              uint64_t{part & 0xfu};
    _opaque.push_back({queue | switches, number});
    // The key is the address of the outline's surface, so DrawOutlines gets one run for each look.
    if (item.outline) _outlined.push_back({reinterpret_cast<uintptr_t>(item.outline), number});
  } else {
    // The offset makes negative orders sort first: -1 becomes 0x7fff and 0 becomes 0x8000. The low
    // 32 bits stay free for the distance.
    const auto layer = static_cast<uint64_t>(Clamp(visual.sortingOrder + 0x8000, 0, 0xffff)) << 32;
    _seeThrough.push_back({queue | layer, number});
  }
  _items.push_back(item);
}

template <class Matches>
void DrawList::Choose(std::span<const Place> places, Matches matches) {
  // `_chosen` is shared by the drawing methods, so a choice lasts until the next call.
  _chosen.clear();
  for (const Place& place : places) {
    if (matches(_items[place.item])) _chosen.push_back(place.item);
  }
}

void DrawList::DrawShadowCasters(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers) {
  Choose(_opaque,
         [&](const Item& item) { return item.castsShadow && (item.layer & layers) && frustum.Sees(item.bounds); });
  Draw(shader, true);
}

void DrawList::DrawDepths(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers) {
  Choose(_opaque, [&](const Item& item) { return (item.layer & layers) && frustum.Sees(item.bounds); });
  Draw(shader, true);
}

void DrawList::DrawOpaque(const gpu::Shader& shader, const Frustum& frustum, uint32_t layers, const Vec3& eye,
                          TriangleCuller* culler) {
  // Sort the items roughly from near to far. The distance to their far end decides, so that the ground comes last.
  // Items at a similar distance keep their order, so that equal ones can be drawn in one call.
  _sorted.clear();
  for (const Place& place : _opaque) {
    const Item& item = _items[place.item];
    if (!(item.layer & layers) || !frustum.Sees(item.bounds)) continue;
    const float farEnd = Distance(item.bounds.center, eye) + item.bounds.extents.Length();
    // The rings widen with distance: a far end at 7 gives 3 * log2(8) = 9, and one at 15 gives 12.
    const auto ring = static_cast<uint64_t>(Clamp(FloorToInt(3 * std::log2(1 + farEnd)), 0, 0xffff));
    // Queue first, then ring, then the position so far, which keeps the order within a ring
    // although the sort is not stable.
    _sorted.push_back({place.order >> 48 << 48 | ring << 32 | _sorted.size(), place.item});
  }
  std::ranges::sort(_sorted, {}, &Place::order);
  Choose(_sorted, [](const Item&) { return true; });
  if (culler) {
    Cull(*culler);
    // Cull has sorted `_chosen` by number, so choosing again restores the order from near to far.
    // It also drops items without any triangles left.
    Choose(_sorted, [](const Item& item) { return item.keptIndices->count > 0; });
  }
  Draw(shader, false);
  // The kept indices hold for this eye only; other passes must draw the whole parts again.
  for (const Place& place : _sorted) _items[place.item].keptIndices.reset();
}

void DrawList::Cull(TriangleCuller& culler) {
  std::ranges::sort(_chosen);  // TriangleCuller needs the parts of a visual one after another
  const Visual* visual = nullptr;
  for (const uint32_t number : _chosen) {
    const Item& item = _items[number];
    // Adds a mesh when the visual changes, so its parts follow it. The i-th part added here is the
    // one that Kept(i) answers for below.
    if (std::exchange(visual, item.visual) != item.visual) culler.AddMesh(*item.mesh, visual->DrawnPlace());
    culler.AddPart(item.part, {item.surface->isTwoSided, item.isMirrored, item.liesInFront});
  }
  culler.Finish();
  for (int i = 0; i < std::ssize(_chosen); ++i) _items[_chosen[i]].keptIndices = culler.Kept(i);
  // Filled through the texture target, because binding it as an index buffer would change the
  // vertex array that is bound at the time.
  FillTable(_keptIndexBuffer, culler.Indices());
}

void DrawList::DrawSeeThrough(const gpu::Shader& shader, const gpu::Shader& forParticles, const Frustum& frustum,
                              uint32_t layers, const Vec3& eye) {
  _sorted.clear();
  for (const Place& place : _seeThrough) {
    const Item& item = _items[place.item];
    if (!(item.layer & layers) || !frustum.Sees(item.bounds)) continue;
    const auto distance = static_cast<uint32_t>(std::min(Distance(item.bounds.center, eye) * 100, 4e9f));
    // Subtracting puts far items first: 10 m is 1000 and 5 m is 500, so the farther one gets the
    // smaller key. The cap of 4e9 fits into 32 bits. Queue and sorting order still outrank the
    // distance.
    _sorted.push_back({place.order | (0xffffffffu - distance), place.item});
  }
  std::ranges::sort(_sorted, {}, &Place::order);
  const auto isParticle = [this](const Place& place) { return _items[place.item].surface->isParticle; };
  // Splitting into runs changes the shader without disturbing the order from far to near.
  ForEachRun(_sorted, isParticle, [&](std::span<const Place> run) {
    Choose(run, [](const Item&) { return true; });
    Draw(isParticle(run.front()) ? forParticles : shader, false);
  });
}

// Marks the objects themselves in the stencil buffer. Then draws several copies, each shifted a little. They only show
// outside the marked area.
void DrawList::DrawOutlines(Outlines kind, const gpu::Shader& shader, const Frustum& frustum, uint32_t layers,
                            float aspect) {
  constexpr int kOutlineCopies = 6;
  const bool isThroughWalls = kind == Outlines::ThroughWalls;
  const auto drawShifted = [&](Vec2 shift) {
    shader.Set("shift", shift);
    // Through walls, the copies get the single depth 0.5, in front of ordinary things beyond twice
    // the near distance. Draw resets the range at its end, so it is set before each copy.
    isThroughWalls ? glDepthRange(kFrontDepth, kFrontDepth) : glDepthRange(0, 1);
    Draw(shader, true);
  };
  ForEachRun(_outlined, &Place::order, [&](std::span<const Place> run) {
    const Material::Surface& look = *_items[run.front().item].outline;
    if (look.isOutlinedThroughWalls != isThroughWalls) return;
    Choose(run, [&](const Item& item) { return (item.layer & layers) && frustum.Sees(item.bounds); });
    if (_chosen.empty()) return;
    shader.Use();
    shader.Set("color", look.outlineColor);
    glEnable(GL_STENCIL_TEST);
    // GL_NEVER rejects every pixel, so no colour appears, and the first operation writes the 1.
    // The depth test is not reached, so hidden pixels are marked too. The marks are not cleared
    // here and also keep later outlines off these objects.
    glStencilFunc(GL_NEVER, 1, 1);
    glStencilOp(GL_REPLACE, GL_KEEP, GL_KEEP);
    drawShifted({});
    glStencilFunc(GL_NOTEQUAL, 1, 1);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    for (int i = 0; i < kOutlineCopies; ++i) {
      const float angle = 2 * kPi * static_cast<float>(i) / kOutlineCopies;
      // Dividing by the aspect makes the shift equally wide in both directions. In coordinates
      // from -1 to 1, the doubling makes a width of 0.01 one hundredth of the picture's height.
      drawShifted(Vec2{std::cos(angle) / aspect, std::sin(angle)} * (2 * look.outlineWidth));
    }
    glDisable(GL_STENCIL_TEST);
  });
}

bool DrawList::IsDrawnAlike(const Item& a, const Item& b, bool isForDepth) {
  if (a.mesh != b.mesh || a.part != b.part || a.isMirrored != b.isMirrored || a.liesInFront != b.liesInFront ||
      a.blend != b.blend)
    return false;
  if (a.surface == b.surface) return true;
  // Different surfaces can share a call, because their numbers are in the instance table. Culling
  // and textures are set for the whole call, so they have to match; drawing for depth does not
  // bind the textures.
  return a.surface->isTwoSided == b.surface->isTwoSided &&
         (isForDepth || (a.texture == b.texture && a.smoothness == b.smoothness));
}

void DrawList::Draw(const gpu::Shader& shader, bool isForDepth) {
  if (_chosen.empty()) return;
  shader.Use();
  FillTable(_chosenBuffer, _chosen);
  gpu::Bind(kInstancesUnit, _instanceTexture, GL_TEXTURE_BUFFER);
  gpu::Bind(kChosenUnit, _chosenTexture, GL_TEXTURE_BUFFER);
  for (size_t first = 0, end = 0; first < _chosen.size(); first = end) {
    const Item& item = _items[_chosen[first]];
    ++end;
    while (!item.keptIndices && end < _chosen.size() && IsDrawnAlike(_items[_chosen[end]], item, isForDepth)) ++end;
    const int firstCorner = item.keptIndices ? item.keptIndices->first : item.mesh->PartStart(item.part);
    const int corners = item.keptIndices ? item.keptIndices->count : item.mesh->PartStart(item.part + 1) - firstCorner;
    if (corners == 0) continue;
    // For depth, blending and depth range are left as the caller set them, which DrawOutlines
    // relies on.
    if (!isForDepth) {
      gpu::Bind(0, item.texture);
      gpu::Bind(1, item.smoothness);
      SetBlend(item.blend);
      glDepthRange(0, item.liesInFront ? kFrontDepth : 1);
    }
    item.surface->isTwoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
    // Mirroring reverses the order in which a triangle's corners run, so the front side changes
    // with it.
    glFrontFace(item.isMirrored ? GL_CCW : GL_CW);
    glBindVertexArray(item.array);
    int ownIndices = 0;
    if (item.keptIndices) {
      // The index buffer's binding is part of the vertex array. Unless it is put back after the
      // call, the mesh would go on using the kept indices.
      glGetIntegerv(GL_ELEMENT_ARRAY_BUFFER_BINDING, &ownIndices);
      glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _keptIndexBuffer);
    }
    // Instance numbers start at 0 in each call, so the shader needs to know where the run starts
    // in `_chosen`.
    shader.Set("firstInstance", static_cast<int>(first));
    const int count = static_cast<int>(end - first);
    glDrawElementsInstanced(GL_TRIANGLES, corners, GL_UNSIGNED_INT,
                            reinterpret_cast<const void*>(firstCorner * sizeof(uint32_t)), count);
    if (item.keptIndices) glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, ownIndices);
    gpu::CountDraw(corners / 3 * count);
  }
  // Turns depth writing on again, without which a later clear would leave the depth untouched.
  SetBlend(Blend::Opaque);
  glDepthRange(0, 1);
}

}  // namespace engine
