/*
 * Fetches the user document and passes it to ParseRefreshResponse if the server reports success
 * and the document contains `info`; otherwise the profile stays as it is.
 */
#include "engine/json/Json.h"
#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/profile/user/LocalUser.h"

void LocalUser::RequestRefreshLite() {
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INFO_URL));
  request->OnComplete.Add([](const std::string& reply, AjaxRequest&) {
    const auto document = engine::FromJson<JSON_LocalUserTotalInfo>(reply);
    if (document.result && document.info) ParseRefreshResponse(document);
  });
  Ajax::Request(request);
}
