#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/List.h"
#include "game/core/types/BattleTeam.h"

// This folder has what lies over a battle: the panel of the room, and in hud/ the controls.

class BattleManager;
class PlayerRowView;
namespace engine {
class LocalisedText;
}

// What a player sees of a room in which nobody fights yet: which battle it is, who is there, and the way out.
class RoomPanel : public engine::Component {
 public:
  void OnLeaveBtnClicked();

  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<RoomPanel>& is);

 private:
  void ShowParticipants();
  void FillTeam(const engine::ListOf<PlayerRowView>& list, BattleTeam team) const;

  engine::Ref<engine::LocalisedText> _mode, _map, _notice, _count;
  engine::Ref<engine::SceneObject> _teams;
  engine::ListOf<PlayerRowView> _swat, _terror, _all;  // the last where there are no teams
  engine::Ref<BattleManager> _battle;
};
