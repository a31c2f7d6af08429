#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

// The places where the game offers a rewarded advert.
ENGINE_ENUM(ADSType, int32_t, None, VideoChest, VideoSupplyChest, ChangeContract, LeaveBattle, FreeGold, BattleRewardX2,
            UpgradeKillstrike, IAPPromo, LevelUp, T10, T11, T12, T13, T14, T15);

// How an advert ended. Only Finished earns the reward.
ENGINE_ENUM(ShowResult, int32_t, Failed, Skipped, Finished);

// How often something may happen.
struct ADSLimit {
  int CurrentCount = 0, MaxCount = 0;

  bool Can() const { return CurrentCount < MaxCount; }
  void Use() { ++CurrentCount; }
  void Clear() { CurrentCount = 0; }
  std::string ToString() const;
};

// Somebody who has adverts. One is shown at a time.
class ADSSource : public engine::Object {
 public:
  ADSSource(std::string srcType, ADSLimit limit) : Limit(limit), SrcType(std::move(srcType)) {}

  virtual bool HaveAds([[maybe_unused]] ADSType type) { return Limit.Can(); }
  // False when there is nothing to show; otherwise OnShow follows once.
  virtual bool Show(ADSType type);
  void ClearCounter() { Limit.Clear(); }
  std::string ToString() const;

  ADSLimit Limit;  // over all places
  const std::string SrcType;
  std::string SrcZone;  // the place of the last show, as its number

  engine::Event<> OnLoaded;  // an advert is there
  // The outcome, with the zone and the type of the source: what the web server wants to know of a reward.
  engine::Event<ShowResult, const std::string& /*zone*/, const std::string& /*srcType*/> OnShow;
};
