#pragma once

#include <memory>
#include <string>

#include "engine/base/Object.h"

namespace engine {
class Texture;
}

// Takes screenshots of the player's screen at regular intervals, and arranges them in sheets.
class Film : public engine::Object {
 public:
  // The screenshots are saved in FILE-1.png, FILE-2.png and so on. The renderer must be open. From now on, it only
  // draws frames for the screenshots.
  Film(std::string file, float secondsApart);
  ~Film();

 private:
  void OnFrameDrawn();
  void SaveSheet();

  const std::string _file;
  const float _secondsApart;
  float _nextPictureAt = 0;
  std::unique_ptr<engine::Texture> _sheet;
  int _pictures = 0;  // number of pictures on the current sheet
  int _sheets = 0;    // number of saved sheets
};
