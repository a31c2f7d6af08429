#pragma once

#include <functional>

namespace engine {
class Object;
}

// Calls `refresh` after any change of friends, friend requests or private chats, until `owner` is destroyed. `refresh`
// must fill the whole view, because it does not receive what has changed.
void FollowFriends(const engine::Object* owner, const std::function<void()>& refresh);

// Like FollowFriends, for the squad's members, options and invitations.
void FollowSquad(const engine::Object* owner, const std::function<void()>& refresh);
// Like FollowFriends, for the members of the player's clan and their online states.
void FollowClanPresence(const engine::Object* owner, const std::function<void()>& refresh);
