#include "game/platform/AppsFlyerWrapper.h"

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/device/Desk.h"
#include "engine/text/Localisation.h"
#include "game/core/LocalAccount.h"
#include "game/platform/AnalyticsSdk.h"

using namespace engine;

namespace {

void Send(std::string name, AnalyticEvent::Parameters data = {}) {
  const AnalyticEvent event{std::move(name), std::move(data)};
  Log::Info("[AppsFlyerWrapper] {0}", event);
  AttributionSdk::Get().LogEvent(event);
}

}  // namespace

void AppsFlyerWrapper::StartSDK(bool gdpr) {
  Log::Info("[AppsFlyerWrapper.StartSDK] gdpr={0}", gdpr);
  AttributionSdk::Get().Start(gdpr);
}

void AppsFlyerWrapper::SetCustomerUserId(int userID) {
  if (userID < 1) {
    Log::Error("[AppsFlyerWrapper.SetCustomerUserId] Wrong userID={0}.", userID);
    return;
  }
  Log::Info("[AppsFlyerWrapper.SetCustomerUserId] userID={0} ", userID);
  AttributionSdk::Get().SetUserId(ToText(userID));
}

void AppsFlyerWrapper::LogBuyIAPEvent(const std::string& iap, const std::string& isoCurrencyCode, double sum) {
  Send("af_purchase",
       {{"af_currency", isoCurrencyCode}, {"af_revenue", ToText(sum)}, {"af_quantity", "1"}, {"af_content_type", iap}});
}

void AppsFlyerWrapper::LogAdsWatchedEvent(const std::string& type) {
  Send("af_ad_watched", {{"af_content_id", type}});
}

void AppsFlyerWrapper::LogLevelUpEvent(int level, int trophy) {
  Send("af_level_achieved", {{"af_level", ToText(level)}, {"af_score", ToText(trophy)}});
}

void AppsFlyerWrapper::LogTutorialBeginEvent() {
  Send("af_tutorial_begin", {{"af_tutorial_id", "1"}});
}

void AppsFlyerWrapper::LogTutorialStepEvent(const std::string& step) {
  Send("af_tutorial_" + step, {{"af_tutorial_id", "1"}});
}

void AppsFlyerWrapper::LogTutorialCompleteEvent() {
  Send("af_tutorial_completion", {{"af_success", "true"}, {"af_tutorial_id", "1"}});
}

void AppsFlyerWrapper::RateUsEvent(const std::string& res) {
  Send("rateus_" + res);
}

void AppsFlyerWrapper::BattleMatchEvent(const std::string& step) {
  Send("match_" + step);
}

void AppsFlyerWrapper::LogOpenByInviteEvent(const std::string& msg) {
  Send("af_invite", {{"af_description", msg}});
}

void AppsFlyerWrapper::InviteFriend() {
  const std::string text = Localisation::Translate("Gui/inviteByDynamicLinkTitle",
                                                   {{"FRIEND_NAME", LocalAccount::Name}, {"GAME_NAME", App::Name()}});
  // The service makes the player's link; until it has, the invitation goes without one.
  Sharing::Get().Share(App::Name(), text, "", [](const Outcome& outcome, const std::string& target) {
    Log::Write(outcome ? LogLevel::Log : LogLevel::Error,
               Format("[AppsFlyerWrapper.InviteFriend] {0}, target={1}", outcome ? "Shared" : "Not shared", target));
  });
}
