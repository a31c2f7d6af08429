#pragma once

#include "game/ui/menu/clan/ClanSearchWindowV2.h"

class PlayerRowView;
struct ClanRequest;

// A request to join the clan, with buttons to accept and decline it.
class ClanRequestItemViewV2 : public engine::Component {
 public:
  using OnProcessed = engine::Callback<int, bool>;  // the user's id, and whether to accept
  void Fill(const ClanRequest& request, OnProcessed onRequestProcessed);

  void OnItemClicked();
  void OnAcceptBtnClicked() { Answer(true); }
  void OnRejectBtnClicked() { Answer(false); }
  static void Describe(engine::ClassBuilder<ClanRequestItemViewV2>& is);

 private:
  void Answer(bool accepts);  // ignores the second half of a double click

  engine::Ref<PlayerRowView> _row;
  engine::Ref<engine::Text> _tropiesCountLabel;
  OnProcessed _onRequestProcessedHandler;
  int _userID = 0;
  double _lastChangeTime = -1;  // game time in seconds of the last click, or of the last change of `_userID`
};

// The requests to join, for officers.
class ClanRequestsHandlingWindowV2 : public WindowBaseV2 {
 public:
  void OnApproveAllRequestsBtnClicked() { AskToProcessAll(true); }
  void OnRemoveAllRequestsBtnClicked() { AskToProcessAll(false); }
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ClanRequestsHandlingWindowV2>& is);

 private:
  void Fill();
  void Process(int userID, bool accepts);
  void AskToProcessAll(bool accepts);
  engine::Routine ProcessAll(bool accepts);

  engine::ListOf<ClanRequestItemViewV2> _grid;
  engine::Ref<engine::SceneObject> _forAll;
  engine::Subscriptions _news;
};

// The clan's settings, for leaders. The rules for joining are sent when the window closes.
class ClanSettingsWindowV2 : public WindowBaseV2 {
 public:
  void OnChangeNameBtnClicked();
  void OnChangeDescriptionBtnClicked();
  void OnChangeLogoBtnClicked();
  void OnUpgradeBtnClicked();
  void OnChangeClanAccessTypeBtnClicked();
  void OnLeaveClanBtnClicked();
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ClanSettingsWindowV2>& is);

 private:
  void Fill();
  void FillClan();  // does not fill the rules for joining, because the player may be changing them
  void UpdateChangeClanInfoButtonsStates();

  engine::Ref<engine::Image> _clanLogo;
  engine::Ref<engine::Text> _clanNameLabel, _clanTagLabel, _clanDescLabel;
  engine::Ref<engine::LocalisedText> _levelLabel;
  engine::Ref<engine::SceneObject> _changeNameBtnGO, _changeDescBtnGO, _changeLogoBtnGO, _upgradeBtnGO;
  engine::Ref<engine::Button> _changeAccessTypeBtn;
  engine::Ref<ClanAccessTypeChooserV2> _clanAccessChooser;
  ClanAccessTypeView _accessTypeView;
  engine::Ref<ValueSelectorWithButtonsV2> _minLevelSelector, _minTropiesSelector;
  engine::Ref<engine::SceneObject> _rulesAreSavedHint;
  ClanAccessType _accessType = ClanAccessType::Disable;
  engine::Subscriptions _news;
};
