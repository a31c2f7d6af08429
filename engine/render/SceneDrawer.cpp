#include "engine/render/SceneDrawer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>

#include "engine/render/Card.h"
#include "engine/render/Environment.h"
#include "engine/render/SceneShaders.h"
#include "engine/render/Sun.h"
#include "engine/render/Visual.h"

namespace engine {

namespace {

constexpr int kShadowSize = 2048, kShadowSteps = 2;  // the steps lie around each other, the first one is the sharpest
constexpr int kGlowLevels = 6;
constexpr int kInstanceFields = 8;  // of four numbers each, see SceneShaders.h

// A visual as it stands in this frame.
struct Standing {
  const Visual* visual;
  Mesh* mesh;
  Bounds bounds;
  uint32_t layer;  // its bit
  bool isMirrored;
};

// One part of a visual on its way to the card.
struct Item {
  uint64_t order;
  const Standing* standing;
  const Material::Surface* surface;
  int part;
  unsigned texture, smoothness;
};

struct Instance {
  Vec4 fields[kInstanceFields];
};

// A picture to draw into.
struct Canvas {
  unsigned texture = 0, framebuffer = 0;
  int width = 0, height = 0;
};

// Everything that one picture size needs on its way to the screen.
struct Stage {
  int width = 0, height = 0;
  int idleFrames = 0;
  unsigned sampled = 0, sampledColor = 0, sampledDepth = 0;  // several samples a pixel, for smooth edges
  Canvas light, depths, closed, occlusion;
  std::array<Canvas, kGlowLevels> glow;
};

struct State {
  std::vector<Standing> standing;
  std::vector<Item> items;
  std::vector<Instance> instances;
  std::vector<std::unique_ptr<Stage>> stages;

  card::Shader depth, surface, sky, occlusion, smooth, shrink, grow, finish;
  unsigned wholeArray = 0;
  unsigned instanceBuffer = 0, instanceTexture = 0;
  int maxInstances = 0;
  unsigned pictureSampler = 0;
  std::unique_ptr<Texture> white;
  unsigned shadowTexture = 0;
  std::array<unsigned, kShadowSteps> shadowFramebuffers{};
} state;

// --- canvases

Canvas MakeCanvas(int width, int height, unsigned format) {
  Canvas canvas{.width = std::max(width, 1), .height = std::max(height, 1)};
  const bool isDepth = format == GL_DEPTH_COMPONENT24;
  glGenTextures(1, &canvas.texture);
  glBindTexture(GL_TEXTURE_2D, canvas.texture);
  glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format), canvas.width, canvas.height, 0,
               isDepth ? GL_DEPTH_COMPONENT : GL_RGBA, isDepth ? GL_UNSIGNED_INT : GL_FLOAT, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isDepth ? GL_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isDepth ? GL_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glGenFramebuffers(1, &canvas.framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, canvas.framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                         canvas.texture, 0);
  if (isDepth) glDrawBuffer(GL_NONE);
  return canvas;
}

void FreeCanvas(const Canvas& canvas) {
  glDeleteFramebuffers(1, &canvas.framebuffer);
  glDeleteTextures(1, &canvas.texture);
}

std::unique_ptr<Stage> MakeStage(int width, int height) {
  auto stage = std::make_unique<Stage>();
  stage->width = width;
  stage->height = height;
  int samples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &samples);
  samples = std::min(samples, 4);
  const auto attach = [&](unsigned& buffer, unsigned format, unsigned attachment) {
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
  };
  glGenFramebuffers(1, &stage->sampled);
  glBindFramebuffer(GL_FRAMEBUFFER, stage->sampled);
  attach(stage->sampledColor, GL_RGBA16F, GL_COLOR_ATTACHMENT0);
  attach(stage->sampledDepth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
  stage->light = MakeCanvas(width, height, GL_RGBA16F);
  stage->depths = MakeCanvas(width / 2, height / 2, GL_DEPTH_COMPONENT24);
  stage->closed = MakeCanvas(width / 2, height / 2, GL_R8);
  stage->occlusion = MakeCanvas(width / 2, height / 2, GL_R8);
  for (int i = 0; i < kGlowLevels; ++i) {
    stage->glow[i] = MakeCanvas(width >> (i + 1), height >> (i + 1), GL_R11F_G11F_B10F);
  }
  return stage;
}

void FreeStage(const Stage& stage) {
  glDeleteFramebuffers(1, &stage.sampled);
  glDeleteRenderbuffers(1, &stage.sampledColor);
  glDeleteRenderbuffers(1, &stage.sampledDepth);
  for (const Canvas& canvas : {stage.light, stage.depths, stage.closed, stage.occlusion}) FreeCanvas(canvas);
  for (const Canvas& canvas : stage.glow) FreeCanvas(canvas);
}

Stage& StageOf(int width, int height) {
  for (const auto& stage : state.stages) {
    if (stage->width != width || stage->height != height) continue;
    stage->idleFrames = 0;
    return *stage;
  }
  return *state.stages.emplace_back(MakeStage(width, height));
}

void Bind(int unit, unsigned texture, unsigned target = GL_TEXTURE_2D) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(target, texture);
}

