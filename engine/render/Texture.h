#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/storage/Asset.h"

namespace engine {

// An image, loaded from a file, created from pixels, or rendered by a camera. It also works without a window. After it
// was first drawn, its pixels are only kept on the GPU, unless they change regularly.
class Texture : public Asset {
 public:
  static std::unique_ptr<Texture> FromPixels(int width, int height, std::vector<uint32_t> rgba);  // top row first
  // Creates a transparent texture. It allocates no memory until its pixels are read or replaced.
  static std::unique_ptr<Texture> Clear(int width, int height);
  static std::unique_ptr<Texture> FromPng(const std::string& bytes);  // null if the data is damaged
  ~Texture() override;

  int Width() const { return _width; }
  int Height() const { return _height; }
  // The pixels as RGBA, red in the lowest byte, top row first. May read them back from the GPU.
  const std::vector<uint32_t>& Pixels() const;
  // Replaces a part. The GPU receives it before the next draw.
  void SetPixels(int x, int y, int width, int height, std::span<const uint32_t> rgba);
  // Creates no mipmaps, for a texture that is shown at about its own size. Call it before the first draw.
  void DisableMipmaps() { _hasNoMipmaps = true; }
  // Replaces all pixels; the size must be the same. Use it if they rarely change: unlike SetPixels, it keeps the
  // mipmaps, which make the texture smooth at small sizes.
  void ReplacePixels(std::vector<uint32_t> rgba);
  std::string ToPng() const;

  // Sets a function that restores the pixels after their memory was freed. The next draw calls `bringBack`, which may
  // replace the pixels immediately or later. Until then the texture is transparent.
  void SetSource(Callback<> bringBack);
  bool IsGone() const { return _isGone; }
  void RequestReload();
  // Frees the memory of textures that have a source and were not used recently. Call this between the menu and a
  // battle, because each needs other textures.
  static void FreeIdle();

  // The GPU handle with the current pixels. Only for the renderer, while it is open.
  unsigned GpuHandle();
  // Like GpuHandle, for rendering into the texture.
  unsigned RenderTargetHandle();
  // Reads back everything that is only stored on the GPU, before its session ends.
  static void FetchAll();

 private:
  struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool IsEmpty() const { return right <= left || bottom <= top; }
  };

  bool IsOnGpu() const;
  void UploadToGpu(bool hasNoMipmaps);
  void FreeCpuCopy();
  void FreeMemory();

  int _width = 0, _height = 0;
  mutable std::vector<uint32_t> _pixels;  // empty: they are on the GPU, or the texture is transparent
  mutable bool _isOnlyOnGpu = false;      // `_pixels` is empty or outdated, and the GPU has the current version
  unsigned _handle = 0;                   // 0 until the first draw
  int _gpuSession = 0;                    // the GPU session in which `_handle` is valid
  Area _changedArea;                      // the part that still has to be sent to the GPU
  Callback<> _bringBack;
  bool _hasSource = false;
  bool _isGone = false;  // there are no pixels, and `_bringBack` has not been called yet
  int _lastUse = 0;      // number of the frame in which it was last used
  bool _hasNoMipmaps = false;
  bool _isLive = false;  // changes regularly, so mipmaps are not worth creating
};

}  // namespace engine
