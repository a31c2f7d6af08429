#include "game/ui/menu/progress/AbilityWindow.h"

#include <algorithm>

#include "engine/base/Parse.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/items/UpgradePanelViews.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/SmallPriceViewV2.h"

using namespace engine;
using AbilityType = AbilityItem::AbilityType;

namespace {

const AbilityManagerV2& Abilities() {
  return AbilityManagerV2::Instance();
}

// The colour of an ability type, which matches that of its icons.
Color ColorOf(AbilityType type) {
  switch (type) {
    case AbilityType::ABILITY_TYPE_ATTACK:
      return Color::FromBytes(0xFF, 0x7A, 0x66);
    case AbilityType::ABILITY_TYPE_GAIN:
      return Color::FromBytes(0xFF, 0xD8, 0x68);
    case AbilityType::ABILITY_TYPE_DEFENSE:
      return Color::FromBytes(0x7C, 0xC0, 0xFF);
    case AbilityType::ABILITY_TYPE_HEALTH:
      return Color::FromBytes(0x7C, 0xF0, 0xA0);
    case AbilityType::ABILITY_TYPE_ACCURACY:
      return Color::FromBytes(0xFF, 0xA8, 0x50);
    default:
      return Color::FromBytes(0xFF, 0xFF, 0xFF);
  }
}

std::string TermOf(AbilityType type) {
  return Format("Ability/a_type_{0:D}", type);
}

// Returns the value that a line of the ability's details shows. If there is a localised text for this rank, it replaces
// the value of the property.
std::string ValueOf(const AbilityItem& ability, int line) {
  if (!ability.AdditionalValues.empty()) return ability.AdditionalValues.at(line).Value;
  const std::string own = Format("Ability/a_{0}_{1}_val", ability.Id, ability.Level);
  return Localisation::HasTerm(own) ? Localisation::Translate(own) : ability.Property.at(line).Text();
}

int KeyOf(const AbilityItem& ability, int line) {
  return ability.AdditionalValues.empty() ? static_cast<int>(ability.Property.at(line).Type)
                                          : ability.AdditionalValues.at(line).Key;
}

std::string DescriptionOf(const AbilityItem& ability) {
  if (ability.AdditionalValues.empty()) {
    const std::string value = ability.Property.size() == 1 ? ValueOf(ability, 0) : "";
    return Localisation::Translate(Format("Ability/a_{0}_desc", ability.Id), {{"value", value}});
  }
  std::string text;
  for (const AbilityData::AbilityAvDesc& line : ability.AdditionalValues) {
    if (!text.empty()) text += "\n";
    text += Localisation::Translate(line.DescriptionLocalizationTerm(), {{"value", line.Value}});
  }
  return text;
}

// The gain as a text such as "+ 2%". Empty if there is none, or if the values are not numbers.
std::string DifferenceOf(const std::string& next, const std::string& current) {
  const auto numberOf = [](const std::string& text) { return ParseNumber<float>(text.substr(0, text.find('%'))); };
  const auto to = numberOf(next), from = numberOf(current);
  if (!to || !from || *to <= *from) return "";
  return Format("+ {0}{1}", *to - *from, next.find('%') != std::string::npos ? "%" : "");
}

[[maybe_unused]] const bool isAbilityOnBadge =
    LobbyBadge::Add(LobbyBadge::Kind::Abilities, [] { return Abilities().CanBuyAnyAbility() ? 1 : 0; });

}  // namespace

// --- AbilitySubType

ENGINE_DESCRIBE(AbilitySubType) {
  is.Fields<&AbilitySubType::_abilitySubType, &AbilitySubType::_abilitySubTypeValue, &AbilitySubType::_diffValue>();
}

int AbilitySubType::CountOf(const AbilityItem& ability) {
  return static_cast<int>(ability.AdditionalValues.empty() ? ability.Property.size() : ability.AdditionalValues.size());
}

void AbilitySubType::Fill(const AbilityItem& ability, int line, const AbilityItem* current) {
  _abilitySubType->SetTerm(ability.AdditionalValues.empty()
                               ? Format("Ability/a_{0}_subType", KeyOf(ability, line))
                               : ability.AdditionalValues.at(line).ShortDescriptionLocalizationTerm());
  const std::string value = ValueOf(ability, line);
  _abilitySubTypeValue->SetText(value);
  const bool isComparable = current && line < CountOf(*current) && KeyOf(*current, line) == KeyOf(ability, line);
  const std::string difference = isComparable ? DifferenceOf(value, ValueOf(*current, line)) : "";
  _diffValue->Owner().SetActive(!difference.empty());
  _diffValue->SetText(difference);
}

