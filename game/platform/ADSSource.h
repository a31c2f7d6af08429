#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

// The places where the game offers a rewarded advert.
ENGINE_ENUM(ADSType, int32_t, None, VideoChest, VideoSupplyChest, ChangeContract, LeaveBattle, FreeGold, BattleRewardX2,
            UpgradeKillstrike, IAPPromo, LevelUp, T10, T11, T12, T13, T14, T15);

// The result of an advert. Only Finished earns the reward.
ENGINE_ENUM(ShowResult, int32_t, Failed, Skipped, Finished);

// A counter with a limit.
struct ADSLimit {
  int CurrentCount = 0, MaxCount = 0;

  bool Can() const { return CurrentCount < MaxCount; }
  void Use() { ++CurrentCount; }
  void Clear() { CurrentCount = 0; }
  std::string ToString() const;
};

// Base class of the sources of adverts. A source shows one advert at a time.
class ADSSource : public engine::Object {
 public:
  ADSSource(std::string srcType, ADSLimit limit) : Limit(limit), SrcType(std::move(srcType)) {}

  virtual bool HaveAds([[maybe_unused]] ADSType type) { return Limit.Can(); }
  // Returns false if there is no advert to show; otherwise OnShow is raised once.
  virtual bool Show(ADSType type);
  void ClearCounter() { Limit.Clear(); }
  std::string ToString() const;

  ADSLimit Limit;  // limits the total number of adverts, at all places together
  const std::string SrcType;
  std::string SrcZone;  // ADSType of the last advert, as a number in text form

  engine::Event<> OnLoaded;  // an advert has been loaded
  // The result, with the zone and the source type, which the web server needs for the reward.
  engine::Event<ShowResult, const std::string& /*zone*/, const std::string& /*srcType*/> OnShow;
};
