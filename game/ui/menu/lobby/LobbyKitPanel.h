#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/List.h"
#include "game/ui/menu/armory/KitWatch.h"

class CCItem;
class ItemCardView;

class HoverHint;
namespace engine {
class Button;
class Text;
}  // namespace engine

// The tab of a kit. A click selects or buys the kit.
class LobbyKitTab : public engine::Component {
 public:
  enum class State { Selected, Owned, ForSale, Later };  // Later: the kits before it must be bought first
  void Fill(int slot, State state);
  static void Describe(engine::ClassBuilder<LobbyKitTab>& is);

 private:
  void OnTabClicked();

  engine::Ref<engine::Button> _button;
  engine::Ref<HoverHint> _hint;
  engine::Ref<engine::Text> _number;
  engine::Ref<engine::SceneObject> _selected, _forSale, _later;
  int _slot = 0;
  State _state = State::Later;
};

// Shows the weapons and gear of the selected kit, and a tab for each kit.
class LobbyKitPanel : public engine::Component {
 public:
  engine::Event<> OnFilled;  // raised when the panel is enabled, and whenever the kit may have changed
  engine::Event<CCItem&> OnItemClicked;
  void FrameCardOf(const CCItem* item);  // frames the item's card; null: no card

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyKitPanel>& is);

 private:
  void Fill();
  void FillCard(ItemCardView& card, CCItem& item, std::string_view note);
  void FillTabs(const UserKit& selected);

  engine::ListOf<LobbyKitTab> _tabs;
  std::vector<engine::Ref<ItemCardView>> _weapons;  // the first is the main weapon
  engine::ListOf<ItemCardView> _gear;
  std::optional<KitWatch> _kit;
  std::vector<std::pair<engine::Ref<ItemCardView>, engine::Ref<CCItem>>> _shownItems;
};
