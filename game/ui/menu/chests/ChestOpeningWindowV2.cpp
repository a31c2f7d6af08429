#include "game/ui/menu/chests/ChestOpeningWindowV2.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/ProfileParts.h"
#include "game/ui/menu/chests/ChestOpeningWindowDropItemViewV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/viewer/ChestView3DContainer.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/motion/ItemRarityFogTextureV2.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;
using OpeningWindow = ChestOpeningWindowV2;

namespace {

// The timing of the animation in seconds: the chest falls, its lid opens, and the contents appear one by one.
constexpr float kDelayBeforeChest = 0.3f, kLidOpens = 0.75f, kLidOpenFor = 0.45f, kFirstDrop = 1.2f, kEachDrop = 0.51f,
                kDropGrows = 0.22f, kCopiesCount = 0.45f;

// Whether the player gets chests of this type for free. After opening one, the window does not offer to buy another.
bool IsFreeChest(ChestType type) {
  using enum ChestType;
  return type == TUTORIAL || type == SUPPLY || type == SUPPLY_VIDEO || ShopChestsManager::IsSubscriptionChest(type);
}

// The sort key of the contents: currencies first, the most valuable items last.
int SortKeyOfDrop(const Reward& drop) {
  using enum CCItemType;
  if (drop.kind == Reward::Kind::Blueprint) return 2;
  if (drop.kind != Reward::Kind::Item) return 0;
  return drop.itemType == WEAPON || drop.itemType == WEAR || drop.itemType == KILLSTREAK || drop.itemType == MEDAL ? 3
                                                                                                                   : 1;
}

// Returns the sound with which the item appears. It depends on the rarity.
std::string SoundOfDrop(const Reward& drop) {
  using enum ItemRarityType;
  const ItemRarityType rarity = LookOf(drop).rarity;
  return rarity == RARE || rarity == EPIC || rarity == LEGENDARY ? Format("tile{0}", rarity) : "tile";
}

std::vector<OpeningWindow::Opened> unseen;
[[maybe_unused]] const Subscription forgets = ProfileParts::OnClean.Add([] { unseen.clear(); });

// Shows the contents of a chest when the server replies. Handled here and not by the window that sent the request,
// because the player may have left that window.
[[maybe_unused]] const bool showsContents = [] {
  ShopChestsManager& chests = ShopChestsManager::Instance();
  chests.OnChestBoughtEvent.Add([](ShopChest& chest, const ChestResult* result) {
    if (result) OpeningWindow::Open(chest.Type, *result);
  });
  chests.OnVideoChestOpenedEvent.Add([](ChestType type, const ChestResult* result) {
    if (result) OpeningWindow::Open(type, *result);
  });
  chests.OnOpenedBeforeRestartEvent.Add([](ChestType type, const ChestResult* result) {
    unseen.push_back({type, *result});
  });
  return true;
}();

// The leader of the squad may start a battle while this player watches the opening of a chest. This handler is called
// before the one of WindowsManagerV2, which hides the window, because it is added before main.
[[maybe_unused]] const Subscription keepsContents = CustomSceneManager::OnSceneChange.Add([](const std::string& scene) {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (!windows || scene != SceneNames::LoadingBattle) return;
  if (const auto* const window = dynamic_cast<OpeningWindow*>(windows->ComingWindow())) window->KeepUnseen();
});

// The progress of an animation step, 0 to 1.
float Part(float time, float start, float duration) {
  return Clamp01((time - start) / duration);
}

}  // namespace

ENGINE_DESCRIBE(ChestOpeningWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&OpeningWindow::_grid, &OpeningWindow::_nameLocLabel, &OpeningWindow::_glow, &OpeningWindow::_buttons,
            &OpeningWindow::_skipArea, &OpeningWindow::_openNextChestBtnPrice>();
  is.Methods<&OpeningWindow::OnSkipClicked, &OpeningWindow::OnGetSupplyChestRewardBtnClicked,
             &OpeningWindow::OnOpenNextChestBtnClicked>();
}

