#pragma once

#include <any>
#include <array>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/Pointer.h"
#include "game/core/types/ShopCost.h"
#include "game/uikit/PopupInfoV2.h"

// This folder has the popups and what all screens share: their layers, the fader, signs and helpers. views/ has the
// pieces of screens.

class BaseUpgrade;
class CCItem;
class GameErrorPopupV2;
class InfoPopup;
class PopupLayerV2;
class PromptPopupV2;

// Shows every dialog of the game, over whatever scene is loaded.
//
//   PromptPopupV2* prompt = PopupManagerV2::Instance().Show<PromptPopupV2>();
//
// Each priority has a layer of its own. A layer shows its top popup, and only while the layers above it are empty; the
// hidden ones come back when those on top are closed. The end of a scene closes all popups. The back key closes the
// one on top. Errors are shown by ShowGameError.
class PopupManagerV2 : public engine::Component, public engine::BackHandler {
 public:
  // Templates of popups bear the name of their class, or of their type where one class serves several.
  static constexpr const char* POPUP_PATH = "Gui/Prefabs/LumenPopups/";

  static PopupManagerV2& Instance();
  static bool HasInstance();
  void Init() { _isInited = true; }
  bool IsInited() const { return _isInited; }

  // The new popup, ready to be filled. Without duplicates, one of this type that is already open on the normal or the
  // critical layer is returned as it stands. Null, with an error, without a template.
  template <std::derived_from<PopupInfoV2> T>
  T* Show(PopupPriority priority = PopupPriority::Low, bool canHaveDublicate = false) {
    return dynamic_cast<T*>(Show(T::kType, &engine::ClassOf<T>(), priority, canHaveDublicate));
  }
  // The same for a caller that cannot know the class: a type from a table, or a popup of a folder above its own.
  PopupInfoV2* ShowPopup(PopupType type, PopupPriority priority = PopupPriority::Low, bool canHaveDublicate = false) {
    return Show(type, nullptr, priority, canHaveDublicate);
  }
  static bool HasTemplate(PopupType type);  // whether ShowPopup would find one
  // An empty one, for ShowGameError. Errors cover every other popup, and each other.
  GameErrorPopupV2* ShowErrorPopup();

  // --- what many places ask. Each handler hears whether the player agreed.
  // Only credits and gold are asked about: for other currencies the answer is yes at once. Without a price there is an
  // error, and no answer.
  void ShowPurchaseConfirmationPopup(std::string_view itemNameTerm, const std::optional<ShopCost>& shopCost,
                                     ItemRarityType rt, bool isUpgrade, engine::Callback<bool> onCheckDoneHandler,
                                     bool getTermTranslation);
  void ShowPurchaseConfirmationPopup(std::string_view itemNameTerm, const std::optional<ShopCost>& shopCost,
                                     engine::Callback<bool> onCheckDoneHandler, bool getTermTranslation = true);
  void ShowPurchaseConfirmationPopup(const CCItem& item, engine::Callback<bool> onCheckDoneHandler);
  // A player who lacks its blueprints is led to the black market instead.
  void ShowUpgradePurchaseConfirmationPopup(const BaseUpgrade& upg, engine::Callback<bool> onCheckDoneHandler);
  PromptPopupV2* ShowNoMoneyPopup(ShopCost::Currency currency, engine::Callback<bool> onClickedHandler);
  PromptPopupV2* ShowNoMoneyPopup(ShopCost::Currency currency);  // yes leads to the shop
  InfoPopup* ShowNoBlueprintPopup();
  // For the menu's window manager: where these lead.
  static inline engine::Event<ShopCost::Currency> OnShopTabWanted;
  static inline engine::Event<> OnBlackMarketWanted;

  // False for one that is closed already.
  bool DestroyPopup(PopupInfoV2* popup, const std::any& data = {});
  void DestroyAllPopupsInAllLayer(PopupPriority layer);
  void DestroyAllPopupsInAllLayers();

  PopupInfoV2* GetCurrentPopup(PopupPriority layer) const;  // the top one, or null
  PopupInfoV2* TopPopup() const;                            // of the highest layer that has one
  // First the normal layer's, then the critical one's, each from the oldest on. Low ones do not count.
  std::vector<PopupInfoV2*> Popups() const;
  bool IsContained(PopupType type) const { return Find(type) != nullptr; }  // among these
  bool HaveAnyOpenedPopup() const { return OpenedPopupsCount() > 0; }
  int OpenedPopupsCount() const;  // of all layers, hidden ones included

  // The dark veil behind the top popup, if that one uses it. It keeps this state until the next one opens or closes.
  void SetBackgroundState(bool state);
  bool IsBackgroundShown() const;
  void SetLayersParentActiveState(bool active);

  engine::Event<PopupInfoV2*> OnPopupOpen;
  engine::Event<PopupInfoV2*> OnPopupClose;
  // Before either of them, with whether any popup is open now: the menu's windows take no input meanwhile.
  static inline engine::Event<bool> OnBlockWindows;

  // Puts the veil and the layers below its object.
  void BuildLayers();
  bool OnBack() override;
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<PopupManagerV2>& is);

 private:
  using Queue = std::vector<engine::Ref<PopupInfoV2>>;  // the last one is on top

  PopupInfoV2* Show(PopupType type, const engine::ClassInfo* popupClass, PopupPriority priority, bool canHaveDublicate);
  PopupInfoV2* Find(PopupType type) const;
  void UpdateLayers();

  engine::Ref<engine::SceneObject> _background, _layersParent;
  std::vector<engine::Ref<PopupLayerV2>> _layers;  // from Low to Critical
  std::array<Queue, 3> _queues;
  bool _isInited = false;
};
