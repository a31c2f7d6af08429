/*
 * Turns joins and leaves into translated lines, stamps them with the game time, writes them to the
 * log and keeps the latest ones.
 */
#include "game/social/BattleChat.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/text/Localisation.h"

using namespace engine;

namespace {

std::string TranslateWithName(const std::string& userName, const char* term) {
  return Localisation::Translate(term, {{"NAME", userName}});
}

}  // namespace

void BattleChat::UserJoined(const std::string& userName, BattleTeam team) {
  const bool isRed = team == BattleTeam::Swat, isBlue = team == BattleTeam::Terror;
  const char* const term = isRed    ? "BattleChat/joinedRedSquad"
                           : isBlue ? "BattleChat/joinedBlueSquad"
                                    : "BattleChat/joinedBattle";
  // A team other than the two squads is stored as 0, the value for no team.
  Instance().Add({userName, TranslateWithName(userName, term), MessageType::JOINED,
                  static_cast<int16_t>(isRed || isBlue ? static_cast<int>(team) : 0)});
}

void BattleChat::UserLeave(const std::string& userName) {
  Instance().Add({userName, TranslateWithName(userName, "BattleChat/leftBattle"), MessageType::LEAVE});
}

void BattleChat::Add(ChatMessage message) {
  message.time = Time::Now();
  Log::Info("[BattleChat] {0}", message.message);
  _messages.push_back(std::move(message));
  // Each call adds one line, so dropping one is enough: the 201st pushes out the oldest.
  if (_messages.size() > kMaxStoredLines) _messages.pop_front();
}
