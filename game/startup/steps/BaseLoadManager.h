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

// A step of the start-up. It ends, at once or in a later frame, with exactly one call of Complete, Error or Fail.
class BaseLoadManager : public engine::Object {
 public:
  static constexpr int MAX_ATTEMPTS = 6;

  explicit BaseLoadManager(LoadManagerType type) : Type(type) {}
  const LoadManagerType Type;

  void Load();
  engine::Event<> OnComplete;
  engine::Event<const std::string&, LoadManagerType> OnFail;  // after the last attempt, with the reason

  int Attempt() const { return _attempt; }                     // how many attempts have failed
  const std::string& LastError() const { return _lastError; }  // description for the person who has to fix the problem
  // Call this when the step is no longer needed. Replies that arrive later are ignored.
  void Abandon() { ExpireRefs(); }
  std::string ToString() const { return TypeName(); }

 protected:
  virtual void Run() = 0;  // an exception is treated like a call of Error

  void Complete() { OnComplete(); }
  // Ends the attempt. The step is repeated immediately, and fails after the sixth error.
  void Error(const std::string& obj);
  void Error(const std::exception& error);
  void Fail(const std::string& obj);

  // Sends a request to the web server. The step completes after `take` has processed the reply; an exception in `take`
  // is an Error. If there is no reply, the timeout of the whole start-up applies.
  void Request(const std::string& address, void (*take)(const std::string& reply));

 private:
  void AgainLoad(const std::string& error);

  int _attempt = 0;
  std::string _lastError;
};
