/*
 * Sees to it that a certificate in PEM form for the given address lies beside the server's key,
 * and returns the paths of both files. Get fetches the key, waits for its turn, and tests the file
 * with AreGood; only if that fails does Make build a new certificate, signed with the very key it
 * is for.
 */
#include "Certificate.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <stdexcept>

#include "Dal/DAL/ServerKey.h"
#include "Engine/Data/Files.h"

// Held fits the OpenSSL functions that free and return nothing. BIO_free returns an int, so Memory
// needs a type of its own.
template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;
using Memory = std::unique_ptr<BIO, int (*)(BIO*)>;

static void Extend(X509* certificate, int kind, const char* value) {
    // X509_add_ext stores a copy, so this one is still ours to free. The -1 puts it at the end.
    const Held<X509_EXTENSION> extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value), &X509_EXTENSION_free);
    X509_add_ext(certificate, extension.get(), -1);
}

static Held<X509> Make(EVP_PKEY* key, const std::string& address, const std::string& comment) {
    Held<X509> certificate(X509_new(), &X509_free);
    // Versions count from 0: a 2 means X.509 version 3, the first that knows extensions.
    X509_set_version(certificate.get(), 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    // It holds whatever the clock of this machine says, today and later.
    ASN1_TIME_set_string_X509(X509_getm_notBefore(certificate.get()), "19700101000000Z");
    ASN1_TIME_set_string_X509(X509_getm_notAfter(certificate.get()), "99991231235959Z");
    X509_set_pubkey(certificate.get(), key);
    X509_NAME* const name = X509_get_subject_name(certificate.get());
    const auto* const host = reinterpret_cast<const unsigned char*>("localhost");
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, host, -1, -1, 0);
    // Issuer and subject are the same, as the certificate vouches for itself.
    X509_set_issuer_name(certificate.get(), name);
    Extend(certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
    Extend(certificate.get(), NID_subject_alt_name, ("DNS:localhost,IP:127.0.0.1,IP:" + address).c_str());
    if (!comment.empty()) Extend(certificate.get(), NID_netscape_comment, comment.c_str());
    // The signature covers all that was set before, so nothing may be added after it.
    X509_sign(certificate.get(), key, EVP_sha256());
    return certificate;
}

// Whether both can be read, belong together and hold today, for this address.
static bool AreGood(const std::string& certificateText, const std::string& keyText, const std::string& address) {
    // Such a BIO reads from the string without copying it, so both texts must outlive it.
    const Memory certificateFile(BIO_new_mem_buf(certificateText.data(), int(certificateText.size())), &BIO_free);
    const Memory keyFile(BIO_new_mem_buf(keyText.data(), int(keyText.size())), &BIO_free);
    const Held<X509> certificate(PEM_read_bio_X509(certificateFile.get(), nullptr, nullptr, nullptr), &X509_free);
    const Held<EVP_PKEY> key(PEM_read_bio_PrivateKey(keyFile.get(), nullptr, nullptr, nullptr), &EVP_PKEY_free);
    // An empty or damaged text gives a null pointer here, so a missing file simply leads to a new
    // certificate.
    if (!certificate || !key || X509_check_private_key(certificate.get(), key.get()) != 1) return false;
    // The comparison gives 0 for a date that can't be read, and then neither test passes.
    const bool hasBegun = X509_cmp_current_time(X509_get0_notBefore(certificate.get())) < 0;
    const bool stillHolds = X509_cmp_current_time(X509_get0_notAfter(certificate.get())) > 0;
    return hasBegun && stillHolds && X509_check_ip_asc(certificate.get(), address.c_str(), 0) == 1;
}

static std::string TextOf(const Memory& file) {
    char* text = nullptr;
    const long size = BIO_get_mem_data(file.get(), &text);
    // The memory belongs to the BIO, so the text is copied before that goes.
    return {text, size_t(size)};
}

Certificate Certificate::Get(const std::string& address) {
    static const char* const name = "services.pem";
    const DAL::ServerKey kept = DAL::ServerKey::Keep();
    const std::string& keyText = kept.Text();
    const Certificate files{Files::Folder() / name, Files::Folder() / DAL::ServerKey::File};
    const Files::Turn turn;  // of several services that start at the same time one makes it
    if (AreGood(Files::Read(name).value_or(""), keyText, address)) return files;

    const Memory keyFile(BIO_new_mem_buf(keyText.data(), int(keyText.size())), &BIO_free);
    const Memory file(BIO_new(BIO_s_mem()), &BIO_free);
    const Held<EVP_PKEY> key(PEM_read_bio_PrivateKey(keyFile.get(), nullptr, nullptr, nullptr), &EVP_PKEY_free);
    PEM_write_bio_X509(file.get(), Make(key.get(), address, kept.Vouchers()).get());
    if (!Files::Write(name, TextOf(file)))
        throw std::runtime_error("no certificate can be written to " + Files::Folder().string());
    return files;
}
