#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/web/Http.h"
#include "game/net/protocol/WebUrls.h"
#include "game/startup/auth/AuthIOSHelpers.h"

// This folder links the player's account to those that he has on platforms, so that it outlives his device.

class AjaxRequest;
class AuthBase;
struct JSON_ConnectioRegData;
struct JSON_ConnectSocial;

// Links the account to the player's own on one platform, or parts the two. The platform says who he is; the web server
// keeps it. An account there that opens another profile is offered to him instead: then the game restarts as that
// one's. A derived class signs in to its platform.
class ISocialPlatformAuthorizer : public engine::Component {
 public:
  virtual bool IsAuthenticated() const = 0;  // the player's account is linked to his one there

  // One of the two events follows, in the end when the time is over. The screen waits meanwhile. That he has been
  // asked whether to switch is an end, too.
  void StartAuthorize();
  engine::Event<> OnCompletedEvent;
  engine::Event<const std::string&> OnErrorEvent;
  // Asks him first. He goes on as a guest.
  void Disconnect();

  void OnFrame() override;

 protected:
  // How a platform differs from the others.
  struct Platform {
    UrlType address;
    AuthBase& (*login)();  // what signs in with it
    IOSLoginType type;     // None: not on iOS
    float limit;           // seconds for an attempt
    // Why the game restarts once he has switched to the other account, has not (null: it goes on), or has parted.
    const char* switchedReason;
    const char* stayedReason = nullptr;
    const char* partedReason;
  };
  explicit ISocialPlatformAuthorizer(const Platform& platform) : _platform(platform) {}

  virtual void SignIn() = 0;  // leads to Link or to ThrowError
  void Link(engine::HttpRequest::Form proof);
  void ThrowOk();
  void ThrowError(const std::string& text);
  // An answer of the platform that comes when the attempt is over counts for nothing.
  template <class F>
  auto InThisAttempt(F answer) {
    return [this, attempt = _attempt, answer = std::move(answer)](const auto&... results) {
      if (attempt == _attempt && _isInProgress) answer(results...);
    };
  }

  virtual std::string TimeoutText() const { return "Timeout"; }
  virtual void OnRefused(const std::string& reply) { ThrowError("The server refuses to link: " + reply); }
  virtual void OnOwnAccount(const JSON_ConnectSocial&) { ThrowOk(); }
  virtual void OnStayed() {}  // with his own account
  virtual bool CanDisconnect() { return true; }
  virtual void OnDisconnected() {}
  void SwitchTo(const JSON_ConnectioRegData& registration);

 private:
  void OnReply(const std::string& text);
  void OfferSwitch(const JSON_ConnectSocial& reply);
  void Stay();
  void Part();
  void End();

  const Platform _platform;
  bool _isInProgress = false;
  int _attempt = 0;
  double _deadline = 0;  // of the attempt, in real time since the start
  std::weak_ptr<AjaxRequest> _request;
};

// The platforms that the buttons of the menu stand for.
struct AuthorizerByButtonFactory {
  static ISocialPlatformAuthorizer& Get();  // the game service of this device
  static ISocialPlatformAuthorizer& GetFacebook();
  static ISocialPlatformAuthorizer& GetAppleID();
};
