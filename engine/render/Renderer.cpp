#include "engine/render/Renderer.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Heap.h"
#include "engine/render/Gpu.h"
#include "engine/render/Mesh.h"
#include "engine/render/SceneDrawer.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

Event<int, int> Renderer::OnResized;
Event<> Renderer::OnDraw2D, Renderer::OnDrawAbove;

namespace {

constexpr char kFlatVertex[] = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colorIn;
uniform vec2 screenSize;
out vec2 uv;
out vec4 color;
void main() {
  uv = uvIn;
  color = colorIn;
  gl_Position = vec4(position.x / screenSize.x * 2 - 1, 1 - position.y / screenSize.y * 2, 0, 1);
})";
constexpr char kFlatFragment[] = R"(
in vec2 uv;
in vec4 color;
uniform sampler2D picture;
out vec4 result;
void main() {
  result = texture(picture, uv) * color;
})";
constexpr char kPlainFragment[] = R"(
in vec4 color;
out vec4 result;
void main() { result = color; })";

// Consecutive triangles with the same texture, clip and blend mode, drawn in one call.
struct Batch {
  unsigned texture = 0;  // 0: only vertex colours
  Rect clip;
  Blend2D blend = Blend2D::Over;
  int first = 0, count = 0;  // the first index, and the number of indices
};

struct State {
  Renderer::Settings settings;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;

  // The framebuffer of the finished frame. It is copied to the window, and can still be read afterwards.
  unsigned picture = 0, pictureTexture = 0;

  gpu::Shader flat, plain;
  unsigned flatArray = 0, flatVertices = 0, flatIndices = 0, flatSampler = 0;
  std::unique_ptr<Texture> white;
  std::vector<Vertex2D> vertices;
  std::vector<uint32_t> indices;
  std::vector<Batch> batches;
  bool isInDraw2D = false;
  bool isSoftwareRendered = false;
  bool isCovered = false;  // a 2D rectangle of this frame covers the screen

  Renderer::FrameCost lastFrame;
  int swapInterval = 0;        // display refreshes for each frame; 0: no vsync
  GLsync lastDrawn = nullptr;  // signalled when the GPU has finished the previous frame
} state;

int quality = 3;

void OnDriverMessage(GLenum, GLenum type, GLuint, GLenum severity, GLsizei, const GLchar* text, const void*) {
  if (type == GL_DEBUG_TYPE_ERROR) Log::Error("[Renderer] {0}", text);
  if (type != GL_DEBUG_TYPE_ERROR && severity == GL_DEBUG_SEVERITY_HIGH) Log::Warning("[Renderer] {0}", text);
}

void MakeFramebuffer() {
  glDeleteFramebuffers(1, &state.picture);
  glDeleteTextures(1, &state.pictureTexture);
  glGenTextures(1, &state.pictureTexture);
  glBindTexture(GL_TEXTURE_2D, state.pictureTexture);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, state.settings.width, state.settings.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               nullptr);
  glGenFramebuffers(1, &state.picture);
  glBindFramebuffer(GL_FRAMEBUFFER, state.picture);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, state.pictureTexture, 0);
}

bool IsSoftwareRendered() {
  const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos;
}

