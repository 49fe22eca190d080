/*
 * Reads the directory at the end of a zip archive and opens its entries as parts of the one
 * archive stream. LoadHeader must run first, because only it fills the map that lookups use.
 * GetSubStreamForResourcePath then finds where an entry's data begin and returns them as stored;
 * inflating is left to the caller.
 */
#include "assets/resources/ZipFile.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/io/Bytes.h"

namespace {

constexpr uint32_t entrySignature = 0x02014B50;
constexpr uint16_t deflateMethod = 8;
constexpr int64_t directoryEndSize = 22;
constexpr int64_t localHeaderSize = 30;

// Continues behind the signature, which LoadHeader has already read. The fields must be taken in
// exactly this order, as each read moves on.
ZipEntry ReadEntry(ByteReader& from) {
    ZipEntry entry;
    from.Skip(6);  // versions and flags: names are UTF-8 either way
    entry.Deflated = from.Read<uint16_t>() == deflateMethod;
    entry.Timestamp = from.Read<int32_t>();
    entry.Crc32 = from.Read<uint32_t>();
    entry.CompressedSize = from.Read<uint32_t>();
    entry.OriginalSize = from.Read<uint32_t>();
    size_t nameLength = from.Read<uint16_t>(), extraLength = from.Read<uint16_t>();
    size_t commentLength = from.Read<uint16_t>();
    from.Skip(8);  // disk number and attributes
    entry.HeaderOffset = from.Read<uint32_t>();
    entry.Name = from.Take(nameLength);
    from.Skip(extraLength);
    entry.Comment = from.Take(commentLength);
    return entry;
}

}  // namespace

std::string ZipFile::ReadAt(int64_t position, size_t count) const {
    // Limits the count to what is left in the file, so a position past the end gives an empty
    // text.
    std::string bytes(std::min(count, static_cast<size_t>(std::max<int64_t>(mStream->Length() - position, 0))), '\0');
    mStream->SetPosition(position);
    bytes.resize(mStream->ReadFully(bytes.data(), bytes.size()));
    return bytes;
}

ZipFile::EnumErrorCode ZipFile::LoadHeader() {
    int64_t length = mStream->Length();
    if (length < directoryEndSize) return EnumErrorCode::ZipIsToSmall;

    // The end of the directory stands last, before a comment of at most 64 KiB.
    size_t tailLength = static_cast<size_t>(std::min<int64_t>(length, directoryEndSize + 0xFFFF));
    std::string tail = ReadAt(length - static_cast<int64_t>(tailLength), tailLength);
    constexpr std::string_view signature = "PK\x05\x06";
    // Searches backwards from the last place where the 22-byte record still fits. In a file of
    // 1000 bytes that is 978, which is the match when there is no comment.
    size_t end = tail.rfind(signature, tail.size() - directoryEndSize);
    if (end == tail.npos) return EnumErrorCode::FormatError;
    ByteReader tailReader(std::string_view(tail).substr(end + signature.size()));
    tailReader.Skip(6);  // of archives on several disks
    uint16_t entryCount = tailReader.Read<uint16_t>();
    tailReader.Skip(4);  // the directory's size
    uint32_t offset = tailReader.Read<uint32_t>();
    if (offset > length) return EnumErrorCode::FormatError;

    // Takes everything from the directory to the end of the file, as the size field was skipped.
    // The entry count ends the loop.
    std::string directory = ReadAt(offset, static_cast<size_t>(length - offset));
    ByteReader from(directory);
    for (uint16_t i = 0; i < entryCount; ++i) {
        if (from.Read<uint32_t>() != entrySignature) continue;
        ZipEntry entry = ReadEntry(from);
        // Of entries with the same name, the last one wins.
        mEntries[entry.Name] = entry;
    }
    return EnumErrorCode::NoError;
}

Ref<ZipFileEntryInputStream> ZipFile::GetSubStreamForResourcePath(std::string_view name) const {
    const ZipEntry* entry = mEntries.Find(name);
    if (!entry) {
        Log::Error("GetSubStreamForAssetPath cannot find entry:{0}", name);
        return nullptr;
    }
    if (entry->IsDirectory()) {
        Log::Error("GetSubStreamForAssetPath entry is not a file:{0}", name);
        return nullptr;
    }
    // The local header has its own name and extra fields, with their own lengths.
    std::string lengths = ReadAt(entry->HeaderOffset + localHeaderSize - 4, 4);
    ByteReader from(lengths);
    // These are the last 4 bytes of the 30-byte local header. With a header at 100, a name of 8
    // bytes and 4 extra bytes, the lengths are at 126 and the data begin at 142.
    int64_t nameLength = from.Read<uint16_t>(), extraLength = from.Read<uint16_t>();
    return Make<ZipFileEntryInputStream>(mStream, *entry,
                                         entry->HeaderOffset + localHeaderSize + nameLength + extraLength);
}
