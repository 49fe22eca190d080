/*
 * Reads and writes the container format. SugarStream packs: it digests the plain content, deflates
 * it if asked, scrambles the body and puts the header before it. Unwrap goes the other way through
 * SugarFixSizeInputStream, which unscrambles while it reads, and InflateAll. Both variants of the
 * scrambling refer to one mask that SetKey replaces, so the key must be set before content that
 * was packed with it is read.
 */
#include "assets/resources/Sugar.h"

#include <algorithm>
#include <array>

#include "engine/core/Slot.h"
#include "engine/io/Bytes.h"
#include "engine/io/Deflate.h"

// ---- scrambling ----

namespace {

// Arbitrary numbers, but existing packages depend on them.
constexpr size_t secDataLength = 191;
// The 32-bit value wraps around, which is part of the result, and each step gives its top byte.
// The table is computed at compile time.
constexpr auto secData = [] {
    std::array<uint8_t, secDataLength> table{};
    uint32_t value = 0x51ED270B;
    for (uint8_t& each : table) {
        value = value * 1664525 + 1013904223;
        each = static_cast<uint8_t>(value >> 24);
    }
    return table;
}();

constexpr size_t maxInflated = 256 << 20;  // whatever a file promises

using Mask = std::array<char, 256>;

// Mixes the fixed table with the key into 256 bytes. The table is shorter than the mask, so entry
// 191 uses its first byte again, though usually with another character of the key. With an empty
// key the mask is the repeated table itself, which also avoids a remainder by zero.
Mask MakeMask(const std::string& key) {
    Mask mask{};
    for (size_t i = 0; i < mask.size(); ++i) {
        uint8_t c = secData[i % secDataLength];
        mask[i] = static_cast<char>(key.empty() ? c : c ^ key[i * c % key.size()]);
    }
    return mask;
}

// The first 64 KiB of each MiB.
class DefaultSugar final : public ISugar {
public:
    explicit DefaultSugar(const Mask& mask) : mMask(mask) {}
    // The cursor counts from the start of the body, not of the file. As the bytes are XORed, the
    // same call scrambles and unscrambles, and a body may be processed in pieces of any size if
    // each gets its right cursor.
    void ProcessBlock(int64_t cursor, char* buffer, size_t count) const override {
        constexpr int64_t indexMask = 0xF0000;
        for (size_t i = 0; i < count; ++i) {
            int64_t place = cursor + static_cast<int64_t>(i);
            // With cursor 65530 and 10 bytes, only places 65530 to 65535 change, using mask
            // entries 250 to 255. From 65536 on the masked bits aren't 0 until the next MiB.
            if ((place & indexMask) == 0) buffer[i] ^= mMask[place & 0xFF];
        }
    }

private:
    const Mask& mMask;
};

// Scrambles only each 256th byte.
class DefaultSugarV2 final : public ISugar {
public:
    explicit DefaultSugarV2(const Mask& mask) : mMask(mask) {}
    void ProcessBlock(int64_t cursor, char* buffer, size_t count) const override {
        constexpr int64_t distance = 256;
        const int64_t end = cursor + static_cast<int64_t>(count);
        // Rounds the cursor up to a multiple of 256. For cursor 300 and 600 bytes, first is 512
        // and end is 900, so places 512 and 768 change, with mask entries 2 and 3.
        const int64_t first = (cursor + distance - 1) / distance * distance;
        for (int64_t place = first; place < end; place += distance)
            buffer[place - cursor] ^= mMask[(place / distance) & 0xFF];
    }

private:
    const Mask& mMask;
};

// The mask must stand before the two variants, as they keep references to it. A copy of this
// struct would still refer to the mask of the one it was copied from.
struct SugarState {
    Mask mask = MakeMask("");
    DefaultSugar first{mask};
    DefaultSugarV2 second{mask};
};
Slot<SugarState> sugars;

}  // namespace

// Overwrites the mask in place. Streams that are already open use the new key from their next read
// on.
void Sugars::SetKey(const std::string& key) { sugars->mask = MakeMask(key); }

const ISugar& Sugars::GetSugarByVersion(int version) {
    if (version == 2) return sugars->second;
    return sugars->first;
}

// XORs each byte in, shifted left by its position modulo 64; bits above the 64th drop out. The
// bytes 1 and 1 give 1 ^ 2 = 3. The position goes on between calls, so content given in pieces has
// the same digest as in one.
void SugarDigestMaker::Input(const char* buffer, size_t count) {
    for (size_t i = 0; i < count; ++i, ++mPosition)
        mDigest ^= uint64_t{static_cast<uint8_t>(buffer[i])} << (mPosition % 64);
}

// ---- parts of a stream ----

FixSizeInputSubStream::FixSizeInputSubStream(Ref<Stream> parent, int64_t begin, int64_t length, bool leaveParentOpen)
    : mParent(std::move(parent)),
      mBegin(begin),
      mLength(std::clamp<int64_t>(length, 0, std::max<int64_t>(this->mParent->Length() - begin, 0))),
      mLeaveParentOpen(leaveParentOpen) {}

