#pragma once

#include <memory>

#include "engine/ui/List.h"
#include "game/ui/menu/clan/ClanSearchWindowV2.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class ClanExtended;
class ClanMember;
class PlayerRowView;

// A member of a clan, with his rank, his level and his trophies.
class ClanMemberItemViewV2 : public engine::Component {
 public:
  int UserID() const { return _userID; }
  // Only the player's own clan knows who is there: `showsState`.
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

// What a clan says of itself, and its members: "Menu/ClanCard" has the first part.
class BaseClanInfoPanelV2 : public engine::Component {
 public:
  void Fill(const ClanExtended& clan, bool showsState, const engine::Callback<int>& onMemberClicked);

  void OnClanIDClicked();  // into the clipboard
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

// Any clan, with the way into it.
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
