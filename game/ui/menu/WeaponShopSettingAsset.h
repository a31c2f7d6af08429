#pragma once

#include "engine/storage/Asset.h"

// How the shop's viewer presents a weapon and its parts.
class WeaponShopSettingAsset : public engine::Asset {};
