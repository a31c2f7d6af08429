#pragma once

#include "game/platform/ADSConfig.h"
#include "game/platform/ADSSource.h"

// Sources for devices that no network serves.

// Shows a pretended advert with a button for each end: for testers.
class ADSEditor : public ADSSource {
 public:
  ADSEditor();
  bool HaveAds(ADSType type) override;
  bool Show(ADSType type) override;

 private:
  void OnShowResult(ShowResult result);

  ADSConfig _adsConfig;
};

// Never has any.
class ADSHuawei : public ADSSource {
 public:
  ADSHuawei();
  bool HaveAds(ADSType) override { return false; }
  bool Show(ADSType) override { return false; }
};
