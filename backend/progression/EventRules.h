#pragma once

#include "backend/rules/Rules.h"
#include "game/records/JsonLocalUser.h"

namespace backend {

// Event operations, which Rules.cpp lists. In the approval of an operation, `subject` is the id of the event group. If
// the player claims a reward, `items` contains the number of the step.
ErrorInfo::CODE BeginEvent(const Change& change);
ErrorInfo::CODE BeginCircularEvent(const Change& change);
ErrorInfo::CODE ClaimEventStep(const Change& change);
ErrorInfo::CODE ClaimCircularStep(const Change& change);

JSON_LocalUserTotalInfo::JSON_UserGameEventGroups EventsOf(const Account& account);
JSON_LocalUserTotalInfo::JSON_UserGameEventCircularGroups CircularEventsOf(const Account& account);

}  // namespace backend
