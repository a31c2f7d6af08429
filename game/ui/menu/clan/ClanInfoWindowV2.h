#pragma once

#include <memory>

#include "engine/ui/List.h"
#include "game/ui/menu/clan/ClanSearchWindowV2.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class ClanExtended;
class ClanMember;
class PlayerRowView;

// A member of a clan, with rank, level and trophies.
class ClanMemberItemViewV2 : public engine::Component {
 public:
  int UserID() const { return _userID; }
  // `showsState`: whether to show the online state, which is known only for the player's own clan.
  void Fill(const ClanMember& member, int place, bool showsState, engine::Callback<int> onClicked);
  void OnOptionBtnClicked() { _onOptionBtnClicked(_userID); }
  static void Describe(engine::ClassBuilder<ClanMemberItemViewV2>& is);

 private:
  engine::Ref<PlayerRowView> _row;
  engine::Ref<engine::Text> _placeLabel, _tropiesCountLabel;
  engine::Ref<engine::Image> _tropiesSprite;
  engine::Ref<engine::LocalisedText> _memberStatus;
  engine::Callback<int> _onOptionBtnClicked;
  int _userID = 0;
};

// A clan's description (template "Menu/ClanCard") and its members.
class BaseClanInfoPanelV2 : public engine::Component {
 public:
  void Fill(const ClanExtended& clan, bool showsState, const engine::Callback<int>& onMemberClicked);

  void OnClanIDClicked();  // copies the id
  static void Describe(engine::ClassBuilder<BaseClanInfoPanelV2>& is);

 private:
  engine::ListOf<ClanMemberItemViewV2> _grid;
  engine::Ref<engine::Image> _logo;
  engine::Ref<engine::Text> _nameLabel, _tagLabel, _descLabel, _membersLabel, _trophiesLabel, _minLvlLabel,
      _minTrophiesCountLabel;
  ClanAccessTypeView _access;
  engine::Ref<engine::LocalisedText> _idLabel;
  int _clanID = 0;
};

// Information about any clan, with a button to join it.
class ClanInfoWindowV2 : public WindowBaseV2 {
 public:
  static void Open(int clanID);

  void OnEnterTheClanBtnClicked();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ClanInfoWindowV2>& is);

 private:
  void Load();
  void Fill();

  engine::Ref<engine::SceneObject> _content, _missing, _waiting;
  engine::Ref<BaseClanInfoPanelV2> _clanInfo;
  engine::Ref<engine::Button> _applyBtn;
  engine::Ref<engine::LocalisedText> _applyBtnLocLabel, _refusal;
  int _clanId = 0;
  std::shared_ptr<ClanExtended> _clanExtended;
  bool _alreadySentRequest = false;
  engine::Subscriptions _news;
};
