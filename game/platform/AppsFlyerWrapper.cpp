/*
 * Passes the game's events to the attribution service and logs what the service reports back.
 * StartSDK connects the handlers, starts the service and requests an invitation link, whose answer
 * is kept in InviteLink until InviteFriend shares it. Ordinary events go through one helper that
 * logs them first, while the user id and advert revenue go to the service directly.
 */
#include "game/platform/AppsFlyerWrapper.h"

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/device/SystemActions.h"
#include "engine/text/Localisation.h"
#include "game/core/LocalAccount.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/AnalyticsSdk.h"

using namespace engine;

namespace {

// Callers turn numbers into text before they get here, because this service takes only text
// values.
void Send(std::string name, AnalyticEvent::Parameters data = {}) {
  const AnalyticEvent event{std::move(name), std::move(data)};
  Log::Info("[AppsFlyerWrapper] {0}", event);
  AttributionSdk::Get().LogEvent(event);
}

// Notifications from the service, which are only logged.
void OnRequestResponse(AttributionSdk::StatusCode code, const std::string& error) {
  // Writes the code twice, as its name and, with D, as its number, such as NetworkError(40).
  Log::Info("[AppsFlyerWrapper.OnRequestResponseEvent] statusCode={0}({0:D}), errorDescription={1}", code, error);
}
void OnInAppResponse(AttributionSdk::StatusCode code, const std::string& error) {
  Log::Info("[AppsFlyerWrapper.OnInAppResponseEvent] statusCode={0}({0:D}), errorDescription={1}", code, error);
}
void OnDeepLinkReceived(const AttributionSdk::DeepLink& link) {
  using Status = AttributionSdk::DeepLink::Status;
  constexpr const char* kCaller = "[AppsFlyerWrapper.OnDeepLinkReceivedEvent]";
  if (link.status == Status::NOT_FOUND) return Log::Error("{0} Deep link not found. status={1}", kCaller, link.status);
  // NOT_FOUND has been handled above, so only ERROR is left for this branch.
  if (link.status != Status::FOUND) return Log::Error("{0} Deep link error. status={1}", kCaller, link.status);
  Log::Info("{0} This is a {1} deep link. status={2}", kCaller, link.isDeferred ? "deferred" : "direct", link.status);
}
void OnConversionData(const Outcome& outcome, const std::string& data) {
  if (!outcome) return Log::Error("[AppsFlyerWrapper.onConversionDataFail] error={0}", outcome.message);
  Log::Info("[AppsFlyerWrapper.onConversionDataSuccess] conversionData={0}", data);
}

// Replaces an earlier subscription, so that the handler is still called only once after a restart of the game.
template <class... Args>
void Resubscribe(Event<Args...>& event, void (*handler)(Args...)) {
  // A plain function pointer is the same value at each start, which is what allows Remove to find
  // the earlier subscription.
  event.Remove(handler);
  event.Add(handler);
}

void GenerateAppsFlyerLink() {
  Log::Info("[AppsFlyerWrapper.GenerateAppsFlyerLink]");
  const auto take = [](const Outcome& outcome, const std::string& link) {
    // The answer may come after StartSDK has returned; until then, InviteFriend shares whatever
    // InviteLink already holds.
    AppsFlyerWrapper::InviteLink = link;
    if (!outcome) return Log::Error("[AppsFlyerWrapper.onInviteLinkGeneratedFailure] error={0}", outcome.message);
    Log::Info("[AppsFlyerWrapper.onInviteLinkGenerated] link={0}", link);
  };
  AttributionSdk::Get().GenerateInviteLink({{"channel", "invite_friend"}, {"campaign", "invite_friend"}}, take);
}

}  // namespace

