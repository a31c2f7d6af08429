/*
 * Fills the clan popups from the player's current clan, sends what the player enters or picks to
 * `ClansAjaxManager`, and closes the popup or shows an error depending on the reply. The clan is
 * read again at each click, because it may have changed or gone since the popup was filled.
 * Creating a clan runs through the same click handler and error display as changing the name and
 * tag, with its own price, request and ending. Requests other than the one for the description use
 * `SendAndWait`.
 */
#include "game/ui/menu/clan/ClanPopups.h"

#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/config/Configuration.h"
#include "game/records/ClanRules.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/clans/ClanLists.h"
#include "game/ui/menu/clan/ClanManagerWrapper.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(ClanChangeNameTagPopupV2) {
  using Self = ClanChangeNameTagPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_nameInput, &Self::_tagInput, &Self::_nameError, &Self::_tagError, &Self::_buyBtnView>();
  is.Methods<&Self::OnBuyBtnClicked>();
}
// Adds no fields or methods, because the inputs, error labels and buy button are the base popup's.
ENGINE_DESCRIBE(ClanCreatePopupV2) {
  is.Base<ClanChangeNameTagPopupV2>();
}
ENGINE_DESCRIBE(ClanUpgradePopupV2) {
  using Self = ClanUpgradePopupV2;
  is.Base<SellingPopup>();
  is.Fields<&Self::_nextLevel, &Self::_neededMembers, &Self::_buyBtnView>();
  is.Methods<&Self::OnBuyBtnClicked>();
}
ENGINE_DESCRIBE(ClanLogoItemView) {
  using Self = ClanLogoItemView;
  is.Fields<&Self::_picture, &Self::_neededLevel, &Self::_selected, &Self::_locked>();
  is.Methods<&Self::OnItemClicked>();
}
ENGINE_DESCRIBE(ChangeClanLogoPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&ChangeClanLogoPopupV2::_logos>();
}
ENGINE_DESCRIBE(ClanChangeDescriptionPopupV2) {
  using Self = ClanChangeDescriptionPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_input, &Self::_saveDescBtn, &Self::_error>();
  is.Methods<&Self::OnChangeDescBtnClicked>();
}

namespace {

// The listener is registered under the label's address and holds the label by reference. Each call
// adds another listener, so call it once per input.
void ClearOnChange(InputField& input, LocalisedText& error) {
  error.Owner().SetActive(false);
  input.OnChanged.Add(&error, [&error](const std::string&) { error.Owner().SetActive(false); });
}

// `unwanted` holds the forbidden characters that the message names. `InvalidName` with "#" uses
// that state's own text with "#" as `VALUE`, while `InvalidName` with nothing uses the `EmptyName`
// text. `NameAlreadyExists` keeps its own text even with nothing to name.
void ShowFault(LocalisedText& error, ClanRequestState state, const std::string& unwanted = "") {
  // If there is no forbidden character to name, use the message that lists the allowed ones.
  const bool hasNothingToName =
      unwanted.empty() && (state == ClanRequestState::InvalidName || state == ClanRequestState::InvalidTag);
  error.SetTerm(hasNothingToName ? "Clans/requestState_EmptyName" : Format("Clans/requestState_{0}", state));
  error.SetParameter("VALUE", unwanted);
  error.Owner().SetActive(true);
}

}  // namespace

void CloseWithClan(PopupInfoV2& popup) {
  LocalUserClan::OnClanHasBeenRemovedEvent.Add(&popup, [&popup] { popup.Destroy(); });
}

// --- name and tag

void ClanChangeNameTagPopupV2::OnCreate() {
  CloseWithClan(*this);
  _nameInput->SetCharacterLimit(ClanRules::kMaxNameLength);
  _tagInput->SetCharacterLimit(ClanRules::kMaxTagLength);
  ClearOnChange(*_nameInput, *_nameError);
  ClearOnChange(*_tagInput, *_tagError);
  // `Cost` is virtual, so the same line shows the price of creation in `ClanCreatePopupV2`.
  _buyBtnView->FillWithInGameCurrency(Cost(), false, true);
  const ClanExtended* const clan = LocalUserClan::Clan();
  // Without a clan, as when creating one, the inputs are not filled in.
  if (!clan) return;
  _nameInput->SetTextQuietly(clan->Name);
  _tagInput->SetTextQuietly(clan->Tag);
}

