/*
 * Runs the buying of weapons and equipment, from a key press to the request to the shop. Every
 * frame, OnFrame reads the balance and updates the head; while the shop is open it also sends at
 * most one waiting purchase and refreshes the visible list. Keys and clicks on rows meet in
 * OnShopAction, which opens or closes the list, moves the mark or hands a row number to Choose.
 * Choose and the way back only change _group, and ShowList rebuilds the rows once its Subject
 * differs. Rows and Choose must therefore number the same entries in the same order.
 */
#include "game/ui/battle/panels/shop/InGameShopPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;
using battle::CS_ModeActionResult;

namespace {

constexpr Color kAvailableColor{1, 1, 1, 1}, kUnavailableColor{0.54f, 0.56f, 0.6f, 1};

// Needs the row actions to follow ShopRow_1 without gaps: row 0 gives ShopRow_1 and row 2 the
// value two above it. OnShopAction subtracts ShopRow_1 to get the row back.
ShopAction KeyOfShopRow(size_t row) {
  return static_cast<ShopAction>(static_cast<size_t>(ShopAction::ShopRow_1) + row);
}

// Reasons that mean that the player already has enough of the item share one message. Any reason
// without its own case, such as WrongPlayerState, falls to the general "not now" term.
const char* TermOfRefusal(CS_ModeActionResult why) {
  using enum CS_ModeActionResult;
  switch (why) {
    case NotEnoughMoney:
      return "HUD/shopNoMoney";
    case GrenadeSlotIsBusyByAnotherGrenade:
      return "HUD/shopOtherGrenade";
    case GrenadeSlotIsFull:
    case LightArmorIsFull:
    case HeavyArmorIsFull:
    case AlreadyHasHeavyArmor:
    case AlreadyHasDefuseKit:
    case AlreadyHasWeapon:
      return "HUD/shopHasIt";
    default:
      return "HUD/shopNotNow";
  }
}

}  // namespace

// --- InGameShopRow

ENGINE_DESCRIBE(InGameShopRow) {
  using R = InGameShopRow;
  is.Fields<&R::_keyCap, &R::_name, &R::_cost, &R::_picture, &R::_mark>();
  is.Methods<&R::OnRowClicked>();
}

// Sets the cost and the picture even if the content has none, so that a row filled before does not
// keep an old price or icon. CanBuy only changes the colour: a grey row still reports its key when
// it is clicked.
void InGameShopRow::Fill(const Content& content, Callback<ShopAction> onChosen) {
  _key = content.Key;
  _onChosen = std::move(onChosen);
  _keyCap->SetAction(Format("Player_Shop/{0}", content.Key));
  _name->SetText(content.Text);
  _cost->SetText(content.Cost ? Format("{0} $", *content.Cost) : "");
  const Color& color = content.CanBuy ? kAvailableColor : kUnavailableColor;
  for (Graphic* const part : std::initializer_list<Graphic*>{_name.Get(), _cost.Get(), _picture.Get()}) {
    part->SetColor(color);
  }
  _picture->Owner().SetActive(!content.Sign.empty());
  if (!content.Sign.empty()) _picture->SetSprite(SpriteAtlasCache::Sign(content.Sign));
}

void InGameShopRow::SetIsMarked(bool isMarked) {
  _mark->SetActive(isMarked);
}

// --- The panel

ENGINE_DESCRIBE(InGameShopPanel) {
  using P = InGameShopPanel;
  is.Fields<&P::_head, &P::_wayIn, &P::_list, &P::_totalMoneyAmountLabel, &P::_timeLeftToEndPurchasingPeriod,
            &P::_earnedLabel, &P::_refusal, &P::_whenItOpens, &P::_goods>();
  is.Methods<&P::OnOpenBtnClicked>();
}

void InGameShopPanel::Init(InGameShop& shop, IBattle& battle) {
  _shop = &shop;
  _battle = &battle;
  shop.OnRefusedEvent.Add(this, &InGameShopPanel::ShowRefusal);
  // The event also tells of other players' purchases, which must neither hide this player's
  // refusal nor play the sound.
  shop.OnPlayerBoughtGameModeShopItemEvent.Add(this, [this](IBattlePlayer& buyer, auto&&...) {
    if (!buyer.IsLocalPlayer()) return;
    HideRefusal();
    UISounds::PlaySoundByEvent(UISounds::SoundType::BtnMoney);
  });
  if (battle.InputCtrl()) battle.InputCtrl()->OnShopActionEvent.Add(this, &InGameShopPanel::OnShopAction);
  // Comes after _battle is set, so that Close can also tell the input controller if the list was
  // still visible.
  Close();
}

