#include "game/ui/menu/quests/DailyQuestPanel.h"

#include <algorithm>

#include "engine/scene/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/ui/menu/chests/ChestInfoPopupV2.h"
#include "game/ui/menu/quests/ClaimedReward.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

DailyQuestsManager& DailyQuests() {
  return DailyQuestsManager::Instance();
}

// The colour of the quest's chest. Later quests of the day have better chests.
Color ColorOfQuest(int index) {
  constexpr uint32_t kColors[] = {0xE9C4A1FF, 0x6FA8E8FF, 0xE7B047FF};
  return UIUtils::ParseColorFromHEX(kColors[std::clamp<int>(index, 0, std::size(kColors) - 1)]);
}

}  // namespace

// --- GEDailyDropItem

ENGINE_DESCRIBE(GEDailyDropItem) {
  is.Fields<&GEDailyDropItem::_itemTex, &GEDailyDropItem::_countLabel>();
}

void GEDailyDropItem::Fill(const ChestInfoParser::ParsedItem& item) {
  _itemTex->SetSprite(item.Sprite.Get());
  _countLabel->SetText(item.CountInfo);
  _countLabel->SetColor(UIUtils::GetColorByRarityType(item.Rarity));
}

// --- GEDailyQuestItemView

ENGINE_DESCRIBE(GEDailyQuestItemView) {
  using Self = GEDailyQuestItemView;
  is.Fields<&Self::_body, &Self::_rewardSprite, &Self::_progressBar, &Self::_light, &Self::_title,
            &Self::_questDescription, &Self::_chestName, &Self::_textProgressLabel, &Self::_timerLabel,
            &Self::_possibleDropItemGrid, &Self::_inProgressState, &Self::_doneState, &Self::_rewardedState,
            &Self::_delayedState, &Self::_lockedState, &Self::_frame, &Self::_changeQuestBtnGo,
            &Self::_possibleDropCaption, &Self::_addProgressBtn>();
  is.Methods<&Self::OnTakeRewardBtnClicked, &Self::OnChangeQuestBtnClicked, &Self::OnAddQuestProgressClicked,
             &Self::OnInfoBtnClicked>();
}

void GEDailyQuestItemView::Fill(int index) {
  _index = index;
  StopAllRoutines();
  const QuestViewState state = DailyQuests().StateOf(index);
  const std::pair<QuestViewState, const Ref<SceneObject>&> looks[] = {{QuestViewState::InProgress, _inProgressState},
                                                                      {QuestViewState::Done, _doneState},
                                                                      {QuestViewState::Rewarded, _rewardedState},
                                                                      {QuestViewState::Delayed, _delayedState},
                                                                      {QuestViewState::Locked, _lockedState}};
  for (const auto& [look, object] : looks) object->SetActive(look == state);
  _frame->SetActive(state == QuestViewState::Done);
  const bool isOpen = state == QuestViewState::InProgress || state == QuestViewState::Done;
  _body->SetAlpha(isOpen ? 1 : 0.45f);
  const ActiveQuest* const quest = DailyQuests().GetQuestByIndex(index);
  _body->Owner().SetActive(quest != nullptr);
  if (quest) FillQuest(*quest, state);
  if (state == QuestViewState::Delayed) StartRoutine(WaitForQuest());
}

void GEDailyQuestItemView::FillQuest(const ActiveQuest& quest, QuestViewState state) {
  const ChestType chest = quest.RewardChest();
  const Color color = ColorOfQuest(quest.Index);
  _light->SetColor(color.WithAlpha(0.35f));
  _rewardSprite->SetSprite(LookOf(chest).picture);
  _chestName->SetTerm(BaseChest::GetNameTerm(chest));
  _title->SetTerm(quest.Title);
  _questDescription->SetParameter("VALUE", ToText(quest.TargetValue));
  _questDescription->SetTerm(quest.Description);
  // The progress may exceed the target, for example when the player gets a point for an advert.
  const int value =
      state == QuestViewState::Rewarded ? quest.TargetValue : std::min(quest.CurrentValue, quest.TargetValue);
  _textProgressLabel->SetText(Format("{0}/{1}", value, quest.TargetValue));
  _progressBar->SetFillAmount(
      std::max(static_cast<float>(value) / static_cast<float>(std::max(quest.TargetValue, 1)), 0.01f));
  // The servers do not replace the training quest, so offer no advert for another quest.
  _changeQuestBtnGo->SetActive(chest != ChestType::TUTORIAL && ADSManager::HaveAds(ADSType::ChangeContract));
  _addProgressBtn->SetActive(ADSManager::HaveAds(ADSType::T15));
  const auto drops = chest == ChestType::TUTORIAL ? std::vector<ChestInfoParser::ParsedItem>()
                                                  : ChestInfoParser::Instance().GetChestItems(chest);
  _possibleDropCaption->SetActive(!drops.empty());
  FillList(_possibleDropItemGrid, static_cast<int>(drops.size()),
           [&](int each, GEDailyDropItem& item) { item.Fill(drops[each]); });
}