size_t FixSizeInputSubStream::Read(void* to, size_t count) {
    if (mPosition < 0 || mPosition >= mLength) return 0;
    // Other parts may have moved the shared parent since the last read, so its position is set
    // each time.
    mParent->SetPosition(mBegin + mPosition);
    size_t got = mParent->Read(to, std::min(count, static_cast<size_t>(mLength - mPosition)));
    // Advances by what the parent delivered, which may be less than requested.
    mPosition += static_cast<int64_t>(got);
    return got;
}

void FixSizeInputSubStream::Close() {
    if (!mLeaveParentOpen) mParent->Close();
}

size_t SugarFixSizeInputStream::Read(void* to, size_t count) {
    // Taken before the read, which moves the position: the mask depends on where the bytes began.
    int64_t cursor = Position();
    size_t got = FixSizeInputSubStream::Read(to, count);
    mSugar.ProcessBlock(cursor, static_cast<char*>(to), got);
    return got;
}

// ---- containers ----

bool SugarHelper::IsWellFormattedSugar(Ptr<Stream> stream, SugarFileHeader& header) {
    header = {};
    char bytes[SugarFileHeader::Size] = {};
    try {
        // Fewer than 4 bytes can't hold the magic number. A longer but incomplete header is still
        // read, from the zeroed buffer.
        if (stream->ReadFully(bytes, sizeof bytes) < 4) return false;
    } catch (const std::exception&) {
        return false;
    }
    ByteReader from({bytes, sizeof bytes});
    header.Magic = from.Read<uint32_t>();
    header.Version = from.Read<uint16_t>();
    header.Length = from.Read<uint32_t>();
    header.DeflatedLength = from.Read<uint32_t>();
    header.Options = from.Read<uint32_t>();
    header.Digest = from.Read<uint64_t>();
    return header.IsWellFormatted();
}

Ref<Stream> SugarHelper::InflateAll(Ref<Stream> deflated, size_t plainLength) {
    // The header's length is limited to 256 MiB, so a damaged one can't ask for any amount of
    // memory.
    return Make<MemoryStream>(Inflate(deflated->ReadToEnd(), std::min(plainLength, maxInflated)));
}

Ref<Stream> SugarHelper::Unwrap(Ref<Stream> stream) {
    if (!stream) return nullptr;
    SugarFileHeader header;
    if (!IsWellFormattedSugar(stream, header)) {
        // The test has consumed up to 26 bytes, which belong to the content of a plain file.
        stream->SetPosition(0);
        return stream;
    }
    int64_t begin = SugarFileHeader::Size;
    // Content that isn't deflated stays in the file and is unscrambled as the caller reads it, so
    // the stream must stay open.
    if (!(header.Options & IsDeflated))
        return Make<SugarFixSizeInputStream>(header, std::move(stream), begin, header.Length);
    Ref<Stream> body = Make<SugarFixSizeInputStream>(header, std::move(stream), begin, header.DeflatedLength);
    Ref<Stream> content = InflateAll(body, header.Length);
    // This closes the file's stream as well. The content is already in memory by then.
    body->Close();
    return content;
}

std::string SugarHelper::SugarStream(bool isAssetBundle, bool needDeflected, std::string_view content,
                                     uint16_t version) {
    std::string body = needDeflected ? Deflate(content) : std::string(content);
    SugarDigestMaker digest;
    digest.Input(content.data(), content.size());
    ByteWriter writer;
    writer.Write(SugarFileHeader::MagicNumber);
    writer.Write(version);
    writer.Write(static_cast<uint32_t>(content.size()));
    writer.Write(static_cast<uint32_t>(needDeflected ? body.size() : 0));
    writer.Write(uint32_t{isAssetBundle ? IsAssetBundle : 0u} | (needDeflected ? IsDeflated : 0u));
    writer.Write(digest.Digest());
    // Scrambling comes after deflating and starts at cursor 0, the first byte behind the header,
    // just as the reading stream counts. The header itself stays readable.
    Sugars::GetSugarByVersion(version).ProcessBlock(0, body.data(), body.size());
    writer.Put(body);
    return std::move(writer.bytes);
}

// Expects the stream right behind the header, takes everything up to its end as the body, and
// closes it. The steps of SugarStream are undone in reverse order, since the digest is that of the
// plain content.
bool SugarHelper::CheckSugarSteam(const SugarFileHeader& header, Ref<Stream> input) {
    if (!header.IsWellFormatted()) return false;
    std::string content = input->ReadToEnd();
    input->Close();
    Sugars::GetSugarByVersion(header.Version).ProcessBlock(0, content.data(), content.size());
    if (header.Options & IsDeflated) content = Inflate(content, std::min<size_t>(header.Length, maxInflated));
    SugarDigestMaker digest;
    digest.Input(content.data(), content.size());
    return digest.Digest() == header.Digest;
}
