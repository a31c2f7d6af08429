#include "game/ui/battle/popups/respawn/KillerCard.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/widgets/VisitCard.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/slots/SlotViews.h"

using namespace engine;

ENGINE_DESCRIBE(KillerCard) {
  using C = KillerCard;
  is.Fields<&C::_headline, &C::_killerFullNameLabel, &C::_killerLevel, &C::_killerClan, &C::_killerIDLabel,
            &C::_killerHealthLabel, &C::_killerArmorLabel, &C::_localPlayerFragsCountLabel,
            &C::_opponentFragsCountLabel, &C::_duel, &C::_killerRank, &C::_killerRankIcon, &C::_cardTex,
            &C::_medal_1_Tex, &C::_killerWeaponSlotView>();
}

void KillerCard::Fill(const Killer& killer) {
  _headline->SetTerm(killer.HasKilledHimself ? "Battlescreens/txtKilledByHimself" : "Battlescreens/txtKilledBy");
  _killerFullNameLabel->SetText(PlayerText::Name(killer.Name));
  _killerRank->SetTerm(UIUtils::GetUserRankTerm(killer.Level));
  _killerRankIcon->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(killer.Level)));
  _killerLevel->SetText(Format("| {0}", killer.Level));
  if (_killerClan) _killerClan->SetText(PlayerText::Name(killer.Clan));
  _killerIDLabel->SetText(killer.Code);
  _duel->SetActive(!killer.HasKilledHimself);
  FillDuel(killer.Duel);

  ShowVisitCard(*_cardTex, killer.CardId);
  _cardTex->SetEnabled(CardList::Instance().GetCard(killer.CardId) != nullptr);
  Medal* const medal = MedalsList::Instance().GetMedal(killer.Medal1, MedalSlotType::First);
  _medal_1_Tex->Owner().SetActive(medal && !MedalsList::IsDefault(medal));
  GUIHelperV2::FillMedal(medal, *_medal_1_Tex);
}

void KillerCard::FillDuel(const PersonalScoreManager::Score& duel) {
  _localPlayerFragsCountLabel->SetText(ToText(duel.LocalPlayerFragsCount));
  _opponentFragsCountLabel->SetText(ToText(duel.OpponentFragsCount));
}

// Shows the killer's health and armour. A hit may have reduced them below 0, which is shown as 0.
void KillerCard::FillVitals(float health, float armor) {
  _killerHealthLabel->SetText(ToText(std::max(0, static_cast<int>(std::ceil(health)))));
  _killerArmorLabel->SetText(ToText(std::max(0, static_cast<int>(std::ceil(armor)))));
}

void KillerCard::FillWeapon(Weapon& weapon, Sprite* picture) {
  FillItem(&weapon);
  _killerWeaponSlotView->FillTexture(picture);
  const ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  if (const BaseUpgrade* const last = upgrades.GetLastUpgradeLevel(CCItemType::WEAPON, weapon.UpgradeID)) {
    _killerWeaponSlotView->FillActiveLevel(upgrades.GetUpgradeRank(weapon), last->GetLastRankIndex(true));
  }
}

void KillerCard::HideWeaponLevel() {
  _killerWeaponSlotView->FillLevelLabel(0);
}

void KillerCard::FillItem(CCItem* item) {
  _killerWeaponSlotView->BaseSlotViewV2::Fill(item);
  HideWeaponLevel();
  if (!item) return;
  _killerWeaponSlotView->FillName(item->Name);
  _killerWeaponSlotView->FillRarity(item->RarityType);
}
