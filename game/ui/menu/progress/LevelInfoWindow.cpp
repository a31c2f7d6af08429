#include "game/ui/menu/progress/LevelInfoWindow.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/ui/menu/frame/UserRankView.h"
#include "game/ui/menu/progress/LevelPopups.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

// --- LevelInfoNewAvaliableItem and LevelInfoNewAvailableHoverInfo

ENGINE_DESCRIBE(LevelInfoNewAvaliableItem) {
  is.Fields<&LevelInfoNewAvaliableItem::_tile>();
  is.Methods<&LevelInfoNewAvaliableItem::OnItemClicked>();
}

void LevelInfoNewAvaliableItem::Fill(CCItem& item, Handler onItemClicked) {
  _itemModel = &item;
  _onItemClicked = std::move(onItemClicked);
  _tile->Fill(item.Name, ItemPicture(item), item.RarityType, TeamOfUniform(item));
}

CCItem* LevelInfoNewAvaliableItem::ItemModel() const {
  return _itemModel.Get();
}

ENGINE_DESCRIBE(LevelInfoNewAvailableHoverInfo) {
  using Self = LevelInfoNewAvailableHoverInfo;
  is.Base<UIHoverControllerV2>();
  is.Fields<&Self::_localizeName, &Self::_rarity, &Self::_kind, &Self::_itemType>();
}

void LevelInfoNewAvailableHoverInfo::Fill(LevelInfoNewAvaliableItem& item) {
  const CCItem* const model = item.ItemModel();
  if (!model) return;
  _localizeName->SetTerm(model->Name);
  _rarity->SetTerm(UIUtils::GetLocalizationTerm(model->RarityType));
  UIUtils::SetLabelColorByRarityTypeV2(_rarity->GetComponent<Text>(), model->RarityType);
  _kind->SetTerm(model->SubTypeDesc);
  _itemType->SetSprite(KindSign(*model));
  ShowHoverAbove(item.Owner(), UiRect::Of(Owner()).RootCanvas()->Rectangle());
}

// --- LevelInfoWindow

ENGINE_DESCRIBE(LevelInfoWindow) {
  using Self = LevelInfoWindow;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_rank, &Self::_expSlider, &Self::_expLabel, &Self::_levels, &Self::_levelParams,
            &Self::_rewardContainer, &Self::_newItemContainer, &Self::_itemInfo, &Self::_newItemPanel>();
}

void LevelInfoWindow::OnEnable() {
  FillUserRank();
  FillLevels();
}

void LevelInfoWindow::FillUserRank() {
  _rank->Fill(LocalUser::Level());
  UserRankView::ShowExp(*_expSlider, *_expLabel, LocalUser::Level(), LocalUser::Exp(), LocalUser::MinExp(),
                        LocalUser::MaxExp());
}

void LevelInfoWindow::FillLevels() {
  const int level = LocalUser::Level();
  std::vector<TrackStep> steps;
  for (const auto& [number, rewards] : SEventsManager::Instance().NewLevelRewards()) {
    steps.push_back({.look = {.name = std::string(UIUtils::GetUserRankTerm(number)),
                              .picture = SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(number))},
                     .threshold = ToText(number),
                     .state = number <= level ? StepState::Taken : StepState::Locked,
                     .progress = number <= level       ? 1
                                 : number == level + 1 ? _expSlider->FillAmount()
                                                       : 0});
  }
  _levels->Fill(steps, {this, &LevelInfoWindow::OnItemClicked});
  // Selects the next level, or the first one if the player is at the last level.
  const auto next = std::ranges::find(steps, StepState::Locked, &TrackStep::state);
  if (!steps.empty()) OnItemClicked(next == steps.end() ? 0 : static_cast<int>(next - steps.begin()));
}

void LevelInfoWindow::OnItemClicked(int index) {
  const auto& [level, rewards] = *std::next(SEventsManager::Instance().NewLevelRewards().begin(), index);
  _levels->Select(index);
  _levelParams->SetParameter("VALUE", ToText(level));
  FillList(_rewardContainer, static_cast<int>(rewards.size()),
           [&](int each, ItemCardView& tile) { ShowReward(tile, rewards[each]); });
  const std::vector<CCItem*> items = NewAvailableEquipmentPopupV2::ItemsOfLevel(level);
  _newItemPanel->SetActive(!items.empty());
  FillList(_newItemContainer, static_cast<int>(items.size()), [&](int each, LevelInfoNewAvaliableItem& item) {
    item.Fill(*items[each], {this, [this](LevelInfoNewAvaliableItem& clicked) { _itemInfo->Fill(clicked); }});
  });
}
