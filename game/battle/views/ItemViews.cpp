#include "game/battle/views/ItemViews.h"

#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(KillstreakSettings) {}
