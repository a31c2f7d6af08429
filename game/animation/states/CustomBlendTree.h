#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "game/animation/states/BlendingUtility.h"

// Blends animations that are placed on a plane, for example by the direction and speed of a movement. `Item` needs
// GetWeighted(weight, time), and its result needs Add(other).
template <class Item>
class CustomBlendTree {
 public:
  using Output = decltype(std::declval<const Item&>().GetWeighted(1.0f, 0.0f));

  const std::vector<Item>& Items() const { return _items; }
  const std::vector<engine::Vec2>& positions() const { return _positions; }  // the position of each item

  float blendParameterX = 0, blendParameterY = 0;

  Output GetOutput(float time) const {
    if (_items.empty()) return {};
    if (_items.size() == 1) return _items[0].GetWeighted(1, time);
    const std::vector<float> weights = BlendingUtility::Cartesian2D({blendParameterX, blendParameterY}, _positions);
    Output output = _items[0].GetWeighted(weights[0], time);
    for (size_t i = 1; i < _items.size(); ++i) output.Add(_items[i].GetWeighted(weights[i], time));
    return output;
  }

  static void Describe(engine::ClassBuilder<CustomBlendTree>& is) {
    is.template Fields<&CustomBlendTree::_items, &CustomBlendTree::_positions>();
    is.template Fields<&CustomBlendTree::blendParameterX, &CustomBlendTree::blendParameterY>();
  }

 private:
  std::vector<Item> _items;
  std::vector<engine::Vec2> _positions;
};
