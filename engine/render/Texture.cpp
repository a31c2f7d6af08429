/*
 * Holds a picture's pixels in main memory, on the GPU or in both, and moves them to where they are
 * needed. GpuHandle uploads them and drops the copy in main memory unless the texture is live;
 * Pixels reads them back. A handle only counts in the GPU session that created it, so in a new
 * session the pixels have to be uploaded again. Textures with a source can lose both copies in
 * FreeIdle and ask for their pixels at the next draw.
 */
#include "engine/render/Texture.h"

#include <epoxy/gl.h>
#include <png.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/render/Gpu.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

constexpr int kMaxSide = 16384;

[[maybe_unused]] const bool isRegistered =
    (Resources::RegisterReader(typeid(Texture), {".png"},
                               [](const std::string& bytes, const std::string&) -> std::unique_ptr<Asset> {
                                 return Texture::FromPng(bytes);
                               }),
     true);

// Textures whose pixels are only stored on the GPU.
auto& GpuOnlyTextures() {
  // Never deleted, so that textures destroyed while the program exits can still remove themselves.
  static auto& left = *new gpu::Register<const Texture>;
  return left;
}
auto& ReloadableTextures() {
  static auto& all = *new gpu::Register<Texture>;
  return all;
}

}  // namespace

std::unique_ptr<Texture> Texture::FromPixels(int width, int height, std::vector<uint32_t> rgba) {
  // The cast comes before the multiplication, because a product such as 50000 x 50000 does not fit
  // an int.
  if (width <= 0 || height <= 0 || rgba.size() != static_cast<size_t>(width) * height) {
    Log::Error("[Texture] {0} pixels do not make a picture of {1} x {2}", rgba.size(), width, height);
    return nullptr;
  }
  auto texture = std::make_unique<Texture>();
  texture->_width = width;
  texture->_height = height;
  texture->_pixels = std::move(rgba);
  return texture;
}

std::unique_ptr<Texture> Texture::Clear(int width, int height) {
  auto texture = std::make_unique<Texture>();
  texture->_width = std::max(width, 1);
  texture->_height = std::max(height, 1);
  return texture;
}

std::unique_ptr<Texture> Texture::FromPng(const std::string& bytes) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  std::vector<uint32_t> pixels;
  bool isRead = png_image_begin_read_from_memory(&image, bytes.data(), bytes.size());
  if (isRead) {
    // Set after the header was read, because that call fills in the file's own format. The final
    // read then converts to this one.
    image.format = PNG_FORMAT_RGBA;
    // Checked before the pixels are allocated. At the limit, they already take 16384 x 16384 x 4
    // bytes, which is 1 GiB.
    isRead = image.width <= kMaxSide && image.height <= kMaxSide;
  }
  if (isRead) {
    pixels.resize(static_cast<size_t>(image.width) * image.height);
    isRead = png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr);
  }
  png_image_free(&image);
  if (!isRead) {
    Log::Error("[Texture] Not a readable PNG picture: {0}", image.message[0] ? image.message : "too large");
    return nullptr;
  }
  return FromPixels(static_cast<int>(image.width), static_cast<int>(image.height), std::move(pixels));
}

Texture::~Texture() {
  if (_hasSource) ReloadableTextures().Remove(*this);
  if (_isOnlyOnGpu) GpuOnlyTextures().Remove(*this);
  gpu::DropTexture(_handle, _gpuSession);
}

bool Texture::IsOnGpu() const {
  return _handle && _gpuSession == gpu::Session();
}

const std::vector<uint32_t>& Texture::Pixels() const {
  // Makes room for the read-back below. For a texture without content, the zeros are its
  // transparent pixels.
  if (_pixels.empty()) _pixels.resize(static_cast<size_t>(_width) * _height);
  if (std::exchange(_isOnlyOnGpu, false)) {
    GpuOnlyTextures().Remove(*this);
    // The session that held the pixels has ended, so they are lost and the texture becomes
    // transparent.
    if (!IsOnGpu()) return _pixels;
    glBindTexture(GL_TEXTURE_2D, _handle);
    glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, _pixels.data());
  }
  return _pixels;
}

void Texture::SetPixels(int x, int y, int width, int height, std::span<const uint32_t> rgba) {
  if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > _width || y + height > _height ||
      rgba.size() != static_cast<size_t>(width) * height) {
    Log::Error("[Texture] {0} pixels do not fit {1} x {2} at {3}, {4} of {5} x {6}", rgba.size(), width, height, x, y,
               _width, _height);
    return;
  }
  // Fetches the current pixels first. Without this, `_pixels` could be empty and the copy below
  // would write outside of it.
  Pixels();
  for (int row = 0; row < height; ++row) {
    std::copy_n(rgba.begin() + static_cast<ptrdiff_t>(row) * width, width,
                _pixels.begin() + static_cast<ptrdiff_t>(y + row) * _width + x);
  }
  _isLive = true;
  const Area part{x, y, x + width, y + height};
  // Grows to the box around all changes since the last upload: (0, 0)-(10, 10) and (20, 5)-(30,
  // 15) become (0, 0)-(30, 15). Unchanged pixels in between are sent again.
  _changedArea = _changedArea.IsEmpty()
                     ? part
                     : Area{std::min(_changedArea.left, part.left), std::min(_changedArea.top, part.top),
                            std::max(_changedArea.right, part.right), std::max(_changedArea.bottom, part.bottom)};
}

