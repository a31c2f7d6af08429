#pragma once

#include <any>
#include <array>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/Pointer.h"
#include "game/core/types/ShopCost.h"
#include "game/uikit/PopupInfoV2.h"

// This folder contains the popup system and what all screens share: the fader, images and helper functions. views/
// contains reusable parts of screens.

class BaseUpgrade;
class CCItem;
class GameErrorPopupV2;
class InfoPopup;
class PopupLayerV2;
class PromptPopupV2;

// Shows all dialogs of the game, in every scene.
//
//   PromptPopupV2* prompt = PopupManagerV2::Instance().Show<PromptPopupV2>();
//
// Each priority has its own layer. A layer shows only its top popup, and only while the layers above it are empty.
// Hidden popups reappear when those above them are closed. All popups are closed at the end of a scene. The back key
// closes the top popup. Use ShowGameError for errors.
class PopupManagerV2 : public engine::Component, public engine::BackHandler {
 public:
  // The template of a popup has the name of its class, or of its type if several types share a class.
  static constexpr const char* POPUP_PATH = "Gui/Prefabs/LumenPopups/";

  static PopupManagerV2& Instance();
  static bool HasInstance();
  void Init() { _isInited = true; }
  bool IsInited() const { return _isInited; }

  // Shows a new popup and returns it, so that the caller can fill it. Without duplicates, it returns an existing popup
  // of this type if one is open on the normal or the critical layer. Logs an error and returns null if there is no
  // template.
  template <std::derived_from<PopupInfoV2> T>
  T* Show(PopupPriority priority = PopupPriority::Low, bool canHaveDublicate = false) {
    return dynamic_cast<T*>(Show(T::kType, &engine::ClassOf<T>(), priority, canHaveDublicate));
  }
  // Like Show, for callers that do not know the class, such as tables of types or lower layers of the code.
  PopupInfoV2* ShowPopup(PopupType type, PopupPriority priority = PopupPriority::Low, bool canHaveDublicate = false) {
    return Show(type, nullptr, priority, canHaveDublicate);
  }
  static bool HasTemplate(PopupType type);  // whether the type has a template
  // Shows an empty error popup, for ShowGameError. It covers all other popups, including earlier errors.
  GameErrorPopupV2* ShowErrorPopup();

  // --- Common questions. Each handler receives whether the player agreed.
  // Only purchases for credits and gold need a confirmation. For other currencies, the handler is called with true
  // immediately. Without a price, an error is shown and the handler is not called.
  void ShowPurchaseConfirmationPopup(std::string_view itemNameTerm, const std::optional<ShopCost>& shopCost,
                                     ItemRarityType rt, bool isUpgrade, engine::Callback<bool> onCheckDoneHandler,
                                     bool getTermTranslation);
  void ShowPurchaseConfirmationPopup(std::string_view itemNameTerm, const std::optional<ShopCost>& shopCost,
                                     engine::Callback<bool> onCheckDoneHandler, bool getTermTranslation = true);
  void ShowPurchaseConfirmationPopup(const CCItem& item, engine::Callback<bool> onCheckDoneHandler);
  // If the player has too few blueprints, opens the black market and calls the handler with false.
  void ShowUpgradePurchaseConfirmationPopup(const BaseUpgrade& upg, engine::Callback<bool> onCheckDoneHandler);
  PromptPopupV2* ShowNoMoneyPopup(ShopCost::Currency currency, engine::Callback<bool> onClickedHandler);
  PromptPopupV2* ShowNoMoneyPopup(ShopCost::Currency currency);  // the confirm button opens the shop
  InfoPopup* ShowNoBlueprintPopup();
  // Requests to open a window, handled by the menu's window manager.
  static inline engine::Event<ShopCost::Currency> OnShopTabWanted;
  static inline engine::Event<> OnBlackMarketWanted;

  // Closes the popup. Returns false if it is already closed.
  bool DestroyPopup(PopupInfoV2* popup, const std::any& data = {});
  void DestroyAllPopupsInAllLayer(PopupPriority layer);
  void DestroyAllPopupsInAllLayers();

  PopupInfoV2* GetCurrentPopup(PopupPriority layer) const;  // the top one, or null
  PopupInfoV2* TopPopup() const;                            // the top popup of the highest layer that has any, or null
  // The popups of the normal layer and then of the critical layer, each from the oldest to the latest. Does not include
  // the low layer.
  std::vector<PopupInfoV2*> Popups() const;
  // Whether Popups() contains a popup of this type.
  bool IsContained(PopupType type) const { return Find(type) != nullptr; }
  bool HaveAnyOpenedPopup() const { return OpenedPopupsCount() > 0; }
  int OpenedPopupsCount() const;  // on all layers, including hidden popups

  // Shows or hides the dark background behind the top popup. The state is reset when the next popup opens or closes.
  void SetBackgroundState(bool state);
  bool IsBackgroundShown() const;
  void SetLayersParentActiveState(bool active);

  engine::Event<PopupInfoV2*> OnPopupOpen;
  engine::Event<PopupInfoV2*> OnPopupClose;
  // Raised before OnPopupOpen and OnPopupClose. True while any popup is open: the menu's windows then ignore input.
  static inline engine::Event<bool> OnBlockWindows;

  // Creates the background and the layers as children.
  void BuildLayers();
  bool OnBack() override;
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<PopupManagerV2>& is);

 private:
  using Queue = std::vector<engine::Ref<PopupInfoV2>>;  // from bottom to top

  PopupInfoV2* Show(PopupType type, const engine::ClassInfo* popupClass, PopupPriority priority, bool canHaveDublicate);
  PopupInfoV2* Find(PopupType type) const;
  void UpdateLayers();

  engine::Ref<engine::SceneObject> _background, _layersParent;
  std::vector<engine::Ref<PopupLayerV2>> _layers;  // from Low to Critical
  std::array<Queue, 3> _queues;
  bool _isInited = false;
};
