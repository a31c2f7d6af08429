/*
 * Lets the player link platform accounts, and offers this to guests. SocialConnectButton holds the
 * shared logic: it checks IsOffered at creation, listens to its authorizer and shows whether that
 * is authenticated. The Apple and Facebook buttons only replace the two virtual methods that
 * choose the service. A click just starts or ends the link; the shown state follows later, through
 * the authorizer's events or the next OnEnable.
 */
#include "game/ui/settings/AccountLinks.h"

#include "engine/device/PlatformAccounts.h"
#include "game/platform/IOSAccounts.h"
#include "game/platform/SocialPlatforms.h"
#include "game/startup/Auth.h"
#include "game/startup/linking/SocialAuthorizer.h"
#include "game/ui/settings/SettingsPopup.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(SocialConnectButton) {
  is.Fields<&SocialConnectButton::_stateConnected, &SocialConnectButton::_stateDisconnected>();
  is.Methods<&SocialConnectButton::OnChangeUserClicked>();
}
ENGINE_DESCRIBE(AppleIDConnectButton) {
  is.Base<SocialConnectButton>();
}
ENGINE_DESCRIBE(FacebookConnectButton) {
  is.Base<SocialConnectButton>();
}
ENGINE_DESCRIBE(SaveProgressOffer) {
  is.Methods<&SaveProgressOffer::OnSaveProgressClicked>();
}
ENGINE_DESCRIBE(PlatformAchievementsButton) {
  is.Methods<&PlatformAchievementsButton::OnClicked>();
}

bool HasPlatformAccounts() {
  return GameService::IsAvailable() || GameCenter::IsAvailable() || AppleID::IsAvailable() ||
         SocialNetwork::IsAvailable();
}

void SocialConnectButton::OnCreate() {
  // A button that is not offered is hidden and skips the subscriptions below.
  if (!IsOffered()) return Owner().SetActive(false);
  // Updates this button when another one has linked the same account, for example the PlatformAchievementsButton in the
  // profile.
  Authorizer().OnCompletedEvent.Add(this, &SocialConnectButton::ShowState);
  // The event passes an error text that ShowState does not take, hence the lambda. The text is not
  // shown here.
  Authorizer().OnErrorEvent.Add(this, [this](const std::string&) { ShowState(); });
}

void SocialConnectButton::ShowState() {
  SetButtonState(Authorizer().IsAuthenticated());
}

void SocialConnectButton::SetButtonState(bool isConnected) {
  if (_stateConnected) _stateConnected->SetActive(isConnected);
  if (_stateDisconnected) _stateDisconnected->SetActive(!isConnected);
}

void SocialConnectButton::OnChangeUserClicked() {
  ISocialPlatformAuthorizer& authorizer = Authorizer();
  // The authorizer is asked at the time of the click, so the action does not depend on what the
  // button shows.
  authorizer.IsAuthenticated() ? authorizer.Disconnect() : authorizer.StartAuthorize();
}

bool SocialConnectButton::IsOffered() const {
  // Override this together with Authorizer, or the button would be offered for one service and
  // link another.
  return SocialPlatformFactory::IsAvailable();
}
ISocialPlatformAuthorizer& SocialConnectButton::Authorizer() const {
  return AuthorizerByButtonFactory::Get();
}

bool AppleIDConnectButton::IsOffered() const {
  return AppleID::IsAvailable();
}
ISocialPlatformAuthorizer& AppleIDConnectButton::Authorizer() const {
  return AuthorizerByButtonFactory::GetAppleID();
}

bool FacebookConnectButton::IsOffered() const {
  return SocialNetwork::IsAvailable();
}
ISocialPlatformAuthorizer& FacebookConnectButton::Authorizer() const {
  return AuthorizerByButtonFactory::GetFacebook();
}

void SaveProgressOffer::OnCreate() {
  Owner().SetActive(Auth::IsGuest() && HasPlatformAccounts());
}

void SaveProgressOffer::OnFrame() {
  // Checked in each frame, so the offer disappears once the guest has an account. Nothing here
  // shows it again.
  if (!Auth::IsGuest()) Owner().SetActive(false);
}

void SaveProgressOffer::OnSaveProgressClicked() {
  if (auto* const settings = PopupManagerV2::Instance().Show<SettingsPopup>()) settings->ShowAccountTab();
}

void PlatformAchievementsButton::OnCreate() {
  Owner().SetActive(SocialPlatformFactory::IsAvailable());
}

void PlatformAchievementsButton::OnClicked() {
  ISocialPlatformAuthorizer& authorizer = AuthorizerByButtonFactory::Get();
  // Without a sign-in, the click only starts one; the achievements need another click.
  authorizer.IsAuthenticated() ? SocialPlatformFactory::Get().ShowAchievementsUI() : authorizer.StartAuthorize();
}
