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

// Offers currency for watching an advert, and shows the time until the next one (template "Menu/FreeOffer"). Hidden
// while no advert is available.
class FreeOfferView : public engine::Component {
 public:
  void OnWatchBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FreeOfferView>& is);

 private:
  void Fill();
  InventoryChest* WaitingChest() const;  // null if the player need not wait

  ChestType _chest = ChestType::FREE_GOLD;
  ADSType _advert = ADSType::FreeGold;
  engine::Ref<engine::SceneObject> _panel, _watchBtn;
  engine::Ref<ChestTimerPanelV2> _timerPanel;
  engine::Ref<engine::Text> _rewardCount;
};
