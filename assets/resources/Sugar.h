#pragma once
// The container that packaged files may be wrapped in: a header, then the content, deflated or not, lightly scrambled.
// A file without the header's magic number is plain.

#include "engine/io/Stream.h"

// The exact layout in a file: 26 bytes, little-endian, without gaps.
struct SugarFileHeader {
    static constexpr uint32_t MagicNumber = 1111573318;
    static constexpr size_t Size = 26;

    uint32_t Magic = 0;
    uint16_t Version = 0;         // of the scrambling: 2, or any other for the first one
    uint32_t Length = 0;          // of the plain content
    uint32_t DeflatedLength = 0;  // of the body, when it is deflated
    uint32_t Options = 0;         // EnumSugarOptions
    uint64_t Digest = 0;          // of the plain content

    bool IsWellFormatted() const { return Magic == MagicNumber; }
};

// IsAssetBundle only labels the content: nothing reads it, and the packer doesn't set it.
enum EnumSugarOptions : uint32_t { IsDeflated = 2, IsAssetBundle = 4 };

// Scrambles a piece of the body that begins at `cursor`, and unscrambles it.
class ISugar {
public:
    virtual ~ISugar() = default;
    virtual void ProcessBlock(int64_t cursor, char* buffer, size_t count) const = 0;
};

namespace Sugars {
// The key for both variants: a setting of the packer that the package contains.
void SetKey(const std::string& key);
const ISugar& GetSugarByVersion(int version);
}  // namespace Sugars

// A checksum that detects damage. It needs no key.
class SugarDigestMaker {
public:
    void Input(const char* buffer, size_t count);
    uint64_t Digest() const { return mDigest; }

private:
    uint64_t mDigest = 0;
    uint64_t mPosition = 0;
};

// A part of another stream. Several can share it, as each restores its own position.
class FixSizeInputSubStream : public Stream {
public:
    FixSizeInputSubStream(Ref<Stream> parent, int64_t begin, int64_t length, bool leaveParentOpen = false);

    size_t Read(void* to, size_t count) override;
    int64_t Length() const override { return mLength; }
    int64_t Position() const override { return mPosition; }
    void SetPosition(int64_t to) override { mPosition = to; }
    void Close() override;

private:
    Ref<Stream> mParent;
    int64_t mBegin, mLength, mPosition = 0;
    bool mLeaveParentOpen;
};

// The body of a container, read as its content.
class SugarFixSizeInputStream final : public FixSizeInputSubStream {
public:
    SugarFixSizeInputStream(const SugarFileHeader& header, Ref<Stream> parent, int64_t begin, int64_t length)
        : FixSizeInputSubStream(std::move(parent), begin, length), mSugar(Sugars::GetSugarByVersion(header.Version)) {}

    size_t Read(void* to, size_t count) override;

private:
    const ISugar& mSugar;
};

namespace SugarHelper {

// Reads the header at the stream's position. Fields that a short file lacks stay 0.
bool IsWellFormattedSugar(Ptr<Stream> stream, SugarFileHeader& header);
// The content of a container; a plain file comes back from its start.
Ref<Stream> Unwrap(Ref<Stream> stream);
// Decompresses into memory, up to the given plain length.
Ref<Stream> InflateAll(Ref<Stream> deflated, size_t plainLength);
std::string SugarStream(bool isAssetBundle, bool needDeflected, std::string_view content, uint16_t version);
// Checks the body that follows in the stream against the header's digest.
bool CheckSugarSteam(const SugarFileHeader& header, Ref<Stream> input);

}  // namespace SugarHelper
