#include "game/ui/menu/MenuSceneManagerV2.h"

#include "engine/scene/Scenes.h"
#include "game/core/config/Configuration.h"
#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/BattleReturnOffer.h"
#include "game/startup/SceneNames.h"

using namespace engine;

void MenuSceneManagerV2::OnStart() {
  ConnectionManager::Instance().Restart();
  LocalUser::OnLevelChangedEvent.Add(this, &MenuSceneManagerV2::OnLocalUserLevelChanged);
  BattleReturnOffer::ShowIfDue();
}

void MenuSceneManagerV2::OnLocalUserLevelChanged() {
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  if (LocalUser::Level() >= Configuration::MinLevelToEnterClan && !clan.Connected()) clan.Connect();
}

[[maybe_unused]] static const bool isDefined =
    (Scenes::Define(SceneNames::Menu,
                    [] {
                      SceneObject::Create("Showroom").AddComponent(*ClassInfo::Find("Showroom"));
                      SceneObject::Create("MenuSceneManagerV2").AddComponent<MenuSceneManagerV2>();
                    }),
     true);
