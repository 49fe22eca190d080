#pragma once
// The MD5 digest of bytes that come in one piece or many, as 32 lower-case hexadecimal digits.

#include <string>
#include <string_view>

std::string Md5Text(std::string_view bytes);

class Md5 {
public:
    Md5();
    ~Md5();
    Md5(const Md5&) = delete;

    void Add(std::string_view bytes);
    std::string Text();  // ends it

private:
    struct evp_md_ctx_st* context;
};
