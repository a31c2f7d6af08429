/*
 * Gives each source of rewards a popup type of its own without new behaviour. The classes inherit
 * their content and Fill from BuyedItemRewardPopup and differ in kType, so the class named in Show
 * decides which popup opens.
 */
#pragma once

#include "game/uikit/popups/ItemRewardPopups.h"

// Popups that show a reward which the player has just received, one class per source:
//
//   PopupManagerV2::Instance().Show<GloryRewardPopup>()->Fill(step.reward);

class GloryRewardPopup : public BuyedItemRewardPopup {
 public:
  static constexpr PopupType kType = PopupType::GloryRewardPopup;
  static void Describe(engine::ClassBuilder<GloryRewardPopup>& is);
};

// Opened after a claimed season step if the paid line is owned or no season runs any more.
// Otherwise SeasonPassRewardPromoPopup takes its place.
class SeasonPassRewardPopupV2 : public BuyedItemRewardPopup {
 public:
  // The enum value lacks the V2 of the class name, so search for both.
  static constexpr PopupType kType = PopupType::SeasonPassRewardPopup;
  static void Describe(engine::ClassBuilder<SeasonPassRewardPopupV2>& is);
};

class GameEventRewardPopup : public BuyedItemRewardPopup {
 public:
  static constexpr PopupType kType = PopupType::GameEventRewardPopup;
  static void Describe(engine::ClassBuilder<GameEventRewardPopup>& is);
};

class GameEventCircularRewardPopup : public BuyedItemRewardPopup {
 public:
  static constexpr PopupType kType = PopupType::GameEventCircularRewardPopup;
  static void Describe(engine::ClassBuilder<GameEventCircularRewardPopup>& is);
};

class GachaRewardPopup : public BuyedItemRewardPopup {
 public:
  static constexpr PopupType kType = PopupType::GachaRewardPopup;
  static void Describe(engine::ClassBuilder<GachaRewardPopup>& is);
};
