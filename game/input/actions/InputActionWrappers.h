#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "game/input/actions/IInputActionsHandler.h"

namespace engine {
class InputActionMap;
}

// Connects an action map to its handler. A disabled map keeps its subscriptions, but raises no events.
class BaseInputActionWrapper : public engine::Object {
 public:
  explicit BaseInputActionWrapper(engine::InputActionMap& map);

  const std::string& Name() const;
  bool Enabled() const;
  void Enable();
  void Disable();
  void TakeOver(const BaseInputActionWrapper& from);  // buttons held in `from` count as held in this action map, too

  virtual void Subscribe() = 0;
  void Unsubscribe();

 protected:
  engine::Ref<engine::InputActionMap> _inputActions;
};

// Connects an action map for playing (battle, tutorial or killstreak) to the handler of the input actions.
class Player_InputActionWrapper : public BaseInputActionWrapper {
 public:
  Player_InputActionWrapper(engine::InputActionMap& map, IInputActionsHandler& handler)
      : BaseInputActionWrapper(map), _inputActionsHandler(&handler) {}
  void Subscribe() override;

 private:
  engine::Ref<IInputActionsHandler> _inputActionsHandler;
};

class Spectator_InputActionWrapper : public Player_InputActionWrapper {
 public:
  Spectator_InputActionWrapper(engine::InputActionMap& map, IInputActionsHandlerForSpectator& handler)
      : Player_InputActionWrapper(map, handler), _inputActionsHandlerForSpectator(&handler) {}
  void Subscribe() override;

 private:
  engine::Ref<IInputActionsHandlerForSpectator> _inputActionsHandlerForSpectator;
};

// The action map of an open popup. If a popup has keys of its own, a derived class has an event for each of them. Most
// popups need no event for the back key, because PopupManagerV2 handles it.
class UI_BaseInputActionWrapper : public BaseInputActionWrapper {
 public:
  using BaseInputActionWrapper::BaseInputActionWrapper;

 protected:
  void ForwardAction(std::string_view action, const engine::Event<>& event);
};

struct UI_Default_InputActionWrapper : UI_BaseInputActionWrapper {
  using UI_BaseInputActionWrapper::UI_BaseInputActionWrapper;
  void Subscribe() override {}
};

struct UI_TabScoresPopup_InputActionWrapper : UI_BaseInputActionWrapper {
  using UI_BaseInputActionWrapper::UI_BaseInputActionWrapper;
  void Subscribe() override { ForwardAction("ClosePopup", OnTabScorePopupCloseInputActionPerformedEvent); }
  engine::Event<> OnTabScorePopupCloseInputActionPerformedEvent;
};

struct UI_GameMenuPopup_InputActionWrapper : UI_BaseInputActionWrapper {
  using UI_BaseInputActionWrapper::UI_BaseInputActionWrapper;
  void Subscribe() override { ForwardAction("ClosePopup", OnGameMenuPopupCloseInputActionPerformedEvent); }
  engine::Event<> OnGameMenuPopupCloseInputActionPerformedEvent;
};

struct UI_SettingsPopup_InputActionWrapper : UI_BaseInputActionWrapper {
  using UI_BaseInputActionWrapper::UI_BaseInputActionWrapper;
  void Subscribe() override { ForwardAction("ClosePopup", OnSettingsPopupCloseInputActionPerformedEvent); }
  engine::Event<> OnSettingsPopupCloseInputActionPerformedEvent;
};

struct UI_ChatPopup_InputActionWrapper : UI_BaseInputActionWrapper {
  using UI_BaseInputActionWrapper::UI_BaseInputActionWrapper;
  void Subscribe() override { ForwardAction("ClosePopup", OnChatPopupCloseInputActionPerformedEvent); }
  engine::Event<> OnChatPopupCloseInputActionPerformedEvent;
};

struct UI_RespawnPopup_InputActionWrapper : UI_BaseInputActionWrapper {
  using UI_BaseInputActionWrapper::UI_BaseInputActionWrapper;
  void Subscribe() override;
  engine::Event<> OnRespawnPopupSpawnInputActionPerformedEvent, OnRespawnPopupKit1InputActionPerformedEvent,
      OnRespawnPopupKit2InputActionPerformedEvent, OnRespawnPopupKit3InputActionPerformedEvent,
      OnRespawnPopupKit4InputActionPerformedEvent, OnRespawnPopupKit5InputActionPerformedEvent;
  engine::Event<> OnRespawnPopupScoresInputActionPerformedEvent, OnRespawnPopupMenuInputActionPerformedEvent;
};
