/*
 * Lets the leading members of the player's clan answer requests to join and change the clan's
 * settings. In the requests window, an answer goes from a row to Process, or for all requests at
 * once through a question to ProcessAll; both use AnswerRequest, which looks the request up again
 * in the current clan. The settings window leaves the name, description, logo and upgrade to
 * popups, but edits the entry rules itself and sends them when it is hidden. Both windows follow
 * clan events through _news and open the lobby when the clan is removed.
 */
#include "game/ui/menu/clan/ClanLeadersWindows.h"

#include "engine/base/Time.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/ClanRules.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/clans/ClanLists.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/clan/ClanManagerWrapper.h"
#include "game/ui/menu/clan/ClanPopups.h"
#include "game/ui/menu/clan/ClanWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/controls/ValueSelectorWithButtonsV2.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"
#include "game/uikit/views/PlayerRowView.h"

using namespace engine;

// --- ClanRequestItemViewV2

ENGINE_DESCRIBE(ClanRequestItemViewV2) {
  using Self = ClanRequestItemViewV2;
  is.Fields<&Self::_row, &Self::_tropiesCountLabel>();
  is.Methods<&Self::OnItemClicked, &Self::OnAcceptBtnClicked, &Self::OnRejectBtnClicked>();
}

void ClanRequestItemViewV2::Fill(const ClanRequest& request, OnProcessed onRequestProcessed) {
  // When a request disappears, the next one can move into the same row, and the second click of a
  // double click would then answer the wrong user. So a change of user starts the pause that
  // Answer checks. The first Fill has no handler yet and starts no pause. The exchange stands
  // first in the condition so that the id is stored in either case.
  if (std::exchange(_userID, request.InvitedUserID) != request.InvitedUserID && _onRequestProcessedHandler)
    _lastChangeTime = Time::Now();
  _onRequestProcessedHandler = std::move(onRequestProcessed);
  _row->Fill(request.UserName, "", ToText(request.UserLevel));
  _row->SetPicture({SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(request.UserLevel))});
  _row->SetNote("Clans/txtWantsToJoin", Theme::Current().textSoft);
  _tropiesCountLabel->SetText(Utils::GetMoneyFormattedStr(request.UserTropies));
}

void ClanRequestItemViewV2::Answer(bool accepts) {
  constexpr double kDoubleClickSec = 0.25;
  // Ignores clicks shortly after an answer or a change of user: after a change at 10.00, answers
  // count again from 10.25.
  if (Time::Now() < _lastChangeTime + kDoubleClickSec) return;
  _lastChangeTime = Time::Now();
  // Calls a copy of the handler, because the answer may lead to a new Fill of this row, which
  // would replace the stored handler while it runs.
  OnProcessed{_onRequestProcessedHandler}(_userID, accepts);
}

void ClanRequestItemViewV2::OnItemClicked() {
  PlayerInfoWindowV2::Open(_userID);
}

// --- ClanRequestsHandlingWindowV2

ENGINE_DESCRIBE(ClanRequestsHandlingWindowV2) {
  using Self = ClanRequestsHandlingWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_grid, &Self::_forAll>();
  is.Methods<&Self::OnApproveAllRequestsBtnClicked, &Self::OnRemoveAllRequestsBtnClicked>();
}

namespace {

void SeeRequests() {
  ConnectionManager::ClanNetworkManager().NotificationManager.OnClanEntranceRequestsHaveBeenSeen();
}

// Returns null if the player has no clan or the request is no longer in it. The clan owns the
// request, so look it up again after a wait instead of keeping the pointer.
const ClanRequest* FindClanRequest(int userID) {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return nullptr;
  const auto found = std::ranges::find(clan->Requests, userID, [](const auto& each) { return each->InvitedUserID; });
  return found == clan->Requests.end() ? nullptr : found->get();
}

// The returned state tells whether the answer was sent; the server's result comes later through
// `done`. If the request is not found, `done` is dropped without a call, so a caller must check
// the returned state before it waits.
ClanRequestState AnswerRequest(int userID, bool accepts, ClanManagerWrapper::StateHandler done) {
  const ClanRequest* const request = FindClanRequest(userID);
  if (!request) return ClanRequestState::UnknownError;
  ClansAjaxManager& web = ClansAjaxManager::Instance();
  return accepts ? web.ApproveRequest(*LocalUserClan::Clan(), *request, std::move(done))
                 : web.RejectRequest(*LocalUserClan::Clan(), *request, std::move(done));
}

}  // namespace

