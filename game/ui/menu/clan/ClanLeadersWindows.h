#pragma once

#include "game/ui/menu/clan/ClanSearchWindowV2.h"

class PlayerRowView;
struct ClanRequest;

// Somebody who asks to be let into the clan; the buttons say yes and no.
class ClanRequestItemViewV2 : public engine::Component {
 public:
  using OnProcessed = engine::Callback<int, bool>;  // the user's id, and whether he is accepted
  void Fill(const ClanRequest& request, OnProcessed onRequestProcessed);

  void OnItemClicked();
  void OnAcceptBtnClicked() { Answer(true); }
  void OnRejectBtnClicked() { Answer(false); }
  static void Describe(engine::ClassBuilder<ClanRequestItemViewV2>& is);

 private:
  void Answer(bool accepts);  // once for a double click, whoever is in the row by its second half

  engine::Ref<PlayerRowView> _row;
  engine::Ref<engine::Text> _tropiesCountLabel;
  OnProcessed _onRequestProcessedHandler;
  int _userID = 0;
  double _touched = -1;  // when it was last pressed, or began to stand for somebody else
};

// Officers answer those who ask to be let in.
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

// Leaders change what the clan says of itself, and who may enter it. The rules for entering are sent when the window
// closes.
class ClanSettingsWindowV2 : public WindowBaseV2 {
 public:
  static constexpr int kMaxLevel = 30;  // that the servers take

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
  void FillClan();  // what it is and says; the rules may be half chosen
  void UpdateChangeClanInfoButtonsStates();

  engine::Ref<engine::Image> _clanLogo;
  engine::Ref<engine::Text> _clanNameLabel, _clanTagLabel, _clanDescLabel;
  engine::Ref<engine::LocalisedText> _levelLabel;
  engine::Ref<engine::SceneObject> _changeNameBtnGO, _changeDescBtnGO, _changeLogoBtnGO, _upgradeBtnGO;
  engine::Ref<engine::Button> _changeAccessTypeBtn;
  engine::Ref<ClanAccessTypeChooserV2> _clanAccessChooser;
  ClanAccessTypeView _accessTypeView;
  engine::Ref<ValueSelectorWithButtonsV2> _minLevelSelector, _minTropiesSelector;
  ClanAccessType _accessType = ClanAccessType::Disable;
  engine::Subscriptions _news;
};
