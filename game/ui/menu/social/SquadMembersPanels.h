#pragma once

#include "engine/ui/List.h"
#include "game/social/Squad.h"
#include "game/ui/menu/social/ActionMenuV2.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A slot of the squad: a member's card, or an empty slot.
class MemberListPanelScrollListItemV2 : public engine::Component {
 public:
  void Fill(const Squad::Member* member, bool isSquadOwner, engine::Callback<int> onItemClicked);
  void OnItemClicked() { _onItemClicked(_userID); }
  static void Describe(engine::ClassBuilder<MemberListPanelScrollListItemV2>& is);

 private:
  engine::Ref<engine::Image> _cardTex, _rank;
  engine::Ref<engine::Text> _nameLabel;
  engine::Ref<engine::SceneObject> _emptyState, _activeState, _hostMarker, _ownMarker;
  engine::Callback<int> _onItemClicked;  // gets the member's id
  int _userID = 0;
};

// The owner's actions for a member.
class MemberActionMenuV2 : public ActionMenuV2 {
 public:
  void Show(const Squad::Member& member, bool canChangeTeam, bool canKickUser);
  static void Describe(engine::ClassBuilder<MemberActionMenuV2>& is);
};

// The squad's members. For the owner, a click opens the actions for a member.
class MembersListPanelV2 : public engine::Component {
 public:
  using Row = MemberListPanelScrollListItemV2;
  virtual void Fill(const Squad& squad) = 0;
  static void Describe(engine::ClassBuilder<MembersListPanelV2>& is);

 protected:
  void FillSeats(const engine::ListOf<Row>& list, const Squad& squad, const std::vector<const Squad::Member*>& members,
                 int seats);

 private:
  void OnMemberItemClicked(int userID);

  engine::Ref<MemberActionMenuV2> _memberActionMenu;
};

// An open squad, for rating battles: a single list.
class OpenLobbyMembersListPanelV2 : public MembersListPanelV2 {
 public:
  void Fill(const Squad& squad) override;
  static void Describe(engine::ClassBuilder<OpenLobbyMembersListPanelV2>& is);

 private:
  engine::ListOf<Row> _membersGrid;
  engine::Ref<engine::Text> _membersCount;
};

// A private squad, for a battle among its members: two teams, or two columns in modes without teams.
class PrivateLobbyMembersListPanelV2 : public MembersListPanelV2 {
 public:
  void Fill(const Squad& squad) override;
  static void Describe(engine::ClassBuilder<PrivateLobbyMembersListPanelV2>& is);

 private:
  engine::ListOf<Row> _team_1_table, _team_2_table;
  engine::Ref<engine::Text> _dmMembersCount, _tmTeam_1_MembersCount, _tmTeam_2_MembersCount;
  engine::Ref<engine::SceneObject> _dmDecorParent, _tmDecorParent;
};