const std::optional<ShopCost>& ClanChangeNameTagPopupV2::Cost() const {
  return Configuration::ClanNameTagChangingCost;
}

ClanRequestState ClanChangeNameTagPopupV2::Send(const std::string& name, const std::string& tag,
                                                Callback<ClanRequestState> done) const {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // This state is returned, not passed to `done`. `SendAndWait` gives it to the handler, and
  // `ShowErrors` then closes the popup.
  if (!clan) return ClanRequestState::UnknownError;
  return ClansAjaxManager::Instance().ChangeNameAndTag(*clan, name, tag, std::move(done));
}

void ClanChangeNameTagPopupV2::OnBuyBtnClicked() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // If only the tag differs, this is false and both texts are sent. Without a clan it is also
  // false, so creation gets past this check.
  const bool isUnchanged = clan && clan->Name == _nameInput->GetText() && clan->Tag == _tagInput->GetText();
  // Closes without a request and without the result string, so listeners are not told of a change.
  if (isUnchanged) return Destroy();
  ClanManagerWrapper::SendAndWait(
      [this](ClanManagerWrapper::StateHandler done) {
        return Send(_nameInput->GetText(), _tagInput->GetText(), std::move(done));
      },
      {this, [this](ClanRequestState state) { state == ClanRequestState::OK ? OnDone() : ShowErrors(state); }});
}

// Faults in the name or tag appear at their own field and leave the popup open for another try.
// Any other state closes the popup and is shown as a separate message.
void ClanChangeNameTagPopupV2::ShowErrors(ClanRequestState state) {
  using enum ClanRequestState;
  switch (state) {
    case InvalidName:
      return ShowFault(*_nameError, state, ClanUtils::GetNotValidCharacters(_nameInput->GetText()));
    case InvalidNameLength:
    case NameAlreadyExists:
      return ShowFault(*_nameError, state);
    case InvalidTag: {
      // A blank would be invisible in the message, so a forbidden " " is shown as "␣".
      static const Regex blanks(R"(\s)");
      return ShowFault(*_tagError, state,
                       blanks.Replace(ClanUtils::GetNotValidTagCharacters(_tagInput->GetText()), "␣"));
    }
    case InvalidTagLength:
    case TagAlredyExists:
      return ShowFault(*_tagError, state);
    default:
      // The refusal reveals that the user has already created a clan, so this is recorded locally
      // too.
      if (state == UserHaveAlreadyCreatedOneClan) LocalUserClan::SetHaveUserCreatedClan(true);
      Destroy();
      return ClanManagerWrapper::ShowRefusal(state);
  }
}

// --- a new clan

const std::optional<ShopCost>& ClanCreatePopupV2::Cost() const {
  return Configuration::ClanCreationCost;
}

ClanRequestState ClanCreatePopupV2::Send(const std::string& name, const std::string& tag,
                                         Callback<ClanRequestState> done) const {
  return ClansAjaxManager::Instance().CreateClan(name, tag, "", std::move(done));
}

// The new clan must already be in `LocalUserClan` at this point, because `ShowOwnClan` does
// nothing without it.
void ClanCreatePopupV2::OnDone() {
  Destroy();
  ClanManagerWrapper::ShowOwnClan();
}

// --- upgrade

void ClanUpgradePopupV2::OnEnable() {
  SellingPopup::OnEnable();
  const ClanExtended* const clan = LocalUserClan::Clan();
  // The list is asked with the current level, not the next one. At level 3, the entry found for 3
  // gives the price and limits of the step to level 4, and the popup shows 4. If there is no
  // entry, the popup closes.
  const ClanUpgrade* const next = clan ? ClanUpgradeList::Instance().GetClanUpgrade(clan->ClanLevel) : nullptr;
  if (!next) return Destroy();
  _clanLevel = clan->ClanLevel;
  _nextLevel->SetParameter("LEVEL", ToText(clan->ClanLevel + 1));
  _nextLevel->SetParameter("VALUE", ToText(next->MaxMemberInClan));
  // With 10 members needed, a clan of 10 can buy, while a clan of 9 sees the count in the "bad"
  // colour and a disabled button.
  const bool hasMembers = clan->MembersCount >= next->NeededMember;
  _neededMembers->SetParameter("VALUE", ToText(next->NeededMember));
  _neededMembers->SetParameter("COUNT", ToText(clan->MembersCount));
  _neededMembers->GetComponent<Text>()->SetColor(hasMembers ? Theme::Current().good : Theme::Current().bad);
  _buyBtnView->FillWithInGameCurrency(next->ShopCost, false, true);
  _buyBtnView->SetButtonEnabled(hasMembers);
}

