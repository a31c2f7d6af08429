/*
 * Blends motions that stand at points of a plane, with weights that depend on where the blend
 * parameter lies. The trees are read from JSON with a motion type whose output is text, so a check
 * can compare names, weights and times directly. The weight function is also tested alone.
 */
#include "game/animation/states/CustomBlendTree.h"

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/json/Json.h"

using namespace engine;

namespace {

struct Output {
  std::vector<std::string> texts;
  void Add(const Output& other) { texts.insert(texts.end(), other.texts.begin(), other.texts.end()); }
};

// A motion for the blend tree. Its output is a text with the motion's name, weight and time.
struct Move {
  std::string name;
  Output GetWeighted(float weight, float time) const { return {{Format("{0} {1} at {2}", name, weight, time)}}; }
  static void Describe(ClassBuilder<Move>& is) { is.Fields<&Move::name>(); }
};

std::vector<std::string> Blend(std::string_view json, Vec2 at) {
  auto tree = FromJson<CustomBlendTree<Move>>(json);
  tree.blendParameterX = at.x;
  tree.blendParameterY = at.y;
  return tree.GetOutput(0.5f).texts;
}
using Texts = std::vector<std::string>;

}  // namespace

TEST(CustomBlendTree, WeighsItsItemsByTheirPlaces) {
  const char* const pair = R"({ "items": [{ "name": "Stand" }, { "name": "Run" }], "positions": [[0, 0], [1, 0]] })";
  EXPECT_EQ(Blend(pair, {0.25f, 0}), (Texts{"Stand 0.75 at 0.5", "Run 0.25 at 0.5"}));
  // Beyond the end of the line the nearest item takes the whole weight. The other item still gives
  // an output, with a weight of 0.
  EXPECT_EQ(Blend(pair, {-1, 3}), (Texts{"Stand 1 at 0.5", "Run 0 at 0.5"}));
  EXPECT_EQ(Blend(pair, {2, 0}), (Texts{"Stand 0 at 0.5", "Run 1 at 0.5"}));
  // A single item needs no position and has the full weight everywhere.
  EXPECT_EQ(Blend(R"({ "items": [{ "name": "Jump" }] })", {7, 7}), Texts{"Jump 1 at 0.5"});
  EXPECT_EQ(Blend("{}", {0, 0}), Texts());
}

TEST(BlendingUtility, GivesAThingAllTheWeightWhereItStands) {
  const std::vector<Vec2> points{{0, 0}, {1, 0}, {0, 1}, {-1, -1}};
  for (size_t i = 0; i < points.size(); ++i) {
    std::vector<float> expected(points.size());
    // At a motion's own point its weight is exactly 1 and the others are exactly 0, so the vectors
    // can be compared without a tolerance.
    expected[i] = 1;
    EXPECT_EQ(BlendingUtility::Cartesian2D(points[i], points), expected);
  }
}
