#pragma once

#include "game/core/singletons/SceneSingleton.h"

class ClanNetworkManager;
class GMNetworkManager;
class SocialNetworkManager;
class SquadInvitationManager;

// Holds the connections to the realtime servers.
class ConnectionManager : public SceneSingleton<ConnectionManager> {
 public:
  static ::GMNetworkManager& GMNetworkManager() { return *Instance()._gmNetworkManager; }
  static ::ClanNetworkManager& ClanNetworkManager() { return *Instance()._clanNetworkManager; }
  static ::SocialNetworkManager& SocialNetworkManager() { return *Instance()._socialNetworkManager; }
  static ::SquadInvitationManager& SquadInvitationManager() { return *Instance()._squadInvitationManager; }

  void InitializeSingleton() override;

 private:
  engine::Ref<::GMNetworkManager> _gmNetworkManager;
  engine::Ref<::ClanNetworkManager> _clanNetworkManager;
  engine::Ref<::SocialNetworkManager> _socialNetworkManager;
  engine::Ref<::SquadInvitationManager> _squadInvitationManager;
};
