#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/web/Http.h"
#include "game/net/protocol/WebUrls.h"
#include "game/startup/auth/AuthIOSHelpers.h"

// This folder links the player's account to accounts on other platforms, so that it can be restored on another device.

class AjaxRequest;
class AuthBase;
struct JSON_ConnectioRegData;
struct JSON_ConnectSocial;

// Links the player's account to an account on one platform, or unlinks it. The platform identifies the player, and the
// web server stores the link. If the platform account already belongs to another game account, the player can switch to
// that one, which restarts the game. Subclasses log in to their platform.
class ISocialPlatformAuthorizer : public engine::Component {
 public:
  virtual bool IsAuthenticated() const = 0;  // whether the player's account is linked to this platform

  // Shows a waiting popup. Raises OnCompletedEvent or OnErrorEvent, at the latest after a timeout. OnCompletedEvent is
  // also raised if the player is asked whether to switch accounts.
  void StartAuthorize();
  engine::Event<> OnCompletedEvent;
  engine::Event<const std::string&> OnErrorEvent;
  // Asks the player for confirmation, then unlinks the account. The player continues as a guest.
  void Disconnect();

  void OnFrame() override;

 protected:
  // The settings that differ between the platforms.
  struct Platform {
    UrlType address;
    AuthBase& (*login)();  // the login variant for linked accounts
    IOSLoginType type;     // None: not used on iOS
    float limit;           // timeout of an attempt in seconds
    // The reasons that are logged for a restart: the player has switched to the other account, has declined to switch
    // (null: no restart), or has unlinked the account.
    const char* switchedReason;
    const char* stayedReason = nullptr;
    const char* unlinkedReason;
  };
  explicit ISocialPlatformAuthorizer(const Platform& platform) : _platform(platform) {}

  virtual void SignIn() = 0;  // must end with a call of Link or ThrowError
  void Link(engine::HttpRequest::Form proof);
  void ThrowOk();
  void ThrowError(const std::string& text);
  // Wraps a callback so that it is ignored after the end of this attempt.
  template <class F>
  auto InThisAttempt(F answer) {
    return [this, attempt = _attempt, answer = std::move(answer)](const auto&... results) {
      if (attempt == _attempt && _isInProgress) answer(results...);
    };
  }

  virtual std::string TimeoutText() const { return "Timeout"; }
  virtual void OnRefused(const std::string& reply) { ThrowError("The server refuses to link: " + reply); }
  virtual void OnLinked() {}  // called after linking the account, and when the player switches to the linked one
  // Called when the player switches to the account that is linked to this platform. Ends the logins to other platforms,
  // because they belong to the previous account.
  virtual void OnSwitched();
  virtual void OnOwnAccount(const JSON_ConnectSocial&) { ThrowOk(); }
  virtual void OnStayed() {}  // the player declined to switch accounts
  virtual bool CanDisconnect() { return true; }
  virtual void OnDisconnected() {}
  void SwitchTo(const JSON_ConnectioRegData& registration);

 private:
  void OnReply(const std::string& text);
  void OfferSwitch(const JSON_ConnectSocial& reply);
  void DeclineSwitch();
  void Unlink();
  void End();

  const Platform _platform;
  bool _isInProgress = false;
  int _attempt = 0;
  float _deadline = 0;  // in frame time, which stops while the player logs in to another app
  std::weak_ptr<AjaxRequest> _request;
};

// Returns the platforms for the buttons in the menu.
struct AuthorizerByButtonFactory {
  static ISocialPlatformAuthorizer& Get();  // the game service of this device
  static ISocialPlatformAuthorizer& GetFacebook();
  static ISocialPlatformAuthorizer& GetAppleID();
};
