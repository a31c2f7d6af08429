#include "engine/render/SceneDrawer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>

#include "engine/render/DrawList.h"
#include "engine/render/Environment.h"
#include "engine/render/FillLight.h"
#include "engine/render/Gpu.h"
#include "engine/render/PointLight.h"
#include "engine/render/SceneShaders.h"
#include "engine/render/Sun.h"

namespace engine {

namespace {

constexpr int kShadowSteps = 2;  // number of nested shadow maps (cascades); the first is the sharpest
constexpr int kGlowLevels = 6;
constexpr int kMaxLamps = 4;  // also the size of the arrays in kSurfaceFragment

struct Quality {
  // Resolution of the scene, as a fraction of the screen's; 2D graphics always have the full resolution.
  float scale;
  float fineness;  // below 1, coarser levels of detail are used at shorter distances
  int samples;     // for each pixel (multisampling)
  int shadowSize;  // texels along each side of a shadow map
  int lamps;       // maximum number of point lights
  float anisotropy;
  bool hasMovingShadows, hasOcclusion, hasGlow;
};
constexpr Quality kQualities[] = {{0.55f, 0.55f, 1, 2048, 1, 1, false, false, false},
                                  {0.7f, 1, 1, 1536, 2, 2, true, false, true},
                                  {1, 1, 4, 1536, kMaxLamps, 4, true, false, true},
                                  {1, 1, 4, 2048, kMaxLamps, 8, true, true, true}};

// A texture to draw into.
struct Canvas {
  unsigned texture = 0, framebuffer = 0;
  int width = 0, height = 0;
};

enum class Purpose { Screen, Preview, Snapshot };

// All textures needed to render an image of one size.
struct Stage {
  int width = 0, height = 0;
  int idleFrames = 0, samples = 0;
  Purpose purpose = Purpose::Screen;  // of the first image; others of the same size share the stage
  unsigned sampled = 0, sampledColor = 0, sampledDepth = 0;  // multisampled buffers
  Canvas light, depths, closed, occlusion;
  Canvas finished;  // the finished image before it is scaled up; only used if the scene has a lower resolution
  std::array<Canvas, kGlowLevels> glow;
};

struct Shadow {
  // The transforms from world space to the shadow maps. A map covers the points that its transform moves to coordinates
  // within 0..1. The default transform moves all points outside.
  std::array<Mat4, kShadowSteps> places{Mat4::TRS(-Vec3::One(), {}, {})};
  std::array<float, kShadowSteps> texels{};  // size of a texel in metres
  float reach = 1e-3f;
};

struct DrawerState {
  Quality quality;
  bool isSoftware = false;
  DrawList drawList;
  TriangleCuller culler;
  std::vector<std::unique_ptr<Stage>> stages;

