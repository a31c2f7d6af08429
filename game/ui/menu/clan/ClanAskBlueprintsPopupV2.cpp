#include "game/ui/menu/clan/ClanAskBlueprintsPopupV2.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

ENGINE_DESCRIBE(ClanAskBlueprintsPopupScrollItemV2) {
  using Self = ClanAskBlueprintsPopupScrollItemV2;
  is.Fields<&Self::_card, &Self::_mainBtn>();
  is.Methods<&Self::OnItemClicked>();
}
ENGINE_DESCRIBE(ClanAskBlueprintsPopupV2) {
  using Self = ClanAskBlueprintsPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_content, &Self::_warningMsg>();
}

// The servers want him to have one copy at least.
void ClanAskBlueprintsPopupScrollItemV2::Fill(Blueprint& blueprint, OnClicked onClickHandler) {
  _blueprintModel = &blueprint;
  _onClickHandler = std::move(onClickHandler);
  CCItem& item = *blueprint.ContainedItem;
  _card->Fill(item.Name, ItemPicture(item), item.RarityType,
              Format("{0} / {1}", blueprint.CurrentCount(), blueprint.BlueprintsNeededCountToNextNotBuyedUpgrade()));
  _mainBtn->SetInteractable(blueprint.CurrentCount() > 0);
}

void ClanAskBlueprintsPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  _warningMsg->SetParameter(
      "TIME", TimeUtils::GetStockTimeTranslationStr(Configuration::MinSecBetweenBlueprintsRequestsInClan));
  std::vector<Blueprint*> blueprints;
  const auto collect = [&](const auto& items) {
    for (const auto& item : items) {
      const bool isOffered =
          item->IsEnabled && item->BlueprintRel && std::cmp_less_equal(item->NeedLvl, LocalUser::Level());
      if (isOffered) blueprints.push_back(item->BlueprintRel.Get());
    }
  };
  collect(ShopManager::Instance().Weapons);
  collect(ShopManager::Instance().Wears);
  std::ranges::stable_sort(blueprints, std::ranges::greater(), &Blueprint::CurrentCount);
  const ClanAskBlueprintsPopupScrollItemV2::OnClicked choose = {this, [this](Blueprint& blueprint) {
                                                                  _bpChoiceHandler(blueprint);
                                                                  Destroy();
                                                                }};
  FillList(_content, static_cast<int>(blueprints.size()),
           [&](int index, ClanAskBlueprintsPopupScrollItemV2& row) { row.Fill(*blueprints[index], choose); });
}
