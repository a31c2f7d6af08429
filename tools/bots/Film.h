#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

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
  int _sheets = 0;
  std::vector<std::vector<uint32_t>> _pictures;
};
