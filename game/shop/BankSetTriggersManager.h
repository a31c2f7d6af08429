#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

class BankSetPack;

// Which set packs are on offer because something has happened: for a while after a new level, or for good after the
// purchase of another pack. What has begun for this player is kept among his preferences.
class BankSetTriggersManager {
 public:
  struct ActiveBankSetPack {
    int Id = 0;
    int TriggeredLevel = 0;  // of the player
    int EndTimeUnix = 0;
    bool IsExpired() const;  // by the device's clock
    static void Describe(engine::ClassBuilder<ActiveBankSetPack>& is);
  };

  // Goes by the packs that are not bought. They end in their order.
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