// --- AbilityItemView

ENGINE_DESCRIBE(AbilityItemView) {
  using Self = AbilityItemView;
  is.Fields<&Self::_icon, &Self::_name, &Self::_needLevel, &Self::_lockedState, &Self::_levelStars, &Self::_priceView,
            &Self::_upgradeNotification, &Self::_selectedView>();
  is.Methods<&Self::OnItemClicked>();
}

void AbilityItemView::Fill(const AbilityItem& item, Callback<const AbilityItem&> onClick) {
  _item = item;
  _onClickHandler = std::move(onClick);
  _icon->SetSprite(SpriteAtlasCache::Sign(item.Ico()));
  _name->SetTerm(item.NameTerm());
  const bool isOwned = item.IsBuyed(), isLocked = !isOwned && LocalUser::Level() < item.NeedLevel;
  _icon->SetColor(_icon->GetColor().WithAlpha(isLocked ? 0.35f : 1));
  _lockedState->SetActive(isLocked);
  _needLevel->SetParameter("LEVEL", ToText(item.NeedLevel));
  _levelStars->Fill(item.Level, Abilities().GetLastRank(item));
  _levelStars->Owner().SetActive(isOwned);
  _priceView->Fill(item.Cost, false, true);
  _priceView->SetViewsState(!isOwned && !isLocked);
  const AbilityItem* const next = isOwned ? Abilities().GetNextAbilityRank(item) : &item;
  _upgradeNotification->SetCount(next && AbilityManagerV2::CanBuyNow(*next) ? 1 : 0);
}

// --- AbilityPanel

ENGINE_DESCRIBE(AbilityPanel) {
  using Self = AbilityPanel;
  is.Fields<&Self::_abilityType, &Self::_gridContainer, &Self::_title, &Self::_inKindColor>();
}

void AbilityPanel::Init(const Callback<const AbilityItem&>& onClick) {
  _title->SetTerm(TermOf(_abilityType));
  for (const Ref<Graphic>& part : _inKindColor) part->SetColor(ColorOf(_abilityType).WithAlpha(part->GetColor().a));
  const std::vector<AbilityItem> items = Abilities().AbilitiesOf(_abilityType);
  FillList(_gridContainer, static_cast<int>(items.size()),
           [&](int index, AbilityItemView& tile) { tile.Fill(items[index], onClick); });
}

void AbilityPanel::Select(int id) {
  for (AbilityItemView* const tile : _gridContainer->Owner().GetComponentsInChildren<AbilityItemView>(false))
    tile->SetSelected(tile->Item().Id == id);
}

// --- AbilityInfoPanel

ENGINE_DESCRIBE(AbilityInfoPanel) {
  using Self = AbilityInfoPanel;
  is.Fields<&Self::_imgAbility, &Self::_abilityName, &Self::_abilityType, &Self::_needLvlLocParams,
            &Self::_abilityDescription, &Self::_levelStars, &Self::_abilitySubTypeContainer, &Self::_buyBtnPriceView,
            &Self::_lockedState, &Self::_upgradeBtnObj, &Self::_maxRankBtnObj>();
  is.Methods<&Self::OnBuyBtnClicked, &Self::OnUpgradeBtnClicked>();
}

void AbilityInfoPanel::Fill(const AbilityItem& item) {
  _abilityItem = item;
  _imgAbility->SetSprite(SpriteAtlasCache::Sign(item.Ico()));
  UIUtils::SetTermWithId(*_abilityName, item.NameTerm(), Format("ID:{0} O:{1}", item.Id, item.Order));
  _abilityType->SetTerm(TermOf(item.Type));
  _abilityType->GetComponent<Text>()->SetColor(ColorOf(item.Type));
  _abilityDescription->SetText(DescriptionOf(item));
  FillList(_abilitySubTypeContainer, AbilitySubType::CountOf(item),
           [&](int index, AbilitySubType& line) { line.Fill(item, index); });

  const bool isOwned = item.IsBuyed();
  _levelStars->Fill(isOwned ? item.Level : 0, Abilities().GetLastRank(item));
  const AbilityItem* const next = isOwned ? Abilities().GetNextAbilityRank(item) : &item;
  const bool isOpen = next && LocalUser::Level() >= next->NeedLevel;
  _maxRankBtnObj->SetActive(!next);
  _lockedState->SetActive(next && !isOpen);
  if (next) _needLvlLocParams->SetParameter("LEVEL", ToText(next->NeedLevel));
  _upgradeBtnObj->SetActive(isOwned && isOpen);
  _buyBtnPriceView->FillWithInGameCurrency(!isOwned && isOpen ? std::optional(item.Cost) : std::nullopt, false, false);
}

