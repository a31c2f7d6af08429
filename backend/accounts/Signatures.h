#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/wire/Value.h"

namespace backend {

std::string RandomText();  // a new secret of random hexadecimal digits

// Signs messages that one server sends to another through the client. The client can neither change such a text, nor
// give it to another player, nor use it twice.
class Signatures {
 public:
  explicit Signatures(std::string key = RandomText()) : _key(std::move(key)) {}

  // Returns a signed text for this account. It is only valid for one purpose, usually an operation: "GM.SetUserName" is
  // the operation SetUserName of the application "GM".
  std::string Sign(int account, std::string_view purpose, const engine::Dictionary& content = {});
  // Returns the signed content. Returns nothing if the signature is invalid, or made for another account or purpose.
  std::optional<engine::Dictionary> Read(std::string_view text, int account, std::string_view purpose) const;
  // How many redeemed texts are remembered for each account.
  static constexpr size_t kMaxRedeemed = 128;
  // Like Read, but each text can be redeemed only once. A text also expires when its account has redeemed
  // `kMaxRedeemed` newer ones.
  std::optional<engine::Dictionary> Redeem(std::string_view text, int account, std::string_view purpose);

 private:
  std::optional<engine::Dictionary> Open(std::string_view text, int account, std::string_view purpose) const;
  std::string SignatureOf(std::string_view bytes) const;

  const std::string _key;
  int64_t _lastNumber = 0;  // number of the latest signed text; makes each text unique
  // by account: numbers of the redeemed texts, ascending; only the highest are kept
  std::map<int, std::vector<int64_t>> _redeemed;
};

}  // namespace backend