void DrawWhole(const Canvas& onto, const card::Shader& program, std::initializer_list<unsigned> pictures) {
  glBindFramebuffer(GL_FRAMEBUFFER, onto.framebuffer);
  glViewport(0, 0, onto.width, onto.height);
  program.Use();
  int unit = 0;
  for (const unsigned picture : pictures) Bind(unit++, picture);
  glBindVertexArray(state.wholeArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  card::CountDraw(1);
}

// --- what is drawn

// Lists what `frustum` holds of the given layers. Opaque surfaces come grouped by what the card must switch for them,
// the others from far to near.
void Collect(const Frustum& frustum, uint32_t layers, const Vec3& eye, const Vec3& forward, bool isForDepth) {
  state.items.clear();
  static const Material plain;
  for (const Standing& standing : state.standing) {
    if (!(standing.layer & layers) || !frustum.Sees(standing.bounds)) continue;
    const float ahead = std::max(Dot(standing.bounds.center - eye, forward), 0.0f);
    for (int part = 0; part < standing.mesh->PartCount(); ++part) {
      const int slot = std::min(part, standing.visual->MaterialCount() - 1);
      const Material* material = standing.visual->SharedMaterial(std::max(slot, 0));
      const Material::Surface& surface = (material ? *material : plain).Look();
      const bool isOpaque = surface.blend == Material::Surface::Blend::Opaque;
      if (isForDepth && !isOpaque) continue;
      Item item{.standing = &standing, .surface = &surface, .part = part, .texture = 0, .smoothness = 0};
      if (!isForDepth) {
        Texture* const texture = surface.texture.Get();
        Texture* const smoothness = surface.smoothnessTexture.Get();
        item.texture = (texture ? *texture : *state.white).OnCard();
        item.smoothness = (smoothness ? *smoothness : *state.white).OnCard();
      }
      const uint64_t sort = static_cast<uint64_t>(Clamp(surface.queue, 0, 0xffff)) << 48;
      const auto distance = static_cast<uint64_t>(std::min(ahead * 64, 1e6f));
      // Opaque: by what the card must switch, then from near to far.
      item.order = isOpaque
                       ? sort | uint64_t{surface.isTwoSided} << 47 | uint64_t{standing.isMirrored} << 46 |
                             uint64_t{item.texture & 0xfffu} << 34 | uint64_t{standing.mesh->OnCard() & 0xffffu} << 18 |
                             uint64_t{part & 3u} << 16 | std::min<uint64_t>(distance / 64, 0xffff)
                       : sort | (0xffffffff - distance);
      state.items.push_back(item);
    }
  }
  std::ranges::sort(state.items, {}, &Item::order);
}

Instance InstanceOf(const Item& item) {
  const Mat4& place = item.standing->visual->Owner().LocalToWorld();
  Instance instance;
  for (int r = 0; r < 3; ++r) instance.fields[r] = {place.m[r][0], place.m[r][1], place.m[r][2], place.m[r][3]};
  std::ranges::copy(item.surface->numbers, instance.fields + 3);
  return instance;
}

void SetBlend(Material::Surface::Blend blend) {
  using Blend = Material::Surface::Blend;
  if (blend == Blend::Opaque) {
    glDisable(GL_BLEND);
  } else {
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, blend == Blend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        blend == Blend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  }
  glDepthMask(blend == Blend::Opaque);
}

bool IsDrawnAlike(const Item& a, const Item& b) {
  return a.standing->mesh == b.standing->mesh && a.part == b.part && a.texture == b.texture &&
         a.smoothness == b.smoothness && a.standing->isMirrored == b.standing->isMirrored &&
         a.surface->isTwoSided == b.surface->isTwoSided && a.surface->blend == b.surface->blend;
}

// Draws what Collect listed. Equal things next to each other go at one call.
void DrawItems(const card::Shader& program) {
  program.Use();
  Bind(4, state.instanceTexture, GL_TEXTURE_BUFFER);
  for (size_t start = 0; start < state.items.size(); start += state.maxInstances) {
    const std::span<const Item> items =
        std::span(state.items).subspan(start, std::min<size_t>(state.maxInstances, state.items.size() - start));
    state.instances.resize(items.size());
    std::ranges::transform(items, state.instances.begin(), InstanceOf);
    glBindBuffer(GL_TEXTURE_BUFFER, state.instanceBuffer);
    glBufferData(GL_TEXTURE_BUFFER, items.size() * sizeof(Instance), state.instances.data(), GL_STREAM_DRAW);
    for (size_t first = 0, end = 0; first < items.size(); first = end) {
      const Item& item = items[first];
      while (end < items.size() && IsDrawnAlike(items[end], item)) ++end;
      Mesh& mesh = *item.standing->mesh;
      const int firstCorner = mesh.PartStart(item.part), corners = mesh.PartStart(item.part + 1) - firstCorner;
      if (corners == 0) continue;
      glBindVertexArray(mesh.OnCard());
      Bind(0, item.texture);
      Bind(1, item.smoothness);
      SetBlend(item.surface->blend);
      item.surface->isTwoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
      glFrontFace(item.standing->isMirrored ? GL_CCW : GL_CW);
      program.Set("firstInstance", static_cast<int>(first));
      const int count = static_cast<int>(end - first);
      glDrawElementsInstanced(GL_TRIANGLES, corners, GL_UNSIGNED_INT,
                              reinterpret_cast<const void*>(firstCorner * sizeof(uint32_t)), count);
      card::CountDraw(corners / 3 * count);
    }
  }
  SetBlend(Material::Surface::Blend::Opaque);
}

// --- the sun's shadow

struct Shadow {
  std::array<Mat4, kShadowSteps> places;     // from the world to a step's picture, all within 0..1
  std::array<float, kShadowSteps> texels{};  // in metres
  float reach = 0;
};

// A ball around all that the camera sees up to this distance: it keeps its size while the camera turns, so that shadows
// do not crawl.
void BallAround(const Camera& camera, float distance, Vec3& center, float& radius) {
  const float side = std::tan(camera.fieldOfView * kDegToRad / 2);
  const float corner = side * side * (1 + camera.Aspect() * camera.Aspect());  // squared, one metre ahead
  const float ahead = std::min(distance, distance * (1 + corner) / 2);
  radius = std::ceil(std::sqrt((distance - ahead) * (distance - ahead) + distance * distance * corner));
  center = camera.Owner().Position() + camera.Owner().Forward() * ahead;
}

Shadow DrawShadow(const Sun* sun, const Camera& camera) {
  Shadow shadow;
  if (!sun || !sun->castsShadow) return shadow;
  shadow.reach = std::min(sun->shadowDistance, camera.farPlane);
  const Quat rotation = sun->Owner().Rotation();
  glEnable(GL_DEPTH_CLAMP);  // what stands before the near plane still casts its shadow
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 2);
  glViewport(0, 0, kShadowSize, kShadowSize);
  for (int step = 0; step < kShadowSteps; ++step) {
    Vec3 center;
    float radius = 0;
    BallAround(camera, step == 0 ? shadow.reach * 0.22f : shadow.reach, center, radius);
    const float texel = 2 * radius / kShadowSize;
    // The picture moves by whole texels.
    Vec3 inLight = rotation.Inverse() * center;
    inLight.x = std::floor(inLight.x / texel) * texel;
    inLight.y = std::floor(inLight.y / texel) * texel;
    const Mat4 view = Mat4::TRS(rotation * inLight, rotation, Vec3::One()).Inverse();
    const Mat4 projection = Mat4::Orthographic(-radius, radius, -radius, radius, -radius, radius);
    // Towards the sun the box has no end.
    const Mat4 wide = Mat4::Orthographic(-radius, radius, -radius, radius, -radius - 500, radius);
    Collect(Frustum(wide * view), 0xffffffff, {}, {}, true);
    std::erase_if(state.items, [](const Item& item) { return !item.standing->visual->castsShadow; });
    glBindFramebuffer(GL_FRAMEBUFFER, state.shadowFramebuffers[step]);
    glClear(GL_DEPTH_BUFFER_BIT);
    state.depth.Use();
    state.depth.Set("viewProjection", projection * view);
    DrawItems(state.depth);
    const Mat4 toPicture = Mat4::TRS({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f});
    shadow.places[step] = toPicture * projection * view;
    shadow.texels[step] = texel;
  }
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_DEPTH_CLAMP);
  return shadow;
}

