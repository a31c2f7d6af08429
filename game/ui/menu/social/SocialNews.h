#pragma once

#include <functional>

namespace engine {
class Object;
}

// For lists that are refilled as a whole: what to do after anything about the friends, the requests or their talks has
// changed. It ends with the owner, as engine::Subscriptions has it.
void FollowFriends(const engine::Object* owner, const std::function<void()>& refresh);
