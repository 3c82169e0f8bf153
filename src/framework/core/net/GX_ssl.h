#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include <openssl/types.h>

/// TLS for a host that opens its own connections. Requests of the game go through WebRequest.

struct GX_ssl_delete_ssl_ctx {
    void operator()(SSL_CTX* context) const;
};
using GXSslContext = std::unique_ptr<SSL_CTX, GX_ssl_delete_ssl_ctx>;

/// The ends of a connection agree on the newest protocol that both know. `options` are OpenSSL's; empty
/// `ciphers` leave its own choice. Null when no cipher has such a name.
GXSslContext GX_ssl_create_ssl_ctx(uint64_t options = 0, const std::string& ciphers = "");

/// Shows the certificates of a PEM file to the other end. Another certificate is refused from now on unless
/// these have signed it, over at most `depth` others.
bool GX_ssl_load_ca(SSL_CTX& context, const std::string& file, int depth);
/// False also when the key doesn't belong to the certificate that was loaded before.
bool GX_ssl_load_private_key(SSL_CTX& context, const std::string& file, const std::string& passPhrase);

/// As "Jan 10 12:00:00 2026 GMT"; empty for a broken time.
std::string GX_ssl_asn1time_to_string(const ASN1_TIME& time);
/// Why the last call on this thread failed, and forgets it; empty when none did.
std::string GX_ssl_get_last_error();
