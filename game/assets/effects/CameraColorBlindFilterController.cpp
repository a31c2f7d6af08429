#include "game/assets/effects/CameraColorBlindFilterController.h"

#include "engine/render/Camera.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

namespace {

struct Eyes {
  float sees[3][3];   // colour matrix: converts a colour to what the colour-blind player sees
  float shift[3][3];  // colour matrix: converts the part of a colour that the player cannot see to visible colours
};
// Indexed by OptionsManager::ColorBlindFilterIndex: protanopia, deuteranopia and tritanopia (missing red, green or blue
// cones).
constexpr Eyes kEyes[] = {{{{0.152f, 1.053f, -0.205f}, {0.115f, 0.786f, 0.099f}, {-0.004f, -0.048f, 1.052f}},
                           {{0, 0, 0}, {0.5f, 1, 0}, {0.7f, 0, 1}}},
                          {{{0.367f, 0.861f, -0.228f}, {0.280f, 0.673f, 0.047f}, {-0.012f, 0.043f, 0.969f}},
                           {{0, 0, 0}, {0.5f, 1, 0}, {0.9f, 0, 1}}},
                          {{{1.256f, -0.077f, -0.179f}, {-0.078f, 0.931f, 0.147f}, {0.005f, 0.691f, 0.304f}},
                           {{1, 0, 0.7f}, {0, 1, 0.3f}, {0, 0, 0}}}};

Mat4 FilterFor(const Eyes& eyes) {
  Mat4 filter;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      for (int i = 0; i < 3; ++i) filter.m[row][column] += eyes.shift[row][i] * ((i == column) - eyes.sees[i][column]);
    }
  }
  return filter;
}

}  // namespace

void CameraColorBlindFilterController::OnStart() {
  OptionsManager::OnOptionChanged.Add(this, [this](OptionFieldType field, const OptionValue&) {
    if (field == OptionFieldType::ColorBlindFilterChanged) ReadOptions();
  });
  ReadOptions();
}

void CameraColorBlindFilterController::ReadOptions() const {
  Camera* const camera = GetComponent<Camera>();
  if (!camera) return;
  const int index = OptionsManager::ColorBlindFilterIndex();
  const bool isOn = OptionsManager::UseColorBlindFilter() && index >= 0 && index < std::ssize(kEyes);
  camera->filter = isOn ? std::optional(FilterFor(kEyes[index])) : std::nullopt;
}

ENGINE_DESCRIBE(CameraColorBlindFilterController) {}
