#include "game/net/realtime/Authentication.h"

#include "game/core/config/Configuration.h"
#include "game/startup/Auth.h"

engine::Dictionary AuthenticationTable() {
  return {{241, static_cast<int>(Auth::UserID())}, {240, Auth::Key()}, {235, Configuration::ApplicationIntVersion()}};
}
