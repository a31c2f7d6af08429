#include "game/ui/menu/profile/MedalsWindowV2.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/ui/menu/profile/BattleRewardsWindowV2.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

namespace {

const Achievement* AchievementOf(const Medal& medal) {
  return medal.ConnectedAchievement ? AchievementManager::Instance().Find(*medal.ConnectedAchievement) : nullptr;
}

}  // namespace

// --- the hint with the achievement of a medal

ENGINE_DESCRIBE(MedalRewardInfoBtn) {
  is.Methods<&MedalRewardInfoBtn::OnClicked>();
}

void MedalRewardInfoBtn::Init(class Medal& medal) {
  _medal = &medal;
  Owner().SetActive(!MedalsList::IsDefault(&medal));
}

void MedalRewardInfoBtn::OnClicked() {
  Owner().GetComponentInParent<MedalRewardsInfoHoverControllerV2>()->ShowHover(*this);
}

ENGINE_DESCRIBE(MedalRewardInfoHoverV2) {
  is.Base<UIHover>();
  is.Fields<&MedalRewardInfoHoverV2::_achievementView, &MedalRewardInfoHoverV2::_seasonContainer>();
}

void MedalRewardInfoHoverV2::Fill(const Medal& medalModel) {
  const Achievement* const achievement = AchievementOf(medalModel);
  _achievementView->Owner().SetActive(achievement);
  _seasonContainer->SetActive(!achievement);
  if (achievement) _achievementView->Fill(*achievement, true);
}

ENGINE_DESCRIBE(MedalRewardsInfoHoverControllerV2) {
  is.Base<UIHoverControllerV2>();
  is.Fields<&MedalRewardsInfoHoverControllerV2::_scroll>();
}

void MedalRewardsInfoHoverControllerV2::OnEnable() {
  UIHoverControllerV2::OnEnable();
  _scroll->OnChanged.RemoveReceiver(*this);
  _scroll->OnChanged.Add(this, [this](Vec2) { _hover->Disable(); });
}

void MedalRewardsInfoHoverControllerV2::ShowHover(MedalRewardInfoBtn& medalReward) {
  dynamic_cast<MedalRewardInfoHoverV2&>(*_hover).Fill(medalReward.Medal());
  ShowHoverAbove(medalReward.Owner(), UiRect::Of(_scroll->Owner()));
}

// --- MedalScrollViewItemV2

ENGINE_DESCRIBE(MedalScrollViewItemV2) {
  using Self = MedalScrollViewItemV2;
  is.Fields<&Self::_tex, &Self::_selectedState, &Self::_newNotification, &Self::_infoBtn>();
  is.Methods<&Self::OnItemClicked>();
}

void MedalScrollViewItemV2::Fill(Medal& medal, Callback<Medal&> onItemClicked) {
  _medal = &medal;
  _onItemClicked = std::move(onItemClicked);
  GUIHelperV2::FillMedal(&medal, *_tex);
  _infoBtn->Init(medal);
  _newNotification->SetCount(medal.IsNewlyAdded ? 1 : 0);
  if (medal.IsNewlyAdded) NewlyAddedItemsManager::OnNewItemInspected(medal);
}

// --- MedalsWindowV2

ENGINE_DESCRIBE(MedalsWindowV2) {
  using Self = MedalsWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_grid, &Self::_picture, &Self::_name, &Self::_description>();
}

void MedalsWindowV2::OnEnable() {
  _selected = nullptr;
  Fill();
}

void MedalsWindowV2::Fill() {
  std::vector<Medal*> medals;
  for (const auto& medal : MedalsList::Instance().Medals) {
    const bool isNoMedal = medal->ItemID == MedalsList::DEFAULT_FIRST_SLOT_MEDAL_ID;
    if (isNoMedal || (medal->IsBuyed && !MedalsList::IsDefault(&*medal))) medals.push_back(&*medal);
  }
  Medal* const shown = _selected ? _selected.Get() : LocalUser::MedalSlot()[MedalSlotType::First];
  FillList(_grid, static_cast<int>(medals.size()), [&](int index, MedalScrollViewItemV2& item) {
    item.Fill(*medals[index], {this, &MedalsWindowV2::OnMedalItemClicked});
    item.SetSelectedState(medals[index] == shown);
  });
  if (shown) ShowMedal(*shown);
}

void MedalsWindowV2::OnMedalItemClicked(Medal& clicked) {
  _selected = &clicked;
  Fill();
}

void MedalsWindowV2::ShowMedal(Medal& medal) {
  GUIHelperV2::FillMedal(&medal, *_picture);
  const Achievement* const achievement = AchievementOf(medal);
  const bool isNoMedal = MedalsList::IsDefault(&medal);
  _name->SetTerm(isNoMedal ? "Profile/txtNoMedal" : achievement ? achievement->Name() : medal.Name);
  _description->SetTerm(achievement ? achievement->Description() : "Profile/txtMedalOfSeason");
  _description->Owner().SetActive(!isNoMedal);
}
