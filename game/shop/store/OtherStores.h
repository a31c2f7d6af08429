#pragma once

// The game does not use this file yet. It is meant for phones and tablets.

#include "engine/json/Json.h"
#include "game/shop/store/CommonPurchase.h"

// Converts the products and purchases of other phones' stores, including the data that the web server needs to check
// them. A bridge to such a store needs nothing else from this folder.

namespace iOS {

CommonProductDetails ReadProduct(const engine::Json& json);
// Converts a purchase. If it has failed, the result has the store's error, and no data for the server's check.
CommonPurchase ReadPurchase(const engine::Json& json, const CommonProductDetails& details);

}  // namespace iOS

namespace Huawei {

CommonProductDetails ReadProduct(const engine::Json& json);
CommonPurchase ReadPurchase(const engine::Json& json, const CommonProductDetails& details);

}  // namespace Huawei
