/*
 * Starts a new probe of the network, unless the previous one is still running.
 */
#include "game/net/servers/NetworkTypeCheckerHelper.h"

#include "engine/base/Log.h"

void NetworkTypeCheckerHelper::Refresh() {
  if (_checker.IsChecking())
    return engine::Log::Info("[NetworkTypeCheckerHelper.Refresh()] Refresh sevrers in progress");
  _checker.Run();
}
