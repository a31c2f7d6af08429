#pragma once

#include <limits>
#include <memory>

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/gamelogic/GMListener.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/net/realtime/ServerConnection.h"

// This folder is the connection to the game-logic server, which holds the accounts: the listener speaks, and the
// manager hands on what it hears.

// The connection to the game-logic server: it passes the web server's signed changes on, and hands what the server
// then saves to the local profile. An operation that is sent while the connection is down waits for the next one.
class GMNetworkManager : public SceneSingleton<GMNetworkManager, ServerConnection> {
 public:
  GMNetworkManager();

  void Init();  // makes the listener, once
  void InitializeSingleton() override { Init(); }
  // Adds and removes the manager's handlers.
  void Subscribe();
  void Unsibscribe();
  void Restart() { Subscribe(); }
  void Dispose();

  // Stays on the next server until the next login.
  void SwitchServer();
  // Every operation has its answer, and nothing of the profile is in doubt.
  bool IsSettled() const { return _listener->IsQuiet() && !_catchingUp.IsRunning(); }

  // A signed text of the web server is passed on. False when the text is empty, or when it waits for a connection.
  bool UpgradeItemComplete(const std::string& sig);
  bool BuyKillstrikeUpgrade(const std::string& sig);
  bool BuyKillstrike(const std::string& sig);
  bool SetKillstrike(const std::string& sig);
  bool BuyUserKit(const std::string& sig);
  bool SetWeaponPart(const std::string& sig);
  bool SetBooster(const std::string& sig);
  bool SetGrenade(const std::string& sig);
  bool SetWear(const std::string& sig);
  bool SetWeapon(const std::string& sig);
  bool SetClanRequest(const std::string& sig);
  bool OpenChest(const std::string& sig);
  bool BuyWeapon(const std::string& sig);
  bool BuyWeaponPart(const std::string& sig);
  bool BuyWear(const std::string& sig);
  bool BuyBankPackage(const std::string& sig);
  // A season pass is nothing to this server: true, and nothing is sent.
  bool BuyBankSeason(const std::string& sig);
  bool SetCardRequest(const std::string& sig);
  bool SetFlagRequest(const std::string& sig);
  bool BuyGrenade(const std::string& sig);
  bool BuyBooster(const std::string& sig);
  bool BuyCraftBlueprint(const std::string& sig);
  bool BuyWeaponUpgrade(const std::string& sig);
  bool BuyWearUpgrade(const std::string& sig);
  bool SetUserName(const std::string& sig);
  bool SetPremium(const std::string& sig, bool inBattle);
  bool ConfirmSEvent(const std::string& sig);
  bool CompleteSeasonItem(const std::string& sig);
  bool BattleRewardX2(const std::string& sig);
  bool SetMedals(const std::string& sig);
  bool SetLogoRequest(const std::string& sig);
  bool CompleteAchievement(const std::string& sig);
  bool AddAbility(const std::string& sig);
  bool ActivateEventGroup(const std::string& sig);
  bool CompleteGameEventGroupItem(const std::string& sig);
  bool CompleteGameEvent(const std::string& sig);
  bool ActivateEventCircularGroup(const std::string& sig);
  bool CompleteEventCircularStep(const std::string& sig);
  bool GachaSpin(const std::string& sig);
  bool CompleteGloryItem(const std::string& sig);
  bool CompleteArmoryItem(const std::string& sig);

  // The profile here may differ from the servers': it is fetched whole, once nothing is on its way.
  void ReloadProfile();
  // Tells when every operation has its answer; false when that takes too long.
  void WaitForAnswers(engine::Callback<bool> then);
  // The web server has changed the profile itself: one that was asked for before may not show it.
  void NoteChange() { ++_changeCount; }
  int ChangeCount() const { return _changeCount; }  // what was asked for at another count may be too old
  // The web server was asked for a change. Without a reply, nobody knows whether it has made it.
  void NoteReply(bool hasCome) { hasCome ? NoteChange() : ReloadProfile(); }

  engine::Event<> OnChangeConnectionState;
  engine::Event<> OnConnectionFailed;  // every server failed several times in a row
  engine::Event<> OnBuyGrenadeDoneEvent, OnBuyBoosterDoneEvent;
  engine::Event<> OnKitChangedEvent;  // the servers hold what the player takes into battle from now on
  engine::Event<GameLogicErrorType, const std::string&> OnErrorEvent;

  // For the profile: it takes a save over, and fetches itself whole and tells whether it has come.
  static inline engine::Event<const gamelogic::UserSaveData&> OnApplySave;
  static inline engine::Event<const engine::Callback<bool>&> OnProfileWanted;
  static inline engine::Event<> OnCaughtUp;  // the profile is the servers', and nothing is on its way

 protected:
  Listener* GetListener() const override { return _listener.get(); }
  BaseServersConfig::List Servers() const override;
  void OnAllServersFailed() override { OnConnectionFailed(); }

 private:
  bool Send(gamelogic::OperationCode code, const std::string& sig, engine::Dictionary data = {});
  // With an id that the server repeats in its answer.
  bool SendNumbered(gamelogic::OperationCode code, const std::string& sig);
  uint8_t GenerateRequestId();

  void OnConnected();
  void OnDisconnect(const std::string& reason);
  void OnError(GameLogicErrorType type, const std::string& message);
  void OnSave(const engine::Dictionary& data);
  engine::Routine CatchUp();
  engine::Routine AwaitAnswers(engine::Callback<bool> then);

  std::unique_ptr<GMListener> _listener;
  uint8_t _requestId = 1;
  int _changeCount = 0;  // operations sent, saves received, and doubts
  engine::RoutineHandle _catchingUp;
  double _caughtUp = -std::numeric_limits<double>::infinity();  // game time
};
