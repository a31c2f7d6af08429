#include "game/battle/views/ItemViews.h"

#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(BaseGrenadeViewController) {
  is.Fields<&BaseGrenadeViewController::SystemName>();
}
ENGINE_DESCRIBE(KillstreakSettings) {}
