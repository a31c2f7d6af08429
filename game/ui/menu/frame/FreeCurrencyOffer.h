#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/platform/ADSSource.h"

// Shows the panel that offers a chest of currency for watching an advert, while one can be had. It stands on that
// currency's amount in the top bar, and so comes and goes with it.
class FreeCurrencyOffer : public engine::Component {
 public:
  static constexpr float cCheckAds = 2;            // seconds between two looks for an advert
  static constexpr int cShowFreeGoldAfterLvl = 1;  // a newcomer is left in peace

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FreeCurrencyOffer>& is);

 private:
  bool IsOffered() const;

  ChestType _chest = ChestType::FREE_GOLD;
  ADSType _advert = ADSType::FreeGold;
  engine::Ref<engine::SceneObject> _panel;
};
