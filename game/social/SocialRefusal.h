#pragma once

#include <string>

#include "game/net/protocol/SocialProtocol.h"

// Tells the player in his language why the social server refused something. `details` are for the log.
void ShowSocialRefusal(social::ReturnCode returnCode, const std::string& details);
