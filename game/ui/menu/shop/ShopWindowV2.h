#pragma once

#include "game/ui/menu/frame/TabsWindowBaseV2.h"

class BankSetPack;
class BaseShopTabV2;
class SmallNotificationViewV2;

// The shop. Tabs without offers are hidden.
class ShopWindowV2 : public TabsWindowBaseV2 {
 public:
  // Opens the shop at the tab of `pack`, with the pack's popup.
  static void Show(BankSetPack& pack);

  void ShowTab(TabViewBaseV2* tab) override;

  void Preload() override;
  void OnCreate() override;
  void OnEnable() override;
  void OnShowFadingIsDone() override { ShowTabWithOffers(); }  // the caller may have opened a tab without offers
  void OnStart() override { FillSalesNotification(); }
  static void Describe(engine::ClassBuilder<ShopWindowV2>& is);

 private:
  std::vector<BaseShopTabV2*> AllTabs() const;
  void UpdateTabButtonsView();
  void ShowTabWithOffers();      // keeps the active tab if it has offers, else shows the first that has any
  void FillSalesNotification();  // shows the number of temporary offers, once per start of the game
  void Refresh();

  engine::Ref<SmallNotificationViewV2> _salesNotification;
  static inline bool ShopWndShowed = false;
};
