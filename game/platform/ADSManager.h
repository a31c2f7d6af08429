#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/platform/ADSSource.h"

// All screens request their rewarded adverts here.
//
//   if (ADSManager::HaveAds(ADSType::FreeGold)) ...
//   ADSManager::Show(ADSType::FreeGold, [self = Ref(this)](ShowResult result, const std::string& zone, ...) { ... });
class ADSManager : public Singleton<ADSManager> {
 public:
  using OnShow = engine::Callback<ShowResult, const std::string& /* zone */, const std::string& /* source */>;

  // Called at each start of the game, possibly with another account: reads the number of watched adverts from the
  // profile, and loads the first advert.
  static void Initialize();
  // An advert has been loaded, so offers that need one can be shown.
  static inline engine::Event<> OnAdsLoaded;

  // Whether the player may watch another advert at this place, and a source has one ready.
  static bool HaveAds(ADSType type);
  // Returns false without calling `callback` if no advert is shown.
  static bool Show(ADSType type, OnShow callback);

  // Creates the source of adverts for this device. Called on first use. If null, there are no adverts.
  static inline std::unique_ptr<ADSSource> (*MakeSource)() = nullptr;

  static std::string DebugStrng();

  ADSManager();
  std::string ToString() const;

 private:
  void ReadLimits();
  void RefreshTimeout();
  ADSSource* GetAvailSource(ADSType type) const;
  void Src_OnShow(ShowResult result, const std::string& srcZone, const std::string& srcType);

  std::vector<std::unique_ptr<ADSSource>> _sources;  // uses the first one that has an advert
  std::map<ADSType, ADSLimit> _zoneLimit;
  bool _inProgress = false;
  OnShow _currentCallback;

  static inline int _counter = 0;
  static inline bool _isCreated = false;
};
