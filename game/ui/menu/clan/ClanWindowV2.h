#pragma once

#include <functional>

#include "engine/ui/List.h"
#include "game/ui/menu/clan/ClanInfoWindowV2.h"
#include "game/uikit/views/Tabs.h"

class Blueprint;
class BlueprintRequestsTimerPanelV2;
class ChatView;
class ClanBlueprintRequest;
class SmallNotificationViewV2;

// Calls `refresh` after any change of the player's clan, until `owner` is destroyed. `refresh` must fill the whole
// view, because it does not receive what has changed.
void FollowClan(const engine::Object* owner, const std::function<void()>& refresh);

// A member's request for copies of a blueprint.
class BlueprintsExchangeItemV2 : public engine::Component {
 public:
  using OnDonate = engine::Callback<int>;  // the requesting member's id
  void Fill(const ClanBlueprintRequest& request, const std::string& askingMember, OnDonate onDonate);
  void OnDonateBtnClicked() { _donateBtnClickedHandler(_userID); }
  static void Describe(engine::ClassBuilder<BlueprintsExchangeItemV2>& is);

 private:
  void ShowOwnCopies();

  engine::Ref<engine::Text> _nameLabel, _progressBarText, _donationValueLabel;
  engine::Ref<engine::LocalisedText> _bpItemLocNameLabel, _youHaveText;
  engine::Ref<engine::Image> _bpTexture, _progressBar;
  engine::Ref<engine::Button> _donateBtn;
  OnDonate _donateBtnClickedHandler;
  engine::Ref<Blueprint> _blueprint;
  int _userID = 0;
  bool _mayGiveMore = false;
};

// The clan's chat and log, and the open requests for blueprints.
class ClanChatTabV2 : public TabViewBaseV2 {
 public:
  void Fill();
  void OnAskBPBtnClicked();
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ClanChatTabV2>& is);

 private:
  void OnShareBlueprintsBtnClicked(int userID);

  engine::Ref<ChatView> _chat;
  engine::ListOf<BlueprintsExchangeItemV2> _requests;
  engine::Ref<engine::SceneObject> _bpRequestBtnGO, _bpRequestInactivePanelGO;
  engine::Ref<BlueprintRequestsTimerPanelV2> _bpRequestTimer;
};

// The actions for a member.
class ClanMemberOptionsMenu : public ActionMenuV2 {
 public:
  void Show(int userID);
  static void Describe(engine::ClassBuilder<ClanMemberOptionsMenu>& is);
};

// The clan's description and its members.
class ClanInfoTabV2 : public TabViewBaseV2 {
 public:
  void Fill();
  void OnOpenRequestsHandlingWindowBtnClicked();
  void OnOpenClanSettingsWindowBtnClicked();
  void OnLeaveClanBtnClicked();
  static void Describe(engine::ClassBuilder<ClanInfoTabV2>& is);

 private:
  engine::Ref<BaseClanInfoPanelV2> _clanInfo;
  engine::Ref<SmallNotificationViewV2> _requestsNotification;
  engine::Ref<engine::SceneObject> _requestsBtnGO, _settingsBtnGO;
  engine::Ref<ClanMemberOptionsMenu> _memberOptions;
};

// The window of the player's own clan.
class ClanWindowV2 : public WindowBaseV2 {
 public:
  enum Tab { Chat, Info };

  std::string WindowTitle() const override;
  void OnMakeSquadBtnClicked();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<ClanWindowV2>& is);

 private:
  void Fill();

  engine::Ref<TabStripView> _tabs;
  engine::Ref<ClanChatTabV2> _chatTab;
  engine::Ref<ClanInfoTabV2> _infoTab;
  engine::Ref<engine::SceneObject> _disconnectedState;
  engine::Ref<SmallNotificationViewV2> _chatNotification, _infoTabNotification;
  engine::Subscriptions _news;
};
