/*
 * Runs the platform login that precedes the game's own login, with the shared deadline and the
 * Android variant. AuthorizeLite starts the deadline, OnFrame watches it, and ThrowOk or
 * ThrowError ends it and raises the event. On Android the path is sign-in, then the player, then
 * an access code; the id and the code are left in AuthAndroidV2, whose request sends them.
 */
#include "game/startup/auth/AuthHelperBase.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/PlatformAccounts.h"
#include "engine/storage/Preferences.h"
#include "game/platform/IOSAccounts.h"
#include "game/startup/auth/AuthIOSHelpers.h"
#include "game/startup/auth/AuthVariants.h"

using namespace engine;

namespace {
constexpr const char* kRejectedKey = "HasUserRejectedLoginWithGP";
}

AuthHelperBase* AuthHelperBase::CreateForDevice() {
  if (IsIOSDevice()) return &CreateObject<AuthIOSHelperWrapper>();
  return GameService::IsAvailable() ? &CreateObject<AuthAndroidHelper>() : nullptr;
}

void AuthHelperBase::AuthorizeLite() {
  // Started at 100 seconds, the deadline is 130, and the first frame at or after that calls
  // ThrowTimeout.
  _deadline = Time::UnscaledNow() + MAX_TIMEOUT;
  Log::Info("[AuthHelperBase] AuthorizeLite\n[{0}.AuthorizeLite]", TypeName());
}

void AuthHelperBase::OnFrame() {
  if (_deadline && Time::UnscaledNow() >= *_deadline) ThrowTimeout();
}

void AuthHelperBase::ThrowTimeout() {
  // Needs a set deadline, which OnFrame has checked. The reset afterwards makes the timeout fire
  // once instead of in each later frame.
  Log::Info("[AuthHelperBase.ThrowTimeout] Now:{0} timeout:{1}", Time::UnscaledNow(), *_deadline);
  _deadline.reset();
}

void AuthHelperBase::ThrowOk() {
  Log::Info("[{0}.ThrowOk]", TypeName());
  // Reset before the event, so that no timeout follows a finished login.
  _deadline.reset();
  OnComplete();
}

void AuthHelperBase::ThrowError(const std::string& text) {
  Log::Info("[{0}.ThrowError] {1}", TypeName(), text);
  _deadline.reset();
  OnError(text);
}

// --- Android

bool AuthAndroidHelper::HasUserRejectedLoginWithGP() {
  return Preferences::GetInt(kRejectedKey) == 1;
}

void AuthAndroidHelper::OnUserRejectedLoginWithGP() {
  Preferences::SetInt(kRejectedKey, 1);
}

void AuthAndroidHelper::OnUserChoosedLoginWithGP() {
  Preferences::Delete(kRejectedKey);
}

void AuthAndroidHelper::AuthorizeLite() {
  AuthHelperBase::AuthorizeLite();
  if (HasUserRejectedLoginWithGP()) {
    Log::Error("[AuthAndroidHelper.AuthorizeLite] User has rejected login with GP! Must be logged in as guest!");
    // A stored refusal is not an error: the login completes without a new id or code.
    return ThrowOk();
  }
  const bool isSignedIn = GameService::Get().SignedInPlayer();
  // The codes tell in an error message how far the login got: a player who is still at the sign-in
  // when time runs out gives "S1|S2|, Timeout!".
  _reachedSteps += isSignedIn ? "S1|S3|" : "S1|S2|";
  if (isSignedIn) return OnAuthenticate(true);
  GameService::Get().SignIn({this, [this](const Outcome& outcome) { OnAuthenticate(bool(outcome)); }});
}

void AuthAndroidHelper::OnAuthenticate(bool isSignedIn) {
  if (!isSignedIn) {
    // Any failed sign-in is stored as a refusal, so later calls of AuthorizeLite skip the service
    // until the mark is deleted.
    OnUserRejectedLoginWithGP();
    return ThrowError(Format("{0}, Authentication failed!", _reachedSteps));
  }
  const GameService::Player* const player = GameService::Get().SignedInPlayer();
  // The sign-in reports only success or failure, so the player is looked up separately and may be
  // missing.
  if (!player) return ThrowError(Format("{0}, The local user is missing!", _reachedSteps));
  Log::Info("[AuthAndroidHelper.OnAuthenticate] Auth on userName={0}", player->name);
  OnUserChoosedLoginWithGP();

  // The id is copied, so that the callback does not depend on the `player` pointer.
  const auto take = [this, id = player->id](const Outcome&, const std::string& code) {
    Log::MaskSecret(code);
    Log::Info("[AuthAndroidHelper.OnAuthenticate] playerId={0}, authCode=***", id);
    if (code.empty()) return ThrowError(Format("{0}, The access code is empty!", _reachedSteps));
    // A new id deletes the registration. Without the code, the server could not find the player's account then, and
    // would create a new one.
    AuthAndroidV2::Instance().SetPlayerId(id);
    // Set after SetPlayerId, because a changed id clears this token as well.
    AuthAndroidV2::Instance().GoogleToken = code;
    ThrowOk();
  };
  GameService::Get().RequestAccessCode({this, take});
}

void AuthAndroidHelper::ThrowTimeout() {
  AuthHelperBase::ThrowTimeout();
  // Unlike the base class, this variant ends the wait with an error. The base method runs first,
  // as it still reads the deadline for its log line.
  ThrowError(Format("{0}, Timeout!", _reachedSteps));
}
