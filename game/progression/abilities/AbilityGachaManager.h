#pragma once

#include <vector>

#include "game/progression/abilities/AbilityManagerV2.h"

struct JSON_ABILITY_GACHA;

// The draw of abilities that are not for sale. The price depends on how many have been drawn.
class AbilityGachaManager : public Singleton<AbilityGachaManager> {
 public:
  void Init(const JSON_ABILITY_GACHA& json);
  const std::vector<ShopCost>& StepData() const { return _stepData; }

  int CurrentStep() const;  // the number of abilities drawn so far
  int GetRequestStep() const { return CurrentStep() + 1; }
  bool CanSpin() const;
  bool IsAvailableSpin() const;  // CanSpin(), and the player can pay
  void Spin();
  engine::Event<const AbilityData::AbilityItem*, bool>
      OnSpinGachaAbilityRequestDone;  // null and false if nothing was drawn

 private:
  std::vector<ShopCost> _stepData;
};
