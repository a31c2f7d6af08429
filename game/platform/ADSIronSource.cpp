/*
 * Drives the RewardedAdverts service as one source of adverts. The constructor starts the service,
 * OnStarted requests the first advert, and each finished or failed display ends in OnShown, which
 * reports the result and requests the next one. HaveAds also repeats a load when the last one is
 * old enough, so a failed load is recovered by the next question and not by a timer.
 */
#include "game/platform/ADSIronSource.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/core/LocalAccount.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSSetting.h"
#include "game/platform/AppsFlyerWrapper.h"

using namespace engine;

namespace {

constexpr double kAdvertTimeoutSeconds = 180;  // limited, because the player waits for the reward

}  // namespace

ADSIronSource::ADSIronSource()
    : ADSSource("iS", {ADSSetting::CountIronSource, Configuration::AdsIronSourceCount}), _adsConfig(ADSConfig::Load()) {
  const std::string& key = Deployment::Current().advertsKey;
  // Returning here leaves _isInited false, so HaveAds refuses every type and nothing is loaded.
  if (key.empty()) {
    Log::Info("[ADSIs.ctor] Adverts are off: the installation has no key for them");
    return;
  }
  const bool hasConsent = Configuration::EnableGDPR();
  RewardedAdverts::Settings settings{key, ToText(LocalAccount::UserID), hasConsent, {}};
  // The tracking entry follows the consent; the other values are fixed.
  settings.metadata = {{"do_not_sell", "false"},
                       {"is_child_directed", "false"},
                       {"is_deviceid_optout", "false"},
                       {"AdMob_TFCD", "false"},
                       {"AdMob_TFUA", "false"},
                       {"Facebook_IS_CacheFlag", "IMAGE"},
                       {"Meta_Mixed_Audience", "false"},
                       {"setAdvertiserTrackingEnabled", hasConsent ? "true" : "false"},
                       {"AppLovin_AgeRestrictedUser", "false"},
                       {"Vungle_coppa", "false"},
                       {"Mintegral_COPPA", "false"}};
  RewardedAdverts::Get().Start(settings, {this, &ADSIronSource::OnStarted});
}

void ADSIronSource::OnStarted(const Outcome& outcome) {
  _isInited = static_cast<bool>(outcome);
  // An unsupported device is also a failed outcome, so this test must come before the general one
  // to get its own message.
  if (outcome.code == kUnsupported) return Log::Info("[ADSIs] This device shows no adverts");
  if (!outcome) return Log::Info("[ADSIs.OnInitFailed] error={0}", outcome.message);
  Load();
}

void ADSIronSource::Load() {
  if (RewardedAdverts::Get().IsReady()) return;
  // Set before the answer is known, so that calls of HaveAds in the next 30 seconds do not start
  // another load. If an advert is ready, the time stays unchanged.
  _lastLoad = Time::RealSinceStart();
  RewardedAdverts::Get().Load(_adsConfig.rewardedADUnitID, {this, &ADSIronSource::OnLoadEnded});
}

void ADSIronSource::OnLoadEnded(const Outcome& outcome) {
  if (!outcome) return Log::Info("[ADSIs.OnAdLoadFailed] isError={0}", outcome.message);
  OnLoaded();
}

bool ADSIronSource::HaveAds(ADSType type) {
  constexpr double kSecondsBetweenLoads = 30;
  if (!_isInited) return false;
  // Comes before the other conditions, so an advert is loaded even if this type has no placement
  // or has reached its limit. After a load at second 100, the next is possible just after second
  // 130.
  if (Time::RealSinceStart() > _lastLoad + kSecondsBetweenLoads) Load();  // the previous load may have failed
  return ADSSource::HaveAds(type) && !_adsConfig.PlacementOf(type).empty() && RewardedAdverts::Get().IsReady();
}

// True means only that the display was requested. The result comes later through OnShown.
bool ADSIronSource::Show(ADSType type) {
  if (!HaveAds(type) || !ADSSource::Show(type)) return false;
  const std::string& placement = _adsConfig.PlacementOf(type);
  Log::Info("[ADSIs.Show] Show ad. type={0}, placementName={1}", type, placement);
  const Answer<AdvertResult> answer(this, &ADSIronSource::OnShown);
  RewardedAdverts::Get().Show(placement, Within(kAdvertTimeoutSeconds, answer));
  return true;
}

void ADSIronSource::OnShown(const Outcome& outcome, const AdvertResult& view) {
  // The cast requires the values of view.end to match those of ShowResult. Without a successful
  // outcome, view.end is ignored.
  const ShowResult result = outcome ? static_cast<ShowResult>(view.end) : ShowResult::Failed;
  OnShow(result, SrcZone, SrcType);
  // Revenue is reported only for adverts watched to the end, after the OnShow handlers have run.
  if (result == ShowResult::Finished) {
    AppsFlyerWrapper::LogAdRevenue(
        {view.network, SrcType, "USD", view.revenue},
        {{"country", view.country}, {"ad_unit", view.unit}, {"ad_type", "rewarded"}, {"placement", view.placement}});
  }
  // Reached after a failure too, so that the next advert is requested in either case.
  Load();
}
