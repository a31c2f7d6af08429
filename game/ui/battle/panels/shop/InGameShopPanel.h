#pragma once

#include "engine/base/Callback.h"
#include "engine/ui/List.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/input/actions/IInputActionsHandler.h"

// This folder is the shop in which a battle's weapons are bought.

class KeyCap;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// What one key chooses: a group, a ware, or the way back. A finger or a pointer may take it, too.
class InGameShopRow : public engine::Component {
 public:
  struct Content {
    ShopAction Key{};
    std::string Text;
    std::optional<int> Cost;  // none: it costs nothing
    bool CanBuy = true;
    std::string Sign;  // may be empty
  };
  void Fill(const Content& content, engine::Callback<ShopAction> onChosen);
  void SetIsMarked(bool isMarked);

  void OnRowClicked() { _onChosen(_key); }
  static void Describe(engine::ClassBuilder<InGameShopRow>& is);

 private:
  engine::Ref<KeyCap> _keyCap;
  engine::Ref<engine::Text> _name, _cost;
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::SceneObject> _mark;  // a gamepad's choice
  engine::Callback<ShopAction> _onChosen;
  ShopAction _key{};
};

// While the player may buy: his money, the time left, and the key that opens the list of groups and their wares. He may
// fight on meanwhile. What he earns is told at any time.
class InGameShopPanel : public engine::Component {
 public:
  void Init(InGameShop& shop, IBattle& battle);

  void FillHead(int money, std::optional<int> secondsLeft);  // nothing: it is closed
  void ShowEarned(int money);                                // 0: nothing, lately
  void FillRows(std::vector<InGameShopRow::Content> rows);
  void SayWhenItOpens(std::string_view term);  // for a moment
  void ShowRefusal(battle::CS_ModeActionResult why);
  void HideRefusal();

  void OnOpenBtnClicked() { OnShopAction(ShopAction::Shop); }
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<InGameShopPanel>& is);

 private:
  using Item = InGameShop::InGameShopItemData;

  void OnShopAction(ShopAction action);
  void CountEarnings(int money);
  void Open();
  void Close();
  void EndBuying();
  void ShowList();
  void Choose(size_t row);     // from 0
  bool Buy(const Item& ware);  // at once, or as soon as his hands are free; false: he may not
  bool HasFullHands(const Item& ware) const;
  bool CanBuy(const Item& ware) const;
  void BuyNextWish();
  void Mark(int row);
  std::vector<const Item*> WaresOf(const InGameShop::Group& group) const;
  std::vector<InGameShopRow::Content> Rows() const;

  void ShowHead();

  engine::Ref<engine::SceneObject> _head, _wayIn, _list;
  engine::Ref<engine::Text> _totalMoneyAmountLabel, _timeLeftToEndPurchasingPeriod;
  engine::Ref<engine::Text> _earnedLabel;
  engine::Ref<engine::LocalisedText> _refusal;      // of what he wants to buy
  engine::Ref<engine::LocalisedText> _whenItOpens;  // for whoever comes when it is closed
  engine::ListOf<InGameShopRow> _goods;
  engine::Ref<InGameShop> _shop;
  engine::Ref<IBattle> _battle;
  const InGameShop::Group* _group = nullptr;  // null: he chooses one
  int _marked = -1;                           // only a gamepad marks one
  std::vector<const Item*> _wishes;           // that wait until his hands are free
  engine::RoutineHandle _explanation;
  std::vector<InGameShopRow::Content> _rows;

  // What is on the screen was written for this.
  struct Subject {
    const InGameShop::Group* group;
    int money;
    const Item* weaponOfNextLife;
    uint64_t wanted = 0;  // a bit for each of the group's wares that he could buy
    bool operator==(const Subject&) const = default;
  };
  std::optional<Subject> _shownList;
  std::optional<std::pair<int, std::optional<int>>> _shownHead;

  // What has come in lately is told in one sum.
  std::optional<int> _countedMoney;
  int _earned = 0;
  float _earnedUntil = 0;
};
