// The default implementation of every service, for devices that do not support it.
#include "engine/device/AssetPacks.h"
#include "engine/device/Network.h"
#include "engine/device/Notifications.h"
#include "engine/device/PlatformAccounts.h"
#include "engine/device/RewardedAdverts.h"
#include "engine/device/Store.h"
#include "engine/device/SystemActions.h"
#include "engine/device/SystemDialogs.h"

namespace engine {

using Texts = std::vector<std::string>;

// Each method here that takes an Answer passes it to Refuse and does nothing else. An empty body
// would compile too, but `done` would then never be called and the caller would wait for nothing.
void Store::Connect(Answer<> done) {
  Refuse(done);
}
void Store::QueryProducts(const Texts&, const Texts&, Answer<std::vector<StoreProduct>> done) {
  Refuse(done);
}
void Store::QueryPurchases(Answer<std::vector<StorePurchase>> done) {
  Refuse(done);
}
// Buy takes no Answer, so the caller learns at once from the returned code and text that no
// purchase has begun.
Outcome Store::Buy(const std::string&, const std::string&) {
  return {StoreCode::BillingUnavailable, "The device has no store"};
}
void Store::Consume(const std::string&, Answer<> done) {
  Refuse(done);
}
void Store::Acknowledge(const std::string&, Answer<> done) {
  Refuse(done);
}
// Without a store there is nothing to check a signature against, so no purchase counts as genuine.
bool Store::VerifySignature(const std::string&, const std::string&) const {
  return false;
}

void AssetPacks::Locate(const std::string&, Answer<AssetPackPlace> done) {
  Refuse(done);
}
void AssetPacks::QueryState(const std::string&, Answer<AssetPackState> done) {
  Refuse(done);
}
bool AssetPacks::Fetch(const std::string&) {
  return false;
}
// Fetch above never starts anything, so there is never a fetch to cancel.
bool AssetPacks::CancelFetch(const std::string&) {
  return false;
}
void AssetPacks::Confirm(Answer<> done) {
  Refuse(done);
}

void LocalNotifications::CreateChannel(const std::string&, const std::string&, const std::string&) {}
bool LocalNotifications::Schedule(const Notification&) {
  return false;
}
bool LocalNotifications::Cancel(int) {
  return false;
}
// Schedule accepts no notification, so there is nothing to cancel here.
int LocalNotifications::CancelAll() {
  return 0;
}

void PushMessages::RequestToken(Answer<std::string> done) {
  Refuse(done);
}
void PushMessages::Subscribe(const std::string&, Answer<> done) {
  Refuse(done);
}
void PushMessages::Unsubscribe(const std::string&, Answer<> done) {
  Refuse(done);
}

bool Permissions::IsGranted(const std::string&) const {
  return false;
}
// False although nothing is granted: a caller that asks this first skips its explanation, which
// would be pointless because Request refuses anyway.
bool Permissions::ShouldExplain(const std::string&) const {
  return false;
}
void Permissions::Request(const std::string&, Answer<> done) {
  Refuse(done);
}

void NativePopups::ShowMessage(const std::string&, const std::string&, const std::string&, Answer<> done) {
  Refuse(done);
}
void NativePopups::Ask(const std::string&, const std::string&, const std::string&, const std::string&,
                       Answer<bool> done) {
  Refuse(done);
}
// There is no Answer here, so false is the caller's only sign that the text was not shown.
bool NativePopups::Toast(const std::string&, float) {
  return false;
}

// Agrees with IsShown, which stays false in the base class: no keyboard ever opens.
void ScreenKeyboard::Open(const std::string&, const std::string&, Keys, bool, Answer<std::string> done) {
  Refuse(done);
}

// Passes no ConsentStep, since neither the request nor the form was started.
void ConsentForm::Show(Answer<ConsentStep> done) {
  Refuse(done);
}
bool ConsentForm::Reset() {
  return false;
}

void ReviewPrompt::Show(Answer<> done) {
  Refuse(done);
}

void GameService::SignInSilently(Answer<> done) {
  Refuse(done);
}
void GameService::SignIn(Answer<> done) {
  Refuse(done);
}
void GameService::RequestAccessCode(Answer<std::string> done) {
  Refuse(done);
}
void GameService::LoadAchievements(Answer<std::vector<Achievement>> done) {
  Refuse(done);
}
void GameService::ReportAchievement(const std::string&, double, Answer<> done) {
  Refuse(done);
}
void GameService::ReportScore(const std::string&, int64_t, Answer<> done) {
  Refuse(done);
}

void SocialNetwork::Start(Answer<> done) {
  Refuse(done);
}
void SocialNetwork::LogIn(const Texts&, Answer<std::string> done) {
  Refuse(done);
}

void RewardedAdverts::Start(const Settings&, Answer<> done) {
  Refuse(done);
}
void RewardedAdverts::Load(const std::string&, Answer<> done) {
  Refuse(done);
}
void RewardedAdverts::Show(const std::string&, Answer<AdvertResult> done) {
  Refuse(done);
}

bool Clipboard::SetText(const std::string&) {
  return false;
}
// Only this step depends on the device. Open is not virtual, so a class that overrides Launch
// cannot replace the check of the address.
bool Links::Launch(const std::string&) {
  return false;
}
void Sharing::Share(const std::string&, const std::string&, const std::string&, Answer<std::string> done) {
  Refuse(done);
}
// Without a result or an Answer, the call simply has no effect, and game code need not ask first
// whether there is a motor.
void Vibration::Vibrate(int64_t, int) {}
void Vibration::SetGamepadMotors(float, float) {}

namespace {

// A ping that never ends. Code that polls IsDone needs its own time limit, because no number of
// calls makes it true.
class NoPing : public PingRequest {
 public:
  bool IsDone() override { return false; }
  int Milliseconds() const override { return -1; }
};

}  // namespace

// Returns an object instead of null, so the caller, who owns it, can poll it like a real ping.
std::unique_ptr<PingRequest> Network::StartPing(const std::string&) const {
  return std::make_unique<NoPing>();
}

}  // namespace engine
