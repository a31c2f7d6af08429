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

// One kind of offers, with the button that shows them.
class BaseShopTabV2 : public TabViewBaseV2 {
 public:
  virtual bool HaveAnyItemsToSell() const = 0;
  engine::Toggle& Button() const { return *_button; }
  void Refresh();  // if it is shown

  void SetState(bool active) override;
  static void Describe(engine::ClassBuilder<BaseShopTabV2>& is);

 protected:
  virtual void Fill() = 0;

 private:
  engine::Ref<engine::Toggle> _button;
  bool _isShown = false;
};

// A tab with a row of cards.
class OffersTabV2 : public BaseShopTabV2 {
 public:
  static void Describe(engine::ClassBuilder<OffersTabV2>& is);

 protected:
  engine::ListOf<BaseShopTabItemViewV2> _grid;
};

// For gold, and then for real money.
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

// Set packs. A click on one opens it in its popup.
class BankSetsTab : public BaseShopTabV2 {
 public:
  bool HaveAnyItemsToSell() const override { return !Packs().empty(); }
  virtual std::vector<BankSetPack*> Packs() const = 0;  // that it sells now, in their order
  // The pack's popup opens with the tab.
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

// Packs with a banner. What ends first stands first.
class SalesTab : public BankSetsTab {
 public:
  std::vector<BankSetPack*> Packs() const override;
  static void Describe(engine::ClassBuilder<SalesTab>& is);
};
