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

// The lobby's free chests: supplies every few hours, and chests for adverts while any are available.
class LobbyWindowChestsPanelV2 : public engine::Component {
 public:
  static bool IsFreeChestAtMarket();  // whether the black market has a chest for an advert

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
  // The amount of gold on each of the two buttons for adverts.
  std::vector<engine::Ref<engine::LocalisedText>> _freeGoldValue;
  engine::Ref<ChestTimerPanelV2> _supplyTimer;
  engine::Ref<engine::Image> _supplyPicture;
  ChestType _currentChestType = ChestType::SUPPLY;
};

// The button for the money box, in the template "Menu/LobbyChests". Its child `_button` is inactive until the box is
// full.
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
