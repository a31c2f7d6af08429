#pragma once

#include <limits>
#include <memory>

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/gamelogic/GMListener.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/net/realtime/ServerConnection.h"

// This folder has the connection to the game-logic server, which stores the accounts: the listener sends and receives,
// and the manager notifies the rest of the game.

// The connection to the game-logic server. It forwards the web server's signed changes, and passes the changes that the
// server then saves to the local profile. Operations sent while disconnected wait for the next connection.
class GMNetworkManager : public SceneSingleton<GMNetworkManager, ServerConnection> {
 public:
  GMNetworkManager();

  void Init();  // creates the listener; idempotent
  void InitializeSingleton() override { Init(); }
  // Adds and removes the manager's handlers.
  void Subscribe();
  void Unsibscribe();
  void Restart() { Subscribe(); }
  void Dispose();

  // Moves to the next server of the list, and stays there until the next login, or until that server cannot be reached.
  void SwitchServer();
  // Whether every operation has its response, and the profile is not being reloaded.
  bool IsSettled() const { return _listener->IsQuiet() && !_reloading.IsRunning(); }

  // Each of the following functions forwards a text that the web server has signed. Returns false if the text is empty,
  // or if the operation has to wait for a connection.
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
  // Returns true without sending anything, because this server does not store season passes.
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

  // Reloads the whole profile as soon as no change is in transit. Call this if the local profile may differ from the
  // servers'.
  void ReloadProfile();
  // Calls `then` with true once every operation has its response, or with false after a timeout.
  void WaitForAnswers(engine::Callback<bool> then);
  // Call this when the web server has changed the profile itself. Profile documents requested before may not include
  // the change.
  void NoteChange() { ++_changeCount; }
  // Increases with each possible change of the profile. A profile document may be out of date if this count has
  // changed since the document was requested.
  int ChangeCount() const { return _changeCount; }
  // Call this after asking the web server for a change. `hasReply` is whether it replied. Without a reply, it is
  // unknown whether the change was made, so the profile is reloaded.
  void NoteReply(bool hasReply) { hasReply ? NoteChange() : ReloadProfile(); }

  engine::Event<> OnChangeConnectionState;
  engine::Event<> OnConnectionFailed;  // every server has failed several times in a row
  engine::Event<> OnBuyGrenadeDoneEvent, OnBuyBoosterDoneEvent;
  engine::Event<> OnKitChangedEvent;  // the servers have saved a change of the player's kits
  engine::Event<GameLogicErrorType, const std::string&> OnErrorEvent;

  // Handled by the local profile. OnApplySave passes it the changes that the server has saved. OnProfileWanted asks it
  // to reload everything, and to call the callback with whether that succeeded.
  static inline engine::Event<const gamelogic::UserSaveData&> OnApplySave;
  static inline engine::Event<const engine::Callback<bool>&> OnProfileWanted;
  static inline engine::Event<> OnProfileUpToDate;  // the profile matches the servers', and no change is in transit

 protected:
  Listener* GetListener() const override { return _listener.get(); }
  BaseServersConfig::List Servers() const override;
  void OnAllServersFailed() override;

 private:
  bool Send(gamelogic::OperationCode code, const std::string& sig, engine::Dictionary data = {});
  // Sends the operation with an id, which the server repeats in its response.
  bool SendWithId(gamelogic::OperationCode code, const std::string& sig);
  uint8_t GenerateRequestId();

  void OnConnected();
  void OnDisconnect(const std::string& reason);
  void OnError(GameLogicErrorType type, const std::string& message);
  void OnSave(const engine::Dictionary& data);
  engine::Routine ReloadUntilCurrent();
  engine::Routine AwaitAnswers(engine::Callback<bool> then);

  std::unique_ptr<GMListener> _listener;
  ServerConfigPtr _pinnedServer;  // the server that SwitchServer has pinned
  uint8_t _requestId = 1;
  int _changeCount = 0;  // increases with each possible change of the profile
  engine::RoutineHandle _reloading;
  double _lastReloadTime = -std::numeric_limits<double>::infinity();  // game time of the last completed reload
};
