#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"
#include "game/core/types/BattleTeam.h"

class CCItem;
class LobbyKitPanel;
class View3DContainer;
class Viewer3DDragController;

namespace engine {
class LocalisedText;
}

// The middle of the lobby: the player's fighter as the selected kit has him, or in his place the weapon or item of the
// kit that the player has picked. The back key, or picking it again, brings the fighter back.
class LobbyViewer : public engine::Component, public engine::BackHandler {
 public:
  void Show(CCItem* item);

  bool OnBack() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyViewer>& is);

 private:
  void FollowKit();
  void TakeDown();
  void FillCaption();
  void OnTeamBtnClicked(BattleTeam team);
  void OnFighterBtnClicked() { Show(nullptr); }
  void OnChangeBtnClicked();

  engine::Ref<LobbyKitPanel> _kitPanel;
  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<engine::SceneObject> _fighterWidgets, _itemWidgets, _changeBtn, _swatMark, _terrorMark;
  engine::Ref<engine::LocalisedText> _itemName, _itemDesc;
  std::vector<engine::Ref<engine::SceneObject>> _besideFighter;  // an item needs that room

  engine::Ref<CCItem> _item;
  engine::Ref<View3DContainer> _viewer;
};
