#include "game/profile/user/SignedChange.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/web/Ajax.h"

using namespace engine;

namespace {

SignedChange::Reply Read(const std::string& text) {
  try {
    return {text, FromJson<std::optional<JSON_SendToGMRequest>>(text)};
  } catch (const JsonError& error) {
    Log::Error("[SignedChange] The reply cannot be read: {0}", error.what());
    return {text, std::nullopt};
  }
}

}  // namespace

bool SignedChange::Send(Callback<const Reply&> done) const {
  const auto request = isDelayed ? Ajax::GetRequestDelayed(url) : Ajax::GetRequest(url);
  request->OnComplete.Add(request.get(), [passOn = operation, done](const std::string& text, AjaxRequest&) {
    const Reply reply = Read(text);
    if (reply.IsAccepted()) (ConnectionManager::GMNetworkManager().*passOn)(reply.record->gmreq);
    done(reply);
  });
  request->OnFail.Add(request.get(), [done](const std::string&, AjaxRequest&) { done({}); });
  return Ajax::Request(request);
}