void MakeFlat() {
  state.flat = gpu::Shader("flat pictures", kFlatVertex, kFlatFragment, {"picture"});
  state.plain = gpu::Shader("plain colours", kFlatVertex, kPlainFragment, {});
  glGenVertexArrays(1, &state.flatArray);
  glGenBuffers(1, &state.flatVertices);
  glGenBuffers(1, &state.flatIndices);
  glBindVertexArray(state.flatArray);
  glBindBuffer(GL_ARRAY_BUFFER, state.flatVertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.flatIndices);
  gpu::VertexField(0, 2, GL_FLOAT, sizeof(Vertex2D), offsetof(Vertex2D, position));
  gpu::VertexField(1, 2, GL_FLOAT, sizeof(Vertex2D), offsetof(Vertex2D, uv));
  gpu::VertexField(2, 4, GL_UNSIGNED_BYTE, sizeof(Vertex2D), offsetof(Vertex2D, color));
  glGenSamplers(1, &state.flatSampler);
  // A software renderer only uses the nearest mipmap level, because blending two is expensive for every pixel.
  glSamplerParameteri(state.flatSampler, GL_TEXTURE_MIN_FILTER,
                      IsSoftwareRendered() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR);
  glSamplerParameteri(state.flatSampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glSamplerParameteri(state.flatSampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glSamplerParameteri(state.flatSampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  state.white = Texture::FromPixels(1, 1, {0xffffffff});
}

void DrawBatches() {
  if (state.batches.empty()) return;
  glViewport(0, 0, state.settings.width, state.settings.height);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_BLEND);
  for (const gpu::Shader* program : {&state.plain, &state.flat}) {
    program->Use();
    program->Set("screenSize",
                 Vec2{static_cast<float>(state.settings.width), static_cast<float>(state.settings.height)});
  }
  glBindVertexArray(state.flatArray);
  glBindBuffer(GL_ARRAY_BUFFER, state.flatVertices);
  glBufferData(GL_ARRAY_BUFFER, state.vertices.size() * sizeof(Vertex2D), state.vertices.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, state.indices.size() * sizeof(uint32_t), state.indices.data(), GL_STREAM_DRAW);
  glActiveTexture(GL_TEXTURE0);
  glBindSampler(0, state.flatSampler);
  for (const Batch& batch : state.batches) {
    const int left = FloorToInt(batch.clip.x), right = CeilToInt(batch.clip.x + batch.clip.width);
    const int top = FloorToInt(batch.clip.y), bottom = CeilToInt(batch.clip.y + batch.clip.height);
    glScissor(left, state.settings.height - bottom, std::max(0, right - left), std::max(0, bottom - top));
    const unsigned behind = batch.blend == Blend2D::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
    glBlendFuncSeparate(GL_SRC_ALPHA, behind, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    (batch.texture ? state.flat : state.plain).Use();
    if (batch.texture) glBindTexture(GL_TEXTURE_2D, batch.texture);
    glDrawElements(GL_TRIANGLES, batch.count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.first * sizeof(uint32_t)));
    gpu::CountDraw(batch.count / 3);
  }
  glBindSampler(0, 0);
  glDisable(GL_SCISSOR_TEST);
  state.vertices.clear();
  state.indices.clear();
  state.batches.clear();
}

// Whether `judge` returns true for each texel between two points. Returns false if there are more than `maxTexels`.
template <class Judge>
bool HoldsForAllTexels(const Texture& texture, Vec2 fromUv, Vec2 toUv, int maxTexels, Judge judge) {
  const auto texel = [](float share, int size) { return Clamp(FloorToInt(share * size), 0, size - 1); };
  const int left = texel(std::min(fromUv.x, toUv.x), texture.Width()),
            right = texel(std::max(fromUv.x, toUv.x), texture.Width());
  const int top = texel(std::min(fromUv.y, toUv.y), texture.Height()),
            bottom = texel(std::max(fromUv.y, toUv.y), texture.Height());
  if ((right - left + 1) * (bottom - top + 1) > maxTexels) return false;
  for (int y = top; y <= bottom; ++y) {
    for (int x = left; x <= right; ++x) {
      if (!judge(texture.Pixels()[y * texture.Width() + x])) return false;
    }
  }
  return true;
}

// Whether the vertices are one opaque upright rectangle that covers the whole screen.
bool CoversScreen(std::span<const Vertex2D> corners, const Texture& texture, const Rect& clip) {
  if (corners.size() != 4) return false;
  const Vec2 from = corners[0].position, to = corners[2].position;
  const auto reaches = [](Vec2 low, Vec2 high) {
    return low.x < 0.5f && low.y < 0.5f && high.x > Renderer::Width() - 0.5f && high.y > Renderer::Height() - 0.5f;
  };
  return reaches(from, to) &&
         reaches({corners[3].position.x, corners[1].position.y}, {corners[1].position.x, corners[3].position.y}) &&
         reaches({clip.x, clip.y}, Vec2{clip.x, clip.y} + clip.Size()) &&
         std::ranges::all_of(corners, [](const Vertex2D& corner) { return corner.color >> 24 == 255; }) &&
         HoldsForAllTexels(texture, corners[0].uv, corners[2].uv, 1024,
                           [](uint32_t texel) { return texel >> 24 == 255; });
}

void AddToBatch(unsigned texture, const Rect& clip, Blend2D blend, int firstIndex, int count) {
  const Batch* const last = state.batches.empty() ? nullptr : &state.batches.back();
  if (!last || last->texture != texture || last->clip != clip || last->blend != blend ||
      last->first + last->count != firstIndex) {
    state.batches.push_back({texture, clip, blend, firstIndex, 0});
  }
  state.batches.back().count += count;
}

// If a large rectangle reads the same texel everywhere, returns that texel.
std::optional<uint32_t> OnlyTexelOf(std::span<const uint32_t> triangles, const Texture& texture) {
  constexpr float kMinPixels = 4000;
  if (triangles.size() != 6) return std::nullopt;
  const Vertex2D &from = state.vertices[triangles[0]], &to = state.vertices[triangles[2]];
  const Vec2 size = to.position - from.position;
  if (std::abs(size.x * size.y) < kMinPixels) return std::nullopt;
  std::optional<uint32_t> color;
  const auto isSame = [&](uint32_t texel) { return texel == *(color ? color : color = texel); };
  return HoldsForAllTexels(texture, from.uv, to.uv, 16, isSame) ? color : std::nullopt;
}

// Shrinks the window if it does not fit on the screen with its frame.
void FitOnScreen(int& width, int& height) {
  SDL_Rect screen;
  if (SDL_GetDisplayUsableBounds(0, &screen) != 0 || (width <= screen.w && height <= screen.h)) return;
  const float scale = 0.9f * std::min(static_cast<float>(screen.w) / width, static_cast<float>(screen.h) / height);
  width = RoundToInt(width * scale);
  height = RoundToInt(height * scale);
}

bool OpenWindow(const Renderer::Settings& settings) {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) {
    if (settings.isOffscreen) {
      SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
      // Ctrl+C ends the program at once. By default, SDL only sends an event, which few programs without a window read.
      SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    }
    SDL_SetHint(SDL_HINT_APP_NAME, settings.title.c_str());  // shown by the desktop, for instance in its power settings
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // Leave a quarter of the cores to the game. By default, a software renderer uses all of them, and the game and the
    // renderer would delay each other.
    const unsigned cores = std::thread::hardware_concurrency();
    SDL_setenv("LP_NUM_THREADS", std::to_string(cores - cores / 4).c_str(), 0);
    // Keep the driver loaded until the process ends. Loading it again takes a tenth of a second, and some drivers leak
    // memory then.
    SDL_GL_LoadLibrary(nullptr);
  }
  // Without a display, SDL falls back to offscreen rendering. Only accept that if it was requested.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (!settings.isOffscreen && driver == "offscreen" && !SDL_getenv("SDL_VIDEODRIVER")) {
    SDL_SetError("there is no display");
    return false;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
#ifndef NDEBUG
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, SDL_GL_CONTEXT_DEBUG_FLAG);
#endif
  const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  int width = settings.width, height = settings.height;
  if (!settings.isOffscreen) FitOnScreen(width, height);
  state.window =
      SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!state.window) return false;
  // SDL starts with text input on. An input method, as for Chinese, would then take the keys that move the player.
  SDL_StopTextInput();
  constexpr int kMinWidth = 640, kMinHeight = 360;  // smaller windows are not readable
  SDL_SetWindowMinimumSize(state.window, std::min(settings.width, kMinWidth), std::min(settings.height, kMinHeight));
  state.context = SDL_GL_CreateContext(state.window);
  if (!state.context) return false;
  if (settings.isFullScreen) Renderer::SetFullScreen(true);
  return true;
}

