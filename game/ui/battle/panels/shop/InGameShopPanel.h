#pragma once

#include "engine/base/Callback.h"
#include "engine/ui/List.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/input/actions/IInputActionsHandler.h"

// This folder has the shop for weapons and equipment during a battle.

class KeyCap;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// One row of the shop's list: a group, an item, or the way back. It is chosen by its key, by mouse or by touch.
class InGameShopRow : public engine::Component {
 public:
  struct Content {
    ShopAction Key{};
    std::string Text;
    std::optional<int> Cost;  // empty if the row is no item
    bool CanBuy = true;
    std::string Sign;  // name of the icon; may be empty
  };
  void Fill(const Content& content, engine::Callback<ShopAction> onChosen);
  void SetIsMarked(bool isMarked);

  void OnRowClicked() { _onChosen(_key); }
  static void Describe(engine::ClassBuilder<InGameShopRow>& is);

 private:
  engine::Ref<KeyCap> _keyCap;
  engine::Ref<engine::Text> _name, _cost;
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::SceneObject> _mark;  // marks the row that is selected by a gamepad
  engine::Callback<ShopAction> _onChosen;
  ShopAction _key{};
};

// The shop during a battle. While the player may buy, the panel shows his money, the time left, and the key that opens
// the list of groups and items. He can move and fight while the list is open. Earned money is shown at any time.
class InGameShopPanel : public engine::Component {
 public:
  void Init(InGameShop& shop, IBattle& battle);

  void FillHead(int money, std::optional<int> secondsLeft);  // `secondsLeft` is empty while the shop is closed
  void ShowEarned(int money);                                // 0 hides the amount
  void FillRows(std::vector<InGameShopRow::Content> rows);
  void SayWhenItOpens(std::string_view term);  // shows the message `term` for some seconds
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
  void MoveMessagesAside(bool isAside) const;
  void ShowList();
  void Choose(size_t row);     // counts from 0
  bool Buy(const Item& ware);  // buys it later if the player's hands are busy; returns false if he may not buy it
  bool MustWaitForHands(const Item& ware) const;
  bool CanBuy(const Item& ware) const;
  void BuyNextPending();
  void Mark(int row);
  std::vector<const Item*> WaresOf(const InGameShop::Group& group) const;
  std::vector<InGameShopRow::Content> Rows() const;

  void ShowHead();

  engine::Ref<engine::SceneObject> _head, _wayIn, _list;
  engine::Ref<engine::Text> _totalMoneyAmountLabel, _timeLeftToEndPurchasingPeriod;
  engine::Ref<engine::Text> _earnedLabel;
  engine::Ref<engine::LocalisedText> _refusal;  // says why the player cannot buy an item
  // Says when the shop opens, if its key is pressed while it is closed.
  engine::Ref<engine::LocalisedText> _whenItOpens;
  engine::ListOf<InGameShopRow> _goods;
  engine::Ref<InGameShop> _shop;
  engine::Ref<IBattle> _battle;
  const InGameShop::Group* _group = nullptr;   // null: the list shows the groups
  int _selectedRow = -1;                       // row selected by a gamepad; -1: none
  std::vector<const Item*> _pendingPurchases;  // to be bought when the player's hands are free
  engine::RoutineHandle _explanation;
  std::vector<InGameShopRow::Content> _rows;

  // The data that the visible list was made from. The list is only updated when this changes.
  struct Subject {
    const InGameShop::Group* group;
    int money;
    const Item* weaponOfNextLife;
    uint64_t wanted = 0;  // one bit for each item of the group, set if the player can buy it
    bool operator==(const Subject&) const = default;
  };
  std::optional<Subject> _shownList;
  std::optional<std::pair<int, std::optional<int>>> _shownHead;

  // For ShowEarned: the last known balance, the money earned within the last seconds, and the game time at which the
  // amount disappears.
  std::optional<int> _countedMoney;
  int _earned = 0;
  float _earnedUntil = 0;
};
