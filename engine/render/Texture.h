#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/storage/Asset.h"

namespace engine {

// A picture, from a file, made of pixels, or drawn by a camera. It works without a window too. Once it has been drawn,
// the GPU alone keeps its pixels, unless they change now and then.
class Texture : public Asset {
 public:
  static std::unique_ptr<Texture> FromPixels(int width, int height, std::vector<uint32_t> rgba);  // top row first
  // Takes no memory until somebody asks for its pixels or replaces them.
  static std::unique_ptr<Texture> Clear(int width, int height);
  static std::unique_ptr<Texture> FromPng(const std::string& bytes);  // null for a damaged picture
  ~Texture() override;

  int Width() const { return _width; }
  int Height() const { return _height; }
  // RGBA, red in the lowest byte, top row first. This may have to fetch them from the GPU.
  const std::vector<uint32_t>& Pixels() const;
  // Replaces a part; the GPU gets it before the next draw.
  void SetPixels(int x, int y, int width, int height, std::span<const uint32_t> rgba);
  // For one that is shown at about its own size: the GPU makes no smaller copies. Before it is first drawn.
  void KeepOneSize() { _hasOneSize = true; }
  // Replaces all of it for good, by as many: unlike one that keeps changing, it stays smooth when it is drawn small.
  void ReplacePixels(std::vector<uint32_t> rgba);
  std::string ToPng() const;

  // For a picture that can be had again. Whenever its memory is gone, a draw runs `bringBack`, which replaces the
  // pixels at once, or later: until then it is clear.
  void SetSource(Callback<> bringBack);
  bool IsGone() const { return _isGone; }
  void BringBack();
  // Takes the memory of pictures that have a source and were neither drawn nor filled for a while. Call it where the
  // screens before do not come back soon.
  static void FreeIdle();

  // The GPU's handle for the picture, brought up to date; for the renderer, while it is open.
  unsigned GpuHandle();
  // The same for drawing into it.
  unsigned RenderTargetHandle();
  // Fetches all that the GPU alone has, before its session ends. What cameras drew is given up.
  static void FetchAll();

 private:
  struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool IsEmpty() const { return right <= left || bottom <= top; }
  };

  bool IsOnGpu() const;
  void UploadToGpu(bool hasOneSize);
  void FreeCpuCopy();
  void GiveBack();

  int _width = 0, _height = 0;
  mutable std::vector<uint32_t> _pixels;  // none: the GPU has them, or it is clear
  mutable bool _isOnlyOnGpu = false;      // or newer there
  unsigned _handle = 0;                   // 0 until the first draw
  int _gpuSession = 0;                    // in which the handle was made: it dies with the window
  Area _stale;                            // what the GPU does not have yet
  Callback<> _bringBack;
  bool _hasSource = false;
  bool _isGone = false;  // nobody has asked the source yet
  int _lastUse = 0;      // the frame
  bool _hasOneSize = false;
  bool _isLive = false;  // changes while in use, so that smaller copies of it are not worth their making
};

}  // namespace engine