void Texture::ReplacePixels(std::vector<uint32_t> rgba) {
  if (rgba.size() != static_cast<size_t>(_width) * _height) {
    return Log::Error("[Texture] {0} pixels do not make a picture of {1} x {2}", rgba.size(), _width, _height);
  }
  // Also drops the handle, so the next GpuHandle uploads the whole picture and creates new
  // mipmaps.
  FreeMemory();
  _pixels = std::move(rgba);
  _isLive = _hasNoMipmaps = _isGone = false;
  // Counts as a use, so that FreeIdle does not free the new pixels before they can be drawn.
  _lastUse = Time::FrameCount();
}

void Texture::FreeMemory() {
  _pixels = std::vector<uint32_t>();  // assigning {} would keep the memory
  if (std::exchange(_isOnlyOnGpu, false)) GpuOnlyTextures().Remove(*this);
  gpu::DropTexture(std::exchange(_handle, 0), std::exchange(_gpuSession, 0));
}

void Texture::SetSource(Callback<> bringBack) {
  if (!std::exchange(_hasSource, true)) ReloadableTextures().Add(*this);
  _bringBack = std::move(bringBack);
  // A texture that has no pixels yet counts as gone at once, so its first draw already calls
  // `_bringBack`.
  _isGone = _pixels.empty() && !IsOnGpu();
}

void Texture::RequestReload() {
  // The flag is cleared before the call, so a source that delivers later is not asked again in
  // each frame.
  if (std::exchange(_isGone, false)) _bringBack();
}

void Texture::FreeIdle() {
  constexpr int kIdleFrames = 30;
  for (Texture* const texture : ReloadableTextures().All()) {
    // A texture last used in frame 100 can be freed from frame 130 on.
    if (texture->_isGone || Time::FrameCount() - texture->_lastUse < kIdleFrames) continue;
    texture->FreeMemory();
    texture->_isGone = true;
  }
}

std::string Texture::ToPng() const {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = _width;
  image.height = _height;
  image.format = PNG_FORMAT_RGBA;
  // This is an upper limit. Writing sets `size` to the bytes actually used, and the rest is cut
  // off.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string bytes(size, '\0');
  if (png_image_write_to_memory(&image, bytes.data(), &size, 0, Pixels().data(), 0, nullptr)) {
    bytes.resize(size);
    return bytes;
  }
  Log::Error("[Texture] Cannot write a PNG picture: {0}", image.message);
  return {};
}

unsigned Texture::GpuHandle() {
  _lastUse = Time::FrameCount();
  RequestReload();
  // The source has not delivered yet, or there never were pixels. One transparent pixel, shared by
  // all such textures, is drawn instead.
  if (_pixels.empty() && !(_isOnlyOnGpu && IsOnGpu())) {
    static Texture& clear = *FromPixels(1, 1, {0}).release();
    return clear.GpuHandle();
  }
  if (!IsOnGpu()) {
    const bool hasNoMipmaps = _isLive || _hasNoMipmaps;
    UploadToGpu(hasNoMipmaps);
    if (!hasNoMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    // A live texture keeps its copy in main memory, because SetPixels would otherwise have to read
    // it back each time.
    if (!_isLive) {
      FreeCpuCopy();
      GpuOnlyTextures().Add(*this);
    }
  } else if (!_changedArea.IsEmpty()) {
    glBindTexture(GL_TEXTURE_2D, _handle);
    // The texture may have been uploaded with mipmaps before its first SetPixels. They would now
    // show the old picture, so only the full size is used.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    // Makes OpenGL step by whole rows of the picture although the part is narrower. It is reset
    // below because it would also affect other uploads.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, _width);
    glTexSubImage2D(GL_TEXTURE_2D, 0, _changedArea.left, _changedArea.top, _changedArea.right - _changedArea.left,
                    _changedArea.bottom - _changedArea.top, GL_RGBA, GL_UNSIGNED_BYTE,
                    &_pixels[static_cast<size_t>(_changedArea.top) * _width + _changedArea.left]);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  }
  _changedArea = {};
  return _handle;
}

// Leaves the texture bound, which the callers rely on for their next OpenGL calls. Without pixels
// it only reserves the memory, as for a render target.
void Texture::UploadToGpu(bool hasNoMipmaps) {
  _gpuSession = gpu::Session();
  glGenTextures(1, &_handle);
  glBindTexture(GL_TEXTURE_2D, _handle);
  // Set this first, because some drivers allocate the mipmaps together with the texture.
  if (hasNoMipmaps) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               _pixels.empty() ? nullptr : _pixels.data());
}

void Texture::FreeCpuCopy() {
  _pixels = std::vector<uint32_t>();  // assigning {} would keep the memory
  _changedArea = {};
  _isOnlyOnGpu = true;
}

unsigned Texture::RenderTargetHandle() {
  IsOnGpu() ? glBindTexture(GL_TEXTURE_2D, _handle) : UploadToGpu(true);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  _isLive = true;
  // Rendering will make any copy in main memory outdated, so Pixels has to read from the GPU
  // afterwards.
  FreeCpuCopy();
  return _handle;
}

void Texture::FetchAll() {
  // Has to run while the session is still current, since Pixels cannot read from an ended one.
  for (const Texture* texture : GpuOnlyTextures().All()) texture->Pixels();
}

}  // namespace engine
