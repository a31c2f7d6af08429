/*
 * Lists the blueprints that the player may request from the clan and reports the one he picks.
 * When the popup is enabled, it collects blueprints from the shop's weapons and wears, sorts them
 * so that those which can be requested come first, and fills a row for each. A click on a row goes
 * through the row's callback to the handler stored by InitCallback, and then the popup destroys
 * itself.
 */
#include "game/ui/menu/clan/ClanAskBlueprintsPopupV2.h"

#include <algorithm>

#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/clan/ClanPopups.h"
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

namespace {

bool IsReached(const Blueprint& blueprint) {
  // std::cmp_less_equal compares the values correctly even if the two level types differ in
  // signedness. The bound is inclusive: an item for level 10 is reached at level 10.
  return std::cmp_less_equal(blueprint.ContainedItem->NeedLvl, LocalUser::Level());
}

// Whether the player can request this blueprint. The servers require the player to have at least one copy.
bool CanAskFor(const Blueprint& blueprint) {
  return blueprint.CurrentCount() > 0 && IsReached(blueprint);
}

}  // namespace

void ClanAskBlueprintsPopupScrollItemV2::Fill(Blueprint& blueprint, OnClicked onClickHandler) {
  _blueprintModel = &blueprint;
  _onClickHandler = std::move(onClickHandler);
  CCItem& item = *blueprint.ContainedItem;
  std::string note = ToText(blueprint.CurrentCount());
  // Below the required level, the note names that level instead of the count. Otherwise it is the
  // count, with the need for the next upgrade if that is above zero: 3 copies with 10 needed give
  // "3 / 10", and with nothing needed just "3".
  if (!IsReached(blueprint)) {
    note = Localisation::Translate("Gui/txtFromLevel", {{"LEVEL", ToText(item.NeedLvl)}});
  } else if (const int needed = blueprint.BlueprintsNeededCountToNextNotBuyedUpgrade(); needed > 0) {
    note += Format(" / {0}", needed);
  }
  _card->Fill(item.Name, ItemPicture(item), item.RarityType, note);
  _mainBtn->SetInteractable(CanAskFor(blueprint));
}

void ClanAskBlueprintsPopupV2::OnCreate() {
  CloseWithClan(*this);
}

void ClanAskBlueprintsPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  std::vector<Blueprint*> blueprints;
  // Includes the blueprints of upgrades, which the shop does not show.
  const auto collect = [&](const auto& items) {
    for (const auto& item : items) {
      Blueprint* const blueprint = item->BlueprintRel.Get();
      if (item->State == ItemStateType::Disable || !blueprint) continue;
      // A blueprint without copies is still listed if the player's level is high enough and an
      // upgrade needs it, but CanAskFor then keeps its row from being clicked.
      const bool isWanted = IsReached(*blueprint) && blueprint->BlueprintsNeededCountToNextNotBuyedUpgrade() > 0;
      if (isWanted || blueprint->CurrentCount() > 0) blueprints.push_back(blueprint);
    }
  };
  collect(ShopManager::Instance().Weapons);
  collect(ShopManager::Instance().Wears);
  // Pairs compare the bool first, so (true, 2) comes before (true, 1), and both before (false, 5).
  // Equal pairs keep the order of collection, weapons before wears.
  std::ranges::stable_sort(blueprints, std::ranges::greater(), [](const Blueprint* blueprint) {
    return std::pair(CanAskFor(*blueprint), blueprint->CurrentCount());
  });
  // After the sort, the first blueprint answers for the whole list: if it cannot be requested,
  // none can. The check for an empty list must come first, because front() needs an element.
  const bool canAsk = !blueprints.empty() && CanAskFor(*blueprints.front());
  _warningMsg->SetTerm(canAsk ? "Clans/txtAskBlueprints" : "Clans/txtNoBlueprints");
  _warningMsg->SetParameter("TIME",
                            TimeUtils::GetTimeTranslationStr(Configuration::MinSecBetweenBlueprintsRequestsInClan));
  const ClanAskBlueprintsPopupScrollItemV2::OnClicked choose = {this, [this](Blueprint& blueprint) {
                                                                  _bpChoiceHandler(blueprint);
                                                                  Destroy();
                                                                }};
  FillList(_content, static_cast<int>(blueprints.size()),
           [&](int index, ClanAskBlueprintsPopupScrollItemV2& row) { row.Fill(*blueprints[index], choose); });
}
