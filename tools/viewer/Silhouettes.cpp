#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/base/Format.h"
#include "engine/base/TaskQueue.h"
#include "engine/base/Usage.h"
#include "engine/device/App.h"
#include "engine/render/Mesh.h"
#include "engine/render/Visual.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/animation/weapon/Holds.h"
#include "game/core/GameIdentity.h"

using namespace engine;

// Draws the outline of each weapon's model as an icon for the battle's HUD. Run it after a model has changed:
//
//   tools/run silhouettes assets

namespace {

constexpr int kWidth = 96, kHeight = 48;  // size of an icon, in the units of its coordinates
constexpr int kFine = 8;                  // the outline is traced on a grid with this many cells per unit
constexpr float kTolerance = 0.16f;       // units by which a simplified edge may miss the outline
constexpr float kMinArea = 0.8f;          // parts and holes with a smaller area are left out

using Cell = std::pair<int, int>;
using Outline = std::vector<Vec2>;

float Cross(Vec2 a, Vec2 b) {
  return a.x * b.y - a.y * b.x;
}

// Returns the corners of all triangles in metres, as seen from the right: forwards is to the right, and y runs down.
// Blades are modelled upright, and are shown lying with their edge below.
std::vector<Vec2> SideView(const SceneObject& model, bool isBlade) {
  std::vector<Vec2> corners;
  for (const Visual* const visual : model.GetComponentsInChildren<Visual>()) {
    const Mesh* const mesh = visual->DrawnMesh();
    if (!mesh) continue;
    for (const uint32_t index : mesh->Indices()) {
      const Vec3 place = visual->Owner().TransformPoint(mesh->GetPositions()[index]);
      corners.push_back(isBlade ? Vec2{place.y, place.z} : Vec2{place.z, -place.y});
    }
  }
  return corners;
}

// Centres and scales the outline. Its length grows with the square root of the weapon's length, so that a pistol is
// smaller than a rifle, but still legible.
void FitToCells(std::vector<Vec2>& corners) {
  Vec2 min = corners.front(), max = min;
  for (const Vec2 corner : corners) {
    min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
    max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
  }
  const Vec2 size = max - min;
  const float scale = std::min({(kWidth - 2) / size.x, (kHeight - 8) / size.y, 104 / std::sqrt(size.x)});
  for (Vec2& corner : corners) corner = ((corner - (min + max) / 2) * scale + Vec2{kWidth, kHeight} / 2) * kFine;
}

// Returns the edges between covered and free cells, from start to end point. The covered cell is on the right of each
// edge, seen in its direction.
std::multimap<Cell, Cell> Edges(const std::vector<Vec2>& corners) {
  constexpr int kColumns = kWidth * kFine, kRows = kHeight * kFine;
  std::vector<bool> isCovered(kColumns * kRows);
  for (size_t i = 0; i + 2 < corners.size(); i += 3) {
    const Vec2 a = corners[i], b = corners[i + 1], c = corners[i + 2];
    for (int y = FloorToInt(std::min({a.y, b.y, c.y})); y <= std::max({a.y, b.y, c.y}); ++y) {
      for (int x = FloorToInt(std::min({a.x, b.x, c.x})); x <= std::max({a.x, b.x, c.x}); ++x) {
        const Vec2 p{x + 0.5f, y + 0.5f};
        const auto [least, most] = std::minmax({Cross(b - a, p - a), Cross(c - b, p - b), Cross(a - c, p - c)});
        if ((least >= 0 && most > 0) || (most <= 0 && least < 0)) isCovered[y * kColumns + x] = true;
      }
    }
  }
  std::multimap<Cell, Cell> edges;
  for (int y = 1; y < kRows - 1; ++y) {
    for (int x = 1; x < kColumns - 1; ++x) {
      const int at = y * kColumns + x;
      if (!isCovered[at]) continue;
      if (!isCovered[at - kColumns]) edges.insert({{x, y}, {x + 1, y}});
      if (!isCovered[at + 1]) edges.insert({{x + 1, y}, {x + 1, y + 1}});
      if (!isCovered[at + kColumns]) edges.insert({{x + 1, y + 1}, {x, y + 1}});
      if (!isCovered[at - 1]) edges.insert({{x, y + 1}, {x, y}});
    }
  }
  return edges;
}

// Removes one closed outline from the edges, and returns it.
Outline TakeOutline(std::multimap<Cell, Cell>& edges) {
  Outline outline;
  for (auto edge = edges.begin(); edge != edges.end();) {
    const auto [from, to] = *edge;
    outline.push_back(Vec2{static_cast<float>(from.first), static_cast<float>(from.second)} / kFine);
    edges.erase(edge);
    edge = edges.find(to);
  }
  return outline;
}

// Writes the corners of a path without those that are nearly on a straight line, and without the last one.
void WriteCorners(std::span<const Vec2> way, std::string& text) {
  const Vec2 first = way.front(), along = (way.back() - first).Normalized();
  const auto miss = [&](Vec2 point) { return std::abs(Cross(along, point - first)); };
  const auto farthest = std::ranges::max_element(way, {}, miss);
  if (miss(*farthest) <= kTolerance) {
    text += Format(" {0} {1}", std::round(first.x * 10) / 10, std::round(first.y * 10) / 10);
    return;
  }
  WriteCorners({way.begin(), farthest + 1}, text);
  WriteCorners({farthest, way.end()}, text);
}

std::string SignOf(const std::string& name, std::vector<Vec2> corners) {
  FitToCells(corners);
  std::string parts, holes;
  for (auto edges = Edges(corners); !edges.empty();) {
    Outline outline = TakeOutline(edges);
    outline.push_back(outline.front());
    float area = 0;  // negative for a hole
    for (size_t i = 1; i < outline.size(); ++i) area += Cross(outline[i - 1], outline[i]) / 2;
    if (std::abs(area) < kMinArea) continue;
    std::string& text = area > 0 ? parts : holes;
    text += area > 0 ? "  white poly" : "  cut poly";
    WriteCorners(std::span(outline).first(outline.size() / 2 + 1), text);
    WriteCorners(std::span(outline).subspan(outline.size() / 2), text);
    text += "\n";
  }
  return Format("{0}\n  size {1} {2}\n{3}{4}", name, kWidth, kHeight, parts, holes);
}

}  // namespace

int main(int argc, char** argv) {
  App::Start(GameIdentity({argv, argv + argc}));
  if (argc != 2 || !std::filesystem::is_directory(argv[1])) {
    return ShowUsage(argc, argv, "Usage: silhouettes ASSETS-FOLDER\nDraws the icons of all weapons again.\n");
  }
  const std::filesystem::path assets = argv[1];
  std::map<std::string, std::string> signs;
  for (const auto& file : std::filesystem::directory_iterator(assets / "Models/Weapons")) {
    const std::string name = file.path().stem().string();
    if (name == "Pieces") continue;
    const SceneObject* const model = Templates::Instantiate("Models/Weapons/" + name);
    if (!model) return 1;
    signs[name] = SignOf(name, SideView(*model, Holds::Of(name).isBlade));
  }
  std::ofstream out(assets / "signs/weapons.txt");
  out << "// Each weapon's outline, by its model's name. Drawn from the models by: tools/run silhouettes assets\n\n";
  for (const auto& [name, sign] : signs) out << sign;
  out.close();
  FrameLoop::Shutdown();
  TaskQueue::Shutdown();
  return out ? 0 : 1;
}