void ClanRequestsHandlingWindowV2::OnEnable() {
  SeeRequests();
  FollowClan(_news, [this] { Fill(); });
  LocalUserClan::OnClanHasBeenRemovedEvent.Add(_news, [] { WindowsManagerV2::Instance()->Show(WindowType::Lobby); });
  Fill();
}

void ClanRequestsHandlingWindowV2::OnDisable() {
  _news.End();
  // Marks the requests as seen again on closing, which covers those that arrived while the window
  // was open.
  SeeRequests();
}

void ClanRequestsHandlingWindowV2::Fill() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  const ClanMember* const self = LocalUserClan::ClanMember();
  // An excluded player leaves the list of members first. Then his clan is removed, and the lobby opens.
  if (!clan || !self) return;
  if (!ClanUtils::CanMemberHandleRequests(self)) {
    // In the next frame, because this window may only just be opening: the player may have lost his rank while he
    // looked at an applicant's profile.
    StartRoutine([]() -> Routine {
      co_await NextFrame();
      ClanManagerWrapper::ShowOwnClan();
    });
    return;
  }
  // The buttons for all requests appear only from two requests on; a single one has its own
  // buttons in the row.
  _forAll->SetActive(clan->Requests.size() > 1);
  FillList(_grid, static_cast<int>(clan->Requests.size()), [&](int index, ClanRequestItemViewV2& row) {
    row.Fill(*clan->Requests[index], {this, &ClanRequestsHandlingWindowV2::Process});
  });
}

// Accepts or declines the request. If the user has joined another clan meanwhile, it is declined. The clan server's
// event then removes the row.
void ClanRequestsHandlingWindowV2::Process(int userID, bool accepts) {
  ClanManagerWrapper::SendAndWait(
      [&](ClanManagerWrapper::StateHandler done) { return AnswerRequest(userID, accepts, std::move(done)); },
      {this, [this, userID, accepts](ClanRequestState state) {
         // A failed decline is not reported. This also ends the chain: the second call below
         // passes false, so it stops here whatever its result.
         if (state == ClanRequestState::OK || !accepts) return;
         if (state != ClanRequestState::UserIsInClanNow) return ClanManagerWrapper::ShowRefusal(state);
         // The request is declined only once the player has closed this message.
         ShowGameError({.title = "Clans/txtUserAlreadyInOtherClanRequestResponseTitle",
                        .text = "Clans/txtUserAlreadyInOtherClanRequestResponseText",
                        .onClosed = {this, [this, userID] { Process(userID, false); }}});
       }});
}

void ClanRequestsHandlingWindowV2::AskToProcessAll(bool accepts) {
  PromptPopupV2* const question = PopupManagerV2::Instance().Show<PromptPopupV2>();
  if (!question) return;
  question->FillWithLocalization("Clans/titleDeleteClanRequests", accepts ? "Clans/txtAproveClanRequestsNotification"
                                                                          : "Clans/txtDeleteClanRequestsNotification");
  question->FillButtonsWithLocalization("Gui/btnOk", "Popups/btnCancel");
  // Any result other than yes leaves the requests as they are.
  question->AddDestroyEventListener(this, [this, accepts](const std::string& result, const std::any&) {
    if (result == PromptPopupV2::YES_BTN_CLICKED) StartRoutine(ProcessAll(accepts));
  });
}