void AbilityInfoPanel::OnBuyBtnClicked() {
  AbilityManagerV2::Instance().BuyAbility(_abilityItem);
}

void AbilityInfoPanel::OnUpgradeBtnClicked() {
  const AbilityItem* const next = Abilities().GetNextAbilityRank(_abilityItem);
  if (!next) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<AbilityUpgradePopup>()) popup->Fill(*next, _abilityItem);
}

// --- AbilityUpgradePopup

ENGINE_DESCRIBE(AbilityUpgradePopup) {
  using Self = AbilityUpgradePopup;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_imgAbility, &Self::_abilityName, &Self::_abilityDescription, &Self::_currentStars,
            &Self::_nextStars, &Self::_abilitySubTypeContainer, &Self::_buyBtnPriceView>();
  is.Methods<&Self::OnBuyUpgradeProcessBtnClicked>();
}

void AbilityUpgradePopup::Fill(const AbilityItem& next, const AbilityItem& current) {
  _ability = next;
  _imgAbility->SetSprite(SpriteAtlasCache::Sign(next.Ico()));
  _abilityName->SetTerm(next.NameTerm());
  _abilityDescription->SetText(DescriptionOf(next));
  const int last = Abilities().GetLastRank(next);
  _currentStars->Fill(current.Level, last);
  _nextStars->Fill(next.Level, last);
  FillList(_abilitySubTypeContainer, AbilitySubType::CountOf(next),
           [&](int index, AbilitySubType& line) { line.Fill(next, index, &current); });
  _buyBtnPriceView->FillWithInGameCurrency(next.Cost, false, false);
}

void AbilityUpgradePopup::OnBuyUpgradeProcessBtnClicked() {
  AbilityManagerV2::Instance().BuyAbility(_ability);
  Destroy();
}

// --- AbilityWindow

ENGINE_DESCRIBE(AbilityWindow) {
  is.Base<WindowBaseV2>();
  is.Fields<&AbilityWindow::_panels, &AbilityWindow::_abilityInfoPanel>();
}

void AbilityWindow::OnEnable() {
  AbilityManagerV2::Instance().OnBuyAbilityRequestDone.Add(this, &AbilityWindow::OnBuyAbilityRequestDone);
  LocalUser::OnGCurAmountChangedEvent.Add(this,
                                          &AbilityWindow::Fill);  // the badges depend on what the player can afford
  Fill();
}

void AbilityWindow::OnDisable() {
  AbilityManagerV2::Instance().OnBuyAbilityRequestDone.RemoveReceiver(*this);
  LocalUser::OnGCurAmountChangedEvent.RemoveReceiver(*this);
}

void AbilityWindow::Fill() {
  std::vector<AbilityItem> items;
  for (const Ref<AbilityPanel>& panel : _panels) {
    panel->Init({this, &AbilityWindow::Select});
    std::ranges::move(Abilities().AbilitiesOf(panel->Type()), std::back_inserter(items));
  }
  if (items.empty()) return;
  const auto chosen = std::ranges::find(items, _selected, &AbilityItem::Id);
  Select(chosen == items.end() ? items.front() : *chosen);
}

void AbilityWindow::Select(const AbilityItem& item) {
  _selected = item.Id;
  for (const Ref<AbilityPanel>& panel : _panels) panel->Select(_selected);
  _abilityInfoPanel->Fill(item);
}

void AbilityWindow::OnBuyAbilityRequestDone(const AbilityItem& ability, bool isDone) {
  if (!isDone) return;
  _selected = ability.Id;
  Fill();
  Sprite* const picture = SpriteAtlasCache::Sign(ability.Ico());
  PopupManagerV2& popups = PopupManagerV2::Instance();
  if (ability.Level > 1) {
    if (auto* const popup = popups.Show<CompleteUpgradePopup>())
      popup->Fill(ability.NameTerm(), picture, ItemRarityType::RARE, ability.Level);
  } else if (auto* const popup = popups.Show<BuyedItemRewardPopup>()) {
    popup->Show(ability.NameTerm(), picture, ItemRarityType::RARE);
  }
}