void InGameShopPanel::OnFrame() {
  if (!_shop || !_battle || !_battle->LocalPlayer()) return;
  const IFirstLookBattlePlayer& player = *_battle->LocalPlayer();
  const int money = player.GameModeMoney();
  const bool isOpen = _shop->IsOpenFor(player);
  // Whole seconds, rounded down: 12900 ms give 12. The lower limit of 0 matters when the server's
  // time has passed the end but the shop still counts as open.
  FillHead(money, isOpen ? std::optional(std::max(0, _shop->TimeWhenPurchasingWillFinish - BattleTimeMSec()) / 1000)
                         : std::nullopt);
  CountEarnings(money);
  if (!isOpen) return EndBuying();
  BuyNextPending();
  ShowList();
}

void InGameShopPanel::ShowList() {
  if (!_list->IsActiveSelf()) return;
  Subject subject{_group, _battle->LocalPlayer()->GameModeMoney(), _shop->WeaponOfNextLife()};
  if (_group) {
    // Each item shifts the earlier bits up by one: buyable, not buyable, buyable gives 1, 10, 101.
    // The 64 bits have room for 64 items.
    for (const Item& ware : _group->second) subject.wanted = subject.wanted << 1 | CanBuy(ware);
  }
  // Stores the new subject and compares it with the previous one. After Open has reset _shownList
  // there is no previous one, so the rows are filled in any case.
  if (std::exchange(_shownList, subject) != subject) FillRows(Rows());
}

// Adds up gains that follow each other within three seconds. If the balance goes from 800 to 1100,
// the label shows +300; 200 more a second later make it +500 and restart the time. Spending gives
// a negative difference and leaves the shown sum alone.
void InGameShopPanel::CountEarnings(int money) {
  constexpr float kSumShownSeconds = 3;
  // On the first call there is no earlier balance, so the difference is 0 and the starting money
  // is not shown as earned.
  const int more = money - std::exchange(_countedMoney, money).value_or(money);
  const bool isSumShown = Time::Now() < _earnedUntil;
  if (more > 0) {
    _earned = (isSumShown ? _earned : 0) + more;
    _earnedUntil = Time::Now() + kSumShownSeconds;
    // Setting the sum to 0 here makes the label get hidden once, not again in each later frame.
    ShowEarned(_earned);
  } else if (!isSumShown && std::exchange(_earned, 0) > 0) {
    ShowEarned(0);
  }
}

void InGameShopPanel::Open() {
  // The head needs no update here, because Open is only reached while _wayIn is active, and that
  // alone keeps the frame visible.
  _whenItOpens->Owner().SetActive(false);
  _group = nullptr;
  _selectedRow = -1;
  _shownList.reset();
  HideRefusal();
  _list->SetActive(true);
  ShowList();  // fills the list at once, because a gamepad may choose a row in the same frame
  MoveMessagesAside(true);
  if (_battle->InputCtrl()) _battle->InputCtrl()->SetIsShopOpen(true);
}

// Returns early if the list is hidden, because EndBuying calls this in every frame while the shop
// is closed. Waiting purchases survive a plain Close, so the player can shut the list and still
// get them. _battle is null until Init.
void InGameShopPanel::Close() {
  if (!_list->IsActiveSelf()) return;
  _list->SetActive(false);
  MoveMessagesAside(false);
  if (_battle && _battle->InputCtrl()) _battle->InputCtrl()->SetIsShopOpen(false);
}

// Moves the chat to the right of the list, because it would cover names and prices.
void InGameShopPanel::MoveMessagesAside(bool isAside) const {
  constexpr float kGap = 12;
  IHUDManager* const hud = IBattleUI::Current() ? IBattleUI::Current()->HUD() : nullptr;
  if (!hud) return;
  isAside ? hud->SetSmallMessagesTablePosition({UiRect::Of(*_list).Width() + kGap, 0, 0})
          : hud->ResetSmallMessagesTablePositionToDefault();
}

void InGameShopPanel::OnDisable() {
  // Hidden now, because disabling the panel stops the routine that would hide it.
  _whenItOpens->Owner().SetActive(false);
  // The message counts as content of the head, so the frame must be checked again after hiding it.
  ShowHead();
  EndBuying();
}

// Drops the purchases that still wait for the player's hands, so that none of them is sent in a
// later buying period.
void InGameShopPanel::EndBuying() {
  _pendingPurchases.clear();
  Close();
}

// --- Actions of the player

