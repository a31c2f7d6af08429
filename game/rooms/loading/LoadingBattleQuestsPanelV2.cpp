/*
 * Shows one quest's reward, progress and task, or hides its content if there is no quest. Each
 * time the panel is enabled, it raises OnQuestWanted with an empty quest and passes the result to
 * Fill.
 */
#include "game/rooms/loading/LoadingBattleQuestsPanelV2.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

const char* NameColor(int questIndex) {
  constexpr const char* colors[] = {"E9C4A1FF", "BB8E62FF", "E7B047FF"};
  // An index outside the table, such as 3 or -1, gives white.
  return questIndex >= 0 && questIndex < std::ssize(colors) ? colors[questIndex] : "FFFFFFFF";
}

}  // namespace

ENGINE_DESCRIBE(LoadingBattleQuestsPanelV2) {
  using Panel = LoadingBattleQuestsPanelV2;
  is.Fields<&Panel::_mainGO, &Panel::_rewardSprite, &Panel::_progressBar, &Panel::_textProgressLabel,
            &Panel::_textProgressLabelAll, &Panel::_descriptionLabel>();
}

void LoadingBattleQuestsPanelV2::OnEnable() {
  std::optional<Quest> quest;
  OnQuestWanted(quest);
  Fill(quest);
}

void LoadingBattleQuestsPanelV2::Fill(const std::optional<Quest>& quest) {
  // Without a quest, or without a handler for the event, the content is hidden and the old texts
  // stay unchanged.
  _mainGO->SetActive(quest.has_value());
  if (!quest) return;
  _rewardSprite->SetSprite(quest->chestPicture);
  _textProgressLabel->SetText(ToText(quest->currentValue));
  _textProgressLabelAll->SetText(Format("/{0}", quest->targetValue));
  // Progress as a fraction of the target: 3 of 12 fills a quarter of the bar.
  _progressBar->SetFillAmount(
      InverseLerp(0, static_cast<float>(quest->targetValue), static_cast<float>(quest->currentValue)));
  const std::string task = Localisation::Translate(quest->descriptionTerm, {{"VALUE", ToText(quest->targetValue)}});
  // Only the chest name and the task are put in capitals; the last line keeps its own case.
  _descriptionLabel->SetText(Format("<color=#{0}>{1}</color>\n\n{2}\n\n\n{3}", NameColor(quest->index),
                                    ToUpper(Localisation::Translate(quest->chestNameTerm)), ToUpper(task),
                                    Localisation::Translate("Gui/txtRewardUpdatesEveryDay")));
}
