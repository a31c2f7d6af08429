#include "game/uikit/popups/ItemRewardPopups.h"

#include <stdexcept>

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/utils/Utils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/records/Reward.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

ENGINE_DESCRIBE(ItemNewsPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&ItemNewsPopup::_targetRankLocParams, &ItemNewsPopup::_itemSprite, &ItemNewsPopup::_inRarityColor>();
  is.Methods<&ItemNewsPopup::OnContinueBtnClicked>();
}
ENGINE_DESCRIBE(BuyedItemRewardPopup) {
  is.Base<ItemNewsPopup>();
  is.Fields<&BuyedItemRewardPopup::_amount, &BuyedItemRewardPopup::_blueprint>();
}
ENGINE_DESCRIBE(CompleteUpgradePopup) {
  is.Base<ItemNewsPopup>();
}

void ItemNewsPopup::Show(const std::string& nameTerm, Sprite* picture, ItemRarityType rarity) {
  _targetRankLocParams->SetParameter("ITEM", Localisation::Translate(nameTerm));
  _itemSprite->SetSprite(picture);
  for (const Ref<Graphic>& part : _inRarityColor) {
    part->SetColor(UIUtils::GetFogRarityTexColor(rarity).WithAlpha(part->GetColor().a));
  }
}

void BuyedItemRewardPopup::Fill(CCItem& item) {
  Show(item.Name, ItemPicture(item), item.RarityType);
}

void BuyedItemRewardPopup::Fill(const Reward& reward) {
  const RewardLook look = LookOf(reward);
  if (look.isBlueprint) _targetRankLocParams->SetTerm("Popups/txtPlansReceived");
  Show(look.name, look.picture, look.rarity);
  _amount->SetText(look.amount);
  Utils::ChangeSceneObjectActiveState(_blueprint, look.isBlueprint);
}

void BuyedItemRewardPopup::FillBp(int bpId, int rewardCount) {
  if (ShopManager::Instance().GetBlueprintByID(bpId))
    Fill(Reward{.kind = Reward::Kind::Blueprint, .id = bpId, .count = rewardCount});
}

void BuyedItemRewardPopup::FillPremium(int hours) {
  Fill(Reward{.kind = Reward::Kind::Premium, .count = hours * 3600});
}

void CompleteUpgradePopup::Fill(CCItem& item) {
  const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(&item);
  if (!upgradable) throw std::invalid_argument("[CompleteUpgradePopup] " + item.ToString() + " has no levels");
  const int rank = ShopManager::Instance().UpgradesManager.GetUpgradeRank(*upgradable);
  Fill(item.Name, ItemPicture(item), item.RarityType, rank);
  if (item.ItemType() != CCItemType::WEAPON) return;
  _targetRankLocParams->SetTerm("Popups/txtWeaponUpgradeDone");
  _targetRankLocParams->SetParameter("LEVEL", UIUtils::ToRoman(rank));
}

void CompleteUpgradePopup::Fill(const std::string& nameTerm, Sprite* picture, ItemRarityType rarity, int level) {
  Show(nameTerm, picture, rarity);
  _targetRankLocParams->SetParameter("LEVEL", ToText(level));
}
