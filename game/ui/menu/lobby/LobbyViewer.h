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

// The middle of the lobby. Shows the fighter with the selected kit, or an item of the kit that the player has clicked.
// The back key, or another click on the same item, shows the fighter again.
class LobbyViewer : public engine::Component, public engine::BackHandler {
 public:
  void Show(CCItem* item);

  bool OnBack() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyViewer>& is);

 private:
  void FollowKit();
  void HideAtOnce();
  void FillCaption();
  void OnTeamBtnClicked(BattleTeam team);
  void OnFighterBtnClicked() { Show(nullptr); }
  void OnChangeBtnClicked();

  engine::Ref<LobbyKitPanel> _kitPanel;
  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<engine::SceneObject> _fighterWidgets, _itemWidgets, _swatMark, _terrorMark;
  engine::Ref<engine::LocalisedText> _itemName, _itemDesc;
  // Hidden while an item is shown, because the item needs the space.
  std::vector<engine::Ref<engine::SceneObject>> _besideFighter;

  engine::Ref<CCItem> _item;
  engine::Ref<View3DContainer> _viewer;
};