// --- one camera

struct Area {
  int x, y, width, height;
};

Area AreaOf(const Camera& camera, int width, int height) {
  const Rect& part = camera.viewport;
  const int left = RoundToInt(part.x * width), bottom = RoundToInt(part.y * height);
  return {left, bottom, RoundToInt((part.x + part.width) * width) - left,
          RoundToInt((part.y + part.height) * height) - bottom};
}

void SetAir(const card::Shader& program, const Environment& air, const Sun* sun) {
  program.Use();
  program.Set("skyTop", card::Linear(air.skyTop));
  program.Set("skyHorizon", card::Linear(air.skyHorizon));
  program.Set("skyGround", card::Linear(air.ground));
  program.Set("toSun", sun ? -sun->Owner().Forward() : Vec3::Up());
  program.Set("sunColor", sun ? card::Linear(sun->color) * sun->power : Vec3());
  const Vec3 fog = card::Linear(air.fogColor);
  program.Set("fogColor", Vec4{fog.x, fog.y, fog.z, air.hasFog ? 1.0f : 0.0f});
  program.Set("fogRange", Vec2{air.fogStart, std::max(air.fogEnd, air.fogStart + 0.01f)});
}

// Near things close each other off from the sky: the soft darkness in corners and under feet.
void DrawOcclusion(const Stage& stage, const Camera& camera, const Mat4& viewProjection) {
  const Canvas& depths = stage.depths;
  glBindFramebuffer(GL_FRAMEBUFFER, depths.framebuffer);
  const Area area = AreaOf(camera, depths.width, depths.height);
  glViewport(area.x, area.y, area.width, area.height);
  glClear(GL_DEPTH_BUFFER_BIT);
  state.depth.Use();
  state.depth.Set("viewProjection", viewProjection);
  Collect(Frustum(viewProjection), camera.cullingMask, {}, {}, true);
  DrawItems(state.depth);

  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  const float up = std::tan(camera.fieldOfView * kDegToRad / 2);
  const Vec4 lens{up * camera.Aspect(), up, camera.nearPlane, camera.farPlane};
  const Vec2 size{static_cast<float>(depths.width), static_cast<float>(depths.height)};
  for (const card::Shader* program : {&state.occlusion, &state.smooth}) {
    program->Use();
    program->Set("lens", lens);
    program->Set("pictureSize", size);
  }
  DrawWhole(stage.closed, state.occlusion, {depths.texture});
  DrawWhole(stage.occlusion, state.smooth, {stage.closed.texture, depths.texture});
  glEnable(GL_DEPTH_TEST);
}

