#include "game/net/realtime/Authentication.h"

#include "game/core/LocalAccount.h"
#include "game/core/config/Configuration.h"

engine::Dictionary AuthenticationTable() {
  return {{241, static_cast<int>(LocalAccount::SessionUserID)},
          {240, LocalAccount::SessionKey},
          {235, Configuration::ApplicationIntVersion()}};
}