// Shows the frame in the window. With vsync, each frame is shown for a whole number of refreshes, which rounds the
// target frame rate up. Otherwise, 60 frames a second on a 144 Hz screen would alternate between two and three
// refreshes, and judder.
void SwapBuffers() {
  const int interval =
      state.settings.isVsync ? Renderer::RefreshesAFrame(Renderer::RefreshRate(), Time::TargetFrameRate()) : 0;
  if (std::exchange(state.swapInterval, interval) != interval && SDL_GL_SetSwapInterval(interval) != 0) {
    SDL_GL_SetSwapInterval(1);
  }
  SDL_GL_SwapWindow(state.window);
}

// Waits until the GPU has finished the previous frame, before it shows the new one. Otherwise the driver would queue
// several frames, which delays the reaction to input. Without a window, the queue could grow to gigabytes.
void Present() {
  if (state.lastDrawn) {
    constexpr GLuint64 kTimeoutNanoseconds = 100'000'000;
    glClientWaitSync(state.lastDrawn, GL_SYNC_FLUSH_COMMANDS_BIT, kTimeoutNanoseconds);
    glDeleteSync(state.lastDrawn);
  }
  if (!state.settings.isOffscreen) SwapBuffers();
  state.lastDrawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

}  // namespace

bool Renderer::Open(const Settings& settings) {
  Close();
  state.settings = settings;
  if (!OpenWindow(settings)) {
    Log::Warning("[Renderer] No pictures: {0}", SDL_GetError());
    Close();
    return false;
  }
  gpu::BeginSession();
  if (epoxy_has_gl_extension("GL_KHR_debug")) {
    glEnable(GL_DEBUG_OUTPUT_SYNCHRONOUS);
    glDebugMessageCallback(&OnDriverMessage, nullptr);
  }
  if (!settings.isOffscreen) SDL_GL_GetDrawableSize(state.window, &state.settings.width, &state.settings.height);
  SetVsync(settings.isVsync);
  MakeFramebuffer();
  state.isSoftwareRendered = IsSoftwareRendered();
  // A software renderer allocates and frees large buffers in each frame.
  if (state.isSoftwareRendered) KeepFreeMemory();
  MakeFlat();
  SceneDrawer::Open();
  SetQuality(quality);
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  FrameLoop::OnDraw.Add(&Renderer::DrawFrame);
  Log::Info("[Renderer] {0}, {1} x {2}", reinterpret_cast<const char*>(glGetString(GL_RENDERER)), state.settings.width,
            state.settings.height);
  return true;
}

