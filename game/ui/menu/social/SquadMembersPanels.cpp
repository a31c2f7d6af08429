/*
 * Shows the members of a squad as rows of seats, taken or empty, and lets the squad's owner act on
 * a member. The open and the private panel each sort the members into lists and hand them to
 * FillSeats, which fills the rows and connects their clicks to OnMemberItemClicked. Rows and menu
 * entries keep a user id instead of a pointer, and the member is looked up again when something is
 * clicked, because the squad may have changed since the last filling.
 */
#include "game/ui/menu/social/SquadMembersPanels.h"

#include <algorithm>

#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/profile/items/Card.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/SquadController.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/motion/AnimationCard.h"

using namespace engine;

ENGINE_DESCRIBE(MemberListPanelScrollListItemV2) {
  using Self = MemberListPanelScrollListItemV2;
  is.Fields<&Self::_cardTex, &Self::_rank, &Self::_nameLabel, &Self::_emptyState, &Self::_activeState,
            &Self::_hostMarker, &Self::_ownMarker>();
  is.Methods<&Self::OnItemClicked>();
}
ENGINE_DESCRIBE(MemberActionMenuV2) {
  is.Base<ActionMenuV2>();
}
ENGINE_DESCRIBE(MembersListPanelV2) {
  is.Fields<&MembersListPanelV2::_memberActionMenu>();
}
ENGINE_DESCRIBE(OpenLobbyMembersListPanelV2) {
  using Self = OpenLobbyMembersListPanelV2;
  is.Base<MembersListPanelV2>();
  is.Fields<&Self::_membersGrid, &Self::_membersCount>();
}
ENGINE_DESCRIBE(PrivateLobbyMembersListPanelV2) {
  using Self = PrivateLobbyMembersListPanelV2;
  is.Base<MembersListPanelV2>();
  is.Fields<&Self::_team_1_table, &Self::_team_2_table, &Self::_dmMembersCount, &Self::_tmTeam_1_MembersCount,
            &Self::_tmTeam_2_MembersCount, &Self::_dmDecorParent, &Self::_tmDecorParent>();
}

// --- MemberListPanelScrollListItemV2

void MemberListPanelScrollListItemV2::Fill(const Squad::Member* member, bool isSquadOwner,
                                           Callback<int> onItemClicked) {
  // An empty seat gets id 0 and an empty callback, so nothing remains of a member who sat in this
  // row before.
  _userID = member ? member->UserID : 0;
  _onItemClicked = member ? std::move(onItemClicked) : Callback<int>();
  _emptyState->SetActive(!member);
  _activeState->SetActive(member);
  const bool isOwn = member && member->UserID == LocalUser::UserID();
  _ownMarker->SetActive(isOwn);
  if (!member) return;
  _hostMarker->SetActive(isSquadOwner);
  // Testers also see the member's team.
  const std::string team = LocalUser::Permission().ChangeRegion ? Format(" [T={0}]", member->Team()) : "";
  // The team is added after the filter has run, so the filter sees just the name. A tester sees "
  // [T=2]" behind the name of a member of team 2.
  _nameLabel->SetText(BadWordFilter::Check(member->FullName(), true) + team);
  _nameLabel->SetColor(isOwn ? Theme::Current().accent : Theme::Current().text);
  _rank->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(member->UserLevel)));
  Card* const card = CardList::Instance().GetCard(member->CardID);
  // A card id may match no card. The picture is then hidden and the animation skipped, since there
  // are no frames to get.
  _cardTex->Owner().SetActive(card);
  if (card) AnimationCard::Show(*_cardTex, GUIHelperV2::GetFrames(*card));
}

// --- actions

void MemberActionMenuV2::Show(const Squad::Member& member, bool canChangeTeam, bool canKickUser) {
  const int userID = member.UserID;
  // The menu can stay open while the squad changes, so the lambda holds the id and not the member
  // reference, which could dangle. If the squad or the member is gone by the time of the click,
  // nothing happens.
  const auto change = [userID] {
    SquadController& squads = SquadController::Instance();
    const Squad::Member* const other = squads.CurrentSquad() ? squads.CurrentSquad()->FindMember(userID) : nullptr;
    if (other) squads.ToggleMemberTeam(*other);
  };
  ActionMenuV2::Show(
      member.FullName(),
      {{"Refresh", "Social/btnChangeTeam", {this, change}, canChangeTeam},
       {"Player", "Social/btnProfile", {this, [userID] { PlayerInfoWindowV2::Open(userID); }}},
       {"Close", "Social/btnKick", {this, [userID] { SquadController::Instance().KickMember(userID); }}, canKickUser}});
}

