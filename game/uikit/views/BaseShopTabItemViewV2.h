#pragma once

#include "engine/scene/SceneObject.h"

class BigPriceViewV2;

namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// What the offers on the shop's tabs have in common.
class BaseShopTabItemViewV2 : public engine::Component {
 public:
  virtual void OnItemClicked() = 0;
  static void Describe(engine::ClassBuilder<BaseShopTabItemViewV2>& is);

 protected:
  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Image> _icoSprite, _icoTex;
  engine::Ref<BigPriceViewV2> _buyBtnPriceView, _prevPriceView;
  engine::Ref<engine::SceneObject> _discountOrHitView, _popularityPanel;
};
