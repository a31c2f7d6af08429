#pragma once

#include <string>

#include "game/net/protocol/SocialProtocol.h"

// Shows a localised popup with the reason why the social server refused a request. `details` are for the log.
void ShowSocialRefusal(social::ReturnCode returnCode, const std::string& details);
