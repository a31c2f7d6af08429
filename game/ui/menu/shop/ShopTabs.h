#pragma once

#include "engine/ui/List.h"
#include "game/uikit/views/Tabs.h"

class BankSetPack;
class BankSetView;
class BaseShopTabItemViewV2;
class TimerPanelV2;

namespace engine {
class Toggle;
}

// Base of the shop's tabs, with the button that opens the tab.
class BaseShopTabV2 : public TabViewBaseV2 {
 public:
  virtual bool HaveAnyItemsToSell() const = 0;
  engine::Toggle& Button() const { return *_button; }
  void Refresh();  // does nothing while the tab is hidden

  void SetState(bool active) override;
  static void Describe(engine::ClassBuilder<BaseShopTabV2>& is);

 protected:
  virtual void Fill() = 0;

 private:
  engine::Ref<engine::Toggle> _button;
  bool _isShown = false;
};

// Base of the tabs with a row of offer cards.
class OffersTabV2 : public BaseShopTabV2 {
 public:
  static void Describe(engine::ClassBuilder<OffersTabV2>& is);

 protected:
  engine::ListOf<BaseShopTabItemViewV2> _grid;
};

// Offers credits for gold first, then for real money.
class CreditsTabV2 : public OffersTabV2 {
 public:
  bool HaveAnyItemsToSell() const override;
  static void Describe(engine::ClassBuilder<CreditsTabV2>& is);

 private:
  void Fill() override;
};

class GoldTabV2 : public OffersTabV2 {
 public:
  bool HaveAnyItemsToSell() const override;
  static void Describe(engine::ClassBuilder<GoldTabV2>& is);

 private:
  void Fill() override;
};

class KeysTab : public OffersTabV2 {
 public:
  bool HaveAnyItemsToSell() const override;
  static void Describe(engine::ClassBuilder<KeysTab>& is);

 private:
  void Fill() override;
};

class PremiumstTabV2 : public OffersTabV2 {
 public:
  bool HaveAnyItemsToSell() const override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<PremiumstTabV2>& is);

 private:
  void Fill() override;

  engine::Ref<TimerPanelV2> _premTimerPanel;
  engine::Ref<engine::SceneObject> _premDisabledLocLabelObj;
};

// Base of the tabs with set packs. A click on a pack opens its popup.
class BankSetsTab : public BaseShopTabV2 {
 public:
  bool HaveAnyItemsToSell() const override { return !Packs().empty(); }
  virtual std::vector<BankSetPack*> Packs() const = 0;  // the current offers, sorted for display
  // Opens the popup of `pack` when the tab is shown next.
  void OpenBankSetPackOnShow(BankSetPack* pack) { _packToOpen = pack; }
  static void Describe(engine::ClassBuilder<BankSetsTab>& is);

 private:
  void Fill() override;

  engine::ListOf<BankSetView> _grid;
  engine::Ref<BankSetPack> _packToOpen;
};

class PacksTabV2 : public BankSetsTab {
 public:
  std::vector<BankSetPack*> Packs() const override;
  static void Describe(engine::ClassBuilder<PacksTabV2>& is);
};

// The packs with a banner. Those that expire first come first.
class SalesTab : public BankSetsTab {
 public:
  std::vector<BankSetPack*> Packs() const override;
  static void Describe(engine::ClassBuilder<SalesTab>& is);
};