Routine GEDailyQuestItemView::WaitForQuest() {
  while (DailyQuests().SecLeftToNextQuest() >= 0) {
    _timerLabel->SetText(TimeUtils::Get_HH_MM_SS_FormattedTime(DailyQuests().SecLeftToNextQuest()));
    co_await WaitSeconds{1};
  }
  Fill(_index);
}

void GEDailyQuestItemView::OnTakeRewardBtnClicked() {
  if (const ActiveQuest* const quest = DailyQuests().GetQuestByIndex(_index))
    DailyQuests().CompleteAndTakeReward(*quest);
}

void GEDailyQuestItemView::OnChangeQuestBtnClicked() {
  auto* const popup = PopupManagerV2::Instance().Show<ChangeQuestPopupV2>();
  if (!popup) return;
  popup->AddDestroyEventListener(popup, [](const std::string& result, const std::any&) {
    if (result == ChangeQuestPopupV2::ON_CHANGE_BTN_CLICKED) DailyQuests().ChangeQuest();
  });
}

void GEDailyQuestItemView::OnInfoBtnClicked() {
  const ActiveQuest* const quest = DailyQuests().GetQuestByIndex(_index);
  if (quest) ChestInfoPopupV2::Show(quest->RewardChest());
}

// --- GEDailyQuestPanel

ENGINE_DESCRIBE(GEDailyQuestPanel) {
  using Self = GEDailyQuestPanel;
  is.Fields<&Self::_questsViews, &Self::_steps, &Self::_updateQuestTimerLabel>();
}

void GEDailyQuestPanel::OnEnable() {
  DailyQuests().OnQuestCompleted.Add(this, [this](const ActiveQuest& quest, bool isPaid) {
    Fill();
    if (isPaid && quest.Reward) ShowClaimedReward(*quest.Reward);
  });
  DailyQuests().OnQuestProgressChangedEvent.Add(this, [this](const ActiveQuest&) { Fill(); });
  DailyQuests().OnTodayQuestDataUpdatedEvent.Add(this, &GEDailyQuestPanel::Fill);
  DailyQuests().OnQuestChanged.Add(this, [this](const ActiveQuest&, bool) { Fill(); });
  ADSManager::OnAdsLoaded.Add(this, &GEDailyQuestPanel::Fill);
  Fill();
}

void GEDailyQuestPanel::OnDisable() {
  DailyQuests().OnQuestCompleted.RemoveReceiver(*this);
  DailyQuests().OnQuestProgressChangedEvent.RemoveReceiver(*this);
  DailyQuests().OnTodayQuestDataUpdatedEvent.RemoveReceiver(*this);
  DailyQuests().OnQuestChanged.RemoveReceiver(*this);
  ADSManager::OnAdsLoaded.RemoveReceiver(*this);
}

void GEDailyQuestPanel::Fill() {
  const ActiveQuest* const current = DailyQuests().GetCurrentQuest();
  for (int i = 0; i < std::ssize(_questsViews); ++i) _questsViews[i]->Fill(i);
  for (int i = 0; i < std::ssize(_steps); ++i) _steps[i]->SetActive(!current || current->Index > i);
  _updateQuestTimerLabel->SetTerm(current ? "Quests/txtUpdate" : "Quests/txtNewQuests");
  StopAllRoutines();
  StartRoutine(CountDown());
}

Routine GEDailyQuestPanel::CountDown() {
  while (true) {
    const int64_t left = std::max<int64_t>(DailyQuests().SecLeftToAllQuestsUpdating(), 0);
    _updateQuestTimerLabel->SetParameter("TIME", TimeUtils::Get_HH_MM_SS_FormattedTime(left));
    DailyQuests().UpdateIfOver();
    co_await WaitSeconds{1};
  }
}

// --- ChangeQuestPopupV2

ENGINE_DESCRIBE(ChangeQuestPopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&ChangeQuestPopupV2::OnChangeBtnClicked>();
}
