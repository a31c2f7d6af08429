#pragma once

#include "engine/scene/SceneObject.h"
#include "game/platform/ADSSource.h"
#include "game/shop/chests/ShopChestsManager.h"

class ChestTimerPanelV2;
class TimerPanelV2;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// The lobby's free chests: supplies every few hours, and what is given for adverts while there are any.
class LobbyWindowChestsPanelV2 : public engine::Component {
 public:
  static bool IsFreeChestAtMarket();  // for an advert

  void OnOpenSupplyChestBtnClicked();
  void OnOpenFreeGoldChestBtnClicked();
  void OnOpenIapPromoBtnClicked();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyWindowChestsPanelV2>& is);

 private:
  void Fill();
  void FillSupply();
  void ShowAdvert(ADSType type, bool (ShopChestsManager::*open)(const std::string&, const std::string&));

  engine::Ref<engine::SceneObject> _supplyChest, _supplyTakeMark, _adsMark, _mainFreeGoldPanelWidget, _iapPromoGO;
  std::vector<engine::Ref<engine::LocalisedText>> _freeGoldValue;  // on both buttons
  engine::Ref<ChestTimerPanelV2> _supplyTimer;
  ChestType _currentChestType = ChestType::SUPPLY;
};

// The money box, once it is full: "Menu/LobbyMoneyBox". It holds its button, which sleeps until then.
class LobbyMoneyBoxBtn : public engine::Component {
 public:
  void OnGetClick();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyMoneyBoxBtn>& is);

 private:
  void Fill();

  engine::Ref<engine::SceneObject> _button;
  engine::Ref<engine::Image> _tex;
  engine::Ref<TimerPanelV2> _salesTimerPanel;
};
