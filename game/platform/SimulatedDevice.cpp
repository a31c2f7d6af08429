#include "game/platform/SimulatedDevice.h"

#include <fstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/debug/Console.h"
#include "engine/device/Local.h"
#include "engine/input/Devices.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSManager.h"
#include "game/platform/ADSTestSources.h"
#include "game/platform/DeviceDialog.h"

using namespace engine;

namespace {

// For testers' devices that no advert network serves.
void ChooseAdverts(const Json& section) {
  using Make = decltype(ADSManager::MakeSource);
  const std::map<std::string_view, Make> sources = {
      {"ADSEditor", [] { return std::unique_ptr<ADSSource>(std::make_unique<ADSEditor>()); }},
      {"ADSHuawei", [] { return std::unique_ptr<ADSSource>(std::make_unique<ADSHuawei>()); }},
  };
  ADSManager::MakeSource = sources.at(section.Text());
}

void AdaptDeployment(const Json& section) {
  ReadJson(section, ClassOf<Deployment>(), &Deployment::Current());
}

// "DeviceAsks = true" lets a tester see the dialogs in a run that answers by itself.
ConsoleVariable<bool>& AsksPlayer() {
  static auto& variable = *new ConsoleVariable<bool>("DeviceAsks", false);
  return variable;
}

const LocalSections kOwnSections = {
    {"advertSource", ChooseAdverts},
    {"analytics", InstallLocal<LocalAnalytics>},
    {"appleID", InstallLocal<LocalAppleID>},
    {"attribution", InstallLocal<LocalAttribution>},
    {"deployment", AdaptDeployment},
    {"gameCenter", InstallLocal<LocalGameCenter>},
    {"touchScreen", [](const Json& section) { Devices::UseMouseAsFinger(section.Bool()); }},
};

}  // namespace

void SimulatedDevice::Install(const std::string& file, bool hasPlayer) {
  std::ifstream stream(file);
  const std::string text{std::istreambuf_iterator(stream), {}};
  if (!stream) throw std::runtime_error(Format("{0} cannot be read", file));
  if (!InstallLocalServices(text, kOwnSections)) throw std::runtime_error(Format("{0} makes no sense", file));
  Log::Info("[SimulatedDevice] {0}", file);
  AsksPlayer().OnChanged.Add([](const bool& asks) { LocalQuestion::show = asks ? &DeviceDialog::Show : nullptr; });
  AsksPlayer().Set(hasPlayer);
}

void LocalGameCenter::Auth(Answer<GCAuthResponse> done) {
  if (!isReady || !isAccepted) return Refuse(done, {1, "The player is not signed in"});
  constexpr uint64_t kSigned = 1;
  _response = {playerId, playerName, "signature", "salt", "https://local.example/key", kSigned};
  Reply(done, kDone, _response);
}

ENGINE_DESCRIBE(LocalGameCenter) {
  is.Fields<&LocalGameCenter::playerId, &LocalGameCenter::playerName, &LocalGameCenter::isReady,
            &LocalGameCenter::isAccepted>();
}

void LocalAppleID::Login(const std::string&, Answer<Result> done) {
  Log::MaskSecret(token);
  if (!isAccepted) return Reply(done, {1, "The player closed the login"}, Result::FullLoginFail);
  _credential = {userId, token};
  Reply(done, kDone, Result::FullLoginSuccess);
}

ENGINE_DESCRIBE(LocalAppleID) {
  is.Fields<&LocalAppleID::userId, &LocalAppleID::token, &LocalAppleID::isAccepted>();
}

template <class Sdk>
void LocalSink<Sdk>::LogEvent(const AnalyticEvent& event) {
  Log::Info("[{0}] {1}", std::is_same_v<Sdk, AnalyticsSdk> ? "LocalAnalytics" : "LocalAttribution", event);
  events.push_back(event);
}
template class LocalSink<AnalyticsSdk>;
template class LocalSink<AttributionSdk>;

void LocalAttribution::LogAdRevenue(const AdRevenue& adRevenue, const Pairs& additionalParams) {
  AnalyticEvent event{"ad_revenue", {{"network", adRevenue.monetizationNetwork}, {"revenue", adRevenue.revenue}}};
  for (const auto& [key, value] : additionalParams) event.parameters.emplace_back(key, value);
  LogEvent(event);
}

ENGINE_DESCRIBE(LocalAttribution) {
  is.Fields<&LocalAttribution::inviteLink>();
}
