#include "game/platform/ADSIronSource.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/core/LocalAccount.h"
#include "game/core/config/Configuration.h"
#include "game/platform/ADSSetting.h"

using namespace engine;

ADSIronSource::ADSIronSource() : ADSSource("iS", {ADSSetting::CountIronSource, Configuration::AdsIronSourceCount}) {
  std::string config;
  if (!Resources::ReadText("ADS/ADSConfig", config)) {
    Log::Error("[ADSIs.ctor] ADSConfig is null!");
    return;
  }
  _adsConfig = FromJson<ADSConfig>(config);

  const bool hasConsent = Configuration::EnableGDPR();
  RewardedAdverts::Settings settings{_adsConfig.appKey, ToText(LocalAccount::UserID), hasConsent, {}};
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
  if (outcome.code == kUnsupported) return Log::Info("[ADSIs] This device shows no adverts");
  if (!outcome) return Log::Info("[ADSIs.OnInitFailed] error={0}", outcome.message);
  Load();
}

void ADSIronSource::Load() const {
  if (RewardedAdverts::Get().IsReady()) return;
  _lastLoad = Time::RealSinceStart();
  RewardedAdverts::Get().Load(_adsConfig.rewardedADUnitID, [](const Outcome& outcome) {
    if (!outcome) Log::Info("[ADSIs.OnAdLoadFailed] isError={0}", outcome.message);
  });
}

bool ADSIronSource::HaveAds(ADSType type) const {
  constexpr double kSecondsBetweenLoads = 30;
  if (!_isInited) return false;
  if (Time::RealSinceStart() > _lastLoad + kSecondsBetweenLoads) Load();  // the last one may have failed
  return ADSSource::HaveAds(type) && !_adsConfig.PlacementOf(type).empty() && RewardedAdverts::Get().IsReady();
}

bool ADSIronSource::Show(ADSType type) {
  if (!HaveAds(type) || !ADSSource::Show(type)) return false;
  const std::string& placement = _adsConfig.PlacementOf(type);
  Log::Info("[ADSIs.Show] Show ad. type={0}, placementName={1}", type, placement);
  RewardedAdverts::Get().Show(placement, {this, &ADSIronSource::OnShown});
  return true;
}

void ADSIronSource::OnShown(const Outcome& outcome, const AdvertView& view) {
  OnShow(outcome ? static_cast<ShowResult>(view.end) : ShowResult::Failed, SrcZone, SrcType);
  Load();
}