// Does nothing if the device has no such service or the deployment has no key; no link is
// requested then either. `gdpr` is passed on as Settings::hasConsent, so true means that the
// player has agreed.
void AppsFlyerWrapper::StartSDK(bool gdpr) {
  const Deployment& deployment = Deployment::Current();
  if (!AttributionSdk::IsAvailable() || deployment.attributionKey.empty()) return;
  Log::Info("[AppsFlyerWrapper.StartSDK] gdpr={0}", gdpr);
  // The handlers are connected before Start, so that notifications raised during the start are not
  // lost.
  Resubscribe(AttributionSdk::OnRequestResponse, &OnRequestResponse);
  Resubscribe(AttributionSdk::OnInAppResponse, &OnInAppResponse);
  Resubscribe(AttributionSdk::OnDeepLinkReceived, &OnDeepLinkReceived);
  Resubscribe(AttributionSdk::OnConversionData, &OnConversionData);
  AttributionSdk::Get().Start({deployment.attributionKey, deployment.inviteTemplate, gdpr});
  GenerateAppsFlyerLink();
}

// Refuses ids below 1, so that events are not assigned to a player who does not exist. The service
// takes the id as text.
void AppsFlyerWrapper::SetCustomerUserId(int userID) {
  if (userID < 1) {
    Log::Error("[AppsFlyerWrapper.SetCustomerUserId] Wrong userID={0}.", userID);
    return;
  }
  Log::Info("[AppsFlyerWrapper.SetCustomerUserId] userID={0} ", userID);
  AttributionSdk::Get().SetUserId(ToText(userID));
}

// The sum must be in the given currency: Analytic::BuyAIP passes "EUR" with the confirmed euro
// value, not the store's price. One call stands for one item, hence the fixed quantity.
void AppsFlyerWrapper::LogBuyIAPEvent(const std::string& iap, const std::string& isoCurrencyCode, double sum) {
  Send("af_purchase",
       {{"af_currency", isoCurrencyCode}, {"af_revenue", ToText(sum)}, {"af_quantity", "1"}, {"af_content_type", iap}});
}

void AppsFlyerWrapper::LogAdsWatchedEvent(const std::string& type) {
  Send("af_ad_watched", {{"af_content_id", type}});
}

// The trophies are sent as the score that belongs to the level.
void AppsFlyerWrapper::LogLevelUpEvent(int level, int trophy) {
  Send("af_level_achieved", {{"af_level", ToText(level)}, {"af_score", ToText(trophy)}});
}

void AppsFlyerWrapper::LogTutorialBeginEvent() {
  Send("af_tutorial_begin", {{"af_tutorial_id", "1"}});
}

// The step becomes part of the event name, so "begin" or "completion" would collide with the
// events for the start and end of the tutorial.
void AppsFlyerWrapper::LogTutorialStepEvent(const std::string& step) {
  Send("af_tutorial_" + step, {{"af_tutorial_id", "1"}});
}

void AppsFlyerWrapper::LogTutorialCompleteEvent() {
  Send("af_tutorial_completion", {{"af_success", "true"}, {"af_tutorial_id", "1"}});
}

void AppsFlyerWrapper::RateUsEvent(const std::string& res) {
  Send("rateus_" + res);
}

// Uses the same event name as Analytic::BattleMatch does for Firebase; change both together to
// keep the reports comparable.
void AppsFlyerWrapper::BattleMatchEvent(const std::string& step) {
  Send("match_" + step);
}

void AppsFlyerWrapper::LogOpenByInviteEvent(const std::string& msg) {
  Send("af_invite", {{"af_description", msg}});
}

// Bypasses Send, because revenue has its own call with a numeric amount. It therefore leaves no
// line in the log here.
void AppsFlyerWrapper::LogAdRevenue(const AttributionSdk::AdRevenue& adRevenue,
                                    const AttributionSdk::Pairs& additionalParams) {
  AttributionSdk::Get().LogAdRevenue(adRevenue, additionalParams);
}

// Sharing needs no started service. The outcome only selects the log level, and no analytics event
// is sent.
void AppsFlyerWrapper::InviteFriend() {
  const std::string text = Localisation::Translate("Gui/inviteByDynamicLinkTitle",
                                                   {{"FRIEND_NAME", LocalAccount::Name}, {"GAME_NAME", App::Name()}});
  // The invitation can also be sent without a link.
  Sharing::Get().Share(App::Name(), text, InviteLink, [](const Outcome& outcome, const std::string& target) {
    Log::Write(outcome ? LogLevel::Log : LogLevel::Error,
               Format("[AppsFlyerWrapper.InviteFriend] {0}, target={1}", outcome ? "Shared" : "Not shared", target));
  });
}