void InGameShopPanel::OnShopAction(ShopAction action) {
  // FillHead keeps _wayIn active exactly while the shop is open, so it serves as the flag here.
  // While it is closed, only the shop key gets an answer.
  if (!_wayIn->IsActiveSelf()) {
    if (action != ShopAction::Shop || !IsActiveAndEnabled()) return;
    return SayWhenItOpens(_shop->OffersAnyWeapon() ? "HUD/shopOpensWithLife" : "HUD/shopOpensWithRound");
  }
  if (action == ShopAction::Shop) return _list->IsActiveSelf() ? Close() : Open();
  if (!_list->IsActiveSelf()) return;
  // Not 0 when the list is visible: Open fills it at once, and Rows always adds the way back. The
  // divisions below depend on this.
  const int count = static_cast<int>(_rows.size());
  switch (action) {
    case ShopAction::ShopUp:
      // Wraps around at the top: with 5 rows, both row 0 and no selection (-1) lead to row 4, and
      // row 3 leads to row 2.
      return Mark((std::max(_selectedRow, 0) + count - 1) % count);
    case ShopAction::ShopDown:
      return Mark((_selectedRow + 1) % count);
    case ShopAction::ShopChoose:
      // Acts as if the key of the selected row had been pressed, or of the first row if none is
      // selected. The last row has the key ShopBack and so ends in the case below.
      return OnShopAction(_rows[std::max(_selectedRow, 0)].Key);
    case ShopAction::ShopBack:
      HideRefusal();
      return _group ? void(_group = nullptr) : Close();
    default:
      // An action before ShopRow_1 wraps to a huge number, which Choose ignores like any row
      // beyond the end.
      Choose(static_cast<size_t>(action) - static_cast<size_t>(ShopAction::ShopRow_1));
  }
}

void InGameShopPanel::Choose(size_t row) {
  HideRefusal();
  IFirstLookBattlePlayer& player = *_battle->LocalPlayer();
  if (!_group) {
    const auto& groups = _shop->GetInGameShopByTeam(player.Team());
    if (row < groups.size()) {
      // _group and _pendingPurchases point into the shop's data over many frames, so these groups
      // and items must stay in place meanwhile.
      _group = &groups[row];
      // A gamepad's selection starts at the first item of the group, while -1 stays -1 for a
      // player without one.
      _selectedRow = std::min(_selectedRow, 0);
    } else if (row == groups.size() && _shop->OffersAnyWeapon()) {
      // The row's text follows when WeaponOfNextLife changes, which is part of the Subject.
      _shop->SendToggleRandomWeaponStateRequest(player);
    }
    return;
  }
  // Must be the same filtered list as in Rows. Otherwise a left-out defuse kit would shift the
  // numbers, and a key would buy the wrong item.
  const std::vector<const Item*> wares = WaresOf(*_group);
  if (row >= wares.size()) return;
  // Returns to the groups after the purchase of a weapon, but not of equipment, because the player may want several
  // items.
  if (Buy(*wares[row]) && _group->first != InGameShop::ItemType::EQUIPMENT) _group = nullptr;
}

bool InGameShopPanel::Buy(const Item& ware) {
  if (!MustWaitForHands(ware))
    return _shop->SendBuyGameModeShopItemRequest(*_battle->LocalPlayer(), ware.Group, ware.Index);
  // An item waits only once, however often its key is pressed. The result is true, so Choose
  // treats it like a purchase that was sent.
  if (std::ranges::find(_pendingPurchases, &ware) == _pendingPurchases.end()) _pendingPurchases.push_back(&ware);
  return true;
}

// Whether the player's hands are busy, for example because he still raises the weapon that he has just bought.
bool InGameShopPanel::MustWaitForHands(const Item& ware) const {
  return _shop->MayBuy(*_battle->LocalPlayer(), ware) == CS_ModeActionResult::WrongPlayerState;
}

// Whether the player can buy the item now, or as soon as his hands are free.
bool InGameShopPanel::CanBuy(const Item& ware) const {
  // Busy hands count as available, so that the rows do not turn grey for that short time; Buy then
  // puts the item in the queue.
  return MustWaitForHands(ware) || _shop->MayBuy(*_battle->LocalPlayer(), ware) == CS_ModeActionResult::OK;
}

// Sends the oldest purchase first, one per frame. If the first one must wait, those behind it wait
// too.
void InGameShopPanel::BuyNextPending() {
  if (_pendingPurchases.empty() || MustWaitForHands(*_pendingPurchases.front())) return;
  // Refers to the shop's item, not to the element of the vector, so it stays valid after the
  // erase.
  const Item& ware = *_pendingPurchases.front();
  _pendingPurchases.erase(_pendingPurchases.begin());
  Buy(ware);
}

void InGameShopPanel::Mark(int row) {
  _selectedRow = row;
  FillList(_goods, static_cast<int>(_rows.size()),
           [this](int index, InGameShopRow& shown) { shown.SetIsMarked(index == _selectedRow); });
}

// --- Display

std::vector<const InGameShop::InGameShopItemData*> InGameShopPanel::WaresOf(const InGameShop::Group& group) const {
  std::vector<const Item*> wares;
  for (const Item& item : group.second) {
    const bool isForSwat = item.Type == InGameShop::Config::EquipmentType::DefuseKit;
    if (!isForSwat || _battle->LocalPlayer()->Team() == BattleTeam::Swat) wares.push_back(&item);
  }
  return wares;
}

