#pragma once

#include <memory>
#include <string>

#include "engine/base/Object.h"

namespace engine {
class Texture;
}

// Takes a picture of what the player has on his screen, again and again, and lays them out in sheets.
class Film : public engine::Object {
 public:
  // Needs an open renderer, which draws nothing else from then on. Sheets are FILE-1.png and so on.
  Film(std::string file, float secondsApart);
  ~Film();

 private:
  void OnFrameDrawn();
  void SaveSheet();

  const std::string _file;
  const float _secondsApart;
  float _next = 0;
  std::unique_ptr<engine::Texture> _sheet;
  int _pictures = 0;  // on it
  int _sheets = 0;    // that are saved
};
