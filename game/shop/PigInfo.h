#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "game/profile/items/Duration.h"

class BankPigPack;

// The money box: which one fills now, and for how long. Each names the one that follows when it was bought, and the one
// that follows when its time is over.
class PigInfo : public engine::Object {
 public:
  class CurrentPigInfo : public engine::Object, public IItemWithDuration {
   public:
    CurrentPigInfo(const BankPigPack* pack, int64_t startTime);
    const BankPigPack* CurrentPigPack() const { return _pack.Get(); }  // null: the last one is bought, or over
    int64_t StartTime = 0;

    std::optional<::Duration>& Duration() override { return _availabilityDuration; }
    int HashForDurationManager() const override;
    std::string ToString() const override;

   private:
    engine::Ref<const BankPigPack> _pack;
    std::optional<::Duration> _availabilityDuration;
  };

  // Goes by the base data's record of the last purchase, and keeps it up to date.
  void Init();
  void CheckCurrentPigPack();
  const CurrentPigInfo* CurrentInfo() const { return _current ? &*_current : nullptr; }
  CurrentPigInfo* CurrentInfo() { return _current ? &*_current : nullptr; }
  // After each look at which one it is.
  engine::Event<> OnPigPackChangedEvent;

  // The box does not run out while the player pays for it.
  void StopPigTimer();
  void StartPigTimer();

 private:
  void CreateDeafalutPig();
  void HandleBoughtPig();
  void SetCurrent(const BankPigPack* pack, int64_t startTime) { _current.emplace(pack, startTime); }
  void EndPig(const BankPigPack& pack);
  void ClearUserTCur();
  void EmptyUnlessSold();
  void StopNoting() { _noting.End(); }
  void PurchaseManager_OnPurchasedComplete(const std::string& productID);
  void DurationManager_OnEnd(IItemWithDuration& sender);

  std::optional<CurrentPigInfo> _current;
  bool _oldPig = false;
  bool _isEmptyingDue = false;  // once the store answers
  engine::Subscriptions _noting;
};
