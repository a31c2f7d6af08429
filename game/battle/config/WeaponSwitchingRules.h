#pragma once

#include "engine/storage/Asset.h"

// Which weapon a fighter changes to by itself.
class WeaponSwitchingRules : public engine::Asset {};
