#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

class BankSetPack;

// Selects the set packs whose offer starts with an event: for a limited time after a new level, or permanently after
// the purchase of another pack. Stores the running offers of each player in the preferences.
class BankSetTriggersManager {
 public:
  struct ActiveBankSetPack {
    int Id = 0;
    int TriggeredLevel = 0;  // the player's level when the offer started
    int EndTimeUnix = 0;
    bool IsExpired() const;  // by the device's clock
    static void Describe(engine::ClassBuilder<ActiveBankSetPack>& is);
  };

  // Updates LevelTriggered and IdTriggered. `packs` are the packs that the player has not bought; this sorts them by
  // `Order`.
  void ProcessTriggers(std::vector<BankSetPack*>& packs);
  const std::vector<BankSetPack*>& LevelTriggered() const { return _currentLvlTriggered; }
  const std::vector<BankSetPack*>& IdTriggered() const { return _currentIdTriggered; }
  void Clear();

 private:
  void LoadActivePacks();
  void SaveActivePacks() const;
  void CollectAlreadyTriggeredExcludedIds(const std::vector<BankSetPack*>& packs) const;
  void ProcessTriggerTemporarySetPack(const std::vector<BankSetPack*>& packs);
  void ProcessTriggerPermanentSetPack(const std::vector<BankSetPack*>& packs);
  void AddOrUpdatePack(const BankSetPack& triggeredPack);

  std::vector<BankSetPack*> _currentLvlTriggered, _currentIdTriggered;
  std::vector<ActiveBankSetPack> _triggeredInPrefsPacks;
};
