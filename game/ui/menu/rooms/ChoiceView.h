#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"
#include "game/net/servers/ServerConfig.h"

// This folder contains the testers' window, in which they create, join and watch rooms and select servers. It is
// available to players with the permission to create maps.

namespace engine {
class Image;
class Text;
}  // namespace engine

// An option of a group, with a frame around the selected one (template "Menu/Choice").
class ChoiceView : public engine::Component {
 public:
  void Fill(std::string_view caption, bool isSelected, engine::Callback<> onClicked);
  void OnItemClicked() { _onClicked(); }
  static void Describe(engine::ClassBuilder<ChoiceView>& is);

 private:
  engine::Ref<engine::Text> _label;
  engine::Ref<engine::SceneObject> _selection;
  engine::Callback<> _onClicked;
};

// A game mode for a new room. Cannot be selected if it is locked.
class CreateRoomTabModeItemV2 : public ChoiceView {
 public:
  void Fill(GameModeType mode, bool isSelected, bool isLocked, engine::Callback<> onClicked);
  static void Describe(engine::ClassBuilder<CreateRoomTabModeItemV2>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::SceneObject> _lockSprite;
};

class ServerViewItemV2 : public ChoiceView {
 public:
  void Fill(const ServerConfig& server, bool isSelected, engine::Callback<> onClicked);
  static std::string TextOf(const ServerConfig& server);
  static void Describe(engine::ClassBuilder<ServerViewItemV2>& is);
};
