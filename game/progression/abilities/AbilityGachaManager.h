#pragma once

#include <vector>

#include "game/progression/abilities/AbilityManagerV2.h"

struct JSON_ABILITY_GACHA;

// A lottery for abilities that are not for sale. The price depends on how many abilities the player has won.
class AbilityGachaManager : public Singleton<AbilityGachaManager> {
 public:
  void Init(const JSON_ABILITY_GACHA& json);
  const std::vector<ShopCost>& StepData() const { return _stepData; }

  int CurrentStep() const;  // number of abilities that the player has won in draws
  int GetRequestStep() const { return CurrentStep() + 1; }
  bool CanSpin() const;
  bool IsAvailableSpin() const;  // whether CanSpin() is true and the player can pay
  void Spin();
  engine::Event<const AbilityData::AbilityItem*, bool>
      OnSpinGachaAbilityRequestDone;  // passes the ability and true; if nothing was won, null and false

 private:
  std::vector<ShopCost> _stepData;
};
