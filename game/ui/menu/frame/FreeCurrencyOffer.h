#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/platform/ADSSource.h"

// Shows a panel on a balance of the top bar while the player can get a free chest with that currency by watching an
// advert.
class FreeCurrencyOffer : public engine::Component {
 public:
  static constexpr float cCheckAds = 2;            // seconds between two checks for an advert
  static constexpr int cShowFreeGoldAfterLvl = 1;  // up to this level nothing is offered

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FreeCurrencyOffer>& is);

 private:
  bool IsOffered() const;

  ChestType _chest = ChestType::FREE_GOLD;
  ADSType _advert = ADSType::FreeGold;
  engine::Ref<engine::SceneObject> _panel;
};
