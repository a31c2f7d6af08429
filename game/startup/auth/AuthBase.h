#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/web/Http.h"

// This folder has the login variants, and what each platform adds to them.

struct JSON_Auth;

// Base class of the login variants. Has the data that the device sends to the web server, and the registration: the id
// and the secret token by which the server recognises the device's account.
class AuthBase : public engine::Object {
 public:
  using Pairs = engine::HttpRequest::Form;

  // Prepares a login, or a registration if the device has none. Then raises OnInitialized with the request.
  virtual void Initialize();
  engine::Event<const std::string&, const Pairs&> OnInitialized;  // the request's address and parameters

  // Stores the registration if the reply contains one.
  virtual void OnRequest(const JSON_Auth& reply);
  // Deletes the registration permanently. The next request creates a new one.
  virtual void Clear();
  virtual void Read();
  virtual void Save();

  std::string RegisterUID;    // empty before the registration
  std::string RegisterToken;  // secret

  // The id of the platform account to which the registration belongs. Setting a different id clears the registration,
  // so that the next login registers again. An empty id is ignored.
  const std::string& PlayerId() const { return _playerId; }
  void SetPlayerId(const std::string& playerId);

  // Call this before the first login. Another operator's server gets its own registration and device id, because it
  // must not learn the data that opens the player's accounts elsewhere.
  static void SetOtherServer(const std::string& hostAndPort);

  // Whether this device has had an account before.
  static bool WasRegistered();

  // Reads from the credential store. Migration: moves a value that is still in the preferences.
  static void ReadSecret(const char* key, std::string& value);

 protected:
  virtual const char* PlatformName() const = 0;  // name in requests to the web server
  virtual Pairs GetDeviceInfo() const;
  virtual void ClearSavedData();

  static void AddIfSet(Pairs& pairs, const char* name, const std::string& value);
  // Returns the only instance of a variant, and reads its stored data on the first call.
  template <class Variant>
  static Variant& InstanceOf() {
    static Variant variant;
    [[maybe_unused]] static const bool isRead = (variant.Read(), true);
    return variant;
  }

  std::string _playerId;
};
