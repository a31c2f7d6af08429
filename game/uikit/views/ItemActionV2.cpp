/*
 * Switches a content object on or off until the component is destroyed.
 */
#include "game/uikit/views/ItemActionV2.h"

ENGINE_DESCRIBE(ItemActionV2) {
  is.Fields<&ItemActionV2::_content>();
}

void ItemActionV2::SetContentState(bool active) {
  if (!_isDestoyed && _content) _content->SetActive(active);
}
