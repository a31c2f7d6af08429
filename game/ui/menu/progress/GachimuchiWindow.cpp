#include "game/ui/menu/progress/GachimuchiWindow.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/GearCharacteristics.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

namespace {

GachaManager& Gachas() {
  return GachaManager::Instance();
}

std::string WritePercent(float percent) {
  return Format("{0:0.#}%", percent);
}

std::vector<ItemCharacteristic> CharacteristicsOf(const CCItem* item) {
  if (const auto* const weapon = dynamic_cast<const Weapon*>(item)) {
    return WeaponCharacteristics::Rows(*weapon, DisplayedWeaponStats(*weapon), nullptr,
                                       WeaponCharacteristics::BestOfType(*weapon));
  }
  if (const auto* const wear = dynamic_cast<const Wear*>(item)) return GearCharacteristics::Rows(*wear, nullptr);
  const auto* const killStreak = dynamic_cast<const KillStreak*>(item);
  return killStreak ? GearCharacteristics::RowsWithCost(*killStreak, nullptr) : std::vector<ItemCharacteristic>();
}

}  // namespace

// --- GachimuchiTabView

ENGINE_DESCRIBE(GachimuchiTabView) {
  using Self = GachimuchiTabView;
  is.Fields<&Self::_icon, &Self::_name, &Self::_selectedState, &Self::_notificationView>();
  is.Methods<&Self::OnItemClicked>();
}

void GachimuchiTabView::Fill(const GachaToSpin& gacha, bool isSelected, Callback<int> itemClicked) {
  _gacha = gacha.Data->ID;
  _itemClicked = std::move(itemClicked);
  _icon->SetSprite(SpriteAtlasCache::Sign(gacha.Data->Ico()));
  UIUtils::SetTermWithId(*_name, gacha.Data->NameTerm(), ToText(_gacha));
  _selectedState->SetActive(isSelected);
  _notificationView->SetCount(!isSelected && gacha.NeedShowNotificationToSpin() ? 1 : 0);
}

// --- GachimuchiRewardItemView

ENGINE_DESCRIBE(GachimuchiRewardItemView) {
  using Self = GachimuchiRewardItemView;
  is.Fields<&Self::_tile, &Self::_selectedState, &Self::_recievedState, &Self::_highlight, &Self::_dropRate>();
  is.Methods<&Self::OnItemClicked>();
}

void GachimuchiRewardItemView::Fill(const GachaToSpin& gacha, int index, Callback<int> onItemClicked) {
  _index = index;
  _onItemClicked = std::move(onItemClicked);
  ShowReward(*_tile, gacha.Data->RewardItems.at(index).reward);
  _recievedState->SetActive(gacha.IsRecieved(index));
  if (_dropRate) _dropRate->SetText(gacha.IsRecieved(index) ? "" : WritePercent(gacha.DropRate(index)));
  SetSelected(false);
  SetHighlight(false);
}

// --- GachaSpinAnimation

ENGINE_DESCRIBE(GachaSpinAnimation) {}

void GachaSpinAnimation::SpinAcrossSlots(Slots slots, Callback<> onCompleted) {
  Stop();
  _slots = std::move(slots);
  _onCompleted = std::move(onCompleted);
  _result.reset();
  _current = 0;
  if (!_slots.empty()) StartRoutine(SpinProcess());
}

void GachaSpinAnimation::SetReward(const GachimuchiRewardItemView& slot) {
  const auto found = std::ranges::find(_slots, &slot, [](const auto& each) { return each.Get(); });
  _result = found == _slots.end() ? 0 : found - _slots.begin();
}

void GachaSpinAnimation::Stop() {
  StopAllRoutines();
  for (const Ref<GachimuchiRewardItemView>& slot : _slots) slot->SetHighlight(false);
  _slots.clear();
}

void GachaSpinAnimation::MoveToNext() {
  _slots[_current]->SetHighlight(false);
  _current = (_current + 1) % _slots.size();
  _slots[_current]->SetHighlight(true);
}

