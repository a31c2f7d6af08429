/*
 * Connects the rewarded advert service to the ADSSource interface, with private handlers that
 * receive the service's answers and keep the next advert loading.
 */
#pragma once

#include "engine/device/RewardedAdverts.h"
#include "game/platform/ADSConfig.h"
#include "game/platform/ADSSource.h"

// Adverts from the mediation service.
class ADSIronSource : public ADSSource {
 public:
  ADSIronSource();
  bool HaveAds(ADSType type) override;
  bool Show(ADSType type) override;

 private:
  void OnStarted(const engine::Outcome& outcome);
  void OnShown(const engine::Outcome& outcome, const engine::AdvertResult& view);
  void Load();
  void OnLoadEnded(const engine::Outcome& outcome);

  ADSConfig _adsConfig;
  // Set by OnStarted. While it is false, HaveAds returns false without trying to load.
  bool _isInited = false;
  double _lastLoad = 0;  // real time of the last request
};
