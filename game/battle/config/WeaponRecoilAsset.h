#pragma once

#include "engine/storage/Asset.h"

// How the camera kicks when a weapon fires.
class WeaponRecoilAsset : public engine::Asset {};
