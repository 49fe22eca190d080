#pragma once
// A packet of the tower defence's own protocol: its whole length (int16), its type (int32), two unused bytes, then the
// fields of its body. Numbers are big-endian; a text is its count of bytes (int32) and UTF-8.

#include <algorithm>
#include <array>
#include <bit>

#include "engine/io/Bytes.h"

namespace TD {

class WfPacket {
public:
    static constexpr size_t HeaderLength = 8, MostBytes = 20480;
    int32_t m_Command = 0;

    // ---- writing; more than it holds throws BytesError ----
    void InitWrite(int32_t msgType);
    template <class T>
        requires std::is_arithmetic_v<T>
    void Write(T value) {
        const auto raw = Reversed(std::bit_cast<std::array<char, sizeof(T)>>(value));
        Append({raw.data(), raw.size()});
    }
    void Write(const std::string& text);
    void SetHeadLength();  // before it is sent
    const std::string& GetReadBytes() const { return mBytes; }

    // ---- reading; past its end throws BytesError ----
    void CreateReadData(std::string data);
    int16_t ReadHeader();  // from the start again; answers the length
    template <class T>
    T Read() {
        if constexpr (std::is_same_v<T, std::string>) {
            return std::string(Take(Read<uint32_t>()));  // unsigned: a negative count is too large
        } else if constexpr (std::is_same_v<T, bool>) {
            return Read<uint8_t>() != 0;
        } else {
            std::array<char, sizeof(T)> raw;
            std::ranges::copy(Take(sizeof(T)), raw.begin());
            return std::bit_cast<T>(Reversed(raw));
        }
    }

private:
    static_assert(std::endian::native == std::endian::little);
    template <size_t N>
    static std::array<char, N> Reversed(std::array<char, N> raw) {
        std::ranges::reverse(raw);
        return raw;
    }
    void Append(std::string_view more);
    std::string_view Take(size_t count);

    std::string mBytes;
    size_t mOffset = 0;
};

// A packet's body.
struct ISerializePacket {
    virtual ~ISerializePacket() = default;
    virtual void Serialize(WfPacket& w) const {}
    virtual void DeSerialize(WfPacket& r) {}

    WfPacket ToPacket(int32_t msgType) const;
};

}  // namespace TD
