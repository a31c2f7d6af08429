#include "game/ui/battle/panels/shop/InGameShopPanel.h"

#include "engine/base/Format.h"
#include "engine/input/Devices.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"

using namespace engine;

ENGINE_DESCRIBE(InGameShopPanel) {
  using P = InGameShopPanel;
  is.Fields<&P::_openBtn, &P::_list, &P::_totalMoneyAmountLabel, &P::_timeLeftToEndPurchasingPeriod, &P::_goods>();
  is.Methods<&P::OnOpenBtnClicked>();
}

void InGameShopPanel::Init(InGameShop& shop, IBattle& battle) {
  _shop = &shop;
  _battle = &battle;
  Close();
}

void InGameShopPanel::OnOpenBtnClicked() {
  if (_list->IsActiveSelf()) return Close();
  _group = nullptr;
  _list->SetActive(true);
  _shop->IsBeingRead = true;
}

void InGameShopPanel::Close() {
  _list->SetActive(false);
  if (_shop) _shop->IsBeingRead = false;
}

void InGameShopPanel::OnFrame() {
  const bool isOpen = _shop && _battle && _battle->LocalPlayer() && _shop->IsOpenFor(*_battle->LocalPlayer());
  _openBtn->SetActive(isOpen);
  if (!isOpen) return Close();
  if (Devices::WasKeyPressed("N")) OnOpenBtnClicked();
  if (_list->IsActiveSelf()) {
    for (int number = 1; number <= 9; ++number) {
      if (Devices::WasKeyPressed(ToText(number))) Choose(number);
    }
  }
  UpdateLabels();
}

void InGameShopPanel::Choose(int number) {
  IFirstLookBattlePlayer& player = *_battle->LocalPlayer();
  const auto& groups = _shop->GetInGameShopByTeam(player.Team());
  if (!_group) {
    if (number <= std::ssize(groups)) _group = &groups[number - 1];
    if (number == kAnyWeaponRow) _shop->SendToggleRandomWeaponStateRequest(player);
    return;
  }
  if (number > std::ssize(_group->second)) return;
  const InGameShop::InGameShopItemData& item = _group->second[number - 1];
  if (_shop->SendBuyGameModeShopItemRequest(player, item.Group, item.Index)) _group = nullptr;
}

void InGameShopPanel::UpdateLabels() {
  const int seconds = std::max(0, _shop->TimeWhenPurchasingWillFinish - BattleNow()) / 1000;
  _totalMoneyAmountLabel->SetText(Format("{0} $", _battle->LocalPlayer()->GameModeMoney()));
  _timeLeftToEndPurchasingPeriod->SetText(Format("{0:00}:{1:00}", seconds / 60, seconds % 60));
  if (_list->IsActiveSelf()) _goods->SetText(ListText());
}

std::string InGameShopPanel::ListText() const {
  constexpr std::string_view kRow = "<color=#ffc83d>{0}</color>  {1}\n";
  std::string text;
  int number = 0;
  if (!_group) {
    for (const auto& [type, items] : _shop->GetInGameShopByTeam(_battle->LocalPlayer()->Team())) {
      text += Format(kRow, ++number, Localisation::Translate(Format("HUD/shop.{0}", type)));
    }
    const char* const anyWeapon = _shop->RandomWeaponState() ? "HUD/shopAnyWeaponOn" : "HUD/shopAnyWeaponOff";
    return text + Format(kRow, kAnyWeaponRow, Localisation::Translate(anyWeapon));
  }
  for (const InGameShop::InGameShopItemData& item : _group->second) {
    const bool canPay = _battle->LocalPlayer()->GameModeMoney() >= item.Cost;
    text += Format(kRow, ++number,
                   Format("<color={0}>{1}  {2} $</color>", canPay ? "#ffffff" : "#8a8f98",
                          Localisation::Translate(item.NameTerm), item.Cost));
  }
  return text;
}
