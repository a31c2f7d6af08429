/*
 * Renders a scene from chosen viewpoints and joins the pictures into one PNG, one strip per row.
 * The camera is placed by fitting a box or by giving eye and target, then each picture is read
 * back as pixels and kept in memory until saving. Lines must be added before the picture they
 * belong to, because they are painted into its pixels right after rendering.
 */
#include "tools/viewer/Studio.h"

#include <fstream>

#include "engine/render/Sun.h"
#include "engine/render/Visual.h"
#include "engine/scene/Template.h"

using namespace engine;

Studio::Studio(int width, int height) : _width(width), _height(height) {
  if (!Sun::Current()) _sun = Templates::Instantiate("LateSun");
  // Loops over a copy, so that disabling a camera cannot disturb the list being walked.
  for (Camera* camera : std::vector(Camera::Active())) camera->SetEnabled(false);
  _camera = &SceneObject::Create("Camera").AddComponent<Camera>();
}

void Studio::AddFloor(float height) {
  Templates::Instantiate("Models/Props/Paving")->SetPosition({0, height, 0});
}

Bounds Studio::BoundsAround(const SceneObject& thing) {
  // Stays empty until the first visual, so the origin is not drawn into the box by mistake. A
  // thing without visuals gets a default box at the origin.
  std::optional<Bounds> all;
  for (const Visual* visual : thing.GetComponentsInChildren<Visual>()) {
    all ? all->Encapsulate(visual->WorldBounds()) : static_cast<void>(all = visual->WorldBounds());
  }
  return all.value_or(Bounds{{}, Vec3::One()});
}

void Studio::Frame(const Bounds& bounds, float yaw, float pitch) {
  constexpr float kFieldOfView = 24, kMargin = 1.06f;
  const Quat look = Quat::Euler(pitch, 180 + yaw, 0);
  const float up = std::tan(kFieldOfView * kDegToRad / 2) / kMargin, across = up * _width / _height;
  float distance = 0;
  for (int i = 0; i < 8; ++i) {
    const Vec3 corner =
        look.Inverse() * (bounds.extents * Vec3{i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, i & 4 ? 1.f : -1.f});
    // In view space a corner lies at depth distance + z, so it fits if |x| / (distance + z) <=
    // across, and likewise for y. For a square picture and the corner (1, 1, -1), up is about 0.2,
    // which gives 1 / 0.2 + 1 = 6.
    distance = std::max({distance, std::fabs(corner.x) / across - corner.z, std::fabs(corner.y) / up - corner.z});
  }
  Stand(bounds.center - look * Vec3::Forward() * distance, bounds.center, kFieldOfView);
  // Must follow Stand, which resets the near plane to 0.03.
  _camera->nearPlane = std::max(distance / 20, 0.01f);
  _camera->farPlane = std::max(500.0f, distance * 3);
  // Null if the scene brought its own sun, whose direction and shadows are then left alone.
  if (!_sun) return;
  // The sun turns with the camera, so that every side is lit.
  _sun->SetEulerAngles({30, 180 + yaw + 42, 0});
  Sun::Current()->shadowDistance = distance * 3;
}

void Studio::Stand(const Vec3& eye, const Vec3& target, float fieldOfView) {
  _camera->Owner().SetPosition(eye);
  _camera->Owner().LookAt(target);
  _camera->fieldOfView = fieldOfView;
  _camera->nearPlane = 0.03f;
}

void Studio::TakePicture() {
  if (_rows.empty()) BeginRow();
  _rows.back().push_back(_camera->RenderToTexture(_width, _height)->Pixels());
  // Lines stay for later pictures too, until ClearLines.
  for (const Line& line : _lines) DrawLine(line, _rows.back().back());
}

void Studio::AddLine(const Vec3& from, const Vec3& to, const Color& color) {
  _lines.push_back({from, to, color});
}

void Studio::DrawLine(const Line& line, std::vector<uint32_t>& pixels) const {
  const Vec3 from = _camera->WorldToViewport(line.from), to = _camera->WorldToViewport(line.to);
  // A line with either end behind the camera is dropped whole, not clipped.
  if (from.z <= 0 || to.z <= 0) return;
  const auto byte = [](float share) { return static_cast<uint32_t>(RoundToInt(Clamp01(share) * 255)); };
  const uint32_t color = byte(line.color.r) | byte(line.color.g) << 8 | byte(line.color.b) << 16;
  const int steps = _width + _height;
  for (int step = 0; step <= steps; ++step) {
    const Vec3 point = Lerp(from, to, static_cast<float>(step) / static_cast<float>(steps));
    // Viewport y runs up, but pixel rows run down.
    const int x = RoundToInt(point.x * _width), y = RoundToInt((1 - point.y) * _height);
    if (x >= 0 && x < _width && y >= 0 && y < _height) pixels[y * _width + x] = color;
  }
}

bool Studio::Save(const std::string& file) const {
  size_t columns = 0;
  for (const auto& row : _rows) columns = std::max(columns, row.size());
  const size_t width = columns * _width;
  std::vector<uint32_t> sheet(width * _rows.size() * _height, 0xff202020);
  for (size_t row = 0; row < _rows.size(); ++row) {
    for (size_t column = 0; column < _rows[row].size(); ++column) {
      // Leaves a dark line between neighbouring pictures.
      const int right = _width - (column + 1 < columns), bottom = _height - (row + 1 < _rows.size());
      for (int y = 0; y < bottom; ++y) {
        std::transform(&_rows[row][column][y * _width], &_rows[row][column][y * _width] + right,
                       &sheet[(row * _height + y) * width + column * _width],
                       [](uint32_t pixel) { return pixel | 0xff000000; });
      }
    }
  }
  // Without pictures, returns before an existing file is overwritten.
  if (sheet.empty()) return false;
  std::ofstream stream(file, std::ios::binary);
  stream << Texture::FromPixels(width, _rows.size() * _height, std::move(sheet))->ToPng();
  // Closing first flushes the data, so the result also covers late write errors.
  stream.close();
  return static_cast<bool>(stream);
}
