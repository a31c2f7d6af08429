#include "game/ui/menu/progress/StepTrack.h"

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

ENGINE_DESCRIBE(TrackScroll) {
  is.Fields<&TrackScroll::_scroll>();
}

void TrackScroll::ShowInMiddle(SceneObject& part) {
  if (!Owner().IsActive()) return;
  StopAllRoutines();
  StartRoutine(Scroll(&part));
}

// Scrolls `part` to the middle in the next frame, when the layout is complete.
Routine TrackScroll::Scroll(Ref<SceneObject> part) {
  co_await NextFrame();
  if (!part) co_return;
  const UiRect& content = *_scroll->Content();
  const float hidden = content.Size().x - _scroll->Viewport()->Size().x;
  const Rect place = UiRect::Of(*part).ScreenRect(), all = content.ScreenRect();
  if (hidden <= 0 || all.width <= 0) co_return;
  const float middle = (place.Center().x - all.x) / all.width * content.Size().x;
  _scroll->SetHorizontalPosition(Clamp01((middle - _scroll->Viewport()->Size().x / 2) / hidden));
}

ENGINE_DESCRIBE(WayToGloryProgressHandle) {
  is.Fields<&WayToGloryProgressHandle::_trophiesGlow, &WayToGloryProgressHandle::_trophiesCountsText>();
}

void WayToGloryProgressHandle::Initialization(int trophies, float progress) {
  Owner().SetActive(true);
  _trophiesCountsText->SetText(Utils::GetMoneyFormattedStr(trophies));
  const League* const league = LeagueManager::Instance().CalculateLeague(trophies);
  _trophiesGlow->SetColor(UIUtils::GetLeagueColor(league ? std::optional(league->Index) : std::nullopt));
  UiRect& rect = UiRect::Of(Owner());
  rect.RebuildLayout();
  // The marker must not leave the tile, because the next tile would cover it.
  const float room = rect.ParentRect()->Width(), half = rect.Width() / 2;
  rect.SetAnchoredPosition({std::clamp(progress * room, half, std::max(half, room - half)), rect.AnchoredPosition().y});
}

ENGINE_DESCRIBE(StepTileView) {
  using Self = StepTileView;
  is.Fields<&Self::_tile, &Self::_threshold, &Self::_bar, &Self::_ready, &Self::_taken, &Self::_locked,
            &Self::_progressHandle>();
  is.Methods<&Self::OnClicked>();
}

void StepTileView::Fill(const TrackStep& step, Callback<> onClicked) {
  _onClicked = std::move(onClicked);
  _tile->Fill(step.look.name, step.look.picture, step.look.rarity, step.look.amount);
  _tile->SetBlueprint(step.look.isBlueprint);
  if (_threshold) _threshold->SetText(step.threshold);
  if (_bar) _bar->SetFillAmount(Clamp01(step.progress));
  _ready->SetActive(step.state == StepState::Ready);
  _taken->SetActive(step.state == StepState::Taken);
  _locked->SetActive(step.state == StepState::Locked);
  if (!_progressHandle) return;
  step.trophies > 0 ? _progressHandle->Initialization(step.trophies, step.progress) : _progressHandle->Hide();
}

void StepTileView::SetSelected(bool isSelected) {
  _tile->SetSelected(isSelected);
}

ENGINE_DESCRIBE(StepTrack) {
  is.Fields<&StepTrack::_content, &StepTrack::_scroll>();
}

void StepTrack::Fill(const std::vector<TrackStep>& steps, const Callback<int>& onClicked) {
  FillList(_content, static_cast<int>(steps.size()), [&](int index, StepTileView& tile) {
    tile.Fill(steps[index], {this, [=] {
                               if (onClicked) onClicked(index);
                             }});
    tile.SetSelected(false);
  });
  _selected = -1;
}

std::vector<StepTileView*> StepTrack::Tiles() const {
  std::vector<StepTileView*> tiles = _content->Owner().GetComponentsInChildren<StepTileView>(true);
  std::erase_if(tiles, [](const StepTileView* tile) { return !tile->Owner().IsActiveSelf(); });
  return tiles;
}

void StepTrack::Select(int index) {
  _selected = index;
  const std::vector<StepTileView*> tiles = Tiles();
  for (int i = 0; i < std::ssize(tiles); ++i) tiles[i]->SetSelected(i == index);
  if (index >= 0 && index < std::ssize(tiles)) _scroll->ShowInMiddle(tiles[index]->Owner());
}