void MembersListPanelV2::OnMemberItemClicked(int userID) {
  const Squad* const squad = SquadController::Instance().CurrentSquad();
  const Squad::Member* const member = squad ? squad->FindMember(userID) : nullptr;
  // Clicks by anyone but the squad's owner, or on a member who has just left, open no menu.
  if (!member || !squad->IsLocalUserSquadOwner()) return;
  const bool hasTeams = squad->Type == Squad::LobbyType::Private &&
                        !GameModeTypeUtils::IsAllAgainstAllMode(squad->MyRoomSettings.GameMode());
  // Counts the team the member would move to. With a capacity of 4, a member of team 1 can move
  // while team 2 has 3 members, but not when it has 4.
  const bool hasPlace = squad->CountTeam(member->Team() == 1 ? 2 : 1) < squad->MaxSquadTeamCapacity();
  // The last argument is false for the owner's own row, so owners can't kick themselves.
  _memberActionMenu->Show(*member, hasTeams && hasPlace, userID != squad->OwnerID);
}

// --- the members and the empty slots

void MembersListPanelV2::FillSeats(const ListOf<Row>& list, const Squad& squad,
                                   const std::vector<const Squad::Member*>& members, int seats) {
  // The number of rows follows the seats, not the members: 2 members and 5 seats give rows 0 and 1
  // a member and rows 2 to 4 none. Members beyond the last seat would not be shown.
  FillList(list, seats, [&](int index, Row& row) {
    const Squad::Member* const member = index < std::ssize(members) ? members[index] : nullptr;
    row.Fill(member, member && member->UserID == squad.OwnerID, {this, &MembersListPanelV2::OnMemberItemClicked});
  });
}

void OpenLobbyMembersListPanelV2::Fill(const Squad& squad) {
  std::vector<const Squad::Member*> members;
  // The squad keeps ownership of its members; these raw pointers are needed just while the rows
  // are filled.
  for (const auto& member : squad.Members()) members.push_back(member.get());
  FillSeats(_membersGrid, squad, members, squad.MaxCapacty());
  _membersCount->SetText(Format("{0}/{1}", members.size(), squad.MaxCapacty()));
}

void PrivateLobbyMembersListPanelV2::Fill(const Squad& squad) {
  const bool hasTeams = !GameModeTypeUtils::IsAllAgainstAllMode(squad.MyRoomSettings.GameMode());
  const int seats = squad.MaxSquadTeamCapacity();
  std::vector<const Squad::Member*> members, teams[2];
  for (const auto& member : squad.Members()) members.push_back(member.get());
  std::ranges::sort(members, [](const auto* a, const auto* b) { return *a < *b; });
  for (const Squad::Member* member : members) {
    // Without teams, the two tables act as one list in sorted order: with 4 seats each, the first
    // four members go to the first table and the fifth to the second. With teams, a member whose
    // team is neither 1 nor 2 appears in no table.
    const int team = hasTeams ? member->Team() : std::ssize(teams[0]) < seats ? 1 : 2;
    if (team == 1 || team == 2) teams[team - 1].push_back(member);
  }
  FillSeats(_team_1_table, squad, teams[0], seats);
  FillSeats(_team_2_table, squad, teams[1], seats);
  _dmDecorParent->SetActive(!hasTeams);
  _tmDecorParent->SetActive(hasTeams);
  // The counters of both layouts are written each time, whichever one is active. The total counts
  // all members, while each team's counter is set against half the squad's capacity.
  _dmMembersCount->SetText(Format("{0}/{1}", members.size(), squad.MaxCapacty()));
  _tmTeam_1_MembersCount->SetText(Format("{0}/{1}", teams[0].size(), squad.MaxCapacty() / 2));
  _tmTeam_2_MembersCount->SetText(Format("{0}/{1}", teams[1].size(), squad.MaxCapacty() / 2));
}