void Renderer::Close() {
  if (IsOpen()) {
    Texture::FetchAll();
    Mesh::FetchAll();
  }
  SceneDrawer::Close();
  gpu::EndSession();
  const Settings settings = state.settings;
  if (state.context) SDL_GL_DeleteContext(state.context);
  if (state.window) SDL_DestroyWindow(state.window);
  state = State();
  state.settings = settings;
}

bool Renderer::IsOpen() {
  return state.context != nullptr;
}
bool Renderer::IsMinimized() {
  return IsOpen() && (SDL_GetWindowFlags(state.window) & SDL_WINDOW_MINIMIZED);
}
bool Renderer::HasFocus() {
  return !IsOpen() || state.settings.isOffscreen || (SDL_GetWindowFlags(state.window) & SDL_WINDOW_INPUT_FOCUS);
}
int Renderer::Width() {
  return state.settings.width;
}
int Renderer::Height() {
  return state.settings.height;
}

void Renderer::Resize(int width, int height) {
  if (width <= 0 || height <= 0 || (width == Width() && height == Height())) return;
  state.settings.width = width;
  state.settings.height = height;
  if (IsOpen()) {
    int currentWidth = 0, currentHeight = 0;
    SDL_GL_GetDrawableSize(state.window, &currentWidth, &currentHeight);
    if (currentWidth != width || currentHeight != height) SDL_SetWindowSize(state.window, width, height);
    MakeFramebuffer();
  }
  OnResized(width, height);
}

bool Renderer::IsVsync() {
  return IsOpen() && !state.settings.isOffscreen && !IsMinimized() && SDL_GL_GetSwapInterval() != 0;
}
void Renderer::SetVsync(bool isOn) {
  state.settings.isVsync = isOn;
  state.swapInterval = isOn && !state.settings.isOffscreen ? 1 : 0;
  if (IsOpen()) SDL_GL_SetSwapInterval(state.swapInterval);
}
int Renderer::RefreshesAFrame(int refreshRate, int framesASecond) {
  // Adds 2 Hz, because some screens report 59 Hz instead of 60.
  return framesASecond > 0 ? std::max(1, (refreshRate + 2) / framesASecond) : 1;
}

