#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/wire/Value.h"

namespace backend {

std::string RandomText();  // 32 digits that nobody can guess

// What one server approves and another one carries out travels through the client's hands as a signed text, which the
// client can neither change nor pass on nor use twice.
class Signatures {
 public:
  explicit Signatures(std::string key = RandomText()) : _key(std::move(key)) {}

  // `purpose` is what the text is good for, for instance "GM.113": an application's operation.
  std::string Sign(int account, std::string_view purpose, const engine::Dictionary& content = {});
  // The signed content. Nothing for a text that is not ours, or for another account or purpose.
  std::optional<engine::Dictionary> Read(std::string_view text, int account, std::string_view purpose) const;
  // The same, once. A text is void when its account has redeemed so many younger ones.
  static constexpr size_t kRemembered = 128;
  std::optional<engine::Dictionary> Redeem(std::string_view text, int account, std::string_view purpose);

 private:
  std::optional<engine::Dictionary> Open(std::string_view text, int account, std::string_view purpose) const;
  std::string SignatureOf(std::string_view bytes) const;

  const std::string _key;
  int64_t _lastNumber = 0;                        // makes each text another one
  std::map<int, std::vector<int64_t>> _redeemed;  // by account: the highest numbers, in order
};

}  // namespace backend
