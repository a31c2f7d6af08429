#include "game/ui/menu/widgets/SmallWidgets.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/device/SystemActions.h"
#include "engine/scene/Routine.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

// --- copying

namespace {

constexpr std::string_view kCopiedTerm = "Profile/txtCopied";

Routine SayCopied(Ref<LocalisedText> pressed, std::string term) {
  pressed->SetTerm(kCopiedTerm);
  co_await WaitSeconds(2.5f);
  if (pressed && pressed->Term() == kCopiedTerm) pressed->SetTerm(term);
}

}  // namespace

void CopyText(const std::string& text, LocalisedText& pressed) {
  Clipboard::Get().SetText(text);
  if (pressed.Term() != kCopiedTerm) PopupManagerV2::Instance().StartRoutine(SayCopied(&pressed, pressed.Term()));
}

void ScrollToTop(const UiRect& content) {
  ScrollView* const list = content.Owner().GetComponentInParent<ScrollView>();
  if (list) list->SetVerticalPosition(1);
}

// --- AccesLimiterUIHover

ENGINE_DESCRIBE(AccesLimiterUIHover) {
  is.Base<UIHover>();
  is.Fields<&AccesLimiterUIHover::_locLabel>();
}

void AccesLimiterUIHover::SetLevel(int lvl) {
  _locLabel->SetTerm(lvl == -1 ? "Gui/txtComingSoonHover" : "Gui/hoverTxtLevelNotEnoughForAction");
  _locLabel->SetParameter("LEVEL", ToText(lvl));
}

// --- LoadingCircle

ENGINE_DESCRIBE(LoadingCircle) {
  using Self = LoadingCircle;
  is.Fields<&Self::_centerAnchorTr, &Self::_stepsDelayInSec, &Self::_transformBySteps, &Self::_angels,
            &Self::_anglesStep, &Self::_startAngle>();
}

Routine LoadingCircle::Turn() {
  while (true) {
    if (_centerAnchorTr) {
      Vec3 angles = _centerAnchorTr->LocalEulerAngles();
      angles.z = _transformBySteps && !_angels.empty() ? _angels[_index % _angels.size()] : _startAngle;
      _centerAnchorTr->SetLocalEulerAngles(angles);
    }
    co_await WaitSeconds(_stepsDelayInSec);
    ++_index;
    _startAngle -= _anglesStep;
    _startAngle = _startAngle > 360 ? 0 : _startAngle < 0 ? 360 : _startAngle;
  }
}

// --- UISoundPlayer

ENGINE_DESCRIBE(TimerClockView) {
  is.Fields<&TimerClockView::_arrowTr, &TimerClockView::_rotSpeed>();
}

void TimerClockView::OnFrame() {
  const Vec3 angles = _arrowTr->LocalEulerAngles();
  _arrowTr->SetLocalEulerAngles({angles.x, angles.y, angles.z + _rotSpeed * Time::Delta()});
}

ENGINE_DESCRIBE(AdviceField) {
  is.Fields<&AdviceField::_tipLoc, &AdviceField::_category>();
}

void AdviceField::OnEnable() {
  Say(TipsManager::GetTip(_category));
}

void AdviceField::Say(std::string_view term) {
  _tipLoc->SetTerm(term);
}

ENGINE_DESCRIBE(UISoundPlayer) {
  is.Fields<&UISoundPlayer::soundType, &UISoundPlayer::_playOnEnable>();
  is.Methods<&UISoundPlayer::Play>();
}

void UISoundPlayer::OnEnable() {
  if (_playOnEnable) Play();
}

// --- EmptyCCItemView

ENGINE_DESCRIBE(EmptyCCItemView) {
  is.Fields<&EmptyCCItemView::_name, &EmptyCCItemView::_selectedState, &EmptyCCItemView::_equippedState>();
  is.Methods<&EmptyCCItemView::OnItemClicked>();
}

void EmptyCCItemView::SetName(std::string_view term) {
  _name->SetTerm(term);
}

// --- MainMenuBlocker and CenteredUIGrid

ENGINE_DESCRIBE(MainMenuBlocker) {
  is.Methods<&MainMenuBlocker::OnClick>();
}

ENGINE_DESCRIBE(CenteredUIGrid) {
  is.Fields<&CenteredUIGrid::_cellSize, &CenteredUIGrid::_columnsCount>();
}

void CenteredUIGrid::Reposition() {
  std::vector<SceneObject*> shown;
  for (SceneObject& child : Owner().Children()) {
    if (child.IsActiveSelf()) shown.push_back(&child);
  }
  const int count = static_cast<int>(shown.size()), columns = std::max(_columnsCount, 1);
  for (int i = 0; i < count; ++i) {
    const int row = i / columns, inRow = std::min(columns, count - row * columns);
    const float column = static_cast<float>(i % columns) - static_cast<float>(inRow - 1) * 0.5f;
    shown[i]->SetLocalPosition({column * _cellSize.x, static_cast<float>(-row) * _cellSize.y, 0});
  }
}

// --- BaseScrollPanelWithAutoScrollV2

ENGINE_DESCRIBE(BaseScrollPanelWithAutoScrollV2) {
  is.Fields<&BaseScrollPanelWithAutoScrollV2::_table, &BaseScrollPanelWithAutoScrollV2::_scrollView>();
}

ScrollView* BaseScrollPanelWithAutoScrollV2::ScrollView() const {
  return _scrollView.Get();
}

SceneObject* BaseScrollPanelWithAutoScrollV2::GetPrevActiveTransform(const SceneObject& addedItem) const {
  const std::vector<UiRect*> shown = _table->GetComponentsInChildren<UiRect>();
  const auto found = std::ranges::find(shown, UiRect::Find(addedItem));
  return found == shown.begin() || found == shown.end() ? nullptr : &(*std::prev(found))->Owner();
}
