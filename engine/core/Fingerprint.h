#pragma once
// A hash of everything that was added: other data give another number.

#include <cstdint>
#include <cstring>
#include <type_traits>
#include <vector>

class Fingerprint {
public:
    explicit Fingerprint(uint64_t before = 0) : number(before) {}

    // Plain values without gaps between their fields.
    template <class T>
    Fingerprint& Add(const T& value) {
        static_assert(std::is_trivially_copyable_v<T>);
        return AddBytes(&value, sizeof value);
    }
    template <class T>
    Fingerprint& AddAll(const std::vector<T>& values) {
        static_assert(std::is_trivially_copyable_v<T>);
        return Add(values.size()).AddBytes(values.data(), values.size() * sizeof(T));
    }
    uint64_t Number() const { return number; }

private:
    Fingerprint& AddBytes(const void* bytes, size_t size) {
        const char* from = static_cast<const char*>(bytes);
        constexpr size_t atOnce = 2 * sizeof(uint64_t);
        for (; size >= atOnce; from += atOnce, size -= atOnce) Join(from, atOnce);
        if (size) Join(from, size);
        return *this;
    }
    void Join(const char* from, size_t size) {
        uint64_t parts[2] = {};
        std::memcpy(parts, from, size);
        // Without these two numbers, a part of 0 would wipe out everything before it. Any large odd ones would do.
        const unsigned __int128 product =
            static_cast<unsigned __int128>(number ^ parts[1] ^ 0x9e3779b97f4a7c15) * (parts[0] ^ 0xc2b2ae3d27d4eb4f);
        number = static_cast<uint64_t>(product) ^ static_cast<uint64_t>(product >> 64);
    }

    uint64_t number;
};
