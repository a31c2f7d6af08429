#pragma once

// Not in use yet: for phones and tablets.

#include "engine/json/Json.h"
#include "game/shop/store/CommonPurchase.h"

// How the stores of other phones write their products and purchases, and what the web server checks those by. A bridge
// to one of them needs no more than this.

namespace iOS {

CommonProductDetails ReadProduct(const engine::Json& json);
// One that failed has the store's reason, and nothing to check.
CommonPurchase ReadPurchase(const engine::Json& json, const CommonProductDetails& details);

}  // namespace iOS

namespace Huawei {

CommonProductDetails ReadProduct(const engine::Json& json);
CommonPurchase ReadPurchase(const engine::Json& json, const CommonProductDetails& details);

}  // namespace Huawei
