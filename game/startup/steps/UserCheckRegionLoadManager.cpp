/*
 * Applies the saved region, asks the web server for its suggestion, and completes the step when
 * the request ends in either way. Run starts the request and InitServer_OnResponse finishes it;
 * `_savedRegion` links them, because a saved choice outranks the suggestion.
 */
#include "game/startup/steps/UserCheckRegionLoadManager.h"

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/records/JsonAuth.h"

using namespace engine;

namespace {

constexpr const char* kCountryKey = "uCont";

// Returns an empty response if the server refused, or if the text is malformed.
RegionResponse Read(const std::string& text) {
  try {
    const auto response = FromJson<RegionResponse>(text);
    if (response.result) return response;
  } catch (const JsonError& error) {
    // A malformed reply is reported but not passed on, so the caller handles it like a refusal and
    // the start-up continues.
    ExceptionAnalytic::Instance().AddException(std::runtime_error(Format("[UCRM] OnResp {0}", error.what())),
                                               ExceptionAnalytic::EA_TYPE::RegionManager);
  }
  return {};
}

}  // namespace

std::string UserCheckRegionLoadManager::GetUserSavedRegionKey() {
  return App::Identifier() + "uReg";
}

void UserCheckRegionLoadManager::Run() {
  _savedRegion = Preferences::GetString(GetUserSavedRegionKey());
  // Done before GetUrl builds the address of the request below.
  WebUrls::Instance().TryChangeRegion(_savedRegion);

  // The country from an earlier reply, if there is one. A saved "DE" adds "&ic=DE" to the address;
  // with nothing saved, the parameter is left out.
  const std::string country = Preferences::GetString(kCountryKey);
  Log::Info("[UserCheckRegionLoadManager] GetRegionFromServer {0}", country);
  const auto request =
      Ajax::GetRequest(WebUrls::GetUrl(UrlType::GET_REGION_URL, country.empty() ? "" : "&ic=" + Http::Encode(country)));
  for (AjaxEvent* end : {&request->OnComplete, &request->OnFail}) {
    end->Add(this, [this](const std::string& result, AjaxRequest&) { InitServer_OnResponse(result); });
  }
  Ajax::Ask(request);
}

void UserCheckRegionLoadManager::InitServer_OnResponse(const std::string& result) {
  Log::Info("[UserCheckRegionLoadManager] InitServer_OnResponse {0}", result);
  const RegionResponse response = Read(result);
  // Guarded, because an empty response would overwrite the setting with a default value.
  if (response.result) Configuration::SetAgeCheckValue(response.pas);
  if (!response.uc.empty()) {
    Preferences::SetString(kCountryKey, response.uc);
    Preferences::Save();
  }
  if (_savedRegion.empty()) WebUrls::Instance().TryChangeRegion(response.region);
  Log::Info("[UserCheckRegionLoadManager] InitServer_OnResponse complete {0}", response.region);
  Complete();
}
