#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "game/profile/items/Duration.h"

class BankPigPack;

// Determines which money box is filled now, and its remaining time. Each box names its successors: one for after its
// purchase, and one for after its expiry.
class PigInfo : public engine::Object {
 public:
  class CurrentPigInfo : public engine::Object, public IItemWithDuration {
   public:
    CurrentPigInfo(const BankPigPack* pack, int64_t startTime);
    const BankPigPack* CurrentPigPack() const { return _pack.Get(); }  // null after the last box
    int64_t StartTime = 0;

    std::optional<::Duration>& Duration() override { return _availabilityDuration; }
    int HashForDurationManager() const override;
    std::string ToString() const override;

   private:
    engine::Ref<const BankPigPack> _pack;
    std::optional<::Duration> _availabilityDuration;
  };

  // Selects the current box from the record of the last purchase in BaseData. From then on, each purchase updates the
  // record and the box.
  void Init();
  void CheckCurrentPigPack();
  const CurrentPigInfo* CurrentInfo() const { return _current ? &*_current : nullptr; }
  CurrentPigInfo* CurrentInfo() { return _current ? &*_current : nullptr; }
  // Raised by each CheckCurrentPigPack, even if the box is the same.
  engine::Event<> OnPigPackChangedEvent;

  // Stop and continue the countdown, so that the box does not expire while the player pays for it.
  void StopPigTimer();
  void StartPigTimer();

 private:
  void CreateDeafalutPig();
  void HandleBoughtPig();
  void SetCurrent(const BankPigPack* pack, int64_t startTime) { _current.emplace(pack, startTime); }
  void EndPig(const BankPigPack& pack);
  void ClearUserTCur();
  void EmptyUnlessOrdered();
  void StopStoringContents() { _contentsSubscriptions.End(); }
  void PurchaseManager_OnPurchasedComplete(const std::string& productID);
  void DurationManager_OnEnd(IItemWithDuration& sender);

  std::optional<CurrentPigInfo> _current;
  bool _oldPig = false;
  bool _isEmptyingDue = false;  // the box must be emptied when the store is connected
  engine::Subscriptions _contentsSubscriptions;
};