  gpu::Shader depth, surface, particles, outline, sky, occlusion, smooth, resolve, shrink, grow, finish, stretch;
  unsigned wholeArray = 0;
  unsigned pictureSampler = 0;
  std::unique_ptr<Texture> white;
  unsigned shadowTexture = 0;
  std::array<unsigned, kShadowSteps> shadowFramebuffers{};
  Shadow stillShadow;
  Ref<Sun> stillSun;  // the sun for which stillShadow was drawn
} drawer;

template <class... Parts>
std::string Join(const Parts&... parts) {
  return (std::string() + ... + parts);
}

// --- canvases

Canvas MakeCanvas(int width, int height, unsigned format) {
  Canvas canvas{.width = std::max(width, 1), .height = std::max(height, 1)};
  const bool isDepth = format == GL_DEPTH_COMPONENT24;
  glGenTextures(1, &canvas.texture);
  glBindTexture(GL_TEXTURE_2D, canvas.texture);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format), canvas.width, canvas.height, 0,
               isDepth ? GL_DEPTH_COMPONENT : GL_RGBA, isDepth ? GL_UNSIGNED_INT : GL_FLOAT, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isDepth ? GL_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isDepth ? GL_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glGenFramebuffers(1, &canvas.framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, canvas.framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                         canvas.texture, 0);
  if (isDepth) {
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);  // some drivers refuse a framebuffer that names a missing colour buffer for reading
  }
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
  int maxSamples = 0;
  glGetIntegerv(GL_MAX_COLOR_TEXTURE_SAMPLES, &maxSamples);
  stage->samples = std::min(maxSamples, drawer.quality.samples);
  stage->light = MakeCanvas(width, height, GL_RGBA16F);
  // Some drivers use four samples even if asked for one. So with one sample, render directly into `light`.
  const auto attach = [&](unsigned& buffer, unsigned format, unsigned attachment) {
    const unsigned kind = stage->samples > 1 ? GL_TEXTURE_2D_MULTISAMPLE : GL_TEXTURE_2D;
    glGenTextures(1, &buffer);
    glBindTexture(kind, buffer);
    if (stage->samples > 1) {
      glTexImage2DMultisample(kind, stage->samples, format, width, height, true);
    } else {
      glTexImage2D(kind, 0, static_cast<int>(format), width, height, 0, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                   nullptr);
    }
    glFramebufferTexture2D(GL_FRAMEBUFFER, attachment, kind, buffer, 0);
  };
  glGenFramebuffers(1, &stage->sampled);
  glBindFramebuffer(GL_FRAMEBUFFER, stage->sampled);
  attach(stage->sampledDepth, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
  if (stage->samples > 1) {
    attach(stage->sampledColor, GL_RGBA16F, GL_COLOR_ATTACHMENT0);
  } else {
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, stage->light.texture, 0);
  }
  if (drawer.quality.hasOcclusion) {
    stage->depths = MakeCanvas(width / 2, height / 2, GL_DEPTH_COMPONENT24);
    stage->closed = MakeCanvas(width / 2, height / 2, GL_R8);
    stage->occlusion = MakeCanvas(width / 2, height / 2, GL_RG16F);
  }
  for (int i = 0; drawer.quality.hasGlow && i < kGlowLevels; ++i) {
    stage->glow[i] = MakeCanvas(width >> (i + 1), height >> (i + 1), GL_R11F_G11F_B10F);
  }
  return stage;
}

void FreeStage(const Stage& stage) {
  glDeleteFramebuffers(1, &stage.sampled);
  glDeleteTextures(1, &stage.sampledColor);
  glDeleteTextures(1, &stage.sampledDepth);
  for (const Canvas& canvas : {stage.light, stage.depths, stage.closed, stage.occlusion, stage.finished})
    FreeCanvas(canvas);
  for (const Canvas& canvas : stage.glow) FreeCanvas(canvas);
}

template <class Judge>
void FreeStages(Judge isUnused) {
  std::erase_if(drawer.stages, [&](const std::unique_ptr<Stage>& stage) {
    if (!std::invoke(isUnused, *stage)) return false;
    FreeStage(*stage);
    return true;
  });
}

Stage& StageOf(int width, int height, Purpose purpose) {
  for (const auto& stage : drawer.stages) {
    if (stage->width != width || stage->height != height) continue;
    stage->idleFrames = 0;
    return *stage;
  }
  // Each stage needs up to a hundred megabytes. Snapshots are taken one after another in many sizes, and the screen has
  // a new size in each frame while the player drags the window's edge. Keep only one stage for either.
  if (purpose != Purpose::Preview) FreeStages([=](const Stage& stage) { return stage.purpose == purpose; });
  Stage& made = *drawer.stages.emplace_back(MakeStage(width, height));
  made.purpose = purpose;
  return made;
}

