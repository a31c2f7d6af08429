/*
 * Shows a clan with its members and lets the player ask to join it. Open stores the wanted id,
 * Load requests the clan, and the reply is kept in _clanExtended, from which Fill draws the
 * window. Fill hands the clan to BaseClanInfoPanelV2, which sorts the members and fills a
 * ClanMemberItemViewV2 for each. The window's event handlers and replies are tied to _news, which
 * OnDisable ends.
 */
#include "game/ui/menu/clan/ClanInfoWindowV2.h"

#include <algorithm>

#include "engine/render/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/clans/ClanLists.h"
#include "game/ui/menu/clan/ClanManagerWrapper.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/PlayerRowView.h"

using namespace engine;

// --- ClanMemberItemViewV2

ENGINE_DESCRIBE(ClanMemberItemViewV2) {
  using Self = ClanMemberItemViewV2;
  is.Fields<&Self::_row, &Self::_placeLabel, &Self::_tropiesCountLabel, &Self::_tropiesSprite, &Self::_memberStatus>();
  is.Methods<&Self::OnOptionBtnClicked>();
}

void ClanMemberItemViewV2::Fill(const ClanMember& member, int place, bool showsState, Callback<int> onClicked) {
  _userID = member.UserID;
  _onOptionBtnClicked = std::move(onClicked);
  _row->Fill(member.Name, "", ToText(member.Level));
  _row->SetPicture({SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(member.Level))});
  _row->SetHighlighted(member.UserID == LocalUser::UserID());
  _placeLabel->SetText(ToText(place));
  // There may be no league for this number of trophies. GetLeagueColor then gets an empty optional
  // instead of an index.
  const League* const league = LeagueManager::Instance().CalculateLeague(member.Trophies);
  const Color leagueColor = UIUtils::GetLeagueColor(league ? std::optional(league->Index) : std::nullopt);
  _tropiesCountLabel->SetText(Utils::GetMoneyFormattedStr(member.Trophies));
  _tropiesCountLabel->SetColor(leagueColor);
  _tropiesSprite->SetColor(leagueColor);

  const Theme& theme = Theme::Current();
  const MemberAccessLevel rank = member.MemberAccessLevel();
  const std::string rankTerm = Format("Clans/MemberAccessLevel_{0}", rank);
  const Color rankColor = rank > MemberAccessLevel::User ? UIUtils::GetClanMemberLevelColor(rank) : theme.textSoft;
  _memberStatus->SetTerm(rankTerm);
  _memberStatus->GetComponent<Text>()->SetColor(rankColor);
  _memberStatus->Owner().SetActive(showsState);
  // The rank has its own label only while the online state is shown, because the state then takes
  // the note. Otherwise that label is hidden and the note shows the rank.
  if (!showsState) return _row->SetNote(rankTerm, rankColor);
  // The player's own row counts as online, whatever state the member object holds.
  const bool isSelf = member.UserID == LocalUser::UserID();
  switch (isSelf ? UserOnlineStatus::Online : member.OnlineStatus()) {
    case UserOnlineStatus::Offline:
      return _row->SetNote("Clans/txtMemberIsOffline", theme.textSoft);
    case UserOnlineStatus::InBattle:
      return _row->SetNote("Clans/txtMemberIsInBattle", theme.bad);
    case UserOnlineStatus::Online:
      return _row->SetNote("Clans/txtMemberIsOnline", theme.good);
  }
}

// --- BaseClanInfoPanelV2

ENGINE_DESCRIBE(BaseClanInfoPanelV2) {
  using Self = BaseClanInfoPanelV2;
  is.Fields<&Self::_grid, &Self::_logo, &Self::_nameLabel, &Self::_tagLabel, &Self::_descLabel, &Self::_membersLabel,
            &Self::_trophiesLabel, &Self::_minLvlLabel, &Self::_minTrophiesCountLabel, &Self::_access,
            &Self::_idLabel>();
  is.Methods<&Self::OnClanIDClicked>();
}

// Sorts the members by rank, then by trophies.
void BaseClanInfoPanelV2::Fill(const ClanExtended& clan, bool showsState, const Callback<int>& onMemberClicked) {
  // Stores the new id and tells in one step whether it differs from the clan shown before. The
  // list returns to the top only for another clan, so a refresh of the same clan keeps the scroll
  // position.
  const bool isOther = std::exchange(_clanID, clan.ClanID) != clan.ClanID;
  _logo->SetSprite(SpriteAtlasCache::Sign(ClanLogoList::Instance().IcoOf(clan.LogoID)));
  // The name, the tag and the description are written by players, so they pass through the word
  // filter before they are shown.
  _nameLabel->SetText(BadWordFilter::Check(clan.Name, true));
  _tagLabel->SetText(Format("[{0}]", BadWordFilter::Check(clan.Tag, true)));
  _descLabel->SetText(BadWordFilter::Check(clan.Desc, true));
  _descLabel->Owner().SetActive(!clan.Desc.empty());
  _membersLabel->SetText(Format("{0} / {1}", clan.MembersCount, clan.MaxMembersCount));
  _trophiesLabel->SetText(Utils::GetMoneyFormattedStr(clan.ClanTropiesCount));
  _minLvlLabel->SetText(ToText(clan.MinUserLevelToEnterClan));
  _minTrophiesCountLabel->SetText(Utils::GetMoneyFormattedStr(clan.MinUserTropiesToEnterClan));
  _access.Fill(clan.ClanAccessType);
  _access.label->GetComponent<Text>()->SetColor(UIUtils::GetClanAccessTypeColor(clan.ClanAccessType));
  _idLabel->SetParameter("VALUE", ToText(clan.ClanID));

  std::vector<const ClanMember*> members;
  for (const auto& [id, member] : clan.Members) members.push_back(member.get());
  // Pairs compare the rank first, so a member of higher rank with 10 trophies stands above one of
  // lower rank with 9000. Members equal in both keep their order from clan.Members.
  std::ranges::stable_sort(members, std::ranges::greater(), [](const ClanMember* member) {
    return std::pair(member->MemberAccessLevel(), member->Trophies);
  });
  // The place is the position in this order, counted from 1, and so not a ranking by trophies
  // alone.
  FillList(_grid, static_cast<int>(members.size()), [&](int index, ClanMemberItemViewV2& row) {
    row.Fill(*members[index], index + 1, showsState, onMemberClicked);
  });
  if (isOther) ScrollToTop(*_grid);
}

