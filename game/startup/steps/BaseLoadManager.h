#pragma once

#include <exception>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"

ENGINE_ENUM(LoadManagerType, int32_t, None, CheckInternet, UserCheckRegion, Auth, BaseJson, Assemblage, LocalUser, Shop,
            BaseData, Bank, Inventory, Achievement, Ability, Pool, EndData, NetworkTypeChecker, Clan, Firebase,
            Subscriptions, IOSNativeLoadManager, DataManager = 20, AssetManager = 22, Settings, AdsManager,
            PlayAgeSignals = 26, AppsFlyer, Facebook, DeclaredAgeRange);

// One step of the start-up. Its work ends, now or in a later frame, with exactly one of Complete, Error and Fail.
class BaseLoadManager : public engine::Object {
 public:
  static constexpr int MAX_ATTEMPTS = 6;

  explicit BaseLoadManager(LoadManagerType type) : Type(type) {}
  const LoadManagerType Type;

  void Load();
  engine::Event<> OnComplete;
  engine::Event<const std::string&, LoadManagerType> OnFail;  // for good, with the reason

  int Attempt() const { return _attempt; }                     // errors so far
  const std::string& LastError() const { return _lastError; }  // in words that help whoever must mend it
  // Nobody waits for the step any more: what still answers it is not heard.
  void Abandon() { ExpireRefs(); }
  std::string ToString() const { return TypeName(); }

 protected:
  virtual void Run() = 0;  // what it throws is an Error

  void Complete() { OnComplete(); }
  // The attempt failed. The step is run again at once, until the sixth error fails it.
  void Error(const std::string& obj);
  void Error(const std::exception& error);
  void Fail(const std::string& obj);

  // Asks the web server. The step completes when `take` has taken the reply, and errs when that throws. A request that
  // nobody answers is left to the queue's watchdog.
  void Request(const std::string& address, void (*take)(const std::string& reply));

 private:
  void AgainLoad(const std::string& error);

  int _attempt = 0;
  std::string _lastError;
};
