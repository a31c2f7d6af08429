/*
 * Lets the player find a clan through a filtered search or a ranking, with ClansAjaxManager
 * supplying the clans. In the search window, the controls feed Search(), whose reply is kept in
 * `_clans`; FillClansList() draws from that copy, so the join filter needs no new request. The
 * ranking stores no list: a reply goes straight into the rows, and a refused entrance request
 * loads it again. While enabled, both windows listen through `_news` for the player getting a clan
 * and then show it; OnDisable ends these subscriptions.
 */
#include "game/ui/menu/clan/ClanSearchWindowV2.h"

#include "engine/base/Parse.h"
#include "engine/input/Devices.h"
#include "engine/render/Sprite.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/core/utils/UtilsText.h"
#include "game/records/ClanRules.h"
#include "game/social/Clan.h"
#include "game/social/LocalUserClan.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/clan/ClanInfoWindowV2.h"
#include "game/ui/menu/clan/ClanManagerWrapper.h"
#include "game/ui/menu/clan/ClanPopups.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/controls/ValueSelectorWithButtonsV2.h"

using namespace engine;

// --- ClanAccessTypeChooserV2 and ClanAccessTypeView

ENGINE_DESCRIBE(ClanAccessTypeChooserV2) {
  is.Base<ActionMenuV2>();
}
ENGINE_DESCRIBE(ClanAccessTypeView) {
  is.Fields<&ClanAccessTypeView::sign, &ClanAccessTypeView::label>();
}

// With `hasAny` false, the menu offers three types instead of four. The search passes true, so
// that the player can return to its default filter, Any.
void ClanAccessTypeChooserV2::ShowPanel(bool hasAny) {
  std::vector<MenuAction> actions;
  using enum ClanAccessType;
  for (const ClanAccessType type : {Any, Open, ByInvite, Disable}) {
    if (type == Any && !hasAny) continue;
    // The action runs after the loop has ended, so it must capture `type` by value.
    actions.push_back({std::string(ClanUtils::AccessTypeToSpriteName(type)),
                       ClanUtils::AccessTypeToLocTerm(type),
                       {this, [this, type] { OnAccessTypeHasBeenChanged(type); }}});
  }
  Show(Localisation::Translate("Clans/txtAccess"), actions);
}

void ClanAccessTypeView::Fill(ClanAccessType type) const {
  sign->SetSprite(SpriteAtlasCache::Sign(ClanUtils::AccessTypeToSpriteName(type)));
  label->SetTerm(ClanUtils::AccessTypeToLocTerm(type));
}

namespace {

void PrepareCreation(Button& button) {
  // Either condition is enough to disable the button. Both windows call this in OnEnable, so the
  // state is worked out again at each opening.
  button.SetInteractable(!LocalUserClan::Clan() && !LocalUserClan::HaveUserCreatedClan());
}

void ShowClan(ClanItemViewV2& row) {
  ClanInfoWindowV2::Open(row.ClanModel().ClanID);
}

}  // namespace

// --- ClanSearchWindowV2

ENGINE_DESCRIBE(ClanSearchWindowV2) {
  using Self = ClanSearchWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_grid, &Self::_input, &Self::_clearInputBtn, &Self::_canJoinToggle, &Self::_minTropiesCountSelector,
            &Self::_accessTypeChooser, &Self::_accessTypeView, &Self::_createClanBtn, &Self::_createClanHint,
            &Self::_waiting>();
  is.Methods<&Self::OnSearchBtnClicked, &Self::OnClearInputBtnClicked, &Self::OnChangeClanAccessTypeBtnClicked,
             &Self::OnCreateClanBtnClicked>();
}

void ClanSearchWindowV2::OnCreate() {
  _input->SetCharacterLimit(30);
  // The handlers in this method are added once and belong to `this`. Those of OnEnable belong to
  // `_news`, because they are added again at each opening.
  _input->OnSubmit.Add(this, [this](const std::string&) { Search(); });
  _input->OnChanged.Add(this, [this](const std::string& text) { _clearInputBtn->SetActive(!text.empty()); });
  // Filters the clans already loaded, without asking the server.
  _canJoinToggle->OnChanged.Add(this, [this](bool) { FillClansList(); });
  _minTropiesCountSelector->Init(0, 0, ClanRules::kMaxRequiredTrophies, kTrophiesStep, Utils::GetMoneyFormattedStr);
  _accessTypeChooser->OnAccessTypeHasBeenChanged = {this, [this](ClanAccessType type) {
                                                      // Must be stored before Search(), which reads the
                                                      // filter from this field.
                                                      _accessType = type;
                                                      _accessTypeView.Fill(type);
                                                      Search();
                                                    }};
  _accessTypeView.Fill(_accessType);
  FillClansList();
}

void ClanSearchWindowV2::OnEnable() {
  RecentlyUnlockedFunctionalityManager::OnInspected(RecentlyUnlockedFunctionalityManager::Feature::Clans);
  PrepareCreation(*_createClanBtn);
  // Reads the state that PrepareCreation() has just set, so it must come after it. The hint shows
  // only to players who can create a clan.
  _createClanHint->SetActive(_createClanBtn->IsInteractable());
  LocalUserClan::OnClanHasBeenSetEvent.Add(_news, [] { ClanManagerWrapper::ShowOwnClan(); });
  Search();
}

