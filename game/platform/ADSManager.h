#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/platform/ADSSource.h"

// The one gate through which every screen asks for a rewarded advert.
//
//   if (ADSManager::HaveAds(ADSType::FreeGold)) ...
//   ADSManager::Show(ADSType::FreeGold, [self = Ref(this)](ShowResult result, const std::string& zone, ...) { ... });
class ADSManager : public Singleton<ADSManager> {
 public:
  using OnShow = engine::Callback<ShowResult, const std::string& /* zone */, const std::string& /* source */>;

  // At each start of the game, perhaps with another account: what was watched counts as its profile says, and the first
  // advert loads.
  static void Initialize();
  // An advert has come: what is offered for one may be shown now.
  static inline engine::Event<> OnAdsLoaded;

  // Whether the player may watch one more at this place, and somebody has one ready.
  static bool HaveAds(ADSType type);
  // False when none is shown; the callback is then never called.
  static bool Show(ADSType type, OnShow callback);

  // Who has adverts on this device; nobody, without an answer. The first use asks.
  static inline std::unique_ptr<ADSSource> (*MakeSource)() = nullptr;

  static std::string DebugStrng();

  ADSManager();
  std::string ToString() const;

 private:
  void ReadLimits();
  void RefreshTimeout();
  ADSSource* GetAvailSource(ADSType type) const;
  void Src_OnShow(ShowResult result, const std::string& srcZone, const std::string& srcType);

  std::vector<std::unique_ptr<ADSSource>> _sources;  // the first that has adverts is asked
  std::map<ADSType, ADSLimit> _zoneLimit;
  bool _inProgress = false;
  OnShow _currentCallback;

  static inline int _counter = 0;
  static inline bool _isCreated = false;
};
