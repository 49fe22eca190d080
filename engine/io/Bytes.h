#pragma once
// Numbers and texts in bytes, little-endian. Reading past the end, or a count that can't be true, throws BytesError.

#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

struct BytesError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : all(bytes) {}

    template <class T>
    T Read() {
        static_assert(std::is_arithmetic_v<T>);
        T value;
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    std::string_view Take(size_t count) {
        if (count > Left()) ThrowShort();
        const char* from = all.data() + at;
        at += count;
        return {from, count};
    }
    void Skip(size_t count) { Take(count); }
    // Seven bits a byte, the least significant first.
    uint32_t Packed() {
        const uint8_t first = Read<uint8_t>();
        return first < 0x80 ? first : LongPacked(first);
    }
    // Its packed length, then UTF-8.
    std::string_view Text() { return Take(Packed()); }
    // An int32 count of things that take at least so many bytes each.
    size_t Count(size_t minBytes);

    size_t Position() const { return at; }
    size_t Left() const { return all.size() - at; }

private:
    [[noreturn]] static void ThrowShort();
    uint32_t LongPacked(uint8_t first);

    std::string_view all;
    size_t at = 0;
};

class ByteWriter {
public:
    template <class T>
    void Write(T value) {
        static_assert(std::is_arithmetic_v<T>);
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void Put(std::string_view more) { bytes += more; }
    void Packed(uint32_t value);
    void Text(std::string_view text) {
        Packed(static_cast<uint32_t>(text.size()));
        Put(text);
    }

    std::string bytes;
};
