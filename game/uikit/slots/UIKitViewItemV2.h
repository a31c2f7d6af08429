#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class BigPriceViewV2;
class UserKit;
namespace engine {
class Button;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The button of a kit, with its number and one of its weapons (template "Kit/KitButton"). A kit that the player does
// not own shows its price.
class UIKitViewItemV2 : public engine::Component {
 public:
  void InitCallbacks(engine::Callback<UIKitViewItemV2&> handler) { _onItemClickedHandler = std::move(handler); }
  void Fill(UserKit& kit, int wpnSlotToShow);
  UserKit* KitModel() const;

  void UpdateView();
  void LockInGameKit();  // shows that the kit cannot be used in this battle

  void OnItemClicked() { _onItemClickedHandler(*this); }
  static void Describe(engine::ClassBuilder<UIKitViewItemV2>& is);

 private:
  void ShowState(const engine::Ref<engine::SceneObject>& state);
  void FillPrice();

  // Only one of these is visible. Each may be null.
  engine::Ref<engine::SceneObject> _unselectedState, _selectedState, _lockedState, _lockedInGameState;
  engine::Ref<engine::SceneObject> _unlockedStateObj;  // visible together with `_unselectedState` or `_selectedState`
  engine::Ref<engine::Text> _kitNumLabel;
  engine::Ref<engine::LocalisedText> _kitNameLocLabel;
  engine::Ref<engine::Image> _wpnSprite;
  engine::Ref<BigPriceViewV2> _priceView;
  engine::Ref<engine::Button> _btn;

  engine::Callback<UIKitViewItemV2&> _onItemClickedHandler;
  engine::Ref<UserKit> _kitModel;
  int _wpnSlotToShow = 1;
};
