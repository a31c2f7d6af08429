#pragma once

#include <optional>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/lobby/LobbyOffers.h"

// This folder contains the lobby, the menu's first window, with its panels, offers and badges.

class BankSetPack;
class ButtonWithLimitedAccessV2;

namespace engine {
class Image;
}

// The lobby: the battle button with the selected mode, and the buttons for all other windows.
//
// The template "Menu/Lobby" lists its parts. A button that only opens a window calls "Open" with the window's type. If
// the window needs a level, add a row to `locks`; for a number on the button, add a LobbyBadge. Each panel is a
// separate component that fills itself when it is enabled, as LobbyKitPanel does.
class LobbyWindowV2 : public WindowBaseV2 {
 public:
  GameModeType SelectedMode() const { return _modesBtn.SelectedMode; }
  void OnBattleBtnClicked();

  // The mode that the battle button starts.
  struct ModesBtnView {
    void Fill();

    engine::Ref<engine::Image> modeIco, modeTint;
    engine::Ref<engine::LocalisedText> modeLabel;
    GameModeType SelectedMode = GameModeType::NONE;
    static void Describe(engine::ClassBuilder<ModesBtnView>& is);
  };
  // A button that is locked until the player reaches the level of its window.
  struct Lock {
    engine::Ref<ButtonWithLimitedAccessV2> button;
    WindowType window = WindowType::None;
    static void Describe(engine::ClassBuilder<Lock>& is);
  };

  void Preload() override;
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<LobbyWindowV2>& is);

 private:
  void UpdateLimitedAccessButtonsStates();
  void UpdateBattleModesBtnState();
  void ShowAccountWarnings();

  void OfferPacks();
  void OnPackBought(BankSetPack& pack, bool isBought);

  void Open(WindowType type);
  void OnShopBtnClicked();
  void OnContactsBtnClicked();  // opens the quests
  void OnClanListBtnClicked();
  void OnSquadBtnClicked();

  ModesBtnView _modesBtn;
  std::vector<Lock> _locks;
  engine::Ref<engine::SceneObject> _battleModesBtnGO;  // only for testers with the permission to create rooms
  engine::Ref<engine::Text> _battleModesBtnLabel;

  std::optional<LobbyOffers> _offers;
  engine::RoutineHandle _lobbyPopups;
  bool _bannedUserPopupShowed = false, _warningDeletePopupShowed = false;
};