void ClanUpgradePopupV2::OnBuyBtnClicked() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // If another leader has upgraded the clan meanwhile, the next level costs more than the popup shows.
  if (!clan || clan->ClanLevel != _clanLevel) return Destroy();
  ClanManagerWrapper::SendAndWait(
      [clan](ClanManagerWrapper::StateHandler done) {
        return ClansAjaxManager::Instance().UpgradeClan(*clan, std::move(done));
      },
      {this, [this](ClanRequestState state) {
         // Any other state leaves the popup open.
         if (state == ClanRequestState::OK) Destroy();
       }});
}

// --- logo

void ClanLogoItemView::Fill(const ClanLogo& logo, const Clan& clan, Callback<int> onChosen) {
  _logo = logo.ItemId;
  _onChosen = std::move(onChosen);
  // A logo that needs level 5 is open at level 5, but at level 4 it is dimmed and marked as
  // locked.
  const bool isOpen = logo.NeedLvl <= clan.ClanLevel;
  _picture->SetSprite(SpriteAtlasCache::Sign(ClanLogoList::Instance().IcoOf(logo.ItemId)));
  _picture->SetAlpha(isOpen ? 1 : 0.3f);
  _selected->SetActive(logo.ItemId == clan.LogoID);
  _locked->SetActive(!isOpen);
  _neededLevel->SetParameter("VALUE", ToText(logo.NeedLvl));
}

void ChangeClanLogoPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return Destroy();
  const std::vector<ClanLogo>& logos = ClanLogoList::Instance().Logos();
  // Filled at each enabling, so the locks and the selected mark follow the clan's current level
  // and logo.
  FillList(_logos, static_cast<int>(logos.size()), [&](int index, ClanLogoItemView& row) {
    row.Fill(logos[index], *clan, {this, &ChangeClanLogoPopupV2::Choose});
  });
}

void ChangeClanLogoPopupV2::Choose(int logo) {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // Picking the logo the clan already has just closes the popup.
  if (!clan || clan->LogoID == logo) return Destroy();
  // Locked logos still react to clicks, so they are turned down here and the popup stays open.
  if (ClanLogoList::Instance().GetLogo(logo)->NeedLvl > clan->ClanLevel) return;
  ClanManagerWrapper::SendAndWait(
      [clan, logo](ClanManagerWrapper::StateHandler done) {
        return ClansAjaxManager::Instance().SetLogoId(*clan, logo, std::move(done));
      },
      {this, [this](ClanRequestState state) {
         // The popup closes whatever the result, and a refusal is then shown on its own.
         Destroy();
         if (state != ClanRequestState::OK) ClanManagerWrapper::ShowRefusal(state);
       }});
}

// --- the description

void ClanChangeDescriptionPopupV2::OnCreate() {
  CloseWithClan(*this);
  _input->SetCharacterLimit(ClanRules::kMaxDescriptionLength);
  ClearOnChange(*_input, *_error);
  if (const ClanExtended* const clan = LocalUserClan::Clan()) _input->SetTextQuietly(clan->Desc);
}

// Works without the waiting popup, and the disabled save button prevents a second request
// meanwhile. An error can be returned at once or arrive with the reply, and both ways end in
// `ShowError`.
void ClanChangeDescriptionPopupV2::OnChangeDescBtnClicked() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return Destroy();
  const ClanRequestState state = ClansAjaxManager::Instance().ChangeDescription(
      *clan, _input->GetText(), {this, [this](ClanRequestState result) {
                                   if (result == ClanRequestState::OK) return Destroy(DESC_HAS_BEEN_CHANGED);
                                   ShowError(result);
                                 }});
  if (state == ClanRequestState::OK) return _saveDescBtn->SetInteractable(false);
  ShowError(state);
}

void ClanChangeDescriptionPopupV2::ShowError(ClanRequestState state) {
  // Needed after a refused reply, because the button was disabled when the request went out.
  // Without it the player could not try again.
  _saveDescBtn->SetInteractable(true);
  ShowFault(*_error, state);
}