// Processes the requests one by one, last first. Declines those of users who have joined another clan meanwhile.
Routine ClanRequestsHandlingWindowV2::ProcessAll(bool accepts) {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) co_return;
  // Copies the ids before the first wait, because clan->Requests can change while the routine
  // waits for replies. Neither the list nor `clan` is used after this.
  std::vector<std::pair<int, bool>> answers;  // user id, and whether to accept
  for (const auto& request : clan->Requests) answers.emplace_back(request->InvitedUserID, accepts);
  // The flag is shared with the popup's condition, which may still be checked after the routine
  // has ended. The condition also looks at the window, so the popup does not stay when the window
  // is hidden.
  const auto isBusy = std::make_shared<bool>(true);
  WaitingPopupV2::ShowPopupWhile({this, [this, isBusy] { return *isBusy && Owner().IsActive(); }}, 300);
  ClanRequestState refusal = ClanRequestState::OK;
  while (!answers.empty()) {
    const auto [userID, isLetIn] = answers.back();
    answers.pop_back();
    // Empty until the reply arrives, which is what the wait below checks. The callback has no
    // owner and may outlive this round, so it shares the result instead of pointing to a local
    // variable.
    const auto result = std::make_shared<std::optional<ClanRequestState>>();
    const ClanRequestState state =
        AnswerRequest(userID, isLetIn, {kNoOwner, [result](ClanRequestState end) { *result = end; }});
    // A full clan is refused at once, without a request to the server. If the clan fills up after
    // 3 of 5 requests, the other two end here, and the player is told once, after the loop.
    if (state == ClanRequestState::ClanIsFull) refusal = state;
    // The answer was not sent, for example because another officer has already answered this request.
    if (state != ClanRequestState::OK) continue;
    co_await WaitUntil{[result] { return result->has_value(); }};
    // Declined requests need no more work, even if the decline failed.
    if (!isLetIn || **result == ClanRequestState::OK) continue;
    if (**result == ClanRequestState::UserIsInClanNow) {
      // The new entry goes to the back and is therefore taken next: (20, true) fails and is
      // followed by (20, false). An entry with false cannot reach this line, so a user is added
      // again at most once.
      answers.emplace_back(userID, false);
    } else {
      refusal = **result;
    }
  }
  *isBusy = false;
  // Later refusals overwrite earlier ones, so only the last is shown, after the waiting popup has
  // been told to close.
  if (refusal != ClanRequestState::OK) ClanManagerWrapper::ShowRefusal(refusal);
}

// --- ClanSettingsWindowV2

ENGINE_DESCRIBE(ClanSettingsWindowV2) {
  using Self = ClanSettingsWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_clanLogo, &Self::_clanNameLabel, &Self::_clanTagLabel, &Self::_clanDescLabel,
            &Self::_changeNameBtnGO, &Self::_changeDescBtnGO, &Self::_changeLogoBtnGO, &Self::_upgradeBtnGO,
            &Self::_levelLabel, &Self::_changeAccessTypeBtn, &Self::_clanAccessChooser, &Self::_accessTypeView,
            &Self::_minLevelSelector, &Self::_minTropiesSelector, &Self::_rulesAreSavedHint>();
  is.Methods<&Self::OnChangeNameBtnClicked, &Self::OnChangeDescriptionBtnClicked, &Self::OnChangeLogoBtnClicked,
             &Self::OnUpgradeBtnClicked, &Self::OnChangeClanAccessTypeBtnClicked, &Self::OnLeaveClanBtnClicked>();
}

void ClanSettingsWindowV2::OnCreate() {
  // A choice changes only this window's copy and its label. The server learns of it in OnDisable.
  _clanAccessChooser->OnAccessTypeHasBeenChanged = {this, [this](ClanAccessType type) {
                                                      _accessType = type;
                                                      _accessTypeView.Fill(type);
                                                    }};
}

void ClanSettingsWindowV2::OnEnable() {
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  // These events change only what FillClan draws. They do not call Fill, because it would reset
  // the entry rules that the player may be editing.
  for (Event<>* event :
       {&clan.OnNameAndTagChangedEvent, &clan.OnDescChangedEvent, &clan.OnLogoChangedEvent, &clan.OnClanUpgradedEvent})
    event->Add(_news, [this] { FillClan(); });
  clan.OnClanAccessRulesChangedEvent.Add(_news, [this] { Fill(); });
  clan.OnMemberAccessLevelChangedEvent.Add(_news, [this](ClanMember&) { UpdateChangeClanInfoButtonsStates(); });
  LocalUserClan::OnClanHasBeenRemovedEvent.Add(_news, [] { WindowsManagerV2::Instance()->Show(WindowType::Lobby); });
  Fill();
}

