#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"
#include "game/net/servers/ServerConfig.h"

// This folder has the testers' window of custom rooms: they make them, join them, watch them and choose servers. It
// opens to players who may make maps.

namespace engine {
class Image;
class Text;
}  // namespace engine

// One of several things to choose from: a caption, and a frame around the one that holds. "Menu/Choice".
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

// A mode that a room can be made of. One that the player's level keeps closed cannot be chosen.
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
