#pragma once

namespace engine {

// Delivers the local replies whose `delaySeconds` is infinite. For tools that decide at which moment a reply arrives.
void DeliverHeldReplies();

}  // namespace engine
