#pragma once

#include "engine/storage/Asset.h"

// Where the bones of a skin lie that is built unlike the others.
class BoneProportionsData : public engine::Asset {};
