#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/profile/LocalUser.h"

namespace {
void OnRefreshLiteResponse(const std::string& reply, AjaxRequest&) {
  LocalUser::Init(reply);
}
}  // namespace

void LocalUser::RequestRefreshLite() {
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INFO_URL));
  request->OnComplete.Add(&OnRefreshLiteResponse);
  Ajax::Request(request);
}
