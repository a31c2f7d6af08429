/*
 * Decides whether a place may show an advert, picks a source for it and passes the result to the
 * caller. HaveAds combines the limit of the place with the readiness of the sources. Show starts
 * one advert at a time and keeps its callback until the source raises OnShow, which leads to
 * Src_OnShow. The counts are cleared when the period in ADSSetting has run out, which is tested on
 * each call of HaveAds.
 */
#include "game/platform/ADSManager.h"

#include <utility>

#include "engine/base/Log.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/platform/ADSIronSource.h"
#include "game/platform/ADSSetting.h"
#include "game/platform/Analytic.h"

using namespace engine;

ADSManager::ADSManager() {
  _isCreated = true;
  if (Configuration::AdsIronSourceCount > 0) {
    // MakeSource takes precedence over ADSIronSource. It must be set before the first use of the
    // instance, because the sources are created only here.
    if (MakeSource) {
      _sources.push_back(MakeSource());
    } else if (RewardedAdverts::IsAvailable()) {
      _sources.push_back(std::make_unique<ADSIronSource>());
    }
  }
  for (const auto& source : _sources) {
    source->OnShow.Add(this, &ADSManager::Src_OnShow);
    source->OnLoaded.Add(this, [] { OnAdsLoaded(); });
  }
  ReadLimits();
}

// Joins the stored counts with the configured maximums. Initialize calls it again, because both
// may have changed since the constructor ran; existing entries are replaced.
void ADSManager::ReadLimits() {
  for (const auto& source : _sources) source->Limit = {ADSSetting::CountIronSource, Configuration::AdsIronSourceCount};
  const std::pair<ADSType, int> maximums[] = {{ADSType::VideoChest, Configuration::AdsPlaceVideoChest},
                                              {ADSType::VideoSupplyChest, Configuration::AdsPlaceVideoSupplyChest},
                                              {ADSType::ChangeContract, Configuration::AdsPlaceChangeContract},
                                              {ADSType::LeaveBattle, Configuration::AdsPlaceLeaveBattle},
                                              {ADSType::FreeGold, Configuration::AdsPlaceFreeGold},
                                              {ADSType::BattleRewardX2, Configuration::AdsPlaceBattleRewardX2},
                                              {ADSType::UpgradeKillstrike, Configuration::AdsPlaceUpgradeKillstrike},
                                              {ADSType::IAPPromo, Configuration::AdsPlaceIapPromo},
                                              {ADSType::LevelUp, Configuration::AdsPlaceLevelUp},
                                              {ADSType::T10, Configuration::AdsPlaceT10},
                                              {ADSType::T11, Configuration::AdsPlaceT11},
                                              {ADSType::T12, Configuration::AdsPlaceT12},
                                              {ADSType::T13, Configuration::AdsPlaceT13},
                                              {ADSType::T14, Configuration::AdsPlaceT14},
                                              {ADSType::T15, Configuration::AdsPlaceT15}};
  // A place that is not in the table gets no entry, and HaveAds refuses it.
  for (const auto& [place, maximum] : maximums) _zoneLimit[place] = {ADSSetting::CountPlace(place), maximum};
}

void ADSManager::Initialize() {
  Instance().ReadLimits();
  _counter = 0;
}

bool ADSManager::HaveAds(ADSType type) {
  ADSManager& self = Instance();
  // Must come before the limit is read, otherwise a place used up in the last period would still
  // be refused.
  self.RefreshTimeout();
  const auto limit = self._zoneLimit.find(type);
  // The sources are asked last, so a place that has reached its limit does not cause ADSIronSource
  // to load.
  return limit != self._zoneLimit.end() && limit->second.Can() && self.GetAvailSource(type);
}

bool ADSManager::Show(ADSType type, OnShow callback) {
  ADSManager& self = Instance();
  // Refusals are not logged as errors, because players often press the button twice.
  if (self._inProgress) {
    Log::Info("[ADSManager] ADS now is showed");
    return false;
  }
  if (!HaveAds(type)) {
    Log::Info("[ADSManager] ADS not have");
    return false;
  }
  // The state changes only after the source has accepted. A refusal leaves the limit and the
  // callback untouched.
  if (!self.GetAvailSource(type)->Show(type)) return false;
  self._inProgress = true;
  self._currentCallback = std::move(callback);
  // Counts the start of an advert, whatever its result will be. HaveAds has found the entry, so
  // the brackets do not create one.
  self._zoneLimit[type].Use();
  return true;
}

// Ends the display that Show began. The progress flag is cleared first, because Show would
// otherwise refuse an advert requested by the callback.
void ADSManager::Src_OnShow(ShowResult result, const std::string& srcZone, const std::string& srcType) {
  _inProgress = false;
  // Cleared before the call, because the callback may start the next advert, which sets its own.
  const OnShow callback = std::exchange(_currentCallback, nullptr);
  Log::Guard("ADSManager", [&] { callback(result, srcZone, srcType); });
  // Results other than Failed are counted, so the first such advert after Initialize is reported
  // with 1.
  if (result != ShowResult::Failed) Analytic::OnViewAds(srcZone, ++_counter);
}

void ADSManager::RefreshTimeout() {
  // The final second still belongs to the old period: with a timeout of 1000, the counts are kept
  // at 1000 and cleared at 1001.
  if (ADSSetting::AdsTimeout >= UnixTime::CurrentPHPTime()) return;
  for (const auto& source : _sources) source->ClearCounter();
  for (auto& [place, limit] : _zoneLimit) limit.Clear();
  // Starts the next period. Without it, the counts would be cleared again on each call.
  ADSSetting::RefreshTimer();
}

// The order of _sources is the priority. Asking a source can have an effect, since ADSIronSource
// may start a load in HaveAds.
ADSSource* ADSManager::GetAvailSource(ADSType type) const {
  for (const auto& source : _sources) {
    if (source->HaveAds(type)) return source.get();
  }
  return nullptr;
}

std::string ADSManager::DebugStrng() {
  // Tests the flag first, because Instance() could create the manager and its sources just for a
  // debug text.
  return _isCreated ? Instance().ToString() : "[ADSManager] instance is null";
}

std::string ADSManager::ToString() const {
  std::string text = Format("[ADSManager] Sources:{0}\n", _sources.size());
  for (const auto& source : _sources) text += source->ToString() + "\n";
  text += "[ADS] ZoneLimit\n";
  for (const auto& [place, limit] : _zoneLimit) text += Format("{0} => {1}\n", place, limit);
  return text;
}
