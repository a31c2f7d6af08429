/*
 * Two components for picking a language. The panel holds a list of items and a reference to one of
 * them as selected, while each item keeps its language and a callback that receives the item
 * itself.
 */
#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/ui/List.h"

namespace engine {
class LocalisedText;
}  // namespace engine

// A language, with its native name.
class SettingsLanguageTabItemV2 : public engine::Component {
 public:
  const std::string& Language() const { return _language; }
  void Fill(std::string_view lang, bool isSelected);
  void SetSelectedState(bool isSelected);
  // Moves the callback in and replaces an earlier one, so an item has one receiver at a time.
  void InitCallbacks(engine::Callback<SettingsLanguageTabItemV2&> onClicked) { _onClicked = std::move(onClicked); }
  void OnItemClicked();

  static void Describe(engine::ClassBuilder<SettingsLanguageTabItemV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _langLoc;
  engine::Ref<engine::SceneObject> _activeBgGO, _inactiveBgGO;
  std::string _language;
  engine::Callback<SettingsLanguageTabItemV2&> _onClicked;
};

// The languages for which the game has texts. A click changes all texts immediately.
class SettingsLanguagePanelV2 : public engine::Component {
 public:
  void Fill();
  void OnLanguageItemClicked(SettingsLanguageTabItemV2& item);

  // Runs on each activation, so Fill must work on a panel that has been filled before.
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<SettingsLanguagePanelV2>& is);

 private:
  engine::ListOf<SettingsLanguageTabItemV2> _languageGrid;
  engine::Ref<SettingsLanguageTabItemV2> _selectedItem;
};
