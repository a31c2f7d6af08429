#pragma once

#include <functional>

namespace engine {
class Object;
}

// For lists that are refilled as a whole: what to do after anything about the friends, the requests or their talks has
// changed. It ends with the owner, as engine::Subscriptions has it.
void FollowFriends(const engine::Object* owner, const std::function<void()>& refresh);

// The same for the player's squad: its members, its options, and who is invited.
void FollowSquad(const engine::Object* owner, const std::function<void()>& refresh);
// And for who of the player's clan is there.
void FollowClanPresence(const engine::Object* owner, const std::function<void()>& refresh);
