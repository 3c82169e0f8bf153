#include "server/http/Certificate.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

namespace server {

namespace {

constexpr long kDay = 24 * 60 * 60;

std::shared_ptr<EVP_PKEY> makeKey()
{
    return {EVP_EC_gen("P-256"), EVP_PKEY_free};
}

void setName(X509_NAME* name, const std::string& commonName)
{
    const auto* bytes = reinterpret_cast<const unsigned char*>(commonName.c_str());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8, bytes, -1, -1, 0);
}

void addExtension(X509* certificate, int kind, const std::string& value)
{
    X509V3_CTX context;
    X509V3_set_ctx_nodb(&context);
    X509V3_set_ctx(&context, certificate, certificate, nullptr, nullptr, 0);
    X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value.c_str());
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
}

void setSerial(X509* certificate)
{
    uint64_t serial = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof serial);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate), serial >> 1);
}

/// An unsigned certificate with a new key.
Identity prepare(const std::string& name, int validFrom, int validUntil)
{
    Identity identity = {{X509_new(), X509_free}, makeKey()};
    X509* certificate = identity.certificate.get();
    X509_set_version(certificate, X509_VERSION_3);
    setSerial(certificate);
    X509_gmtime_adj(X509_getm_notBefore(certificate), validFrom * kDay);
    X509_gmtime_adj(X509_getm_notAfter(certificate), validUntil * kDay);
    X509_set_pubkey(certificate, identity.key.get());
    setName(X509_get_subject_name(certificate), name);
    return identity;
}

Identity prepare(const Subject& subject)
{
    Identity identity = prepare(subject.hosts.at(0), subject.validFrom, subject.validUntil);
    std::string names;
    for (const std::string& host : subject.hosts) {
        const bool isAddress = host.find_first_not_of("0123456789.:") == std::string::npos;
        names += (names.empty() ? "" : ",") + std::string(isAddress ? "IP:" : "DNS:") + host;
    }
    addExtension(identity.certificate.get(), NID_subject_alt_name, names);
    return identity;
}

void sign(const Identity& identity, const Identity& issuer)
{
    X509* certificate = identity.certificate.get();
    X509_set_issuer_name(certificate, X509_get_subject_name(issuer.certificate.get()));
    X509_sign(certificate, issuer.key.get(), EVP_sha256());
}

} // namespace

std::string Identity::pem() const
{
    const std::unique_ptr<BIO, Free<BIO_free>> text(BIO_new(BIO_s_mem()));
    PEM_write_bio_X509(text.get(), certificate.get());
    char* bytes = nullptr;
    const long length = BIO_get_mem_data(text.get(), &bytes);
    return {bytes, static_cast<size_t>(length)};
}

Authority::Authority() : identity_(prepare("Gorvan test authority", -1, 3650))
{
    addExtension(identity_.certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
    addExtension(identity_.certificate.get(), NID_key_usage, "critical,keyCertSign,cRLSign");
    sign(identity_, identity_);
}

Identity Authority::issue(const Subject& subject) const
{
    Identity identity = prepare(subject);
    sign(identity, identity_);
    return identity;
}

Identity selfSigned(const Subject& subject)
{
    Identity identity = prepare(subject);
    sign(identity, identity);
    return identity;
}

} // namespace server
