/*
 * Describes each reward popup by its base class alone, because these classes add no fields or
 * methods to bind.
 */
#include "game/ui/menu/progress/RewardPopups.h"

ENGINE_DESCRIBE(GloryRewardPopup) {
  is.Base<BuyedItemRewardPopup>();
}
ENGINE_DESCRIBE(SeasonPassRewardPopupV2) {
  is.Base<BuyedItemRewardPopup>();
}
ENGINE_DESCRIBE(GameEventRewardPopup) {
  is.Base<BuyedItemRewardPopup>();
}
ENGINE_DESCRIBE(GameEventCircularRewardPopup) {
  is.Base<BuyedItemRewardPopup>();
}
ENGINE_DESCRIBE(GachaRewardPopup) {
  is.Base<BuyedItemRewardPopup>();
}
