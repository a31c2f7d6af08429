/*
 * Sets up simulated phone services from a device file and produces their replies. Install passes
 * the file's text and the handlers in kOwnSections to InstallLocalServices, then connects the
 * console variable to the dialogs. The account services answer from their fields or from a
 * question to the player. The game centre replies in JSON, so NativeGameCenter's parsing runs as
 * it does for other subclasses. Analytics and attribution collect their events in memory.
 */
#include "game/platform/SimulatedDevice.h"

#include <fstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/debug/Console.h"
#include "engine/device/LocalServices.h"
#include "engine/input/Devices.h"
#include "engine/text/Base64.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSManager.h"
#include "game/platform/ADSTestSources.h"
#include "game/platform/DeviceDialog.h"

using namespace engine;

namespace {

// Selects the source of adverts, for testers' devices without an advert network.
void ChooseAdverts(const Json& section) {
  using Make = decltype(ADSManager::MakeSource);
  const std::map<std::string_view, Make> sources = {
      {"ADSEditor", [] { return std::unique_ptr<ADSSource>(std::make_unique<ADSEditor>()); }},
      {"ADSHuawei", [] { return std::unique_ptr<ADSSource>(std::make_unique<ADSHuawei>()); }},
  };
  // Only the factory is stored here; no source is created yet. An unknown name makes `at` throw
  // std::out_of_range.
  ADSManager::MakeSource = sources.at(section.Text());
}

void OverrideDeployment(const Json& section) {
  // Writes into the deployment that the game itself uses, for example for the store page in
  // RateUsManager.
  ReadJson(section, ClassOf<Deployment>(), &Deployment::Current());
}

// "DeviceAsks = true" in the console shows the dialogs to a tester, even if the answers come from the file.
ConsoleVariable<bool>& AsksPlayer() {
  // Created on first use and never deleted, so it depends on neither the order of static
  // initialisation nor that of destruction.
  static auto& variable = *new ConsoleVariable<bool>("DeviceAsks", false);
  return variable;
}

// The keys are section names in the device file. A new simulated service needs an entry here.
const LocalSections kOwnSections = {
    {"advertSource", ChooseAdverts},
    {"analytics", InstallLocal<LocalAnalytics>},
    {"appleID", InstallLocal<LocalAppleID>},
    {"attribution", InstallLocal<LocalAttribution>},
    {"deployment", OverrideDeployment},
    {"gameCenter", InstallLocal<LocalGameCenter>},
    {"touchScreen", [](const Json& section) { Devices::UseMouseAsFinger(section.Bool()); }},
};

}  // namespace

void SimulatedDevice::Install(const std::string& file, bool hasPlayer) {
  std::ifstream stream(file);
  const std::string text{std::istreambuf_iterator(stream), {}};
  // The iterators read the buffer directly and do not set the stream's flags at the end of the
  // file. The check therefore catches a file that could not be opened, not a normal end.
  if (!stream) throw std::runtime_error(Format("{0} cannot be read", file));
  if (!InstallLocalServices(text, kOwnSections)) throw std::runtime_error(Format("{0} makes no sense", file));
  Log::Info("[SimulatedDevice] {0}", file);
  // Subscribed before Set below, so that a change made there also reaches LocalQuestion::show.
  AsksPlayer().OnChanged.Add([](const bool& asks) { LocalQuestion::show = asks ? &DeviceDialog::Show : nullptr; });
  AsksPlayer().Set(hasPlayer);
}

void SimulatedDevice::RemoveAdverts() {
  ADSManager::MakeSource = nullptr;
  // The cast gives null for any other implementation, which then stays installed.
  if (dynamic_cast<LocalAdverts*>(&RewardedAdverts::Get())) RewardedAdverts::Remove();
}

// --- iOS accounts

void LocalGameCenter::RequestAuth(AnswerInJson done) {
  const auto answer = [=, this](int button) {
    // Button 0 is "Sign in". The account is checked only after the answer, so the question appears
    // even if isReady is false.
    if (!isReady || button != 0) return Refuse(done, {1, "The player is not signed in"});
    Json json = Json::Object();
    json.Set("authenticated", true);
    json.Set("playerID", playerId);
    json.Set("alias", playerName);
    // ReadAuthResponse decodes the signature and salt, so both must be sent as Base64.
    json.Set("signature", ToBase64("signature"));
    json.Set("salt", ToBase64("salt"));
    json.Set("publicKeyUrl", "https://local.example/key");
    json.Set("timestamp", 1);
    Reply(done, kDone, json.Write());
  };
  const LocalQuestion question{"Game Center", Format("Play as {0}?", playerName), {"Sign in", "Cancel"}};
  // The index is the answer from the file: 0 signs in, 1 cancels.
  question.Ask(isAccepted ? 0 : 1, {this, answer});
}

