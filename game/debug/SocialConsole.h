#pragma once

#include <string>

#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

// Console commands for dealing with other players: clan chat, squads and friend requests.
class SocialConsole : public engine::Component {
 public:
  void OnStart() override;

 private:
  engine::ConsoleVariable<int> _otherUser{"OtherUser", 0};  // user id of the player for the commands
  engine::ConsoleVariable<std::string> _chatText{"ChatText", "Hello"};
  engine::ConsoleVariable<int> _clanLogo{"ClanLogo", 1};
  int _invitingSquad = 0;  // id of the squad that last invited the player
};
