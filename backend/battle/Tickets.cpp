#include "backend/battle/Tickets.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/wire/Record.h"

using namespace engine;

namespace backend {

ENGINE_DESCRIBE(Ticket) {
  is.Key<&Ticket::until>(1);
  is.OptionalKey<&Ticket::mode>(2);
  is.OptionalKey<&Ticket::map>(3);
  is.OptionalKey<&Ticket::team1>(4);
  is.OptionalKey<&Ticket::team2>(5);
}

std::string Tickets::Sign(int user, battle::OperationCode operation, const Ticket& ticket) {
  return _signatures.Sign(user, Format("Battle.{0}", operation), WriteRecord(ticket));
}

std::optional<Ticket> Tickets::Read(std::string_view text, int user, battle::OperationCode operation) const {
  const std::optional<Dictionary> content = _signatures.Read(text, user, Format("Battle.{0}", operation));
  if (!content) return std::nullopt;
  Ticket ticket = ReadRecord<Ticket>(*content);
  const auto now = static_cast<uint32_t>(Time::UtcMilliseconds() / 1000);
  if (static_cast<int>(ticket.until - now) < 0) return std::nullopt;  // also right in 2038, when `until` wraps around
  return ticket;
}

}  // namespace backend
