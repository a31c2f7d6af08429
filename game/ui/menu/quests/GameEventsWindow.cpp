#include "game/ui/menu/quests/GameEventsWindow.h"

ENGINE_DESCRIBE(GameEventsWindow) {
  is.Base<WindowBaseV2>();
}