void DrawFullScreen(const Canvas& onto, const gpu::Shader& program, std::initializer_list<unsigned> pictures) {
  glBindFramebuffer(GL_FRAMEBUFFER, onto.framebuffer);
  glViewport(0, 0, onto.width, onto.height);
  program.Use();
  int unit = 0;
  for (const unsigned picture : pictures) gpu::Bind(unit++, picture);
  glBindVertexArray(drawer.wholeArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  gpu::CountDraw(1);
}

// --- the sun's shadow

// The sphere around everything that the camera sees up to `distance`. Its size does not depend on the camera's
// rotation, which keeps shadows stable.
void GetBoundingSphere(const Camera& camera, float distance, Vec3& center, float& radius) {
  const float side = std::tan(camera.fieldOfView * kDegToRad / 2);
  // The squared distance from the centre of the view to its corner, measured one metre in front of the camera.
  const float corner = side * side * (1 + camera.Aspect() * camera.Aspect());
  const float ahead = std::min(distance, distance * (1 + corner) / 2);
  radius = std::ceil(std::sqrt((distance - ahead) * (distance - ahead) + distance * distance * corner));
  center = camera.Owner().Position() + camera.Owner().Forward() * ahead;
}

void MakeShadowMaps(int size, int steps) {
  drawer.stillSun = nullptr;
  glDeleteFramebuffers(kShadowSteps, drawer.shadowFramebuffers.data());
  drawer.shadowFramebuffers = {};
  glDeleteTextures(1, &drawer.shadowTexture);
  glGenTextures(1, &drawer.shadowTexture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, drawer.shadowTexture);
  // Even with 16 bits, the depth steps of a static shadow map are only millimetres.
  const int depth = drawer.quality.hasMovingShadows ? GL_DEPTH_COMPONENT24 : GL_DEPTH_COMPONENT16;
  glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, depth, size, size, steps, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  glGenFramebuffers(steps, drawer.shadowFramebuffers.data());
  for (int step = 0; step < steps; ++step) {
    glBindFramebuffer(GL_FRAMEBUFFER, drawer.shadowFramebuffers[step]);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, drawer.shadowTexture, 0, step);
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
  }
}

// Draws the shadow casters on these layers for a box in the sun's space.
void DrawShadowStep(Shadow& shadow, int step, const Quat& sunRotation, const Bounds& box, uint32_t layers) {
  const int size = drawer.quality.shadowSize;
  const Vec3& half = box.extents;
  const Mat4 view = Mat4::TRS(sunRotation * box.center, sunRotation, Vec3::One()).Inverse();
  const Mat4 projection = Mat4::Orthographic(-half.x, half.x, -half.y, half.y, -half.z, half.z);
  // The box extends towards the sun, because objects there also cast shadows into it.
  const Mat4 casterProjection = Mat4::Orthographic(-half.x, half.x, -half.y, half.y, -half.z - 500, half.z);
  glEnable(GL_DEPTH_CLAMP);  // also draws the casters in front of the near plane
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 2);
  glViewport(0, 0, size, size);
  glBindFramebuffer(GL_FRAMEBUFFER, drawer.shadowFramebuffers[step]);
  glClear(GL_DEPTH_BUFFER_BIT);
  drawer.depth.Use();
  drawer.depth.Set("viewProjection", projection * view);
  drawer.drawList.DrawShadowCasters(drawer.depth, Frustum(casterProjection * view), layers);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_DEPTH_CLAMP);
  const Mat4 toPicture = Mat4::TRS({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f});
  shadow.places[step] = toPicture * projection * view;
  shadow.texels[step] = 2 * std::max(half.x, half.y) / static_cast<float>(size);
}

Shadow StillShadowOf(Sun& sun) {
  if (sun.stillLayers == 0) return {};
  if (drawer.stillSun.Get() != &sun) {
    drawer.stillSun = &sun;
    const Quat rotation = sun.Owner().Rotation();
    const Bounds box =
        Bounds{sun.stillCenter, sun.stillSize / 2}.Transformed(Mat4::TRS({}, rotation.Inverse(), Vec3::One()));
    DrawShadowStep(drawer.stillShadow, 0, rotation, box, sun.stillLayers);
  }
  return drawer.stillShadow;
}

