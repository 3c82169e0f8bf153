#include "framework/core/net/GX_ssl.h"

#include <algorithm>
#include <array>
#include <cstring>

#include <openssl/err.h>
#include <openssl/ssl.h>

void GX_ssl_delete_ssl_ctx::operator()(SSL_CTX* context) const
{
    SSL_CTX_free(context);
}

GXSslContext GX_ssl_create_ssl_ctx(uint64_t options, const std::string& ciphers)
{
    GXSslContext context(SSL_CTX_new(TLS_method()));
    if (!context) return nullptr;
    SSL_CTX_set_options(context.get(), options);
    if (!ciphers.empty() && SSL_CTX_set_cipher_list(context.get(), ciphers.c_str()) != 1) return nullptr;
    return context;
}

bool GX_ssl_load_ca(SSL_CTX& context, const std::string& file, int depth)
{
    SSL_CTX_set_verify(&context, SSL_VERIFY_PEER, nullptr);
    SSL_CTX_set_verify_depth(&context, depth);
    return SSL_CTX_use_certificate_chain_file(&context, file.c_str()) == 1 &&
           SSL_CTX_load_verify_locations(&context, file.c_str(), nullptr) == 1;
}

bool GX_ssl_load_private_key(SSL_CTX& context, const std::string& file, const std::string& passPhrase)
{
    const auto tellPassPhrase = [](char* out, int size, int, void* data) {
        const auto& text = *static_cast<const std::string*>(data);
        const size_t length = std::min(text.size(), size_t(size));
        std::memcpy(out, text.data(), length);
        return int(length);
    };
    SSL_CTX_set_default_passwd_cb(&context, tellPassPhrase);
    SSL_CTX_set_default_passwd_cb_userdata(&context, const_cast<std::string*>(&passPhrase));
    const bool isLoaded = SSL_CTX_use_PrivateKey_file(&context, file.c_str(), SSL_FILETYPE_PEM) == 1;
    SSL_CTX_set_default_passwd_cb(&context, nullptr);
    SSL_CTX_set_default_passwd_cb_userdata(&context, nullptr);
    return isLoaded && SSL_CTX_check_private_key(&context) == 1;
}

std::string GX_ssl_asn1time_to_string(const ASN1_TIME& time)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new(BIO_s_mem()), BIO_free);
    if (!out || ASN1_TIME_print(out.get(), &time) != 1) return "";
    char* text = nullptr;
    const long length = BIO_get_mem_data(out.get(), &text);
    return std::string(text, size_t(length));
}

std::string GX_ssl_get_last_error()
{
    const unsigned long code = ERR_peek_last_error();
    ERR_clear_error();
    if (code == 0) return "";
    std::array<char, 256> text{};
    ERR_error_string_n(code, text.data(), text.size());
    return text.data();
}
