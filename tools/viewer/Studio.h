#pragma once

#include <string>
#include <vector>

#include "engine/render/Camera.h"

// A floor in the late sun with a camera on it, and the rows of pictures that the camera has taken.
class Studio {
 public:
  // Without light and air of its own where the scene has a sun.
  Studio(int width, int height);

  engine::Camera& Lens() const { return *_camera; }
  void AddFloor(float height);
  static engine::Bounds BoundsAround(const engine::SceneObject& thing);
  // So that the box fills the picture. A yaw of 0 sees its front, one of 90 its right side.
  void Frame(const engine::Bounds& bounds, float yaw, float pitch);
  void Stand(const engine::Vec3& eye, const engine::Vec3& target, float fieldOfView);

  void BeginRow() { _rows.emplace_back(); }
  // Over everything in the next picture.
  void AddLine(const engine::Vec3& from, const engine::Vec3& to, const engine::Color& color);
  void ClearLines() { _lines.clear(); }
  void TakePicture();
  bool Save(const std::string& file) const;

 private:
  struct Line {
    engine::Vec3 from, to;
    engine::Color color;
  };
  void DrawLine(const Line& line, std::vector<uint32_t>& pixels) const;

  std::vector<Line> _lines;
  const int _width, _height;
  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::SceneObject> _sun;
  std::vector<std::vector<std::vector<uint32_t>>> _rows;
};