void LocalGameCenter::RequestAchievements(const std::vector<std::string>& achievementsIDs, AnswerInJson done) {
  Json items = Json::Array();
  for (const std::string& id : achievementsIDs) {
    const auto found = achievements.find(id);
    // Achievements without recorded progress are left out of the reply, not sent with 0 percent.
    if (found == achievements.end()) continue;
    items.Add(Json::Object({{"id", id}, {"progress", found->second}, {"isCompleted", found->second >= 100}}));
  }
  Reply(done, kDone, Json::Object({{"items", items}}).Write());
}

void LocalGameCenter::SubmitAchievement(float percent, const std::string& achievementID) {
  // A new entry starts at 0, and progress never falls: 40 after 60 leaves 60.
  float& reached = achievements[achievementID];
  reached = std::max(reached, percent);
}

void LocalGameCenter::RequestScore(int64_t score, const std::string& leaderboardID, AnswerInJson done) {
  int64_t& best = scores[leaderboardID];
  // Keeps the best score but replies with the submitted one: 50 after 80 keeps 80 and sends back
  // 50.
  best = std::max(best, score);
  Reply(done, kDone, Json::Object({{"success", true}, {"score", score}, {"leaderboardID", leaderboardID}}).Write());
}

// The scores are not listed, so the device file cannot preset them.
ENGINE_DESCRIBE(LocalGameCenter) {
  is.Fields<&LocalGameCenter::playerId, &LocalGameCenter::playerName, &LocalGameCenter::isReady,
            &LocalGameCenter::isAccepted, &LocalGameCenter::achievements>();
}

void LocalAppleID::GetCredentialState(const std::string& userID, Answer<> done) {
  // Needs both an earlier login and the same user; otherwise, the credential counts as revoked.
  Reply(done, isKnown && userID == userId ? kDone : Outcome(1, "Revoked"));
}

void LocalAppleID::QuickLogin(Answer<Credential> done) {
  if (!isKnown) return Refuse(done, {1, "The system knows no player"});
  Reply(done, kDone, {userId, token});
}

void LocalAppleID::LoginWithAppleId(Answer<Credential> done) {
  const auto answer = [=, this](int button) {
    if (button != 0) return Refuse(done, {1, "The player closed the login"});
    // From now on, QuickLogin succeeds and GetCredentialState accepts this userId.
    isKnown = true;
    Reply(done, kDone, {userId, token});
  };
  const LocalQuestion question{"Apple ID", "Use your account for this game?", {"Continue", "Cancel"}};
  question.Ask(isAccepted ? 0 : 1, {this, answer});
}

ENGINE_DESCRIBE(LocalAppleID) {
  is.Fields<&LocalAppleID::userId, &LocalAppleID::token, &LocalAppleID::isKnown, &LocalAppleID::isAccepted>();
}

// --- Analytics and attribution

template <class Sdk>
void LocalSink<Sdk>::LogEvent(const AnalyticEvent& event) {
  Log::Info("[{0}] {1}", std::is_same_v<Sdk, AnalyticsSdk> ? "LocalAnalytics" : "LocalAttribution", event);
  events.push_back(event);
}
// LogEvent is defined in this source file, so other files can link it only for the types
// instantiated here. Another SDK type needs its own line.
template class LocalSink<AnalyticsSdk>;
template class LocalSink<AttributionSdk>;

void LocalAttribution::LogAdRevenue(const AdRevenue& adRevenue, const Pairs& additionalParams) {
  // Revenue becomes an ordinary event, so tests find it in `events` with the rest. The additional
  // parameters follow the network and the revenue.
  AnalyticEvent event{"ad_revenue", {{"network", adRevenue.monetizationNetwork}, {"revenue", adRevenue.revenue}}};
  for (const auto& [key, value] : additionalParams) event.parameters.emplace_back(key, value);
  LogEvent(event);
}

ENGINE_DESCRIBE(LocalAttribution) {
  is.Fields<&LocalAttribution::inviteLink>();
}
