#include "game/debug/ListerensStatesDebugUI.h"

#include "engine/debug/Overlay.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

ListerensStatesDebugUI& ListerensStatesDebugUI::Show() {
  if (!_comp) {
    SceneObject& object = SceneObject::Create("ListerensStatesDebugUI");
    SceneObject::KeepAcrossScenes(object);
    _comp = &object.AddComponent<ListerensStatesDebugUI>();
  }
  return *_comp;
}

void ListerensStatesDebugUI::Hide() {
  if (_comp) SceneObject::DestroyNow(&_comp->Owner());
}

void ListerensStatesDebugUI::OnEnable() {
  Overlay::OnDraw.Add(this, &ListerensStatesDebugUI::Draw);
}

void ListerensStatesDebugUI::Draw() {
  if (!ConnectionManager::HasInstance()) return;
  // On the right, because the menu and the statistics are on the left.
  Overlay::Begin(
      {.topLeft = {Overlay::Width() * 0.74f, 0}, .scale = Overlay::Width() / 1024 * 1.2f, .color = {0, 1, 0}});
  const auto box = [](const char* text, const auto& manager) {
    Overlay::Box(Format(text, manager.GetOverallStateDescription()));
  };
  box("Logic={0}", ConnectionManager::GMNetworkManager());
  box("Clan={0}", ConnectionManager::ClanNetworkManager());
  box("Social={0}", ConnectionManager::SocialNetworkManager());
  box("Battle={0}", ConnectionManager::BattleServerConnectionController());
}
