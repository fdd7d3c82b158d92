/*
 * Makes, keeps and checks the key pair by which a server is known, using OpenSSL. The file holds a
 * line naming its folder and then private keys as PEM text, the current one first. Keep loads that
 * text or writes a new one, while Beside accepts it only if it fits both its folder and a
 * certificate. Vouchers lets the older keys sign the current one, and PublicIn reads those
 * signatures back out of a certificate and checks them.
 */
#include "ServerKey.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <fstream>
#include <memory>
#include <sstream>

#include "Engine/Data/Bytes.h"
#include "Engine/Data/Files.h"
#include "Engine/Text/Text.h"

using DAL::ServerKey;

// The deleter is a plain function, so it must be given each time one is made. BIO_free returns an
// int and so needs a type of its own below.
template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;
using Key = Held<EVP_PKEY>;
using Memory = std::unique_ptr<BIO, int (*)(BIO*)>;

static const unsigned char* Raw(const std::string& bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}
// The BIO reads straight from the text without a copy, so the text must outlive it.
static Memory Open(const std::string& text) { return {BIO_new_mem_buf(text.data(), int(text.size())), &BIO_free}; }
static std::string Read(const std::filesystem::path& path) {
    std::ostringstream text;
    // A file that cannot be opened leaves the text empty.
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

// --- Keys

// The one of today comes first.
static std::vector<Key> ReadKeys(const std::string& text) {
    const Memory file = Open(text);
    std::vector<Key> keys;
    // The PEM reader skips lines before a key, so the folder line does no harm. It returns null at
    // the end or at a key it cannot read, and keys behind such a one are not reached.
    while (EVP_PKEY* const key = PEM_read_bio_PrivateKey(file.get(), nullptr, nullptr, nullptr))
        keys.emplace_back(key, &EVP_PKEY_free);
    return keys;
}
static std::string Print(EVP_PKEY* key) {
    const Memory file(BIO_new(BIO_s_mem()), &BIO_free);
    PEM_write_bio_PrivateKey(file.get(), key, nullptr, nullptr, 0, nullptr, nullptr);
    char* text = nullptr;
    const long size = BIO_get_mem_data(file.get(), &text);
    // The letters belong to the BIO; they are copied into the result before it is freed.
    return {text, size_t(size)};
}
static std::string MakeKey() { return Print(Key(EVP_EC_gen("P-256"), &EVP_PKEY_free).get()); }
// With one wrong bit it can still be read, and nobody would know this server again.
static bool FitsItsPublicHalf(EVP_PKEY* key) {
    const Held<EVP_PKEY_CTX> context(EVP_PKEY_CTX_new(key, nullptr), &EVP_PKEY_CTX_free);
    return EVP_PKEY_pairwise_check(context.get()) == 1;
}
static std::string PublicHalf(EVP_PKEY* key) {
    unsigned char* bytes = nullptr;
    // Given a null pointer, OpenSSL allocates the buffer itself, hence the OPENSSL_free. A failure
    // gives a negative size, which becomes an empty text.
    const int size = i2d_PUBKEY(key, &bytes);
    const std::string half = Bytes::ToBase64({reinterpret_cast<const char*>(bytes), size_t(std::max(size, 0))});
    OPENSSL_free(bytes);
    return half;
}

static std::string Sign(EVP_PKEY* key, const std::string& text) {
    const Held<EVP_MD_CTX> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    size_t size = 0;
    EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key);
    // The first call only asks for the greatest size. An ECDSA signature can be shorter, so the
    // second call sets the real size and the rest is cut off.
    EVP_DigestSign(context.get(), nullptr, &size, Raw(text), text.size());
    std::string signature(size, '\0');
    EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size, Raw(text), text.size());
    return Bytes::ToBase64(signature.substr(0, size));
}
static bool HasSigned(const std::string& half, const std::string& text, const std::string& signature) {
    const std::string bytes = Bytes::FromBase64(half).value_or(""), sign = Bytes::FromBase64(signature).value_or("");
    // d2i_PUBKEY moves the pointer it is given. Bytes that are no key give null, and the answer is
    // then false.
    const unsigned char* from = Raw(bytes);
    const Key key(d2i_PUBKEY(nullptr, &from, long(bytes.size())), &EVP_PKEY_free);
    const Held<EVP_MD_CTX> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    return key && EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
        EVP_DigestVerify(context.get(), Raw(sign), sign.size(), Raw(text), text.size()) == 1;
}

// --- Their file

// Its first line says for which folder it was made.
static std::string FirstLine(const std::filesystem::path& folder) { return "Made for " + Files::MarkOf(folder) + "\n"; }

