#pragma once

#include <functional>

#include "game/uikit/PopupInfoV2.h"

// Covers the screen while a request runs; the player cannot close it. Shown by the popup manager, it stays until its
// owner destroys it. Shown by ShowPopupWhile, it closes itself:
//
//   WaitingPopupV2::ShowPopupWhile({this, [this] { return _isBuying; }}, 300);
//
// There is one such wait at a time: a new one ends the one before. While other popups hide it, its time stands still.
class WaitingPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::WaitingPopup;
  static constexpr const char* IS_CLOSED_BY_TIMOUT = "IS_CLOSED_BY_TIMOUT";
  static constexpr const char* IS_CLOSED_BY_CONDITION = "IS_CLOSED_BY_CONDITION";

  // Whether the wait goes on. It does not once the owner is gone.
  struct Condition {
    engine::Ref<const engine::Object> owner;
    std::function<bool()> holds;
    bool operator()() const { return owner && holds(); }
  };
  // The popup is closed already where the condition does not hold.
  static WaitingPopupV2* ShowPopupWhile(Condition whileFunc, float maxDurationSec);
  // Ends the wait, if there is one: by its condition, or else as if its time were over.
  static void DoneLastCoroutineIfNeed();
  void SetCloseResultInfo(std::string info) { SetClosingResult(std::move(info)); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<WaitingPopupV2>& is);

 protected:
  void BeginWait(Condition whileFunc, float maxDurationSec);
};

// The same for purchases, with other words.
class WaitingPurchasePopup : public WaitingPopupV2 {
 public:
  static constexpr PopupType kType = PopupType::WaitingPurchasePopup;

  static WaitingPurchasePopup* ShowPopupWhile(Condition whileFunc, float maxDurationSec);

  static void Describe(engine::ClassBuilder<WaitingPurchasePopup>& is);
};