void ClanSearchWindowV2::Search() {
  // Each request keeps its own number, while `_searches` moves on with every new one.
  const int search = ++_searches;
  _waiting->SetActive(true);
  ClansAjaxManager::Instance().SearchClan({.query = std::string(Trim(_input->GetText())),
                                           .minTrophies = _minTropiesCountSelector->CurrentIndex(),
                                           .accessType = _accessType},
                                          {this, [this, search](const std::vector<std::shared_ptr<Clan>>* clans) {
                                             // If searches 1 and 2 are both under way and the
                                             // reply to 1 comes last, 1 != 2 and it is dropped.
                                             // Were it used, the list would not match the filters
                                             // on screen. The waiting sign also stays on until the
                                             // reply to the latest search.
                                             if (search != _searches) return;
                                             _waiting->SetActive(false);
                                             // A null reply empties the list, so that results of
                                             // an earlier query don't remain under the new one.
                                             _clans = clans ? *clans : std::vector<std::shared_ptr<Clan>>();
                                             FillClansList();
                                           }});
}

void ClanSearchWindowV2::FillClansList() {
  // Works on a copy, so the clans hidden by the toggle come back when it is switched off.
  std::vector<std::shared_ptr<Clan>> shown = _clans;
  if (_canJoinToggle->IsOn()) {
    std::erase_if(shown, [](const std::shared_ptr<Clan>& clan) {
      return ClanUtils::CanLocalUserEnterTheClan(clan.get()) != ClanRequestState::OK;
    });
  }
  FillList(_grid, static_cast<int>(shown.size()),
           [&](int index, ClanItemViewV2& row) { row.Fill(shown[index], &ShowClan); });
}

void ClanSearchWindowV2::OnClearInputBtnClicked() {
  _input->SetText("");
  if (!Devices::HasTouchScreen()) _input->Activate();  // on touch screens, it would open the on-screen keyboard
  Search();
}

// Resets the text and the results, but the access type, the minimum trophies and the join toggle
// keep their values. It starts no search, since OnEnable does that when the window opens.
void ClanSearchWindowV2::Clean() {
  _input->SetText("");
  _clans.clear();
  FillClansList();
}

void ClanSearchWindowV2::OnChangeClanAccessTypeBtnClicked() {
  _accessTypeChooser->ShowPanel(true);
}

void ClanSearchWindowV2::OnCreateClanBtnClicked() {
  PopupManagerV2::Instance().Show<ClanCreatePopupV2>();
}

// --- ClanTopListWindowV2

ENGINE_DESCRIBE(ClanTopListWindowV2) {
  using Self = ClanTopListWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_grid, &Self::_createClanBtn, &Self::_waiting>();
  is.Methods<&Self::OnSearchBtnClicked, &Self::OnCreateClanBtnClicked>();
}

void ClanTopListWindowV2::OnEnable() {
  RecentlyUnlockedFunctionalityManager::OnInspected(RecentlyUnlockedFunctionalityManager::Feature::Clans);
  PrepareCreation(*_createClanBtn);
  // Removes the rows of the previous opening until the reply arrives.
  FillClans({});
  LocalUserClan::OnClanHasBeenSetEvent.Add(_news, [] { ClanManagerWrapper::ShowOwnClan(); });
  Load();
}

void ClanTopListWindowV2::Load() {
  _waiting->SetActive(true);
  // The reply is bound to `_news`, which OnDisable ends, and not to `this` as in Search().
  ClansAjaxManager::Instance().GetClansList({_news, [this](const std::vector<std::shared_ptr<Clan>>* clans) {
                                               _waiting->SetActive(false);
                                               // A null reply leaves the present rows in place,
                                               // unlike in the search window.
                                               if (clans) FillClans(*clans);
                                             }});
}

void ClanTopListWindowV2::FillClans(const std::vector<std::shared_ptr<Clan>>& clans) {
  const ClanItemViewV2::OnClicked send = {this, [this](ClanItemViewV2& row) {
                                            const Ref<ClanItemViewV2> asked = &row;
                                            const auto onDone = [this, asked, id = row.ClanModel().ClanID](auto state) {
                                              // After a refusal, the list is probably out of date.
                                              if (state != ClanRequestState::OK && Owner().IsActive()) return Load();
                                              // The row may be gone or show another clan by the
                                              // time the reply arrives. If it was clicked for clan
                                              // 7 and now shows clan 9, the ids differ and it is
                                              // left alone.
                                              if (asked && asked->ClanModel().ClanID == id) {
                                                asked->SetAlreadySentRequest(state == ClanRequestState::OK);
                                              }
                                            };
                                            ClanManagerWrapper::SendEntranceRequest(row.ClanModel(), {this, onDone});
                                          }};
  FillList(_grid, static_cast<int>(clans.size()), [&](int index, ClanItemViewV2& row) {
    row.Fill(clans[index], &ShowClan, send);
    // The place is the position in the reply, counted from 1; nothing is sorted here.
    row.FillPlaceLabel(index + 1);
  });
}

void ClanTopListWindowV2::OnSearchBtnClicked() {
  WindowsManagerV2& windows = *WindowsManagerV2::Instance();
  // Before the window opens, because it searches at once.
  dynamic_cast<ClanSearchWindowV2&>(*windows.FindWindow(WindowType::ClanSearch)).Clean();
  windows.Show(WindowType::ClanSearch);
}

void ClanTopListWindowV2::OnCreateClanBtnClicked() {
  PopupManagerV2::Instance().Show<ClanCreatePopupV2>();
}