bool Renderer::IsFullScreen() {
  return IsOpen() && (SDL_GetWindowFlags(state.window) & SDL_WINDOW_FULLSCREEN);
}
void Renderer::SetFullScreen(bool isFull) {
  if (!state.window || state.settings.isOffscreen) return;
  SDL_SetWindowFullscreen(state.window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
std::pair<int, int> Renderer::WindowSize() {
  int width = Width(), height = Height();
  if (IsOpen()) SDL_GetWindowSize(state.window, &width, &height);
  return {width, height};
}
void Renderer::SetIcon(std::span<const uint32_t> pixels, int side) {
  if (!IsOpen()) return;
  SDL_Surface* const icon = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(pixels.data()), side, side, 32,
                                                               4 * side, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(state.window, icon);
  SDL_FreeSurface(icon);
}

bool Renderer::IsWindowSoftwareRendered() {
  return IsOpen() && !state.settings.isOffscreen && IsSoftwareRendered();
}
int Renderer::Quality() {
  return quality;
}
float Renderer::SceneScale() {
  return IsOpen() ? SceneDrawer::ResolutionScale() : 1;
}
void Renderer::SetQuality(int level) {
  quality = Clamp(level, 0, 3);
  if (!IsOpen()) return;
  SceneDrawer::SetQuality(std::min(quality, IsWindowSoftwareRendered() ? 1 : 3), IsSoftwareRendered());
  // All shaders are compiled now. Releasing the compiler frees a few megabytes, until the next one is compiled.
  if (epoxy_has_gl_extension("GL_ARB_ES2_compatibility")) glReleaseShaderCompiler();
}
int Renderer::RefreshRate() {
  SDL_DisplayMode mode{};
  const bool isKnown = IsOpen() && SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(state.window), &mode) == 0;
  return isKnown && mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

void Renderer::DrawFrame() {
  if (!IsOpen() || IsMinimized()) return;
  const auto start = std::chrono::steady_clock::now();
  gpu::cost = {};
  int width = 0, height = 0;
  if (!state.settings.isOffscreen) {
    SDL_GL_GetDrawableSize(state.window, &width, &height);
    Resize(width, height);
  }
  // Collect the 2D triangles first, because the scene need not be drawn if they cover it.
  state.isCovered = false;
  state.isInDraw2D = true;
  OnDraw2D();
  OnDrawAbove();
  state.isInDraw2D = false;

  const bool isFilled = SceneDrawer::DrawAll(state.picture, Width(), Height(), state.isCovered);
  glBindFramebuffer(GL_FRAMEBUFFER, state.picture);
  if (!isFilled) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  DrawBatches();
  const std::chrono::duration<float, std::milli> time = std::chrono::steady_clock::now() - start;
  state.lastFrame = {gpu::cost.drawCalls, gpu::cost.shaderChanges, gpu::cost.triangles, time.count()};

  if (!state.settings.isOffscreen) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, state.picture);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
  }
  Present();
  gpu::FreeDropped();
}

void Renderer::Draw2D(std::span<const Vertex2D> vertices, std::span<const uint32_t> indices, Texture* texture,
                      const Rect& clip, Blend2D blend) {
  if (!state.isInDraw2D || indices.empty() || clip.width <= 0 || clip.height <= 0) return;
  const unsigned handle = (texture ? *texture : *state.white).GpuHandle();
  if (blend == Blend2D::Over && indices.size() == 6 &&
      CoversScreen(vertices, texture ? *texture : *state.white, clip)) {
    state.isCovered = true;
    state.batches.clear();
  }
  const auto firstVertex = static_cast<uint32_t>(state.vertices.size());
  const int firstIndex = static_cast<int>(state.indices.size());
  state.vertices.insert(state.vertices.end(), vertices.begin(), vertices.end());
  state.indices.resize(firstIndex + indices.size());
  std::ranges::transform(indices, state.indices.begin() + firstIndex,
                         [firstVertex](uint32_t index) { return index + firstVertex; });
  if (!state.isSoftwareRendered) return AddToBatch(handle, clip, blend, firstIndex, static_cast<int>(indices.size()));
  // In software, reading a texture is expensive for every pixel. Avoid it where the rectangle is transparent or has a
  // single colour.
  for (int first = firstIndex; first < std::ssize(state.indices); first += 6) {
    const auto triangles =
        std::span(state.indices).subspan(first).first(std::min<size_t>(6, state.indices.size() - first));
    const std::optional<uint32_t> texel = OnlyTexelOf(triangles, texture ? *texture : *state.white);
    if (texel && *texel >> 24 == 0) continue;
    AddToBatch(texel == 0xffffffff ? 0 : handle, clip, blend, first, static_cast<int>(triangles.size()));
  }
}

const Renderer::FrameCost& Renderer::LastFrame() {
  return state.lastFrame;
}

std::unique_ptr<Texture> Renderer::Capture() {
  if (!IsOpen()) return nullptr;
  const int width = Width(), height = Height();
  std::vector<uint32_t> pixels(static_cast<size_t>(width) * height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, state.picture);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  // OpenGL returns the bottom row first, but a texture starts with the top row.
  const auto startOf = [&](ptrdiff_t row) { return pixels.begin() + row * width; };
  for (int row = 0; row < height / 2; ++row)
    std::swap_ranges(startOf(row), startOf(row + 1), startOf(height - 1 - row));
  for (uint32_t& pixel : pixels) pixel |= 0xff000000;
  return Texture::FromPixels(width, height, std::move(pixels));
}

}  // namespace engine