void Clear(const Camera& camera) {
  if (camera.clear == CameraClear::Nothing) return;
  const Vec3 color = card::Linear(camera.background);
  glClearColor(color.x, color.y, color.z, camera.background.a);
  glClear(camera.clear == CameraClear::Depth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void DrawSky(const Camera& camera) {
  const auto corner = [&](float x, float y) { return camera.ViewportToWorld({x, y, 1}) - camera.Owner().Position(); };
  state.sky.Use();
  state.sky.Set("corner", corner(0, 0));
  state.sky.Set("across", corner(1, 0) - corner(0, 0));
  state.sky.Set("up", corner(0, 1) - corner(0, 0));
  glDisable(GL_CULL_FACE);
  glDepthFunc(GL_LEQUAL);
  glBindVertexArray(state.wholeArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  glDepthFunc(GL_LESS);
  card::CountDraw(1);
}

void DrawCamera(const Stage& stage, const Camera& camera) {
  const Environment& air = Environment::Current();
  const Sun* const sun = Sun::Current();
  const Mat4 viewProjection = camera.Projection() * camera.View();
  const Vec3 eye = camera.Owner().Position(), forward = camera.Owner().Forward();
  const Shadow shadow = DrawShadow(sun, camera);
  DrawOcclusion(stage, camera, viewProjection);

  glBindFramebuffer(GL_FRAMEBUFFER, stage.sampled);
  const Area area = AreaOf(camera, stage.width, stage.height);
  glViewport(area.x, area.y, area.width, area.height);
  glScissor(area.x, area.y, area.width, area.height);
  glEnable(GL_SCISSOR_TEST);
  Clear(camera);

  SetAir(state.surface, air, sun);
  state.surface.Set("viewProjection", viewProjection);
  state.surface.Set("eye", eye);
  state.surface.Set("eyeForward", forward);
  state.surface.Set("ambientPower", air.ambientPower);
  state.surface.Set("occlusionScale", Vec2{1.0f / stage.width, 1.0f / stage.height});
  state.surface.Set("shadowPlaces[0]", shadow.places[0]);
  state.surface.Set("shadowPlaces[1]", shadow.places[1]);
  state.surface.Set("shadowTexels", Vec4{shadow.texels[0], shadow.texels[1], shadow.reach, 0});
  Bind(2, stage.occlusion.texture);
  Bind(3, state.shadowTexture, GL_TEXTURE_2D_ARRAY);
  glBindSampler(0, state.pictureSampler);
  glBindSampler(1, state.pictureSampler);
  Collect(Frustum(viewProjection), camera.cullingMask, eye, forward, false);
  // The sky comes between the opaque things, which hide it, and those that it shines through.
  const auto firstSeeThrough = std::ranges::find_if(
      state.items, [](const Item& item) { return item.surface->blend != Material::Surface::Blend::Opaque; });
  const std::vector<Item> seeThrough(firstSeeThrough, state.items.end());
  state.items.erase(firstSeeThrough, state.items.end());
  DrawItems(state.surface);
  if (camera.clear == CameraClear::Sky) {
    SetAir(state.sky, air, sun);
    DrawSky(camera);
  }
  state.items = seeThrough;
  DrawItems(state.surface);
  glBindSampler(0, 0);
  glBindSampler(1, 0);
  glDisable(GL_SCISSOR_TEST);
}

// --- the finished picture

void DrawGlow(const Stage& stage) {
  const auto sizeOf = [](const Canvas& canvas) {
    return Vec2{static_cast<float>(canvas.width), static_cast<float>(canvas.height)};
  };
  const Canvas* from = &stage.light;
  for (const Canvas& smaller : stage.glow) {
    state.shrink.Use();
    state.shrink.Set("pictureSize", sizeOf(*from));
    state.shrink.Set("threshold", from == &stage.light ? 4.5f : 0.0f);
    DrawWhole(smaller, state.shrink, {from->texture});
    from = &smaller;
  }
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE);
  for (int i = kGlowLevels - 1; i > 0; --i) {
    state.grow.Use();
    state.grow.Set("pictureSize", sizeOf(stage.glow[i]));
    DrawWhole(stage.glow[i - 1], state.grow, {stage.glow[i].texture});
  }
  glDisable(GL_BLEND);
}

// All cameras draw into one picture. A texture has its first row on top, unlike a screen.
void DrawPicture(std::span<Camera* const> cameras, unsigned framebuffer, int width, int height, bool isTexture) {
  const Stage& stage = StageOf(width, height);
  glEnable(GL_DEPTH_TEST);
  for (const Camera* camera : cameras) DrawCamera(stage, *camera);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);

  glBindFramebuffer(GL_READ_FRAMEBUFFER, stage.sampled);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, stage.light.framebuffer);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  DrawGlow(stage);
  state.finish.Use();
  state.finish.Set("exposure", Environment::Current().exposure);
  state.finish.Set("vignette", isTexture ? 0.0f : 0.35f);
  state.finish.Set("flip", isTexture ? -1.0f : 1.0f);
  DrawWhole({.framebuffer = framebuffer, .width = width, .height = height}, state.finish,
            {stage.light.texture, stage.glow[0].texture});
}

