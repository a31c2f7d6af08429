/*
 * Registers the fields that shop offers share, together with a click method that each concrete
 * offer has to implement.
 */
#include "game/uikit/views/BaseShopTabItemViewV2.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(BaseShopTabItemViewV2) {
  using Self = BaseShopTabItemViewV2;
  is.Fields<&Self::_nameLocLabel, &Self::_icoSprite, &Self::_icoTex, &Self::_buyBtnPriceView, &Self::_prevPriceView,
            &Self::_discountOrHitView, &Self::_popularityPanel>();
  is.Methods<&Self::OnItemClicked>();
}