Routine GachaSpinAnimation::SpinProcess() {
  constexpr float kSpeedUpSeconds = 1.5f, kMinDelaySeconds = 0.03f, kMaxDelaySeconds = 0.15f, kGrowth = 0.03f;
  _slots[_current]->SetHighlight(true);
  for (float elapsed = 0; elapsed < kSpeedUpSeconds;) {
    const float t = elapsed / kSpeedUpSeconds, eased = t * t * (3 - 2 * t);
    const float delay = kMaxDelaySeconds + eased * (kMinDelaySeconds - kMaxDelaySeconds);
    co_await WaitSeconds(delay);
    elapsed += delay;
    MoveToNext();
  }
  while (!_result) {
    co_await WaitSeconds(kMinDelaySeconds);
    MoveToNext();
  }
  for (float delay = kMinDelaySeconds; _current != *_result;) {
    delay += kGrowth;
    MoveToNext();
    co_await WaitSeconds(delay);
  }
  co_await WaitSeconds(0.4f);  // keeps the prize highlighted for a moment
  _slots[_current]->SetHighlight(false);
  _onCompleted();
}

// --- SelectedItemView

ENGINE_DESCRIBE(SelectedItemView) {
  using Self = SelectedItemView;
  is.Fields<&Self::_subTypeLocLabel, &Self::_rarityView, &Self::_characteristics>();
}

void SelectedItemView::Fill(const Reward& reward) {
  const CCItem* const item =
      reward.kind == Reward::Kind::Item ? ShopManager::Instance().GetItemByID(reward.itemType, reward.id) : nullptr;
  _subTypeLocLabel->SetTerm(item ? Format("ChestsDrop/type_{0}", item->ItemType()) : "");
  if (item && !item->SubTypeDesc.empty()) _subTypeLocLabel->SetTerm(item->SubTypeDesc);
  _rarityView->SetTerm(item ? UIUtils::GetLocalizationTerm(item->RarityType) : "");
  UIUtils::SetLabelColorByRarityTypeV2(_rarityView->GetComponent<Text>(), item);
  ItemCharacteristics::Fill(_characteristics, CharacteristicsOf(item));
}

// --- the window

ENGINE_DESCRIBE(GachimuchiWindow) {
  using Self = GachimuchiWindow;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_gachasTabGrid, &Self::_gachaRewardGrid, &Self::_gachaNameLoc, &Self::_timer, &Self::_dropRate,
            &Self::_priceView, &Self::_chances, &Self::_preview, &Self::_selectedItemView, &Self::_rewardsRecieved,
            &Self::_gachaSpinAnimation>();
  is.Methods<&Self::OnSpinClicked, &Self::OnInfoClicked>();
}

void GachimuchiWindow::OnEnable() {
  if (const int chosen = Gachas().Chosen()) _selected = chosen;
  Gachas().Choose(0);
  RefreshUI();
  const auto refresh = [this] { Gachas().InitUserGachas({this, &GachimuchiWindow::RefreshUI}); };
  GMNetworkManager::OnProfileUpToDate.Add(this, refresh);
  if (!Gachas().IsInited()) refresh();
  StartRoutine(ShowTimeLeft());
}

void GachimuchiWindow::OnDisable() {
  StopAllRoutines();
  GMNetworkManager::OnProfileUpToDate.RemoveReceiver(*this);
  _isSpinning = false;
  if (!_reward) return;
  // The window was left during the animation: show the prize at once.
  _gachaSpinAnimation->Stop();
  OnAnimationCompleted();
}

std::vector<GachimuchiRewardItemView*> GachimuchiWindow::Slots() const {
  return _gachaRewardGrid->Owner().GetComponentsInChildren<GachimuchiRewardItemView>(false);
}

void GachimuchiWindow::RefreshUI() {
  if (_isSpinning) return;
  _chances->SetInteractable(true);
  const std::vector<GachaToSpin> gachas = Gachas().GachasToSpinList();
  auto shown = std::ranges::find(gachas, _selected, [](const GachaToSpin& each) { return each.Data->ID; });
  if (shown == gachas.end()) shown = gachas.begin();
  _selected = shown == gachas.end() ? 0 : shown->Data->ID;
  if (_selected != 0) Gachas().SetInspected(_selected);
  FillList(_gachasTabGrid, static_cast<int>(gachas.size()), [&](int index, GachimuchiTabView& tab) {
    tab.Fill(gachas[index], gachas[index].Data->ID == _selected, {this, &GachimuchiWindow::OnGachaTabClicked});
  });
  const ShopCost* const price = _selected == 0 ? nullptr : shown->NextPrice();
  _priceView->FillWithInGameCurrency(price ? std::optional(*price) : std::nullopt, false, true);
  _priceView->SetButtonEnabled(Gachas().IsInited());
  _rewardsRecieved->SetActive(_selected != 0 && !price);
  _selectedItemView->Owner().SetActive(_selected != 0);
  const int count = _selected == 0 ? 0 : static_cast<int>(shown->Data->RewardItems.size());
  FillList(_gachaRewardGrid, count, [&](int index, GachimuchiRewardItemView& slot) {
    slot.Fill(*shown, index, {this, &GachimuchiWindow::OnRewardClicked});
  });
  if (count == 0) return;
  _gachaNameLoc->SetTerm(shown->Data->NameTerm());
  // Selects the last prize that the player does not have. Prizes are sorted by rarity.
  int first = count - 1;
  while (first > 0 && shown->IsRecieved(first)) --first;
  OnRewardClicked(first);
}