void DrawTexture(Camera& camera, Texture& picture) {
  const unsigned handle = picture.DrawnOnCard();
  unsigned framebuffer = 0;
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
  Camera* const cameras[] = {&camera};
  DrawPicture(cameras, framebuffer, picture.Width(), picture.Height(), true);
  glDeleteFramebuffers(1, &framebuffer);
}

void LookAround() {
  state.standing.clear();
  for (const Visual* visual : Visual::Active()) {
    Mesh* const mesh = visual->DrawnMesh();
    if (!mesh) continue;
    state.standing.push_back({visual, mesh, visual->WorldBounds(), 1u << visual->Owner().Layer(),
                              visual->Owner().LocalToWorld().LossyScale().x < 0});
  }
  // A size that nobody has drawn for a while, after the window changed its own.
  std::erase_if(state.stages, [](const std::unique_ptr<Stage>& stage) {
    if (++stage->idleFrames < 60) return false;
    FreeStage(*stage);
    return true;
  });
}

}  // namespace

void SceneDrawer::Open() {
  using namespace shaders;
  const auto join = [](auto... parts) { return (std::string() + ... + parts); };
  state.depth = card::Shader("depths", join(kInstance, kDepthVertex), kDepthFragment, {});
  state.surface = card::Shader("surfaces", join(kInstance, kSurfaceVertex), join(kAir, kSurfaceFragment),
                               {"picture", "smoothnessPicture", "occlusion", "shadows", "instances"});
  state.depth.Use();
  state.depth.Set("instances", 4);
  state.sky = card::Shader("the sky", kWholeVertex, join(kAir, kSkyFragment), {});
  state.occlusion = card::Shader("occlusion", kWholeVertex, kOcclusionFragment, {"depths"});
  state.smooth = card::Shader("smooth occlusion", kWholeVertex, kSmoothFragment, {"picture", "depths"});
  state.shrink = card::Shader("shrinking glow", kWholeVertex, kShrinkFragment, {"picture"});
  state.grow = card::Shader("growing glow", kWholeVertex, kGrowFragment, {"picture"});
  state.finish = card::Shader("the finish", kWholeVertex, kFinishFragment, {"picture", "glow"});

  glGenVertexArrays(1, &state.wholeArray);
  glGenBuffers(1, &state.instanceBuffer);
  glBindBuffer(GL_TEXTURE_BUFFER, state.instanceBuffer);
  glBufferData(GL_TEXTURE_BUFFER, sizeof(Instance), nullptr, GL_STREAM_DRAW);
  glGenTextures(1, &state.instanceTexture);
  glBindTexture(GL_TEXTURE_BUFFER, state.instanceTexture);
  glTexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, state.instanceBuffer);
  glGetIntegerv(GL_MAX_TEXTURE_BUFFER_SIZE, &state.maxInstances);
  state.maxInstances /= kInstanceFields;

  glGenSamplers(1, &state.pictureSampler);
  glSamplerParameteri(state.pictureSampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  glSamplerParameteri(state.pictureSampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  if (epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic")) {
    glSamplerParameterf(state.pictureSampler, GL_TEXTURE_MAX_ANISOTROPY_EXT, 8);
  }
  state.white = Texture::FromPixels(1, 1, {0xffffffff});

  glGenTextures(1, &state.shadowTexture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, state.shadowTexture);
  glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_DEPTH_COMPONENT24, kShadowSize, kShadowSize, kShadowSteps, 0,
               GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  glGenFramebuffers(kShadowSteps, state.shadowFramebuffers.data());
  for (int step = 0; step < kShadowSteps; ++step) {
    glBindFramebuffer(GL_FRAMEBUFFER, state.shadowFramebuffers[step]);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, state.shadowTexture, 0, step);
    glDrawBuffer(GL_NONE);
  }
}

void SceneDrawer::Close() {
  state = State();
}

void SceneDrawer::DrawAll(unsigned framebuffer, int width, int height) {
  LookAround();
  std::vector<Camera*> onScreen;
  for (Camera* camera : Camera::Active()) {
    if (camera->target) {
      DrawTexture(*camera, *camera->target);
    } else {
      onScreen.push_back(camera);
    }
  }
  if (!onScreen.empty()) DrawPicture(onScreen, framebuffer, width, height, false);
}

void SceneDrawer::DrawOnto(Camera& camera, Texture& picture) {
  LookAround();
  DrawTexture(camera, picture);
}

}  // namespace engine
