#pragma once

#include "game/platform/ADSConfig.h"
#include "game/platform/ADSSource.h"

// Advert sources for devices without an advert network.

// Simulates an advert with a button for each result. For testers.
class ADSEditor : public ADSSource {
 public:
  ADSEditor();
  bool HaveAds(ADSType type) override;
  bool Show(ADSType type) override;

 private:
  void OnShowResult(ShowResult result);

  ADSConfig _adsConfig;
};

// Never has an advert.
class ADSHuawei : public ADSSource {
 public:
  ADSHuawei();
  bool HaveAds(ADSType) override { return false; }
  bool Show(ADSType) override { return false; }
};
