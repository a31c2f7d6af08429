#pragma once

#include <vector>

#include "game/progression/abilities/AbilityManagerV2.h"

struct JSON_ABILITY_GACHA;

// Some abilities are drawn: one rank after the other, and each draw has its price.
class AbilityGachaManager : public Singleton<AbilityGachaManager> {
 public:
  void Init(const JSON_ABILITY_GACHA& json);
  const std::vector<ShopCost>& StepData() const { return _stepData; }

  int CurrentStep() const;  // how many he has drawn
  int GetRequestStep() const { return CurrentStep() + 1; }
  bool CanSpin() const;
  bool IsAvailableSpin() const;  // and he can pay
  void Spin();
  engine::Event<const AbilityData::AbilityItem*, bool> OnSpinGachaAbilityRequestDone;  // null, and false: nothing

 private:
  std::vector<ShopCost> _stepData;
};
