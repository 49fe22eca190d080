/*
 * Packs objects into frames, cuts a stream of bytes back into frames and checks the nesting of an
 * encoded object. A frame begins with eight bytes: signature, version, kind and the size of the
 * rest. The rest is the name's length, the name and the object. Reader collects bytes through Feed
 * and gives them out through Next, which is to be called until it returns none. Broken input
 * throws SFSWireError.
 */
#include "net/SFSWire.h"

#include <cstring>

namespace {

constexpr size_t headSize = 8;
constexpr std::string_view signature = "KL";

void Require(bool holds, const char* otherwise) {
    if (!holds) throw SFSWireError(otherwise);
}

// A cursor that moves forward through bytes it doesn't own. Reading goes through Take, which
// checks the count before it moves, so nothing past the end is touched.
struct Bytes {
    const char* at;
    const char* end;

    size_t Left() const { return end - at; }
    const char* Take(size_t count) {
        Require(count <= Left(), "something is cut off");
        return std::exchange(at, at + count);
    }
    uint8_t Byte() { return static_cast<uint8_t>(*Take(1)); }
    uint32_t Size() {
        uint32_t size;
        // Copied, because the position needn't be aligned for a 32-bit read.
        std::memcpy(&size, Take(sizeof size), sizeof size);
        return size;
    }
    Bytes Part() {  // what a size announces
        const uint32_t size = Size();
        const char* start = Take(size);
        return {start, start + size};
    }
};

void CheckEntries(Bytes bytes, SFSType container, int depth);

void CheckValue(Bytes& bytes, SFSType type, int depth) {
    if (type < SFSType::UtfString) {
        bytes.Take(SFSWire::Widths[static_cast<int>(type)]);
        return;
    }
    Require(type <= SFSType::Text, "there is no such type");
    // Part moves the outer cursor behind the value at once, whatever the checks below do with the
    // copy.
    const Bytes part = bytes.Part();
    if (type >= SFSType::UtfStringArray && type <= SFSType::Object)
        CheckEntries(part, type, depth + 1);
    else if (type >= SFSType::BoolArray && type <= SFSType::DoubleArray)
        Require(part.Left() % SFSWire::Widths[static_cast<int>(type) - 8] == 0, "an array ends within a number");
}

void CheckEntries(Bytes bytes, SFSType container, int depth) {
    // This bounds the recursion, and with it the stack that hostile nesting could use.
    Require(depth <= SFSWire::MostDepth, "too many objects stand in one another");
    // An excessive count ends soon: an entry takes at least one byte, so Take throws when they run
    // out.
    for (uint32_t left = bytes.Size(); left > 0; --left) {
        if (container == SFSType::Object) bytes.Take(bytes.Byte());
        CheckValue(bytes,
                   container == SFSType::UtfStringArray ? SFSType::UtfString : static_cast<SFSType>(bytes.Byte()),
                   depth);
    }
    Require(bytes.Left() == 0, "bytes are left over");
}

}  // namespace

void SFSWire::CheckObject(std::string_view object) {
    Bytes bytes{object.data(), object.data() + object.size()};
    CheckValue(bytes, SFSType::Object, 0);
    Require(bytes.Left() == 0, "bytes are left over");
}

std::string SFSWire::Encode(SFSKind kind, std::string_view name, const SFSObject& data) {
    const std::string_view object = data.Wire();
    // With the name "ab" and an empty object of 8 bytes this is 1 + 2 + 8 = 11, and the whole
    // frame has 19.
    const uint32_t size = static_cast<uint32_t>(1 + name.size() + object.size());
    if (name.size() > UINT8_MAX || size > MostBytes) throw std::length_error("too much for a frame");
    std::string frame(signature);
    frame += static_cast<char>(Version);
    frame += static_cast<char>(kind);
    frame.append(reinterpret_cast<const char*>(&size), sizeof size);
    frame += static_cast<char>(name.size());
    return frame.append(name).append(object);
}

void SFSWire::Reader::Feed(std::string_view bytes) {
    // Frames already given out are dropped here in one go, not at each Next.
    buffer.erase(0, std::exchange(done, 0));
    buffer += bytes;
}

std::optional<SFSFrame> SFSWire::Reader::Next() {
    Bytes bytes{buffer.data() + done, buffer.data() + buffer.size()};
    if (bytes.Left() < headSize) return {};
    Require(std::string_view(bytes.Take(signature.size()), signature.size()) == signature, "that is no frame");
    Require(bytes.Byte() == Version, "the frame has another version");
    const uint8_t kind = bytes.Byte();
    Require(kind >= static_cast<uint8_t>(SFSKind::Login) && kind <= static_cast<uint8_t>(SFSKind::RoomLeave),
            "there is no such kind of frame");
    const uint32_t size = bytes.Size();
    // Checked before waiting for the rest, or a wrong size would let the buffer grow without a
    // frame ever coming out.
    Require(size <= MostBytes, "the frame is too large");
    // done hasn't moved, so the next call reads the head again.
    if (size > bytes.Left()) return {};

    Bytes rest{bytes.at, bytes.at + size};
    // From here on the frame counts as consumed, even if its name or object turns out broken and
    // throws.
    done = rest.end - buffer.data();
    const uint8_t nameLength = rest.Byte();
    std::string name(rest.Take(nameLength), nameLength);
    return SFSFrame{static_cast<SFSKind>(kind), std::move(name), SFSObject::FromWire({rest.at, rest.Left()})};
}
