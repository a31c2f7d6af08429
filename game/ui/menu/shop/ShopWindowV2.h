#pragma once

#include "game/ui/menu/frame/TabsWindowBaseV2.h"

class BankSetPack;
class BaseShopTabV2;
class SmallNotificationViewV2;

// The shop. Its tabs are those that have something to sell.
class ShopWindowV2 : public TabsWindowBaseV2 {
 public:
  // Opens it on this pack.
  static void Show(BankSetPack& pack);

  void ShowTab(TabViewBaseV2* tab) override;

  void Preload() override;
  void OnCreate() override;
  void OnEnable() override;
  void OnShowFadingIsDone() override { ShowTabWithOffers(); }  // somebody may have led to one that has none
  void OnStart() override { FillSalesNotification(); }
  static void Describe(engine::ClassBuilder<ShopWindowV2>& is);

 private:
  std::vector<BaseShopTabV2*> AllTabs() const;
  void UpdateTabButtonsView();
  void ShowTabWithOffers();      // the active one, or else the first that has any
  void FillSalesNotification();  // once in each run of the game
  void Refresh();

  engine::Ref<SmallNotificationViewV2> _salesNotification;
  static inline bool ShopWndShowed = false;
};
