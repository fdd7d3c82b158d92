#include "Certificate.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/stat.h>

#include <filesystem>
#include <memory>
#include <stdexcept>

template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;

static void Extend(X509* certificate, int kind, const char* value) {
    const Held<X509_EXTENSION> extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value), &X509_EXTENSION_free);
    X509_add_ext(certificate, extension.get(), -1);
}

static Held<X509> Make(EVP_PKEY* key) {
    constexpr long tenYears = 10L * 365 * 24 * 3600;
    Held<X509> certificate(X509_new(), &X509_free);
    X509_set_version(certificate.get(), 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -24 * 3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), tenYears);
    X509_set_pubkey(certificate.get(), key);
    X509_NAME* const name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    Extend(certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
    Extend(certificate.get(), NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    X509_sign(certificate.get(), key, EVP_sha256());
    return certificate;
}

Certificate Certificate::In(const std::string& folder) {
    Certificate files{folder + "/services.pem", folder + "/services.key"};
    if (std::filesystem::exists(files.certificateFile) && std::filesystem::exists(files.keyFile)) return files;

    const Held<EVP_PKEY> key(EVP_EC_gen("P-256"), &EVP_PKEY_free);
    const Held<X509> certificate = Make(key.get());
    const mode_t before = umask(077);  // nobody else reads the key
    const std::unique_ptr<FILE, int (*)(FILE*)> keyFile(fopen(files.keyFile.c_str(), "w"), &fclose), certificateFile(fopen(files.certificateFile.c_str(), "w"), &fclose);
    umask(before);
    if (!keyFile || !certificateFile) throw std::runtime_error("no certificate can be written to " + folder);
    PEM_write_PrivateKey(keyFile.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_X509(certificateFile.get(), certificate.get());
    return files;
}