// Prints the keys anew and compares every byte, so a key that is damaged or cannot be read, a
// stray letter or the line of another folder makes the text not whole.
static bool IsWhole(const std::string& text) {
    const std::vector<Key> keys = ReadKeys(text);
    std::string again = FirstLine(Files::Folder());
    for (const Key& key : keys) again += FitsItsPublicHalf(key.get()) ? Print(key.get()) : "";
    return !keys.empty() && again == text;
}

ServerKey ServerKey::Keep() {
    constexpr size_t most = 20;  // keys: those of before stand in the certificate, each with its signature
    const Files::Turn turn;      // of several services that start at the same time one makes it
    if (const auto whole = Files::ReadEither(File, &IsWhole)) return ServerKey(*whole);
    const std::string line = FirstLine(Files::Folder());
    const auto hasKeys = [](const std::string& text) { return !ReadKeys(text).empty(); };
    const std::string kept = Files::ReadEither(File, hasKeys).value_or("");
    // Keys made for this folder are kept as they stand, even if the text failed IsWhole; no new
    // key is made then.
    if (kept.starts_with(line)) return ServerKey(kept);
    const std::vector<Key> before = ReadKeys(kept);  // the oldest one stands last
    std::string text = line + MakeKey();
    // Keys A, B from another folder become C, A, B with the new key C. At most 19 older ones
    // follow it, and the oldest drop out.
    for (size_t i = 0; i < std::min(before.size(), most - 1); i++) text += Print(before[i].get());
    if (!Files::WriteTwice(File, text))
        throw std::runtime_error("no key can be written to " + Files::Folder().string());
    return ServerKey(text);
}
std::optional<ServerKey> ServerKey::Beside(const std::filesystem::path& certificate) {
    if (certificate.empty()) return {};  // the system's authorities vouch for the server
    const std::filesystem::path folder = std::filesystem::absolute(certificate).parent_path();
    const std::string text = Read(folder / File);
    const std::vector<Key> keys = ReadKeys(text);
    const std::vector<std::string> shown = PublicIn(certificate);
    // The emptiness checks come first because both lists are then read at index 0.
    const bool isIts = !keys.empty() && !shown.empty() && shown[0] == PublicHalf(keys[0].get());
    if (!isIts || !text.starts_with(FirstLine(folder))) return {};
    return ServerKey(text);
}

std::string ServerKey::Prove(const std::string& text) const { return Bytes::Hash(text, _text); }
// Reads the first key without asking, so the text must hold at least one that can be read.
std::string ServerKey::Public() const { return PublicHalf(ReadKeys(_text)[0].get()); }

// --- Certificates: behind each key of before stands its signature under the one of today.

std::string ServerKey::Vouchers() const {
    const std::vector<Key> keys = ReadKeys(_text);
    std::string all;
    // Starts behind the current key. Keys C, A, B give "A signature B signature ", in which A and
    // B have each signed the public half of C.
    for (size_t i = 1; i < keys.size(); i++)
        all += PublicHalf(keys[i].get()) + " " + Sign(keys[i].get(), PublicHalf(keys[0].get())) + " ";
    return all;
}
std::vector<std::string> ServerKey::PublicIn(const std::filesystem::path& certificate) {
    const std::string pem = Read(certificate);
    const Memory file = Open(pem);
    const Held<X509> read(PEM_read_bio_X509(file.get(), nullptr, nullptr, nullptr), &X509_free);
    // This pointer is borrowed from the certificate and must not be freed.
    EVP_PKEY* const key = read ? X509_get0_pubkey(read.get()) : nullptr;
    if (!key) return {};
    std::vector<std::string> all{PublicHalf(key)};
    void* const found = X509_get_ext_d2i(read.get(), NID_netscape_comment, nullptr, nullptr);
    const Held<ASN1_IA5STRING> comment(static_cast<ASN1_IA5STRING*>(found), &ASN1_IA5STRING_free);
    if (!comment) return all;
    const auto* const letters = reinterpret_cast<const char*>(ASN1_STRING_get0_data(comment.get()));
    const std::string text(letters, size_t(ASN1_STRING_length(comment.get())));
    const std::vector<std::string> words = Text::Split(text, ' ');
    // Words go in pairs of key and signature; a last word without a partner is ignored. A pair
    // whose signature fails is left out, and the next ones are still tried.
    for (size_t i = 0; i + 1 < words.size(); i += 2)
        if (HasSigned(words[i], all[0], words[i + 1])) all.push_back(words[i]);
    return all;
}