void BaseClanInfoPanelV2::OnClanIDClicked() {
  CopyText(ToText(_clanID), *_idLabel);
}

// --- ClanInfoWindowV2

ENGINE_DESCRIBE(ClanInfoWindowV2) {
  using Self = ClanInfoWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_content, &Self::_missing, &Self::_waiting, &Self::_clanInfo, &Self::_applyBtn,
            &Self::_applyBtnLocLabel, &Self::_refusal>();
  is.Methods<&Self::OnEnterTheClanBtnClicked>();
}

namespace {

// Subscribes during static initialisation, so PlayerInfoWindowV2 can ask for a clan through its
// event without calling this window.
[[maybe_unused]] const Subscription showsWantedClan = PlayerInfoWindowV2::OnClanWanted.Add(&ClanInfoWindowV2::Open);

}  // namespace

// Shows the information about a clan, or ClanWindowV2 for the player's own clan.
void ClanInfoWindowV2::Open(int clanID) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (!windows) return;
  const Clan* const own = LocalUserClan::Clan();
  if (own && own->ClanID == clanID) {
    windows->Show(WindowType::ClanMenu);
  } else if (auto* const window = dynamic_cast<ClanInfoWindowV2*>(windows->Show(WindowType::ClanInfo))) {
    // The id is set only after Show, so if Show has already enabled the window, OnEnable has
    // loaded the previous id. Load then runs again for the right one, and the reply for the old id
    // is ignored. If the window is not active yet, OnEnable will load the new id later.
    window->_clanId = clanID;
    if (window->Owner().IsActive()) window->Load();
  }
}

void ClanInfoWindowV2::OnEnable() {
  // Once the player has a clan, his own clan is shown instead of this one.
  LocalUserClan::OnClanHasBeenSetEvent.Add(_news, [] { ClanManagerWrapper::ShowOwnClan(); });
  // Whether the player may join depends on his having a clan, so the button and the refusal are
  // worked out again. The clan shown has not changed and needs no new request.
  LocalUserClan::OnClanHasBeenRemovedEvent.Add(_news, [this] { Fill(); });
  Load();
}

void ClanInfoWindowV2::OnDisable() {
  _news.End();
  // The mark of a sent request lasts only until the window is hidden.
  _alreadySentRequest = false;
}

// Requests the clan. Ignores the reply if another clan has been opened meanwhile.
void ClanInfoWindowV2::Load() {
  _clanExtended = nullptr;
  // With no clan, Fill hides the content and shows _missing. The two lines after it replace that
  // notice with the waiting sign, so they must follow this call.
  Fill();
  _missing->SetActive(false);
  _waiting->SetActive(true);
  ClansAjaxManager::Instance().GetClanInfo(_clanId, {_news, [this, id = _clanId](std::shared_ptr<ClanExtended> clan) {
                                                       if (id != _clanId) return;
                                                       // If the reply holds no clan, the pointer stays null
                                                       // and Fill shows _missing.
                                                       _clanExtended = std::move(clan);
                                                       _waiting->SetActive(false);
                                                       Fill();
                                                     }});
}

void ClanInfoWindowV2::Fill() {
  _content->SetActive(_clanExtended != nullptr);
  _missing->SetActive(!_clanExtended);
  if (!_clanExtended) return;
  _clanInfo->Fill(*_clanExtended, false, {kNoOwner, [](int userID) { PlayerInfoWindowV2::Open(userID); }});
  // The state is worked out anew at each Fill. It decides the refusal text alone, while the button
  // also needs that no request has been sent; a sent request changes the button's label, not the
  // refusal.
  const ClanRequestState state = ClanUtils::CanLocalUserEnterTheClan(_clanExtended.get());
  _applyBtn->SetInteractable(state == ClanRequestState::OK && !_alreadySentRequest);
  _applyBtnLocLabel->SetTerm(_alreadySentRequest ? "Clans/txtRequestSent" : ClanUtils::EntryTerm(*_clanExtended));
  _refusal->SetTerm(state == ClanRequestState::OK ? "" : Format("Clans/requestState_{0}", state));
}

void ClanInfoWindowV2::OnEnterTheClanBtnClicked() {
  if (!_clanExtended) return;
  // The reply uses `this`, so it is tied to _news, like the other handlers of the window.
  ClanManagerWrapper::SendEntranceRequest(*_clanExtended, {_news, [this](ClanRequestState state) {
                                                             _alreadySentRequest = state == ClanRequestState::OK;
                                                             // If the request was refused, the shown data is probably
                                                             // out of date: load it again.
                                                             _alreadySentRequest ? Fill() : Load();
                                                           }});
}
