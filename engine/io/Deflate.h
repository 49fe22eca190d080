#pragma once
// Raw DEFLATE (RFC 1951), without a wrapper.

#include <string>
#include <string_view>

std::string Deflate(std::string_view plain);
// Throws std::runtime_error for damaged data, and when they inflate to more than `maxBytes` bytes.
std::string Inflate(std::string_view deflated, size_t maxBytes);
