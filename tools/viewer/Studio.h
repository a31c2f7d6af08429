#pragma once

#include <string>
#include <vector>

#include "engine/render/Camera.h"

// A lit floor with a camera. Takes pictures, and saves them in rows as one image.
class Studio {
 public:
  // Adds sun and fog unless the scene already has a sun.
  Studio(int width, int height);

  engine::Camera& Lens() const { return *_camera; }
  void AddFloor(float height);
  static engine::Bounds BoundsAround(const engine::SceneObject& thing);
  // Places the camera so that `bounds` fills the picture. Yaw 0 shows the front, 90 the right side.
  void Frame(const engine::Bounds& bounds, float yaw, float pitch);
  void Stand(const engine::Vec3& eye, const engine::Vec3& target, float fieldOfView);

  void BeginRow() { _rows.emplace_back(); }
  // Adds a line that is drawn over the next picture.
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
