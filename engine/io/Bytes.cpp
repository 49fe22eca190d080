/*
 * Holds the longer parts of reading and writing: packed numbers of several bytes, and counts that
 * are checked against what is left.
 */
#include "engine/io/Bytes.h"

void ByteReader::ThrowShort() { throw BytesError("the data end too early"); }

uint32_t ByteReader::LongPacked(uint8_t first) {
    uint32_t value = first & 0x7F;
    // At most four bytes follow the first, with shifts of 7, 14, 21 and 28.
    for (int shift = 7; shift < 35; shift += 7) {
        uint8_t byte = Read<uint8_t>();
        value |= static_cast<uint32_t>(byte & 0x7F) << shift;
        if (!(byte & 0x80)) return value;
    }
    throw BytesError("a length has too many bytes");
}

size_t ByteReader::Count(size_t minBytes) {
    int32_t count = Read<int32_t>();
    // Dividing instead of multiplying can't overflow; `minBytes` must not be 0.
    if (count < 0 || static_cast<size_t>(count) > Left() / minBytes)
        throw BytesError("a count of " + std::to_string(count) + " is more than the data hold");
    return static_cast<size_t>(count);
}

void ByteWriter::Packed(uint32_t value) {
    // The high bit says that more follows: 200 becomes C8 01.
    for (; value >= 0x80; value >>= 7) Write<uint8_t>(static_cast<uint8_t>(value | 0x80));
    Write<uint8_t>(static_cast<uint8_t>(value));
}
