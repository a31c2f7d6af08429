/*
 * Recognizes long hexadecimal runs as secrets, and finds traces of them in files. Secrets are
 * remembered as 64-bit numbers of sixteen digits each, and a file's runs are compared in the same
 * form, so upper and lower case match. A search knows only the secrets added before it.
 */
#include "tools/soak/Secrets.h"

#include <charconv>
#include <fstream>

namespace soak {

namespace {

constexpr size_t kPieceLength = 16, kMinLength = 32, kSignatureLength = 64;

std::vector<std::string_view> FindHexRuns(std::string_view text, size_t shortest) {
  std::vector<std::string_view> rows;
  for (size_t begin = 0, end = 0; begin < text.size(); begin = ++end) {
    while (end < text.size() && std::isxdigit(static_cast<unsigned char>(text[end]))) ++end;
    if (end - begin >= shortest) rows.push_back(text.substr(begin, end - begin));
  }
  return rows;
}

uint64_t PieceAt(std::string_view row, size_t at) {
  uint64_t piece = 0;
  std::from_chars(row.data() + at, row.data() + at + kPieceLength, piece, 16);
  return piece;
}

}  // namespace

std::vector<std::string_view> Secrets::In(std::string_view reply) {
  std::vector<std::string_view> secrets = FindHexRuns(reply, kMinLength);
  // Leaves out the registration's id, which is useless without its token.
  std::erase_if(secrets,
                [&](auto row) { return reply.substr(0, row.data() - reply.data()).ends_with(R"("reguid":")"); });
  for (std::string_view& secret : secrets) secret = secret.substr(0, kSignatureLength);
  return secrets;
}

void Secrets::Add(std::string_view secret) {
  ++_count;
  // Cuts at multiples of 16 and drops a shorter rest: 40 digits give pieces at 0 and 16.
  for (size_t at = 0; at + kPieceLength <= secret.size(); at += kPieceLength) _pieces.insert(PieceAt(secret, at));
}

int Secrets::FirstLineIn(const std::filesystem::path& file) const {
  std::ifstream lines(file);
  int number = 1;
  for (std::string line; std::getline(lines, line); ++number) {
    for (const std::string_view row : FindHexRuns(line, kPieceLength)) {
      // Tries every offset, because other digits may precede a secret or its beginning may be cut
      // off, which shifts its pieces.
      for (size_t at = 0; at + kPieceLength <= row.size(); ++at) {
        if (_pieces.contains(PieceAt(row, at))) return number;
      }
    }
  }
  return 0;
}

}  // namespace soak
