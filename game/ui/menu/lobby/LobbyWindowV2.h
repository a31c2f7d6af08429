#pragma once

#include <optional>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/lobby/LobbyOffers.h"

// This folder is the menu's first window: the fighter, his kit, offers and badges.

class BankSetPack;
class ButtonWithLimitedAccessV2;

namespace engine {
class Image;
}

// The home screen: the battle button with the chosen mode, and the ways to everything else.
//
// Its template, "Menu/Lobby", is the list of what it has. A button that only opens a window calls "Open" with its type;
// its level lock is a row of `locks` and its count a LobbyBadge. A panel is a component of its own that fills itself
// when it wakes, as LobbyKitPanel does.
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
  // A button that opens at the level of its window.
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
  void OnContactsBtnClicked();  // the quests
  void OnClanListBtnClicked();
  void OnSquadBtnClicked();

  ModesBtnView _modesBtn;
  std::vector<Lock> _locks;
  engine::Ref<engine::SceneObject> _battleModesBtnGO;  // for those who may make rooms
  engine::Ref<engine::Text> _battleModesBtnLabel;

  std::optional<LobbyOffers> _offers;
  engine::RoutineHandle _lobbyPopups;
  bool _bannedUserPopupShowed = false, _warningDeletePopupShowed = false;
};