Shadow DrawShadow(Sun* sun, const Camera& camera) {
  if (!sun || !sun->castsShadow) return {};
  if (!drawer.quality.hasMovingShadows) return StillShadowOf(*sun);
  Shadow shadow{.reach = std::min(sun->shadowDistance, camera.farPlane)};
  const Quat rotation = sun->Owner().Rotation();
  for (int step = 0; step < kShadowSteps; ++step) {
    Vec3 center;
    float radius = 0;
    GetBoundingSphere(camera, step == 0 ? shadow.reach * 0.22f : shadow.reach, center, radius);
    // Moves the shadow map in steps of whole texels, which prevents flickering edges.
    const float texel = 2 * radius / static_cast<float>(drawer.quality.shadowSize);
    Vec3 inLight = rotation.Inverse() * center;
    inLight.x = std::floor(inLight.x / texel) * texel;
    inLight.y = std::floor(inLight.y / texel) * texel;
    DrawShadowStep(shadow, step, rotation, {inLight, Vec3::One() * radius}, camera.ownSun ? camera.cullingMask : ~0u);
  }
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

void SetLightAndFog(const gpu::Shader& program, const Environment& air, const Sun* sun) {
  program.Use();
  program.Set("skyTop", gpu::Linear(air.skyTop));
  program.Set("skyHorizon", gpu::Linear(air.skyHorizon));
  program.Set("skyGround", gpu::Linear(air.ground));
  program.Set("toSun", sun ? -sun->Owner().Forward() : Vec3::Up());
  program.Set("sunColor", sun ? gpu::Linear(sun->color) * sun->power : Vec3());
  const Vec3 fog = gpu::Linear(air.fogColor);
  program.Set("fogColor", Vec4{fog.x, fog.y, fog.z, air.hasFog ? 1.0f : 0.0f});
  program.Set("fogRange", Vec2{air.fogStart, std::max(air.fogEnd, air.fogStart + 0.01f)});
}

void SetLamps(const Vec3& eye, int maxLamps) {
  constexpr const char* kPlaces[kMaxLamps] = {"lampPlaces[0]", "lampPlaces[1]", "lampPlaces[2]", "lampPlaces[3]"};
  constexpr const char* kLights[kMaxLamps] = {"lampLights[0]", "lampLights[1]", "lampLights[2]", "lampLights[3]"};
  std::array<PointLight::Lamp, kMaxLamps> lamps;
  const int count = PointLight::Choose(eye, std::span(lamps).first(maxLamps));
  drawer.surface.Set("lampCount", count);
  // Black by default, because the simplest shader always uses the first light and ignores `lampCount`.
  drawer.surface.Set(kLights[0], Vec3());
  for (int i = 0; i < count; ++i) {
    const auto& [at, light, range] = lamps[i];
    drawer.surface.Set(kPlaces[i], Vec4{at.x, at.y, at.z, 1 / (range * range)});
    drawer.surface.Set(kLights[i], light);
  }
}

void SetFill(const Camera& camera) {
  const FillLight* const fill = camera.Owner().GetComponent<FillLight>();
  drawer.surface.Set("fillLight", fill ? gpu::Linear(fill->color) * fill->power : Vec3());
  if (fill) drawer.surface.Set("toFill", camera.Owner().Rotation() * fill->from.Normalized());
}

// Draws the ambient occlusion: nearby surfaces shade each other, for example in corners and below feet.
void DrawOcclusion(const Stage& stage, const Camera& camera, const Mat4& viewProjection) {
  const Canvas& depths = stage.depths;
  glBindFramebuffer(GL_FRAMEBUFFER, depths.framebuffer);
  const Area area = AreaOf(camera, depths.width, depths.height);
  glViewport(area.x, area.y, area.width, area.height);
  glClear(GL_DEPTH_BUFFER_BIT);
  drawer.depth.Use();
  drawer.depth.Set("viewProjection", viewProjection);
  drawer.drawList.DrawDepths(drawer.depth, Frustum(viewProjection), camera.cullingMask);

  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  const float halfHeight = std::tan(camera.fieldOfView * kDegToRad / 2);
  const Vec4 lens{halfHeight * camera.Aspect(), halfHeight, camera.nearPlane, camera.farPlane};
  const Vec2 size{static_cast<float>(depths.width), static_cast<float>(depths.height)};
  for (const gpu::Shader* program : {&drawer.occlusion, &drawer.smooth}) {
    program->Use();
    program->Set("lens", lens);
    program->Set("pictureSize", size);
  }
  DrawFullScreen(stage.closed, drawer.occlusion, {depths.texture});
  DrawFullScreen(stage.occlusion, drawer.smooth, {stage.closed.texture, depths.texture});
  glEnable(GL_DEPTH_TEST);
}

void Clear(const Camera& camera) {
  if (camera.clear == CameraClear::Nothing) return;
  const Vec3 color = gpu::Linear(camera.background);
  glClearColor(color.x, color.y, color.z, camera.background.a);
  glClear((camera.clear == CameraClear::Depth ? 0 : GL_COLOR_BUFFER_BIT) | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void DrawSky(const Camera& camera) {
  const auto corner = [&](float x, float y) { return camera.ViewportToWorld({x, y, 1}) - camera.Owner().Position(); };
  drawer.sky.Use();
  drawer.sky.Set("corner", corner(0, 0));
  drawer.sky.Set("across", corner(1, 0) - corner(0, 0));
  drawer.sky.Set("up", corner(0, 1) - corner(0, 0));
  glDisable(GL_CULL_FACE);
  glDepthFunc(GL_LEQUAL);
  glBindVertexArray(drawer.wholeArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  glDepthFunc(GL_LESS);
  gpu::CountDraw(1);
}

const Environment& EnvironmentOf(const Camera& camera) {
  return camera.ownAir ? *camera.ownAir : Environment::Current();
}

// Draws what the camera sees. `lastShadow` is the shadow map of the previous camera in this frame. A camera that draws
// on top, such as the weapon camera, reuses it.
void DrawCamera(const Stage& stage, const Camera& camera, bool isPreview, std::optional<Shadow>& lastShadow) {
  const Environment& air = EnvironmentOf(camera);
  Sun* const sun = camera.ownSun ? camera.ownSun.Get() : Sun::Current();
  const Mat4 viewProjection = camera.Projection() * camera.View();
  const Vec3 eye = camera.Owner().Position();
  const bool isAddition = lastShadow && camera.clear == CameraClear::Depth && !camera.ownSun;
  if (!isAddition) lastShadow = isPreview ? Shadow() : DrawShadow(sun, camera);
  const Shadow& shadow = *lastShadow;
  const bool hasOcclusion = drawer.quality.hasOcclusion && !isPreview && !isAddition;
  if (hasOcclusion) DrawOcclusion(stage, camera, viewProjection);

  glBindFramebuffer(GL_FRAMEBUFFER, stage.sampled);
  const Area area = AreaOf(camera, stage.width, stage.height);
  glViewport(area.x, area.y, area.width, area.height);
  glScissor(area.x, area.y, area.width, area.height);
  glEnable(GL_SCISSOR_TEST);
  Clear(camera);

  for (const gpu::Shader* program : {&drawer.outline, &drawer.particles, &drawer.surface}) {
    SetLightAndFog(*program, air, sun);
    program->Set("viewProjection", viewProjection);
    program->Set("eye", eye);
    program->Set("ambientPower", air.ambientPower);
  }
  drawer.surface.Set("eyeForward", camera.Owner().Forward());
  drawer.surface.Set("shadowPlaces[0]", shadow.places[0]);
  drawer.surface.Set("shadowPlaces[1]", shadow.places[1]);
  drawer.surface.Set("shadowTexels", Vec4{shadow.texels[0], shadow.texels[1], shadow.reach, 0});
  SetLamps(eye, camera.ownSun ? 0 : drawer.quality.lamps);
  SetFill(camera);
  gpu::Bind(2, hasOcclusion ? stage.occlusion.texture : drawer.white->GpuHandle());
  gpu::Bind(3, drawer.shadowTexture, GL_TEXTURE_2D_ARRAY);
  glBindSampler(0, drawer.pictureSampler);
  glBindSampler(1, drawer.pictureSampler);
  const Frustum frustum(viewProjection);
  const bool isCulled = drawer.isSoftware && stage.samples == 1;
  if (isCulled) drawer.culler.Begin(viewProjection, camera.nearPlane, area.width, area.height);
  drawer.drawList.DrawOpaque(drawer.surface, frustum, camera.cullingMask, eye, isCulled ? &drawer.culler : nullptr);
  if (camera.clear == CameraClear::Sky) {
    SetLightAndFog(drawer.sky, air, sun);
    DrawSky(camera);
  }
  // Plain outlines come before the transparent objects, so that smoke hides an outline together with its object.
  using enum DrawList::Outlines;
  drawer.drawList.DrawOutlines(Plain, drawer.outline, frustum, camera.cullingMask, camera.Aspect());
  drawer.drawList.DrawSeeThrough(drawer.surface, drawer.particles, frustum, camera.cullingMask, eye);
  drawer.drawList.DrawOutlines(ThroughWalls, drawer.outline, frustum, camera.cullingMask, camera.Aspect());
  glBindSampler(0, 0);
  glBindSampler(1, 0);
  glDisable(GL_SCISSOR_TEST);
}

// --- the finished image

void DrawGlow(const Stage& stage) {
  const auto sizeOf = [](const Canvas& canvas) {
    return Vec2{static_cast<float>(canvas.width), static_cast<float>(canvas.height)};
  };
  const Canvas* from = &stage.light;
  for (const Canvas& smaller : stage.glow) {
    drawer.shrink.Use();
    drawer.shrink.Set("pictureSize", sizeOf(*from));
    drawer.shrink.Set("threshold", from == &stage.light ? 4.5f : 0.0f);
    DrawFullScreen(smaller, drawer.shrink, {from->texture});
    from = &smaller;
  }
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE);
  for (int i = kGlowLevels - 1; i > 0; --i) {
    drawer.grow.Use();
    drawer.grow.Set("pictureSize", sizeOf(stage.glow[i]));
    DrawFullScreen(stage.glow[i - 1], drawer.grow, {stage.glow[i].texture});
  }
  glDisable(GL_BLEND);
}

// Renders all cameras into one image. The rows of a texture start at the top, unlike those of the screen.
void DrawPicture(std::span<Camera* const> cameras, unsigned framebuffer, int width, int height, Purpose purpose) {
  const bool isTexture = purpose != Purpose::Screen;
  const auto isPreview = [&](const Camera* camera) { return purpose == Purpose::Preview || camera->isPreview; };
  const float scale = isTexture ? 1 : drawer.quality.scale;
  Stage& stage = StageOf(CeilToInt(width * scale), CeilToInt(height * scale), purpose);
  // A software renderer stores a frame's triangles in the first free buffer, and no buffer ever shrinks. Waiting for
  // the previous frame makes it reuse the same buffer. Usually the frame is already finished.
  if (drawer.isSoftware) glFinish();
  if (scale < 1 && !stage.finished.texture) stage.finished = MakeCanvas(stage.width, stage.height, GL_RGBA8);
  glBindFramebuffer(GL_FRAMEBUFFER, stage.sampled);
  glClearColor(0, 0, 0, isTexture ? 0 : 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  glEnable(GL_DEPTH_TEST);
  std::optional<Shadow> shadow;
  for (const Camera* camera : cameras) DrawCamera(stage, *camera, isPreview(camera), shadow);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);

  if (stage.samples > 1) {
    drawer.resolve.Use();
    drawer.resolve.Set("samples", stage.samples);
    gpu::Bind(0, stage.sampledColor, GL_TEXTURE_2D_MULTISAMPLE);
    DrawFullScreen(stage.light, drawer.resolve, {});
  }
  const bool hasGlow = drawer.quality.hasGlow && !std::ranges::all_of(cameras, isPreview);
  if (hasGlow) DrawGlow(stage);
  drawer.finish.Use();
  drawer.finish.Set("glowPower", hasGlow ? 0.35f : 0.0f);
  drawer.finish.Set("exposure", EnvironmentOf(*cameras.front()).exposure);
  const auto filtering = std::ranges::find_if(cameras, [](const Camera* camera) { return camera->filter.has_value(); });
  drawer.finish.Set("colorFilter", filtering != cameras.end() ? *(*filtering)->filter : Mat4());
  drawer.finish.Set("vignette", isTexture ? 0.0f : 0.35f);
  drawer.finish.Set("flip", isTexture ? -1.0f : 1.0f);
  // At a lower resolution, apply the final effects first and scale up afterwards, which costs less for each pixel.
  const Canvas whole{.framebuffer = framebuffer, .width = width, .height = height};
  DrawFullScreen(scale < 1 ? stage.finished : whole, drawer.finish,
                 {stage.light.texture, hasGlow ? stage.glow[0].texture : drawer.white->GpuHandle()});
  if (scale < 1) DrawFullScreen(whole, drawer.stretch, {stage.finished.texture});
}

void DrawTexture(Camera& camera, Texture& picture, Purpose purpose) {
  const unsigned handle = picture.RenderTargetHandle();
  unsigned framebuffer = 0;
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
  Camera* const cameras[] = {&camera};
  DrawPicture(cameras, framebuffer, picture.Width(), picture.Height(), purpose);
  glDeleteFramebuffers(1, &framebuffer);
}

void GatherVisuals(float fineness) {
  drawer.drawList.Gather(fineness);
  // Frees stages that were not used for a while, for example after the window was resized.
  FreeStages([](Stage& stage) { return ++stage.idleFrames >= 60; });
}

}  // namespace

void SceneDrawer::Open() {
  using namespace shaders;
  drawer.depth = gpu::Shader("depths", Join(kInstance, kDepthVertex), kDepthFragment, {});
  drawer.outline = gpu::Shader("outlines", Join(kInstance, kOutlineVertex), kOutlineFragment, {});
  drawer.particles = gpu::Shader("particles", Join(kInstance, kAir, kParticleVertex), kParticleFragment, {"picture"});
  for (const gpu::Shader* program : {&drawer.depth, &drawer.outline, &drawer.particles}) {
    program->Use();
    program->Set("instances", DrawList::kInstancesUnit);
    program->Set("chosen", DrawList::kChosenUnit);
  }

  glGenVertexArrays(1, &drawer.wholeArray);
  drawer.drawList.Open();

  glGenSamplers(1, &drawer.pictureSampler);
  glSamplerParameteri(drawer.pictureSampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  drawer.white = Texture::FromPixels(1, 1, {0xffffffff});
}

float SceneDrawer::ResolutionScale() {
  return drawer.quality.scale;
}

void SceneDrawer::SetQuality(int level, bool isSoftware) {
  drawer.quality = kQualities[Clamp(level, 0, 3)];
  drawer.isSoftware = isSoftware;
  FreeStages([](const Stage&) { return true; });
  const std::string fine = drawer.quality.hasOcclusion ? "#define FINE\n"
                           : drawer.quality.hasGlow    ? ""
                                                       : "#define PLAIN\n";
  drawer.sky = gpu::Shader("the sky", shaders::kWholeVertex, Join(fine, shaders::kAir, shaders::kSkyFragment), {});
  drawer.finish =
      gpu::Shader("the finish", shaders::kWholeVertex, Join(fine, shaders::kFinishFragment), {"picture", "glow"});
  using namespace shaders;
  const bool isPlain = !drawer.quality.hasMovingShadows;
  drawer.surface =
      gpu::Shader("surfaces", isPlain ? Join(kInstance, kAir, kPlainSurfaceVertex) : Join(kInstance, kSurfaceVertex),
                  Join(fine, kAir, isPlain ? kPlainSurfaceFragment : kSurfaceFragment),
                  {"picture", "smoothnessPicture", "occlusion", "shadows", "instances", "chosen"});
  // Only compiles the shaders that are needed, because some drivers keep a megabyte for each.
  const auto make = [](bool isNeeded, const char* name, const char* fragment,
                       std::initializer_list<const char*> samplers) {
    return isNeeded ? gpu::Shader(name, kWholeVertex, fragment, samplers) : gpu::Shader();
  };
  const Quality& quality = drawer.quality;
  drawer.occlusion = make(quality.hasOcclusion, "occlusion", kOcclusionFragment, {"depths"});
  drawer.smooth = make(quality.hasOcclusion, "smooth occlusion", kSmoothFragment, {"picture", "depths"});
  drawer.resolve = make(quality.samples > 1, "smooth edges", kResolveFragment, {"picture"});
  drawer.shrink = make(quality.hasGlow, "shrinking glow", kShrinkFragment, {"picture"});
  drawer.grow = make(quality.hasGlow, "growing glow", kGrowFragment, {"picture"});
  drawer.stretch = make(quality.scale < 1, "stretching", kStretchFragment, {"picture"});
  MakeShadowMaps(drawer.quality.shadowSize, drawer.quality.hasMovingShadows ? kShadowSteps : 1);
  glSamplerParameteri(drawer.pictureSampler, GL_TEXTURE_MIN_FILTER,
                      drawer.quality.anisotropy > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST);
  // Anisotropic filtering is nearly free on a GPU, but takes up to a second in software.
  if (!isSoftware && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic")) {
    glSamplerParameterf(drawer.pictureSampler, GL_TEXTURE_MAX_ANISOTROPY_EXT, drawer.quality.anisotropy);
  }
}

void SceneDrawer::Close() {
  drawer = DrawerState();
}

bool SceneDrawer::DrawAll(unsigned framebuffer, int width, int height, bool isScreenCovered) {
  std::vector<Camera*> onScreen, previews;
  for (Camera* camera : Camera::Active()) {
    if (camera->target || !isScreenCovered) (camera->target ? previews : onScreen).push_back(camera);
  }
  if (onScreen.empty() && previews.empty()) return false;
  const auto paintsOver = [](const Camera* camera) {
    return camera->clear <= CameraClear::Color && camera->viewport == Rect{0, 0, 1, 1};
  };
  // Skip the cameras before the last one that covers the whole image, because it hides what they draw.
  const auto last = std::find_if(onScreen.rbegin(), onScreen.rend(), paintsOver);
  if (last != onScreen.rend()) onScreen.erase(onScreen.begin(), std::prev(last.base()));
  GatherVisuals(previews.empty() ? drawer.quality.fineness : 1);
  for (Camera* camera : previews) DrawTexture(*camera, *camera->target, Purpose::Preview);
  if (!onScreen.empty()) DrawPicture(onScreen, framebuffer, width, height, Purpose::Screen);
  return !onScreen.empty();
}

void SceneDrawer::DrawOnto(Camera& camera, Texture& picture) {
  // Uses the scene's level of detail, so that the snapshot does not load finer meshes to the GPU.
  GatherVisuals(drawer.quality.fineness);
  DrawTexture(camera, picture, Purpose::Snapshot);
}

}  // namespace engine
