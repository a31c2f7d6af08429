#pragma once

#include "backend/rules/Rules.h"
#include "game/records/JsonLocalUser.h"

namespace backend {

// Operations for the table in Rules.cpp. The approval's subject is the event group, and its `items` hold the step that
// is claimed.
ErrorInfo::CODE BeginEvent(const Change& change);
ErrorInfo::CODE BeginCircularEvent(const Change& change);
ErrorInfo::CODE ClaimEventStep(const Change& change);
ErrorInfo::CODE ClaimCircularStep(const Change& change);

JSON_LocalUserTotalInfo::JSON_UserGameEventGroups EventsOf(const Account& account);
JSON_LocalUserTotalInfo::JSON_UserGameEventCircularGroups CircularEventsOf(const Account& account);

}  // namespace backend
