/*
 * Replaces the renderer's own drawing with a handler that only draws in a battle, shortly before
 * and at the time of a screenshot. Each picture goes into the next cell of a sheet with 3 columns
 * and 4 rows, which is created for its first picture and saved when it is full or when the film is
 * destroyed.
 */
#include "tools/bots/Film.h"

#include <fstream>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "tools/bots/HeadlessGame.h"

using namespace engine;

namespace {

constexpr int kColumns = 3, kRows = 4;

}  // namespace

Film::Film(std::string file, float secondsApart) : _file(std::move(file)), _secondsApart(secondsApart) {
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  FrameLoop::OnDraw.Add(this, &Film::OnFrameDrawn);
}

Film::~Film() {
  if (_sheet) SaveSheet();
}

void Film::OnFrameDrawn() {
  // Parts of the image may show the state of the previous frame, so draw frames for this many seconds before each
  // screenshot.
  constexpr float kWarmUpSeconds = 0.1f;
  if (!HeadlessGame::IsInBattle() || Time::Now() < _nextPictureAt - kWarmUpSeconds) return;
  Renderer::DrawFrame();
  if (Time::Now() < _nextPictureAt) return;
  _nextPictureAt = Time::Now() + _secondsApart;
  const int width = Renderer::Width(), height = Renderer::Height();
  if (!_sheet) _sheet = Texture::Clear(kColumns * width, kRows * height);
  // Fills the sheet row by row: picture 7 goes to column 7 % 3 = 1 and row 7 / 3 = 2.
  _sheet->SetPixels(_pictures % kColumns * width, _pictures / kColumns * height, width, height,
                    Renderer::Capture()->Pixels());
  if (++_pictures == kColumns * kRows) SaveSheet();
}

void Film::SaveSheet() {
  std::ofstream(Format("{0}-{1}.png", _file, ++_sheets), std::ios::binary) << _sheet->ToPng();
  _sheet.reset();
  _pictures = 0;
}
