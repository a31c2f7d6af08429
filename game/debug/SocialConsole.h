#pragma once

#include <string>

#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

// What testers do with other players from the console: clan chat, squads and friend requests.
class SocialConsole : public engine::Component {
 public:
  void OnStart() override;

 private:
  engine::ConsoleVariable<int> _otherUser{"OtherUser", 0};  // the id of whom the actions are about
  engine::ConsoleVariable<std::string> _chatText{"ChatText", "Hello"};
  engine::ConsoleVariable<int> _clanLogo{"ClanLogo", 1};
  int _invitingSquad = 0;  // the last one
};
