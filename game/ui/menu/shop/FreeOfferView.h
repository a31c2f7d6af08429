#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/platform/ADSSource.h"
#include "game/uikit/PopupInfoV2.h"

class ChestTimerPanelV2;
class InventoryChest;

namespace engine {
class LocalisedText;
class Text;
}  // namespace engine

// Offers currency for watching an advert, and shows the time until the next one (template "Menu/FreeOffer"). Hidden
// while no advert is available.
class FreeOfferView : public engine::Component {
 public:
  void OnWatchBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FreeOfferView>& is);

 private:
  void Fill();

  ChestType _chest = ChestType::FREE_GOLD;
  ADSType _advert = ADSType::FreeGold;
  engine::Ref<engine::SceneObject> _panel, _watchBtn;
  engine::Ref<ChestTimerPanelV2> _timerPanel;
  engine::Ref<engine::Text> _rewardCount;
};

// Offers credits for watching an advert to a player who has too few to buy something.
class FreeCurPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::FreeCurPopup;
  static constexpr const char* CLOSE_BTN_CLICKED = "CLOSE_BTN_CLICKED";

  static void ShowIfAvailable();  // does nothing without an advert, and while the player must wait for the next one

  void OnOpenFreeCurChestBtnClicked();
  void OnCloseBtnClicked() override { Destroy(CLOSE_BTN_CLICKED); }
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<FreeCurPopup>& is);

 private:
  engine::Ref<engine::LocalisedText> _reward;
};
