#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "engine/web/Http.h"
#include "game/core/diagnostics/ErrorInfo.h"

class AjaxRequest;

// The session of the signed-in account: what every server asks for.
class Auth {
 public:
  // Signs in with the device's registration, or registers the device. One of the two events follows; while the web
  // server cannot be reached, it goes on trying.
  static void Check();
  static inline engine::Event<> OnValid;
  static inline engine::Event<ErrorInfo::CODE> OnError;
  // Forgets the device's registration.
  static void Clear();

  static uint32_t UserID() { return _userID; }  // 0 before the first sign-in
  static const std::string& Key() { return _key; }

  // A login succeeded. The web requests carry the session from now on.
  static void SetSession(uint32_t userID, const std::string& key);

 private:
  static void RequestAuth(const std::string& address, const engine::HttpRequest::Form& pairs);
  static void OnCheck(const std::string& reply, AjaxRequest& request);
  static void OnRequestFail(const std::string& reason, AjaxRequest& request);
  static ErrorInfo::CODE Take(const std::string& reply);  // NONE: signed in

  static inline uint32_t _userID = 0;
  static inline std::string _key;
};