void ClanSettingsWindowV2::OnDisable() {
  _news.End();
  // The entry rules are sent once, when the window is hidden, and not at each click. After the
  // clan has been removed there is nothing to send to.
  if (const ClanExtended* const clan = LocalUserClan::Clan()) {
    ClansAjaxManager::Instance().ChangeClanAccessLevel(*clan, _accessType, _minLevelSelector->CurrentIndex(),
                                                       _minTropiesSelector->CurrentIndex());
  }
}

void ClanSettingsWindowV2::FillClan() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return;
  _clanLogo->SetSprite(SpriteAtlasCache::Sign(ClanLogoList::Instance().IcoOf(clan->LogoID)));
  _clanNameLabel->SetText(clan->Name);
  _clanTagLabel->SetText(Format("[{0}]", clan->Tag));
  _clanDescLabel->SetText(BadWordFilter::Check(clan->Desc, true));
  _levelLabel->SetParameter("LEVEL", ToText(clan->ClanLevel));
  _levelLabel->SetParameter("VALUE", ToText(clan->MaxMembersCount));
  UpdateChangeClanInfoButtonsStates();
}

// Takes the entry rules from the clan again, so changes that have not been sent yet are lost. It
// therefore runs only on opening and when the rules themselves have changed.
void ClanSettingsWindowV2::Fill() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return;
  FillClan();
  _minLevelSelector->Init(clan->MinUserLevelToEnterClan, 0, ClanRules::kMaxRequiredLevel, 1,
                          [](int level) { return ToText(level); });
  _minTropiesSelector->Init(clan->MinUserTropiesToEnterClan, 0, ClanRules::kMaxRequiredTrophies,
                            ClanSearchWindowV2::kTrophiesStep, Utils::GetMoneyFormattedStr);
  // Must be set even if the player never opens the chooser, because OnDisable sends this value in
  // any case.
  _accessType = clan->ClanAccessType;
  _accessTypeView.Fill(_accessType);
}

void ClanSettingsWindowV2::UpdateChangeClanInfoButtonsStates() {
  const ClanMember* const self = LocalUserClan::ClanMember();
  // The right to change the name or the tag also governs the description, the logo and the
  // upgrade. The entry rules have a right of their own.
  const bool canRename = ClanUtils::CanMemberChangeClanNameOrTag(self);
  const bool canChangeAccess = ClanUtils::CanMemberChangeClanAccessRules(self);
  _changeNameBtnGO->SetActive(canRename);
  _changeDescBtnGO->SetActive(canRename);
  _changeLogoBtnGO->SetActive(canRename);
  const ClanExtended* const clan = LocalUserClan::Clan();
  // The upgrade is looked up by the clan's present level. Without an entry for it, or with a
  // disabled one, the upgrade button is hidden.
  const ClanUpgrade* const next = clan ? ClanUpgradeList::Instance().GetClanUpgrade(clan->ClanLevel) : nullptr;
  _upgradeBtnGO->SetActive(canRename && next && next->Enabled);
  _changeAccessTypeBtn->SetInteractable(canChangeAccess);
  _minLevelSelector->SetButtonsStates(canChangeAccess);
  _minTropiesSelector->SetButtonsStates(canChangeAccess);
  _rulesAreSavedHint->SetActive(canChangeAccess);
}

void ClanSettingsWindowV2::OnChangeNameBtnClicked() {
  PopupManagerV2::Instance().Show<ClanChangeNameTagPopupV2>();
}
void ClanSettingsWindowV2::OnChangeDescriptionBtnClicked() {
  PopupManagerV2::Instance().Show<ClanChangeDescriptionPopupV2>();
}
void ClanSettingsWindowV2::OnChangeLogoBtnClicked() {
  PopupManagerV2::Instance().Show<ChangeClanLogoPopupV2>();
}
void ClanSettingsWindowV2::OnUpgradeBtnClicked() {
  PopupManagerV2::Instance().Show<ClanUpgradePopupV2>();
}
void ClanSettingsWindowV2::OnChangeClanAccessTypeBtnClicked() {
  _clanAccessChooser->ShowPanel(false);
}
void ClanSettingsWindowV2::OnLeaveClanBtnClicked() {
  // The window does not close itself here: if the clan is removed, the handler added in OnEnable
  // opens the lobby.
  ClanManagerWrapper::LeaveClan();
}
