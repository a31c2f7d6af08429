#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/web/Http.h"

// This folder has the ways of signing in, and what each platform adds to them.

struct JSON_Auth;

// A way to sign in: what the device tells the web server of itself, and the registration that it got there.
class AuthBase : public engine::Object {
 public:
  using Pairs = engine::HttpRequest::Form;

  // Prepares a login, or a registration where the device has none. The request follows as OnInitialized.
  virtual void Initialize();
  engine::Event<const std::string&, const Pairs&> OnInitialized;  // the request's address and what it tells

  // Keeps the registration of a reply that has one.
  virtual void OnRequest(const JSON_Auth& reply);
  // Forgets the registration for good: the next request makes a new one.
  virtual void Clear();
  virtual void Read();
  virtual void Save();

  std::string RegisterUID;    // empty before the registration
  std::string RegisterToken;  // a secret

  // The platform's account that the registration belongs to. Another one needs a registration of its own.
  const std::string& PlayerId() const { return _playerId; }
  void SetPlayerId(const std::string& playerId);

  // Before the first login. Somebody else's server gets a registration and a device id of its own: it must not learn
  // what opens the player's accounts elsewhere.
  static void SetOtherServer(const std::string& hostAndPort);

  // Whether this device has had an account before.
  static bool WasRegistered();

  // From the credential store. One that still lies among the preferences moves there.
  static void ReadSecret(const char* key, std::string& value);

 protected:
  virtual const char* PlatformName() const = 0;  // as the web server knows it
  virtual Pairs GetDeviceInfo() const;
  virtual void ClearSavedData();

  static void AddIfSet(Pairs& pairs, const char* name, const std::string& value);
  // The one object of a variant, with what the device has stored.
  template <class Variant>
  static Variant& InstanceOf() {
    static Variant variant;
    [[maybe_unused]] static const bool isRead = (variant.Read(), true);
    return variant;
  }

  std::string _playerId;
};
