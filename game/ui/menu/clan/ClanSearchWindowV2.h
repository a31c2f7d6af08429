#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/List.h"
#include "game/social/ClansAjaxManager.h"
#include "game/ui/menu/clan/ClanItemViewV2.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/social/ActionMenuV2.h"

class BigPriceViewV2;
class ValueSelectorWithButtonsV2;
namespace engine {
class InputField;
class Toggle;
}  // namespace engine

// A side menu with the access types of clans.
class ClanAccessTypeChooserV2 : public ActionMenuV2 {
 public:
  engine::Callback<ClanAccessType> OnAccessTypeHasBeenChanged;
  void ShowPanel(bool hasAny);
  static void Describe(engine::ClassBuilder<ClanAccessTypeChooserV2>& is);
};

// The selected access type, on the button that opens the side menu.
struct ClanAccessTypeView {
  engine::Ref<engine::Image> sign;
  engine::Ref<engine::LocalisedText> label;
  void Fill(ClanAccessType type) const;
  static void Describe(engine::ClassBuilder<ClanAccessTypeView>& is);
};

// The search for clans. Players can also create their own here.
class ClanSearchWindowV2 : public WindowBaseV2 {
 public:
  static constexpr int kTrophiesStep = 50;

  void OnSearchBtnClicked() { Search(); }
  void OnChangeClanAccessTypeBtnClicked();
  void OnCreateClanBtnClicked();
  void OnClearInputBtnClicked();
  void Clean();  // empties the search, for the next time that the window opens

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<ClanSearchWindowV2>& is);

 private:
  void Search();
  void FillClansList();

  engine::ListOf<ClanItemViewV2> _grid;
  engine::Ref<engine::InputField> _input;
  engine::Ref<engine::SceneObject> _clearInputBtn;  // hidden while the input is empty
  engine::Ref<engine::Toggle> _canJoinToggle;
  engine::Ref<ValueSelectorWithButtonsV2> _minTropiesCountSelector;
  engine::Ref<ClanAccessTypeChooserV2> _accessTypeChooser;
  ClanAccessTypeView _accessTypeView;
  engine::Ref<engine::Button> _createClanBtn;
  engine::Ref<engine::SceneObject> _createClanHint, _waiting;
  ClanAccessType _accessType = ClanAccessType::Any;
  std::vector<std::shared_ptr<Clan>> _clans;
  int _searches = 0;  // number of the latest search; replies to earlier ones are ignored
  engine::Subscriptions _news;
};

// The clans with the most trophies, with buttons to join them.
class ClanTopListWindowV2 : public WindowBaseV2 {
 public:
  void OnSearchBtnClicked();
  void OnCreateClanBtnClicked();

  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<ClanTopListWindowV2>& is);

 private:
  void Load();
  void FillClans(const std::vector<std::shared_ptr<Clan>>& clans);

  engine::ListOf<ClanItemViewV2> _grid;
  engine::Ref<engine::Button> _createClanBtn;
  engine::Ref<engine::SceneObject> _waiting;
  engine::Subscriptions _news;
};
