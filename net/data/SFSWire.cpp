/*
 * Writes frames, cuts received bytes into frames and checks the structure of the objects in them.
 * The check walks the bytes without building anything: CheckSized handles a value that states its
 * size and calls CheckEntries for a container, which calls CheckSized again for its entries. A
 * Reader is fed first and then asked with Next until it answers nothing. The objects it hands out
 * share its buffer, which decides when Feed may append to that buffer.
 */
#include "net/data/SFSWire.h"

#include <cstring>

namespace {

constexpr size_t frameHeadSize = 8;
constexpr std::string_view signature = "KL";

void Require(bool holds, const char* otherwise) {
    if (!holds) throw BytesError(otherwise);
}

void CheckEntries(std::string_view bytes, SFSType container, int depth);

// The position may already lie beyond the end, since callers step over values before checking
// them. The copy by memcpy is needed because sizes stand at any offset, aligned or not.
uint32_t SizeAt(std::string_view bytes, size_t at) {
    Require(at + 4 <= bytes.size(), "the object ends too early");
    uint32_t size;
    std::memcpy(&size, bytes.data() + at, sizeof size);
    return size;
}

// Checks a value that states its size, and answers where it ends. Plain positions in place of a ByteReader: every value
// of a player's whole state passes here.
size_t CheckSized(std::string_view bytes, size_t at, SFSType type, int depth) {
    Require(type <= SFSType::Text, "there is no such type");
    const uint32_t size = SizeAt(bytes, at);
    at += sizeof size;
    if (type >= SFSType::UtfStringArray && type <= SFSType::Object) {
        // This has to come before substr, which would silently cut the view short.
        Require(at + size <= bytes.size(), "the object ends too early");
        CheckEntries(bytes.substr(at, size), type, depth + 1);
    } else if (type >= SFSType::BoolArray && type <= SFSType::DoubleArray) {
        // An int array has elements 4 bytes wide, so a size of 6 is refused: 6 & 3 is 2.
        const uint32_t width = SFSWire::Widths[static_cast<int>(SFSWire::ElementType(type))];  // a power of two
        Require((size & (width - 1)) == 0, "an array ends within a number");
    }
    // For texts and arrays of numbers this end may lie beyond the bytes; CheckEntries notices at
    // its next entry or in its closing comparison.
    return at + size;
}

void CheckEntries(std::string_view bytes, SFSType container, int depth) {
    Require(depth <= SFSWire::MaxDepth, "too many objects stand in one another");
    const bool hasKeys = container == SFSType::Object, hasTypes = container != SFSType::UtfStringArray;
    // The head is 2 bytes in an object, 1 in an array and none in an array of texts. The type is
    // its last byte, in front of the key.
    const size_t headSize = size_t{hasKeys} + size_t{hasTypes};
    size_t at = 4;
    // A count that is far too high costs little, as the loop throws once the bytes run out.
    for (uint32_t remaining = SizeAt(bytes, 0); remaining > 0; --remaining) {
        Require(at + headSize <= bytes.size(), "the object ends too early");
        const size_t keyLength = hasKeys ? static_cast<uint8_t>(bytes[at]) : 0;
        const auto type = hasTypes ? static_cast<SFSType>(bytes[at + headSize - 1]) : SFSType::UtfString;
        at += headSize + keyLength;
        at = type < SFSType::UtfString ? at + SFSWire::Widths[static_cast<int>(type)]
                                       : CheckSized(bytes, at, type, depth);
    }
    Require(at == bytes.size(), "an object has another size than it says");
}

}  // namespace

void SFSWire::CheckObject(std::string_view bytes) {
    Require(CheckSized(bytes, 0, SFSType::Object, 0) == bytes.size(), "an object has another size than it says");
}

std::string SFSWire::Encode(SFSKind kind, std::string_view name, const SFSObject& data) {
    const std::string_view object = data.Wire();
    const size_t size = 1 + name.size() + object.size();
    if (name.size() > UINT8_MAX || size > MaxBytes) throw std::length_error("too much for a frame");
    ByteWriter frame;
    frame.Put(signature);
    frame.Write(Version);
    frame.Write(static_cast<uint8_t>(kind));
    frame.Write(static_cast<uint32_t>(size));
    frame.Write(static_cast<uint8_t>(name.size()));
    frame.Put(name);
    frame.Put(object);
    // The move is needed because a member of a local variable would otherwise be copied on return.
    return std::move(frame.bytes);
}

// Once a frame has been handed out, its object refers to the buffer, and appending could move the
// bytes away from under it. The unread rest then goes into a new buffer, and the old one is left
// to those objects.
void SFSWire::Reader::Feed(std::string bytes) {
    const std::string_view rest = std::string_view(mBuffer->text).substr(mDone);
    if (rest.empty())
        mBuffer = Make<SFSBytes>(std::move(bytes));
    else if (mDone == 0)  // no object refers to these bytes yet
        mBuffer->text += bytes;
    else
        mBuffer = Make<SFSBytes>(std::string(rest) + bytes);
    mDone = 0;
}

std::optional<SFSFrame> SFSWire::Reader::Next() {
    ByteReader bytes(std::string_view(mBuffer->text).substr(mDone));
    if (bytes.Left() < frameHeadSize) return {};
    Require(bytes.Take(signature.size()) == signature, "that is no frame");
    Require(bytes.Read<uint8_t>() == Version, "the frame has another version");
    const uint8_t kind = bytes.Read<uint8_t>();
    Require(kind >= static_cast<uint8_t>(SFSKind::Login) && kind <= static_cast<uint8_t>(SFSKind::Surroundings),
            "there is no such kind of frame");
    const uint32_t size = bytes.Read<uint32_t>();
    // Checked before waiting for the rest, so that an oversized frame is refused by its head
    // alone.
    Require(size <= MaxBytes, "the frame is too large");
    if (size > bytes.Left()) return {};

    ByteReader rest(bytes.Take(size));
    const std::string name(rest.Take(rest.Read<uint8_t>()));
    // Counted from the start of the buffer, so it must be computed before mDone moves on. For a
    // first frame named "mail" it is 0 + 8 + 5 = 13.
    const size_t start = mDone + frameHeadSize + rest.Position();
    mDone += frameHeadSize + size;
    return SFSFrame{static_cast<SFSKind>(kind), name, SFSObject::FromWire(mBuffer, start, rest.Left())};
}
