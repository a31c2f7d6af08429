#include "backend/battle/Visitors.h"

namespace backend {

std::shared_ptr<Allowances> Visitors::AllowancesOf(int user) {
  std::erase_if(_allowances,
                [](const auto& entry) { return entry.second.use_count() == 1 && entry.second->AreRenewed(); });
  std::shared_ptr<Allowances>& found = _allowances[user];
  if (!found) found = std::make_shared<Allowances>();
  return found;
}

}  // namespace backend