void OpeningWindow::Open(ChestType type, const ChestResult& result, bool forceShowAutoOpened) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (!windows) return unseen.push_back({type, result});
  auto* const window = dynamic_cast<OpeningWindow*>(windows->FindWindow(WindowType::ChestOpening));
  if (!window) return;
  const bool isStaying = windows->ComingWindow() == window;
  // Keeps the result for later while the player still watches the previous chest.
  if (isStaying && window->_time < window->EndTime()) return unseen.push_back({type, result});
  window->Fill(type, result, forceShowAutoOpened);
  // If this window is already open, its new contents appear without a fade.
  if (!isStaying) windows->Show(WindowType::ChestOpening);
}

std::optional<OpeningWindow::Opened> OpeningWindow::TakeUnseen() {
  if (unseen.empty()) return std::nullopt;
  Opened first = std::move(unseen.front());
  unseen.erase(unseen.begin());
  return first;
}

void OpeningWindow::KeepUnseen() const {
  if (_time < EndTime()) unseen.insert(unseen.begin(), Opened{_type, _drops});
}

void OpeningWindow::Fill(ChestType type, const ChestResult& result, bool forceShowAutoOpened) {
  _type = type;
  _drops = result;
  std::ranges::stable_sort(_drops, {}, &SortKeyOfDrop);
  const bool isGift = forceShowAutoOpened || IsFreeChest(type);
  _nameLocLabel->SetTerm(isGift && !forceShowAutoOpened ? "Gui/txtSupplyChestOpeningWindowTitle"
                                                        : BaseChest::GetNameTerm(type));
  SetHeadViewState(isGift ? MainMenuHeadV2::ViewState::None : MainMenuHeadV2::ViewState::Chests);
  _glow->SetColor(UIUtils::GetChestTypeColor(type));
  FindNextChest(!isGift);
  FillList(_grid, static_cast<int>(_drops.size()),
           [&](int index, ChestOpeningWindowDropItemViewV2& row) { row.Fill(_drops[index]); });
  _time = 0;
  _shownTime = -1;
  if (Owner().IsActive()) OnEnable();
}

void OpeningWindow::FindNextChest(bool isOffered) {
  const ChestType wanted = _type == ChestType::VIDEO ? ChestType::COMMON : _type;
  const auto& chests = ShopManager::Instance().Chests;
  const auto next = std::ranges::find_if(
      chests, [wanted](const auto& chest) { return chest->Type == wanted && chest->Enabled && chest->IsShop; });
  _nextChest = isOffered && next != chests.end() ? next->get() : nullptr;
  _openNextChestBtnPrice->FillWithInGameCurrency(_nextChest ? std::optional(_nextChest->Cost) : std::nullopt, false,
                                                 true);
}

// Chooses the number of rows with which the contents can be displayed largest.
void OpeningWindow::FitDrops() {
  constexpr int kMaxRows = 3;
  constexpr float kMaxGridHeight = 290, kSideMargins = 60;
  auto& grid = *_grid->Owner().GetComponent<GridLayout>();
  const Vec2 cell = grid.CellSize() + grid.Spacing();
  const float width = UiRect::Of(Owner()).LocalRect().Size().x - kSideMargins;
  const int count = std::max(1, static_cast<int>(_drops.size()));
  float best = 0;
  for (int rows = 1; rows <= kMaxRows; ++rows) {
    const int columns = (count + rows - 1) / rows;
    const float scale = std::min(
        {1.0f, width / (static_cast<float>(columns) * cell.x), kMaxGridHeight / (static_cast<float>(rows) * cell.y)});
    if (scale <= best) continue;
    best = scale;
    grid.SetColumns(columns);
  }
  _grid->Owner().SetLocalScale(Vec3{1, 1, 1} * best);
}

void OpeningWindow::OnEnable() {
  FitDrops();
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (windows && windows->Head()) windows->Head()->SetBackBtnClickHandler({this, &OpeningWindow::OnBack});
  if (ChestView3DContainer* const chest = ChestView3DContainer::Instance()) chest->ShowChest(_type);
  SetHaze(true);
  ShowAt(_time);
}

void OpeningWindow::OnDisable() {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (windows && windows->Head()) windows->Head()->SetBackBtnClickHandler({});
  if (ChestView3DContainer* const chest = ChestView3DContainer::Instance()) chest->DisableCurrent();
  SetHaze(false);
}

