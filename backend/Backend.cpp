#include "backend/Backend.h"

using namespace engine;

namespace backend {

Backend::Backend(const std::string& file) : accounts(file) {
  const std::pair<ServerNetworkType, int> kinds[] = {{ServerNetworkType::GameLogic, 3},
                                                     {ServerNetworkType::Battle, 2},
                                                     {ServerNetworkType::Clan, 2},
                                                     {ServerNetworkType::Social, 2}};
  for (const auto& [type, count] : kinds) {
    for (int number = 1; number <= count; ++number) {
      const int id = static_cast<int>(_servers.size()) + 1;
      _servers.push_back(std::make_unique<RealtimeServer>(id, type, number));
    }
  }
  for (RealtimeServer* server : Servers(ServerNetworkType::GameLogic)) gameLogic.AddTo(server->Server());
  for (RealtimeServer* server : Servers(ServerNetworkType::Clan)) clans.AddTo(server->Server());
  for (RealtimeServer* server : Servers(ServerNetworkType::Social)) social.AddTo(server->Server());
  for (RealtimeServer* server : Servers(ServerNetworkType::Battle)) {
    _battles.push_back(std::make_unique<Battles>(accounts));
    _battles.back()->AddTo(server->Server());
  }

  faults.delay.OnChanged.Add(this, [this](float) { ApplyFaults(); });
  faults.damage.OnChanged.Add(this, [this](float) { ApplyFaults(); });
  Console::AddAction(this, "BackendDropClients", [this] { DropClients(); });
}

Backend::~Backend() {
  if (_isInProcess) Http::SetLocalHandler(nullptr);
}

void Backend::ServeInProcess() {
  _isInProcess = true;
  for (const auto& server : _servers) server->ServeInProcess();
  ListServers();
  Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
    const size_t host = url.find("://") + 3;
    return web.Answer(url.substr(std::min(url.find('/', host), url.size())), body);
  });
}

int Backend::Listen(int webPort) {
  _http = std::make_unique<HttpListener>(
      webPort, [this](const std::string& target, const std::string& body) { return web.Answer(target, body); });
  for (const auto& server : _servers) server->Listen();
  ListServers();
  return _http->Port();
}

void Backend::ListServers() {
  for (const auto& server : _servers) web.servers.push_back(server->Item());
}

void Backend::Service() {
  if (_http) _http->Service();
  for (const auto& server : _servers) server->Server().Service();
}

std::vector<RealtimeServer*> Backend::Servers(ServerNetworkType type) const {
  std::vector<RealtimeServer*> servers;
  for (const auto& server : _servers) {
    if (server->Type() == type) servers.push_back(server.get());
  }
  return servers;
}

void Backend::DropClients() {
  for (const auto& server : _servers) server->DropClients();
}

void Backend::ApplyFaults() {
  for (const auto& server : _servers) {
    server->Server().Faults().delay = faults.delay.Get() / 2;
    server->Server().Faults().damage = faults.damage.Get();
  }
}

}  // namespace backend