void GachimuchiWindow::OnGachaTabClicked(int gacha) {
  if (_isSpinning) return;
  _selected = gacha;
  RefreshUI();
}

void GachimuchiWindow::OnRewardClicked(int index) {
  if (_isSpinning) return;  // the prize is already marked as received, so its description would reveal it
  const auto gacha = Gachas().Find(_selected);
  if (!gacha) return;
  const std::vector<GachimuchiRewardItemView*> slots = Slots();
  for (int i = 0; i < std::ssize(slots); ++i) slots[i]->SetSelected(i == index);
  const Reward& reward = gacha->Data->RewardItems.at(index).reward;
  ShowReward(*_preview, reward);
  _selectedItemView->Fill(reward);
  _dropRate->SetTerm(gacha->IsRecieved(index) ? "Gacha/txtWon" : "Gacha/txtChance");
  _dropRate->SetParameter("VALUE", WritePercent(gacha->DropRate(index)));
}

Routine GachimuchiWindow::ShowTimeLeft() {
  while (true) {
    const auto gacha = Gachas().Find(_selected);
    if (!gacha) RefreshUI();
    _timer->SetTerm(gacha ? "Gui/txtSeasonEndInValue" : "Gacha/txtGachaIsOver");
    if (gacha) _timer->SetMarkedParameter("VALUE", TimeUtils::GetTimeTranslationStr(gacha->Data->TimeToEnd()));
    co_await WaitSeconds(1);
  }
}

// --- drawing

void GachimuchiWindow::OnSpinClicked() {
  if (_isSpinning) return;
  _isSpinning = true;
  _priceView->SetButtonEnabled(false);
  _chances->SetInteractable(false);  // the list of chances would already mark the prize as received
  GachaSpinAnimation::Slots open;
  for (GachimuchiRewardItemView* const slot : Slots()) {
    slot->SetSelected(false);
    if (!slot->IsReceived()) open.emplace_back(slot);
  }
  _gachaSpinAnimation->SpinAcrossSlots(std::move(open), {this, &GachimuchiWindow::OnAnimationCompleted});
  Gachas().SpinGacha(_selected, {this, [this, id = _selected](int index) { OnSpun(id, index); }});
}

void GachimuchiWindow::OnSpun(int id, int index) {
  const std::vector<GachaData>& all = Gachas().GachasList();  // includes gachas that have ended meanwhile
  const auto gacha = std::ranges::find(all, id, &GachaData::ID);
  const bool hasWon = gacha != all.end() && index >= 0 && index < std::ssize(gacha->RewardItems);
  // The player may have selected another gacha meanwhile.
  if (id != _selected) return hasWon ? ShowWon(gacha->RewardItems[index].reward) : void();
  const std::vector<GachimuchiRewardItemView*> slots = Slots();
  if (hasWon) {
    _reward = gacha->RewardItems[index].reward;
    if (_isSpinning && index < std::ssize(slots)) return _gachaSpinAnimation->SetReward(*slots[index]);
  }
  _gachaSpinAnimation->Stop();
  OnAnimationCompleted();
}

void GachimuchiWindow::OnAnimationCompleted() {
  _isSpinning = false;
  const std::optional<Reward> won = std::exchange(_reward, {});
  RefreshUI();
  if (won) ShowWon(*won);
}

void GachimuchiWindow::ShowWon(const Reward& reward) {
  if (reward.kind == Reward::Kind::Chest) return;  // a chest opens by itself
  if (auto* const popup = PopupManagerV2::Instance().Show<GachaRewardPopup>()) popup->Fill(reward);
}

void GachimuchiWindow::OnInfoClicked() {
  const auto gacha = Gachas().Find(_selected);
  if (!gacha) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<GachaInfoPopup>()) popup->Fill(*gacha);
}

// --- GachaInfoPopup