std::vector<InGameShopRow::Content> InGameShopPanel::Rows() const {
  std::vector<InGameShopRow::Content> rows;
  const IFirstLookBattlePlayer& player = *_battle->LocalPlayer();
  if (_group) {
    for (const Item* const ware : WaresOf(*_group)) {
      rows.push_back({KeyOfShopRow(rows.size()), Localisation::Translate(ware->NameTerm), ware->Cost, CanBuy(*ware),
                      ware->ModelName});
    }
  } else {
    for (const auto& [type, items] : _shop->GetInGameShopByTeam(player.Team())) {
      // One affordable item is enough: 500 $ light up a group with prices of 400 and 900. Only the
      // price counts here, not whether the player may buy the item.
      const bool canPay =
          std::ranges::any_of(items, [&](const Item& ware) { return player.GameModeMoney() >= ware.Cost; });
      rows.push_back({KeyOfShopRow(rows.size()), Localisation::Translate(Format("HUD/shop.{0}", type)), {}, canPay});
    }
    // Must come directly after the groups, because Choose recognises this row by its number: with
    // 4 groups it is row 4.
    if (_shop->OffersAnyWeapon()) {
      const Item* const own = _shop->WeaponOfNextLife();
      const std::string weapon = Localisation::Translate(own ? own->NameTerm : "HUD/shopAnyWeapon");
      rows.push_back(
          {KeyOfShopRow(rows.size()), Localisation::Translate("HUD/shopNextLife", {{"WEAPON", weapon}}), {}});
    }
  }
  rows.push_back({ShopAction::ShopBack, Localisation::Translate("HUD/shopBack"), {}});
  return rows;
}

void InGameShopPanel::FillHead(int money, std::optional<int> secondsLeft) {
  const std::pair head{money, secondsLeft};
  // Called every frame, but the texts only change with the balance or the second.
  if (std::exchange(_shownHead, head) == head) return;
  _wayIn->SetActive(secondsLeft.has_value());
  ShowHead();
  if (!secondsLeft) return;
  _totalMoneyAmountLabel->SetText(Format("{0} $", money));
  // Minutes and seconds: 75 gives 01:15.
  _timeLeftToEndPurchasingPeriod->SetText(Format("{0:00}:{1:00}", *secondsLeft / 60, *secondsLeft % 60));
}

void InGameShopPanel::ShowEarned(int money) {
  _earnedLabel->Owner().SetActive(money > 0);
  _earnedLabel->SetText(Format("+{0} $", money));
  ShowHead();
}

// Shows the frame around the panel's head only while it contains something.
void InGameShopPanel::ShowHead() {
  const SceneObject* const parts[] = {_wayIn.Get(), &_earnedLabel->Owner(), &_whenItOpens->Owner()};
  _head->SetActive(std::ranges::any_of(parts, &SceneObject::IsActiveSelf));
}

void InGameShopPanel::SayWhenItOpens(std::string_view term) {
  _whenItOpens->Owner().SetActive(true);
  _whenItOpens->SetTerm(term);
  ShowHead();
  // Without this, the routine of an earlier key press would go on and hide the new message too
  // soon: after one second if the key is pressed again after two.
  _explanation.Stop();
  // The panel is a parameter and not a capture, because the lambda is gone when the routine
  // resumes, while parameters live on in the routine itself.
  _explanation = StartRoutine([](InGameShopPanel& panel) -> Routine {
    co_await WaitSeconds(3);
    panel._whenItOpens->Owner().SetActive(false);
    panel.ShowHead();
  }(*this));
}

void InGameShopPanel::FillRows(std::vector<InGameShopRow::Content> rows) {
  _rows = std::move(rows);
  // Keeps the selection inside a shorter list: row 6 becomes row 3 if only 4 rows remain, and -1
  // stays -1.
  _selectedRow = std::min(_selectedRow, static_cast<int>(_rows.size()) - 1);
  FillList(_goods, static_cast<int>(_rows.size()), [this](int index, InGameShopRow& row) {
    row.Fill(_rows[index], {this, &InGameShopPanel::OnShopAction});
    row.SetIsMarked(index == _selectedRow);
  });
}

// The message has no time limit. It stays until the next choice, the way back, a new opening of
// the list or a successful purchase of the local player.
void InGameShopPanel::ShowRefusal(CS_ModeActionResult why) {
  _refusal->Owner().SetActive(true);
  _refusal->SetTerm(TermOfRefusal(why));
}

void InGameShopPanel::HideRefusal() {
  _refusal->Owner().SetActive(false);
}
