#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/platform/ADSSource.h"

class ChestTimerPanelV2;
class InventoryChest;

namespace engine {
class Text;
}

// The currency that the player gets for watching an advert, and the time until the next one: "Menu/FreeOffer". Hidden
// while there are none.
class FreeOfferView : public engine::Component {
 public:
  void OnWatchBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FreeOfferView>& is);

 private:
  void Fill();
  InventoryChest* WaitingChest() const;  // null: the next one can be had at once

  ChestType _chest = ChestType::FREE_GOLD;
  ADSType _advert = ADSType::FreeGold;
  engine::Ref<engine::SceneObject> _panel, _watchBtn;
  engine::Ref<ChestTimerPanelV2> _timerPanel;
  engine::Ref<engine::Text> _rewardCount;
};