ENGINE_DESCRIBE(GachaInfoPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&GachaInfoPopup::_title, &GachaInfoPopup::_content>();
}

void GachaInfoPopup::Fill(const GachaToSpin& gacha) {
  _title->SetTerm(gacha.Data->NameTerm());
  FillList(_content, static_cast<int>(gacha.Data->RewardItems.size()),
           [&](int index, GachimuchiRewardItemView& prize) { prize.Fill(gacha, index, {}); });
}

// --- GachaLobbyBannerDots and GachaLobbyBanner

ENGINE_DESCRIBE(GachaLobbyBannerDots) {
  using Self = GachaLobbyBannerDots;
  is.Fields<&Self::_active, &Self::_inactive, &Self::_layout>();
}

void GachaLobbyBannerDots::SetActive(bool isActive) {
  _active->SetActive(isActive);
  _inactive->SetActive(!isActive);
  _layout->SetPreferredSize({isActive ? 60.0f : 30.0f, _layout->PreferredSize().y});
}

ENGINE_DESCRIBE(GachaLobbyBanner) {
  using Self = GachaLobbyBanner;
  is.Fields<&Self::_panel, &Self::_notificationView, &Self::_bannerImage, &Self::_fadeImage, &Self::_name,
            &Self::_fadeName, &Self::_paginationContainer, &Self::_rotateInterval, &Self::_fadeDuration>();
  is.Methods<&Self::OnClicked>();
}

void GachaLobbyBanner::OnEnable() {
  const auto refresh = [this] { Gachas().InitUserGachas({this, &GachaLobbyBanner::Fill}); };
  GMNetworkManager::OnProfileUpToDate.Add(this, refresh);
  if (!Gachas().IsInited()) refresh();
  StartRoutine(Rotate());
}

void GachaLobbyBanner::OnDisable() {
  StopAllRoutines();
  _shownId = 0;
  GMNetworkManager::OnProfileUpToDate.RemoveReceiver(*this);
}

void GachaLobbyBanner::Fill() {
  if (!IsActiveAndEnabled()) return;  // the reply may arrive after the lobby was left
  const std::vector<GachaToSpin> gachas = Gachas().GachasToSpinList();
  _panel->SetActive(!gachas.empty());
  if (gachas.empty()) return;
  const size_t current = _currentIndex % gachas.size();
  const GachaData& shown = *gachas[current].Data;
  if (std::exchange(_shownId, shown.ID) != shown.ID) {
    _fadeImage->SetSprite(SpriteAtlasCache::Sign(shown.Ico()));
    _fadeName->SetTerm(shown.NameTerm());
    if (_name->Term().empty())
      _bannerImage->SetSprite(_fadeImage->GetSprite());  // the first gacha is shown without a crossfade
    _crossfade.Stop();
    _crossfade = StartRoutine(Crossfade());
  }
  FillList(_paginationContainer, gachas.size() > 1 ? static_cast<int>(gachas.size()) : 0,
           [&](size_t index, GachaLobbyBannerDots& dot) { dot.SetActive(index == current); });
  _notificationView->SetActive(Gachas().IsInited() &&
                               std::ranges::any_of(gachas, &GachaToSpin::NeedShowNotificationToSpin));
}

Routine GachaLobbyBanner::Rotate() {
  while (true) {
    Fill();
    co_await WaitSeconds(_rotateInterval);
    ++_currentIndex;
  }
}

void GachaLobbyBanner::ShowFade(float progress) {
  _bannerImage->SetRendererAlpha(1 - progress);
  _name->GetComponent<Text>()->SetRendererAlpha(1 - progress);
  _fadeImage->SetRendererAlpha(progress);
  _fadeName->GetComponent<Text>()->SetRendererAlpha(progress);
}

Routine GachaLobbyBanner::Crossfade() {
  for (float elapsed = 0; elapsed < _fadeDuration; elapsed += Time::Delta()) {
    ShowFade(elapsed / _fadeDuration);
    co_await NextFrame();
  }
  _bannerImage->SetSprite(_fadeImage->GetSprite());
  _name->SetTerm(_fadeName->Term());
  ShowFade(0);
}

void GachaLobbyBanner::OnClicked() {
  const std::vector<GachaToSpin> gachas = Gachas().GachasToSpinList();
  if (!gachas.empty()) Gachas().Choose(gachas[_currentIndex % gachas.size()].Data->ID);
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(WindowType::GachimuchiWindow);
}
