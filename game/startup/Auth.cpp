#include "game/startup/Auth.h"

#include "engine/base/Log.h"
#include "game/net/web/WebUrls.h"

using namespace engine;

void Auth::SetSession(uint32_t userID, const std::string& key) {
  Log::MaskSecret(key);
  _userID = userID;
  _key = key;
  WebUrls::Instance().SetSessionKey(Format("ccid={0}&cckey={1}", userID, key));
}
