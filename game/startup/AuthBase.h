#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/web/Http.h"

struct JSON_Auth;

// A way to sign in: what the device tells the web server of itself, and the registration that it got there.
class AuthBase : public engine::Object {
 public:
  using Pairs = engine::HttpRequest::Form;

  // Prepares the request, which follows as OnInitialized.
  virtual void Initialize() = 0;
  engine::Event<const std::string&, const Pairs&> OnInitialized;  // its address and what it tells

  // Takes the registration of a reply that has one.
  void OnRequest(const JSON_Auth& reply);
  // Forgets the registration: the next request makes a new one.
  void Clear();

  const std::string& RegisterUID() const { return _registerUID; }      // empty before the registration
  const std::string& RegisterToken() const { return _registerToken; }  // a secret

 protected:
  void Read();  // what the device has stored

 private:
  void Save();

  std::string _registerUID, _registerToken;
};

class AuthAndroidV2 : public AuthBase {
 public:
  static AuthAndroidV2& Instance();

  void Initialize() override;

 private:
  AuthAndroidV2() { Read(); }
  Pairs GetDeviceInfo() const;
};
