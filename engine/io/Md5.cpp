/*
 * Wraps OpenSSL's digest: the constructor begins it, Add feeds it, and Text finishes it and turns
 * the bytes into text.
 */
#include "engine/io/Md5.h"

#include <openssl/evp.h>

#include <stdexcept>

#include "engine/text/Encode.h"

Md5::Md5() : context(EVP_MD_CTX_new()) {
    if (!EVP_DigestInit_ex(context, EVP_md5(), nullptr)) throw std::runtime_error("there is no MD5 here");
}
Md5::~Md5() { EVP_MD_CTX_free(context); }

void Md5::Add(std::string_view bytes) { EVP_DigestUpdate(context, bytes.data(), bytes.size()); }

std::string Md5::Text() {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    // MD5 gives 16 bytes, hence 32 digits. Nothing may be added after this.
    EVP_DigestFinal_ex(context, digest, &size);
    return HexText({reinterpret_cast<char*>(digest), size});
}

std::string Md5Text(std::string_view bytes) {
    Md5 md5;
    md5.Add(bytes);
    return md5.Text();
}
