/*
 * Turns a dictionary into a hexadecimal text that only the holder of the key can produce, and
 * turns it back. Sign wraps the content in a table with a running number, the account and the
 * purpose, and puts an HMAC-SHA256 of the encoded table in front. Read and Redeem both go through
 * Open, which checks the signature before it decodes anything. Redeem then compares the number
 * with those remembered for the account.
 */
#include "backend/accounts/Signatures.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <stdexcept>

#include "engine/text/Hex.h"
#include "engine/wire/Encoding.h"

using namespace engine;

namespace backend {

namespace {

enum SignatureKey : uint8_t { kNumber = 1, kSignedAccount, kPurpose, kContent };
// SHA-256 gives 32 bytes, which ToHex writes as 64 digits.
constexpr size_t kSignatureSize = 64;

// Returns an empty string if OpenSSL cannot parse the digits.
std::string FromHex(const std::string& text) {
  long size = 0;
  unsigned char* const bytes = OPENSSL_hexstr2buf(text.c_str(), &size);
  if (!bytes) return {};
  const std::string result(reinterpret_cast<char*>(bytes), static_cast<size_t>(size));
  OPENSSL_free(bytes);
  return result;
}

}  // namespace

std::string RandomText() {
  std::string bytes(16, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), 16) != 1) throw std::runtime_error("no random bytes");
  return ToHex(bytes);
}

std::string Signatures::SignatureOf(std::string_view content) const {
  unsigned char signature[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  HMAC(EVP_sha256(), _key.data(), static_cast<int>(_key.size()), reinterpret_cast<const unsigned char*>(content.data()),
       content.size(), signature, &size);
  return ToHex({reinterpret_cast<char*>(signature), size});
}

std::string Signatures::Sign(int account, std::string_view purpose, const Dictionary& content) {
  ByteWriter writer;
  WireEncoding::Write(
      Dictionary{{kNumber, ++_lastNumber}, {kSignedAccount, account}, {kPurpose, purpose}, {kContent, content}},
      writer);
  return SignatureOf(writer.Bytes()) + ToHex(writer.Bytes());
}

std::optional<Dictionary> Signatures::Open(std::string_view text, int account, std::string_view purpose) const {
  if (text.size() <= kSignatureSize) return std::nullopt;
  const std::string bytes = FromHex(std::string(text.substr(kSignatureSize)));
  // The size check above guarantees 64 characters to compare. CRYPTO_memcmp takes equally long
  // wherever the first difference is, so the response time does not show how many digits were
  // right.
  if (CRYPTO_memcmp(SignatureOf(bytes).data(), text.data(), kSignatureSize) != 0) return std::nullopt;
  ByteReader reader(bytes);
  const auto signedTable = WireEncoding::Read(reader).As<Dictionary>();
  if (signedTable.Get<int>(kSignedAccount) != account || signedTable.Get<std::string>(kPurpose) != purpose) {
    return std::nullopt;
  }
  return signedTable;
}

std::optional<Dictionary> Signatures::Read(std::string_view text, int account, std::string_view purpose) const {
  const std::optional<Dictionary> signedTable = Open(text, account, purpose);
  return signedTable ? std::optional(signedTable->Get<Dictionary>(kContent)) : std::nullopt;
}

std::optional<Dictionary> Signatures::Redeem(std::string_view text, int account, std::string_view purpose) {
  const std::optional<Dictionary> signedTable = Open(text, account, purpose);
  if (!signedTable) return std::nullopt;
  const auto number = signedTable->Get<int64_t>(kNumber);
  std::vector<int64_t>& redeemed = _redeemed[account];
  const auto place = std::ranges::lower_bound(redeemed, number);
  const bool isFull = redeemed.size() == kMaxRedeemed;
  // A full list has forgotten lower numbers, so a number below its lowest may have been redeemed
  // before and is refused. If the 128 numbers start at 10, then 7 is refused, while an unused 12
  // is inserted and 10 is dropped.
  if ((place != redeemed.end() && *place == number) || (isFull && place == redeemed.begin())) return std::nullopt;
  redeemed.insert(place, number);
  if (isFull) redeemed.erase(redeemed.begin());
  return signedTable->Get<Dictionary>(kContent);
}

}  // namespace backend
