#pragma once

#include "backend/Rules.h"

// What a player is given for what he has reached, by the rules of the game-logic server's operations. A claim names
// what it is about, never "the next one": so it is carried out once.
namespace backend {

ErrorInfo::CODE ConfirmLevel(const Change& change);  // ConfirmSEvent; its subject is the event's id

}  // namespace backend
