/*
 * Writes the values a caller passes in to the labels, bar and child objects bound in the template.
 * The panels keep no copy of these values, so the caller must fill them again after a change.
 */
#include "game/uikit/views/ItemPanels.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"

using namespace engine;

ENGINE_DESCRIBE(MaxUpgradeRankPanelV2) {
  is.Fields<&MaxUpgradeRankPanelV2::_maxRankValueLabel>();
}

void MaxUpgradeRankPanelV2::Fill(int maxRank) {
  _maxRankValueLabel->SetText(ToText(maxRank));
}

ENGINE_DESCRIBE(CurrentChallengeItem) {
  using Self = CurrentChallengeItem;
  is.Fields<&Self::_textLabelDescription, &Self::_textProgressLabel, &Self::_progressBar>();
}

void CurrentChallengeItem::Initialize(std::string_view description, int curValue, int targetValue) {
  _textLabelDescription->SetTerm(description);
  FillProgress(curValue, targetValue);
}

void CurrentChallengeItem::FillProgress(int curValue, int targetValue) {
  _textProgressLabel->SetText(Format("{0}/{1}", curValue, targetValue));
  // The casts avoid integer division: 3 of 4 gives 0.75 instead of 0. Progress beyond the target
  // is clamped to a full bar, although the label still shows "5/4".
  _progressBar->SetFillAmount(targetValue > 0 ? Clamp01(static_cast<float>(curValue) / static_cast<float>(targetValue))
                                              : 1);
}

ENGINE_DESCRIBE(CurrentItemPanel) {
  is.Fields<&CurrentItemPanel::_currentItemPanel, &CurrentItemPanel::_currentItemName>();
}

void CurrentItemPanel::Fill(std::string_view currentWeaponName) {
  // A missing name label hides the panel too, so the term is only set where a label can take it.
  const bool isShown = !currentWeaponName.empty() && _currentItemName;
  Utils::ChangeSceneObjectActiveState(_currentItemPanel, isShown);
  if (isShown) _currentItemName->SetTerm(currentWeaponName);
}
