#include "backend/simulation/SimulatedCrowd.h"

#include "backend/simulation/SimulatedPlayer.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace backend {

SimulatedCrowd::SimulatedCrowd(std::string webServer) : _webServer(std::move(webServer)) {
  FrameLoop::OnInput.Add(this, &SimulatedCrowd::KeepSearching);
}

SimulatedCrowd::~SimulatedCrowd() = default;

void SimulatedCrowd::KeepSearching() {
  constexpr double kPause = 0.5;
  if (Time::RealSinceStart() < _nextLook) return;
  _nextLook = Time::RealSinceStart() + kPause;
  for (; std::ssize(_players) > std::max(size.Get(), 0); _players.pop_back()) _players.back()->Leave();
  while (std::ssize(_players) < size.Get()) {
    _players.push_back(std::make_unique<SimulatedPlayer>(_webServer, Format("simulated {0}", _players.size())));
  }
  for (const auto& player : _players) {
    if (player->GetState() == SimulatedPlayer::State::Idle) player->Search(GameModeType::TEAM_DEATHMATCH);
  }
}

}  // namespace backend