void OpeningWindow::SetHaze(bool isShown) const {
  Viewer3DController* const viewers = Viewer3DController::Instance();
  if (!viewers || !viewers->Haze()) return;
  viewers->Haze()->SetVisibility(isShown);
  viewers->Haze()->SetRarity(LookOf(_type).rarity);
}

float OpeningWindow::EndTime() const {
  return kFirstDrop + kEachDrop * static_cast<float>(_drops.size()) + kDropGrows;
}

void OpeningWindow::OnFrame() {
  // The player may have opened a popup before the reply came, such as the description of a chest.
  if (_time >= EndTime() || PopupManagerV2::Instance().HaveAnyOpenedPopup()) return;
  _time += Time::UnscaledDelta();
  ShowAt(_time);
}

void OpeningWindow::OnSkipClicked() {
  _time = EndTime();
  ShowAt(_time);
}

// --- the animation

void OpeningWindow::ShowAt(float time) {
  const auto hasJustPassed = [&](float moment) { return _shownTime < moment && time >= moment && time < EndTime(); };
  if (hasJustPassed(kDelayBeforeChest)) UISounds::PlaySoundByEvent(UISounds::SoundType::ChestDrop);
  if (hasJustPassed(kLidOpens)) Theme::OnSound("chest", *this);

  if (ChestView3DContainer* const chest = ChestView3DContainer::Instance()) {
    const float fall = 1 - Part(time, kDelayBeforeChest, 0.25f), lid = Part(time, kLidOpens, kLidOpenFor);
    chest->Container().SetLocalPosition({0, 90 * fall * fall, 0});
    chest->SetLid(1 - (1 - lid) * (1 - lid));
  }
  // The lid flashes as it opens. A weaker glow remains.
  const float flash = Part(time, kLidOpens, 0.2f) * (1 - 0.6f * Part(time, kLidOpens + 0.2f, 0.9f));
  _glow->SetColor(_glow->GetColor().WithAlpha(0.8f * flash));

  int index = 0;
  for (auto* row : _grid->Owner().GetComponentsInChildren<ChestOpeningWindowDropItemViewV2>(false)) {
    const float start = kFirstDrop + kEachDrop * static_cast<float>(index);
    const float size = Part(time, start, kDropGrows);
    row->Owner().SetLocalScale(Vec3{1, 1, 1} * std::sin(size * 2.0f) / std::sin(2.0f));
    row->ShowCounted(Part(time, start + kDropGrows, kCopiesCount));
    if (hasJustPassed(start)) Theme::OnSound(SoundOfDrop(_drops[index]), *this);
    ++index;
  }
  _buttons->SetActive(time >= EndTime());
  _skipArea->SetActive(time < EndTime());
  ShowHead(time >= EndTime());
  _shownTime = time;
}

// The top bar is hidden during the animation, because a click anywhere on the screen skips it. The bar then also shows
// the title.
void OpeningWindow::ShowHead(bool isShown) {
  const MainMenuHeadV2::ViewState state = isShown ? HeadViewState() : MainMenuHeadV2::ViewState::None;
  _nameLocLabel->Owner().SetActive(state == MainMenuHeadV2::ViewState::None);
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  MainMenuHeadV2* const head = windows ? windows->Head() : nullptr;
  if (head && head->CurrentState() != state) head->Fill(state);
}

std::string OpeningWindow::WindowTitle() const {
  return Localisation::Translate(_nameLocLabel->Term());
}

// --- buttons

// The first press reveals everything, the second one leaves.
void OpeningWindow::OnBack() {
  _time < EndTime() ? OnSkipClicked() : OnGetSupplyChestRewardBtnClicked();
}

void OpeningWindow::OnGetSupplyChestRewardBtnClicked() {
  if (_customHandler) return std::exchange(_customHandler, {})();
  WindowsManagerV2::Instance()->ShowPrevWindow();
}

void OpeningWindow::OnOpenNextChestBtnClicked() {
  if (_nextChest) ShopChestsManager::Instance().BuyChest(*_nextChest);
}
