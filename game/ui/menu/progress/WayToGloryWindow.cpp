#include "game/ui/menu/progress/WayToGloryWindow.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"
#include "game/core/utils/UtilsText.h"
#include "game/net/battle/config/RewardData.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;
using GloryItem = WayToGloryManager::GloryItem;

// --- LeagueBadgeView and WayToGloryLobbyPanel

ENGINE_DESCRIBE(LeagueBadgeView) {
  is.Fields<&LeagueBadgeView::_icon, &LeagueBadgeView::_name, &LeagueBadgeView::_trophies, &LeagueBadgeView::_span>();
}

void LeagueBadgeView::Fill(const League* league) {
  Owner().SetActive(league);
  if (!league) return;
  _icon->SetSprite(SpriteAtlasCache::Sign(league->IconName()));
  if (_name) {
    _name->SetTerm(league->NameTerm());
    _name->GetComponent<Text>()->SetColor(UIUtils::GetLeagueColor(league->Index));
  }
  const std::string from = Utils::GetMoneyFormattedStr(league->MinTrophies);
  if (_trophies) _trophies->SetText(from);
  const bool isLast = !LeagueManager::Instance().GetNextLeague(*league);
  if (_span) _span->SetText(isLast ? from + "+" : from + "-" + Utils::GetMoneyFormattedStr(league->MaxTrophies));
}

void LeagueBadgeView::ShowTrophyRange(bool isShown) {
  if (_span) _span->Owner().SetActive(isShown);
}

ENGINE_DESCRIBE(WayToGloryLobbyPanel) {
  using Self = WayToGloryLobbyPanel;
  is.Fields<&Self::_currentLeague, &Self::_nextLeague, &Self::_trophiesCount, &Self::_progress,
            &Self::_doneNotifications>();
}

// Follows the player's progress, because the reply to a claim may arrive after his return to the lobby.
void WayToGloryLobbyPanel::OnCreate() {
  ProfileParts::OnGlory.Add(this, [this](auto&&...) { Init(); });
}

void WayToGloryLobbyPanel::Init() {
  const LeagueManager& leagues = LeagueManager::Instance();
  const int trophies = LocalUser::Trophies();
  const League* const current = leagues.CalculateLeague(trophies);
  const League* const next = current ? leagues.GetNextLeague(*current) : nullptr;
  _currentLeague->Fill(current);
  _nextLeague->Fill(next);
  _trophiesCount->SetText(Utils::GetMoneyFormattedStr(trophies));
  const int span = next ? next->MinTrophies - current->MinTrophies : 0;
  _progress->SetFillAmount(span > 0 ? static_cast<float>(trophies - current->MinTrophies) / static_cast<float>(span)
                                    : 1);
  Utils::ChangeSceneObjectActiveState(_doneNotifications, WayToGloryManager::Instance().IsHaveReward());
}

// --- WayToGloryLeaguePanel

ENGINE_DESCRIBE(WayToGloryLeaguePanel) {
  using Self = WayToGloryLeaguePanel;
  is.Fields<&Self::_league, &Self::_bonusGo, &Self::_bonusCupsValue, &Self::_bonusMoneyValue, &Self::_mainObject,
            &Self::_line, &Self::_fadeWidth>();
}

void WayToGloryLeaguePanel::Init(const League* league, const StepTileView& first, const StepTileView& last) {
  _league->Fill(league);
  SetBonusValue(league ? league->Index : 0);
  _line->SetColor(UIUtils::GetLeagueColor(league ? std::optional(league->Index) : std::nullopt));
  _first = &UiRect::Of(first.Owner());
  _last = &UiRect::Of(last.Owner());
}

void WayToGloryLeaguePanel::SetBonusValue(int league) {
  _bonusGo->SetActive(league != 0);
  for (const Ref<Text>& value : {_bonusCupsValue, _bonusMoneyValue})
    value->SetText(Format("+{0}%", LeagueBonusPercent(league)));
}

void WayToGloryLeaguePanel::OnLateFrame() {
  UiRect& own = UiRect::Of(Owner());
  const UiRect* const container = own.ParentRect();
  if (!_first || !_last || !container) return;
  const auto fromLeft = [&](float x) { return container->ScreenToLocal({x, 0}).x - container->LocalRect().x; };
  const Rect last = _last->ScreenRect();
  const float begin = fromLeft(_first->ScreenRect().x), end = fromLeft(last.x + last.width);
  const float left = std::max(begin, 0.0f);
  own.SetAnchoredPosition({left, 0});
  own.SetWidth(std::max(end - left, 0.0f));
  constexpr float kMinWidthForTrophies = 260;
  _league->ShowTrophyRange(end - left > kMinWidthForTrophies);
  _mainObject->SetAlpha(Clamp01((end - left) / _fadeWidth));
}

