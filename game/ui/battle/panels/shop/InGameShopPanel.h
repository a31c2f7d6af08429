#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/modes/shop/InGameShop.h"

// This folder is the shop in which a battle's weapons are bought.

namespace engine {
class LocalisedText;
class Text;
}  // namespace engine

// While the player may buy, a line with his money, the time left, and the key that opens the list. There digits choose
// a group, and then a ware; he may fight on meanwhile.
class InGameShopPanel : public engine::Component {
 public:
  void Init(InGameShop& shop, IBattle& battle);

  void OnOpenBtnClicked();  // closes it, too
  void OnFrame() override;
  void OnDisable() override { Close(); }
  static void Describe(engine::ClassBuilder<InGameShopPanel>& is);

 private:
  static constexpr int kAnyWeaponRow = 9;

  void Close();
  void Choose(int number);
  void UpdateLabels();
  std::string ListText() const;

  engine::Ref<engine::SceneObject> _openBtn, _list;
  engine::Ref<engine::Text> _totalMoneyAmountLabel, _timeLeftToEndPurchasingPeriod, _goods;
  engine::Ref<InGameShop> _shop;
  engine::Ref<IBattle> _battle;
  const InGameShop::Group* _group = nullptr;  // null: he chooses one
};
