/*
 * Feeds bytes into an OpenSSL digest context, which the constructor prepares and finish closes.
 */
#include "platform/services/Checksum.h"

#include <openssl/evp.h>

#include "platform/basics/Error.h"

namespace platform {

namespace {
EVP_MD_CTX* context(const std::shared_ptr<void>& state) { return static_cast<EVP_MD_CTX*>(state.get()); }
}  // namespace

// The deleter is given here because a shared_ptr<void> can't know how to free the context. Copies
// of a Checksum share one context.
Checksum::Checksum() : state_(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
  if (!state_ || !EVP_DigestInit_ex(context(state_), EVP_sha256(), nullptr)) throw Error("SHA-256 is not available");
}

void Checksum::add(std::string_view bytes) { EVP_DigestUpdate(context(state_), bytes.data(), bytes.size()); }

std::string Checksum::finish() {
  unsigned char digest[32] = {};
  EVP_DigestFinal_ex(context(state_), digest, nullptr);
  std::string digits;
  // The high half comes first, so the byte 0xa3 becomes "a3".
  for (unsigned char byte : digest) digits += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  return digits;
}

std::string checksumOf(std::string_view bytes) {
  Checksum checksum;
  checksum.add(bytes);
  return checksum.finish();
}

}  // namespace platform
