/*
 * Registers the popup for the engine with its base's description only.
 */
#include "game/ui/menu/lobby/BannedUserPopup.h"

ENGINE_DESCRIBE(BannedUserPopup) {
  is.Base<PopupInfoV2>();
}