// --- WayToGloryWindow

ENGINE_DESCRIBE(WayToGloryWindow) {
  is.Base<WindowBaseV2>();
  is.Fields<&WayToGloryWindow::_grid, &WayToGloryWindow::_leagues, &WayToGloryWindow::_league,
            &WayToGloryWindow::_leaguePanelContainer>();
}

void WayToGloryWindow::OnEnable() {
  Fill();
  FillLeagues();
}

void WayToGloryWindow::FillLeagues() {
  const int trophies = LocalUser::Trophies();
  const League* const current = LeagueManager::Instance().CalculateLeague(trophies);
  std::vector<TrackStep> steps;
  int before = 0;
  for (const League& league : LeagueManager::Instance().LeaguesList()) {
    const int trophiesOfStep = std::max(league.MinTrophies - before, 1);
    const bool isReached = trophies >= league.MinTrophies;
    steps.push_back(
        {.look = {.name = league.NameTerm(), .picture = SpriteAtlasCache::Sign(league.IconName())},
         .threshold = Utils::GetMoneyFormattedStr(league.MinTrophies),
         .state = isReached ? StepState::Reached : StepState::Locked,
         .progress = isReached ? 1 : static_cast<float>(trophies - before) / static_cast<float>(trophiesOfStep)});
    before = league.MinTrophies;
  }
  _leagues->Fill(steps, {});
  _leagues->Select(current ? current->Index - 1 : 0);
}

void WayToGloryWindow::Fill() {
  using enum WayToGloryManager::GloryStepStateType;
  const WayToGloryManager& glory = WayToGloryManager::Instance();
  const int trophies = LocalUser::Trophies();
  std::vector<TrackStep> steps;
  int before = 0, current = -1;
  for (const GloryItem& item : glory.Items()) {
    const auto state = glory.GetStepState(item);
    if (current < 0 && state != DONE) current = static_cast<int>(steps.size());
    const int trophiesOfStep = std::max(item.NeededTrophiesCount - before, 1);
    steps.push_back({.look = LookOf(item.reward),
                     .threshold = Utils::GetMoneyFormattedStr(item.NeededTrophiesCount),
                     .state = state == DONE       ? StepState::Taken
                              : state == CAN_OPEN ? StepState::Ready
                              : state == READY    ? StepState::Reached
                                                  : StepState::Locked,
                     .progress = static_cast<float>(trophies - before) / static_cast<float>(trophiesOfStep),
                     .trophies = before < trophies && trophies <= item.NeededTrophiesCount ? trophies : 0});
    before = item.NeededTrophiesCount;
  }
  _grid->Fill(steps, {this, &WayToGloryWindow::OnGloryItemClicked});
  _grid->Select(current < 0 ? static_cast<int>(steps.size()) - 1 : current);
  _league->Init();
  FillHeaders();
}

void WayToGloryWindow::FillHeaders() {
  const std::vector<GloryItem>& items = WayToGloryManager::Instance().Items();
  struct Segment {
    const League* league;
    size_t first, last;
  };
  std::vector<Segment> segments;
  for (size_t i = 0; i < items.size(); ++i) {
    const League* const league = LeagueManager::Instance().CalculateLeague(items[i].NeededTrophiesCount);
    if (segments.empty() || segments.back().league != league) segments.push_back({league, i, i});
    segments.back().last = i;
  }
  const std::vector<StepTileView*> tiles = _grid->Tiles();
  FillList(_leaguePanelContainer, static_cast<int>(segments.size()), [&](int index, WayToGloryLeaguePanel& header) {
    const Segment& segment = segments[index];
    header.Init(segment.league, *tiles[segment.first], *tiles[segment.last]);
  });
}

void WayToGloryWindow::OnGloryItemClicked(int index) {
  WayToGloryManager& glory = WayToGloryManager::Instance();
  const GloryItem item = glory.Items()[index];
  const auto onTaken = [this](const std::optional<Reward>& reward) {
    Fill();
    if (!reward || reward->kind == Reward::Kind::Chest) return;  // a chest opens by itself
    if (auto* const popup = PopupManagerV2::Instance().Show<GloryRewardPopup>()) popup->Fill(*reward);
  };
  if (!glory.TakeWayToGloryStepReward(item, {this, onTaken})) _grid->Select(index);
}
