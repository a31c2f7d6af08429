#include "tools/bots/Film.h"

#include <algorithm>
#include <fstream>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "tools/bots/Arena.h"

using namespace engine;

namespace {

constexpr int kColumns = 3, kRows = 4;

}  // namespace

Film::Film(std::string file, float secondsApart) : _file(std::move(file)), _secondsApart(secondsApart) {
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  FrameLoop::OnDraw.Add(this, &Film::OnFrameDrawn);
}

Film::~Film() {
  if (!_pictures.empty()) SaveSheet();
}

void Film::OnFrameDrawn() {
  constexpr float kWarmUp = 0.1f;  // some displays tell of the picture before
  if (!Arena::IsInBattle() || Time::Now() < _next - kWarmUp) return;
  Renderer::DrawFrame();
  if (Time::Now() < _next) return;
  _next = Time::Now() + _secondsApart;
  const auto pixels = Renderer::Capture()->Pixels();
  _pictures.emplace_back(pixels.begin(), pixels.end());
  if (_pictures.size() == kColumns * kRows) SaveSheet();
}

void Film::SaveSheet() {
  const int width = Renderer::Width(), height = Renderer::Height();
  std::vector<uint32_t> sheet(kColumns * width * kRows * height, 0xff202020);
  for (size_t at = 0; at < _pictures.size(); ++at) {
    const size_t left = at % kColumns * width, top = at / kColumns * height;
    for (int y = 0; y < height; ++y)
      std::copy_n(&_pictures[at][y * width], width, &sheet[(top + y) * kColumns * width + left]);
  }
  _pictures.clear();
  std::ofstream(Format("{0}-{1}.png", _file, ++_sheets), std::ios::binary)
      << Texture::FromPixels(kColumns * width, kRows * height, std::move(sheet))->ToPng();
}
