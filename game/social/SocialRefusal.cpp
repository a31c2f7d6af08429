#include "game/social/SocialRefusal.h"

#include "engine/base/Log.h"
#include "game/core/diagnostics/GameError.h"

using namespace engine;

void ShowSocialRefusal(social::ReturnCode returnCode, const std::string& details) {
  using enum social::ReturnCode;
  Log::Error("[SocialRefusal] ReturnCode={0}, {1}", returnCode, details);
  const char* text = "Errors/Social_SystemError";
  if (returnCode == UserNotFound) text = "Errors/Social_UserNotFound";
  if (returnCode == InvalidOperation) text = "Errors/Social_InvalidOperation";
  if (returnCode == SquadAlreadyExist) text = "Errors/Squad_SquadAlreadyExist_desc";
  if (returnCode == SquadNotExist) text = "Errors/Squad_SquadNotExist_desc";
  if (returnCode == SquadMemberLimit) text = "Errors/Squad_SquadMemberLimit_desc";
  ShowGameError({.text = text});
}
