#pragma once

#include <functional>

#include "game/uikit/PopupInfoV2.h"

// Covers the screen while a request is pending. The player cannot close it. If it is shown by the popup manager, its
// owner must close it. If it is shown by ShowPopupWhile, it closes itself:
//
//   WaitingPopupV2::ShowPopupWhile({this, [this] { return _isBuying; }}, 300);
//
// Only one such wait exists at a time, and a new one ends the previous one. The timeout does not advance while other
// popups hide this one.
class WaitingPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::WaitingPopup;
  static constexpr const char* IS_CLOSED_BY_TIMOUT = "IS_CLOSED_BY_TIMOUT";
  static constexpr const char* IS_CLOSED_BY_CONDITION = "IS_CLOSED_BY_CONDITION";

  // Whether to continue waiting. False after the owner has been destroyed.
  struct Condition {
    engine::Ref<const engine::Object> owner;
    std::function<bool()> holds;
    bool operator()() const { return owner && holds(); }
  };
  // If the condition is already false, the returned popup is closed.
  static WaitingPopupV2* ShowPopupWhile(Condition whileFunc, float maxDurationSec);
  // Ends the current wait, if any, and closes its popup. The closing result is IS_CLOSED_BY_TIMOUT if the wait's
  // condition is still true, otherwise IS_CLOSED_BY_CONDITION.
  static void DoneLastCoroutineIfNeed();
  void SetCloseResultInfo(std::string info) { SetClosingResult(std::move(info)); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<WaitingPopupV2>& is);

 protected:
  void BeginWait(Condition whileFunc, float maxDurationSec);
};

// A waiting popup for purchases, with another text.
class WaitingPurchasePopup : public WaitingPopupV2 {
 public:
  static constexpr PopupType kType = PopupType::WaitingPurchasePopup;

  static WaitingPurchasePopup* ShowPopupWhile(Condition whileFunc, float maxDurationSec);

  static void Describe(engine::ClassBuilder<WaitingPurchasePopup>& is);
};
