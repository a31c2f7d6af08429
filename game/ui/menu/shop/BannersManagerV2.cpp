/*
 * Rotates the lobby's tile through the set packs that Banners returns. The list is built anew at
 * each step and never stored, so the pack in `_view` is the only record of the position. Both the
 * timer and the manager's event can change that pack.
 */
#include "game/ui/menu/shop/BannersManagerV2.h"

#include "game/shop/BankManager.h"
#include "game/ui/menu/shop/BankSetView.h"
#include "game/ui/menu/shop/ShopWindowV2.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;
using Banner = BannersManagerV2;

ENGINE_DESCRIBE(BannersManagerV2) {
  is.Fields<&Banner::_panel, &Banner::_view, &Banner::_alphaTween>();
  is.Methods<&Banner::OnBannerClicked>();
}

std::vector<BankSetPack*> Banner::Banners() {
  std::vector<BankSetPack*> banners = BankManager::Instance().GetAvailableBankSetPack();
  std::erase_if(banners, [](const BankSetPack* pack) { return pack->SystemNameBanner.empty(); });
  BannerPriority highest = BannerPriority::Low;
  for (const BankSetPack* pack : banners) highest = std::max(highest, pack->BannerPriority());
  // If two packs have a low priority and one a higher one, only the last remains and the tile does
  // not rotate.
  std::erase_if(banners, [&](const BankSetPack* pack) { return pack->BannerPriority() != highest; });
  return banners;
}

void Banner::OnCreate() {
  BankManager::Instance().OnUniqueSetPacksListChangedEvent.Add(this, &Banner::OnPacksChanged);
}

void Banner::OnEnable() {
  OnPacksChanged();
  _alphaTween->JumpTo(0);  // ends a fade that was interrupted when the window was closed
  // Ends the loop of an earlier OnEnable, so that two loops do not rotate the tile at once.
  StopAllRoutines();
  StartRoutine([this]() -> Routine {
    while (true) {
      co_await WaitRealSeconds(ROTATE_TIME_SEC);
      ShowNext();
    }
  });
}

// Shows another pack if the displayed one was bought or has expired.
void Banner::OnPacksChanged() {
  const std::vector<BankSetPack*> banners = Banners();
  _panel->SetActive(!banners.empty());
  // A pack that is still in the list stays on display, so a change to other packs does not disturb
  // the tile.
  if (!banners.empty() && std::ranges::find(banners, _view->Pack()) == banners.end()) _view->Fill(*banners.front());
}

void Banner::ShowNext() {
  const std::vector<BankSetPack*> banners = Banners();
  const auto current = std::ranges::find(banners, _view->Pack());
  if (banners.size() < 2 || current == banners.end()) return OnPacksChanged();
  // After the last banner comes the first: with three, index 2 is followed by index 0.
  BankSetPack* const next = current + 1 == banners.end() ? banners.front() : current[1];
  _alphaTween->AddOnFinished({this, [this, pack = Ref(next)] {
                                // The view is filled when the fade ends, and the pack may be gone
                                // by then.
                                if (pack) _view->Fill(*pack);
                                _alphaTween->PlayReverse();
                              }});
  _alphaTween->PlayForward();
}

void Banner::OnBannerClicked() {
  if (_view->Pack()) ShopWindowV2::Show(*_view->Pack());
}
