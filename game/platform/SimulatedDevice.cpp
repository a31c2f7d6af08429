#include "game/platform/SimulatedDevice.h"

#include <fstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/device/Local.h"
#include "engine/input/Devices.h"

using namespace engine;

namespace {

const LocalSections kOwnSections = {
    {"analytics", InstallLocal<LocalAnalytics>},
    {"appleID", InstallLocal<LocalAppleID>},
    {"attribution", InstallLocal<LocalAttribution>},
    {"gameCenter", InstallLocal<LocalGameCenter>},
    {"touchScreen", [](const Json& section) { Devices::UseMouseAsFinger(section.Bool()); }},
};

}  // namespace

void SimulatedDevice::Install(const std::string& file) {
  std::ifstream stream(file);
  const std::string text{std::istreambuf_iterator(stream), {}};
  if (!stream) throw std::runtime_error(Format("{0} cannot be read", file));
  if (!InstallLocalServices(text, kOwnSections)) throw std::runtime_error(Format("{0} makes no sense", file));
  Log::Info("[SimulatedDevice] {0}", file);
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
