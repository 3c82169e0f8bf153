#include "framework/core/net/GX_ssl.h"

#include "framework/core/io/File.h"
#include "server/http/Certificate.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>

using namespace gorvanBase::IO;

namespace {

/// Enciphered with the pass phrase "lantern".
std::string keyText(const server::Identity& identity)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new(BIO_s_mem()), BIO_free);
    const std::string phrase = "lantern";
    PEM_write_bio_PrivateKey(out.get(), identity.key.get(), EVP_aes_128_cbc(),
                             reinterpret_cast<const unsigned char*>(phrase.data()), int(phrase.size()),
                             nullptr, nullptr);
    char* text = nullptr;
    const long length = BIO_get_mem_data(out.get(), &text);
    return std::string(text, size_t(length));
}

/// Whether a client accepts the certificate that a server shows it.
bool accepts(SSL_CTX& client, SSL_CTX& server)
{
    const std::unique_ptr<SSL, decltype(&SSL_free)> asks(SSL_new(&client), SSL_free),
        answers(SSL_new(&server), SSL_free);
    BIO *one = nullptr, *other = nullptr;
    BIO_new_bio_pair(&one, 0, &other, 0);
    SSL_set_bio(asks.get(), one, one);
    SSL_set_bio(answers.get(), other, other);
    SSL_set_connect_state(asks.get());
    SSL_set_accept_state(answers.get());
    for (int i = 0; i < 10 && !SSL_is_init_finished(asks.get()); ++i) {
        SSL_do_handshake(asks.get());
        SSL_do_handshake(answers.get());
    }
    ERR_clear_error();
    return SSL_is_init_finished(asks.get());
}

} // namespace

TEST(Ssl, AContextTakesACertificateAndOnlyItsOwnKey)
{
    const TemporaryFolder folder;
    const server::Identity own = server::selfSigned(), other = server::selfSigned();
    File::write(folder / "own.pem", own.pem());
    File::write(folder / "own.key", keyText(own));
    File::write(folder / "other.key", keyText(other));

    const GXSslContext context = GX_ssl_create_ssl_ctx();
    ASSERT_TRUE(context);
    EXPECT_TRUE(GX_ssl_load_ca(*context, folder / "own.pem", 2));
    EXPECT_TRUE(GX_ssl_load_private_key(*context, folder / "own.key", "lantern"));
    EXPECT_EQ(GX_ssl_get_last_error(), "");

    EXPECT_FALSE(GX_ssl_load_private_key(*context, folder / "own.key", "candle"));
    EXPECT_NE(GX_ssl_get_last_error(), "");
    EXPECT_FALSE(GX_ssl_load_private_key(*context, folder / "other.key", "lantern"));
    EXPECT_FALSE(GX_ssl_load_ca(*context, folder / "missing.pem", 2));
    EXPECT_FALSE(GX_ssl_create_ssl_ctx(0, "no such cipher"));
    GX_ssl_get_last_error();
}

TEST(Ssl, OnlyTrustedCertificatesAreAccepted)
{
    const TemporaryFolder folder;
    const auto contextOf = [&](const server::Identity& identity) {
        File::write(folder / "a.pem", identity.pem());
        File::write(folder / "a.key", keyText(identity));
        GXSslContext context = GX_ssl_create_ssl_ctx();
        EXPECT_TRUE(GX_ssl_load_ca(*context, folder / "a.pem", 2));
        EXPECT_TRUE(GX_ssl_load_private_key(*context, folder / "a.key", "lantern"));
        return context;
    };
    const server::Identity one = server::selfSigned();
    const GXSslContext client = contextOf(one), friendly = contextOf(one),
                       stranger = contextOf(server::selfSigned());
    EXPECT_TRUE(accepts(*client, *friendly));
    EXPECT_FALSE(accepts(*client, *stranger));

    constexpr time_t kYear = 365 * 24 * 60 * 60;
    X509_VERIFY_PARAM_set_time(SSL_CTX_get0_param(client.get()), time(nullptr) + kYear);
    EXPECT_TRUE(accepts(*client, *friendly)) << "a game may stay open for so long";
}

TEST(Ssl, ATimeBecomesText)
{
    const std::unique_ptr<ASN1_TIME, decltype(&ASN1_TIME_free)> time(ASN1_TIME_set(nullptr, 1768046400),
                                                                     ASN1_TIME_free);
    EXPECT_EQ(GX_ssl_asn1time_to_string(*time), "Jan 10 12:00:00 2026 GMT");
}
