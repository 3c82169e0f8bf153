#pragma once

#include <memory>
#include <string>
#include <vector>

#include <openssl/types.h>

namespace server {

template <auto function>
struct Free {
    template <class T>
    void operator()(T* object) const
    {
        function(object);
    }
};

/// A certificate and its key, made while the program runs: none is kept in a file.
struct Identity {
    std::shared_ptr<X509> certificate;
    std::shared_ptr<EVP_PKEY> key;

    /// The certificate as text, for clients that shall trust it.
    std::string pem() const;
};

/// For whom a certificate is, and how long it holds, counted in days from now.
struct Subject {
    std::vector<std::string> hosts = {"localhost", "127.0.0.1"};
    int validFrom = -1;
    int validUntil = 3650;
};

/// Signs certificates that those who trust its own will trust.
class Authority {
public:
    Authority();

    Identity issue(const Subject& subject = {}) const;
    std::string pem() const { return identity_.pem(); }

private:
    Identity identity_;
};

/// Trusted by nobody.
Identity selfSigned(const Subject& subject = {});

} // namespace server
