#pragma once
// The application's package: a zip archive whose files are read in place.

#include "assets/resources/Sugar.h"
#include "engine/core/OrderedMap.h"

struct ZipEntry {
    std::string Name, Comment;
    uint32_t Crc32 = 0;  // nobody checks it
    uint32_t CompressedSize = 0;
    uint32_t OriginalSize = 0;
    bool Deflated = false;
    int32_t Timestamp = 0;      // nothing reads it yet
    uint32_t HeaderOffset = 0;  // the position of the local header, which precedes the data

    bool IsDirectory() const { return Name.ends_with('/'); }
    bool IsFile() const { return !IsDirectory(); }
};

// The data of an entry, as they are stored. Closing it leaves the package open.
class ZipFileEntryInputStream final : public FixSizeInputSubStream {
public:
    ZipFileEntryInputStream(Ref<Stream> package, const ZipEntry& entry, int64_t dataOffset)
        : FixSizeInputSubStream(std::move(package), dataOffset, entry.CompressedSize, /*leaveParentOpen=*/true),
          mEntry(entry) {}

    bool IsDeflected() const { return mEntry.Deflated; }
    uint32_t OriginalSize() const { return mEntry.OriginalSize; }
    const std::string& Name() const { return mEntry.Name; }

private:
    ZipEntry mEntry;
};

class ZipFile {
public:
    enum class EnumErrorCode { NoError = 0, ZipIsToSmall = 1, FormatError = 2 };

    explicit ZipFile(Ref<Stream> stream) : mStream(std::move(stream)) {}

    EnumErrorCode LoadHeader();
    bool IsResourceExist(std::string_view name) const { return mEntries.Has(name); }
    // None, after a line in the log, for a name that isn't there or is a folder.
    Ref<ZipFileEntryInputStream> GetSubStreamForResourcePath(std::string_view name) const;
    std::vector<std::string> GetFileNames() const { return mEntries.Keys(); }
    std::vector<ZipEntry> GetFileEntries() const { return mEntries.Values(); }

private:
    std::string ReadAt(int64_t position, size_t count) const;

    Ref<Stream> mStream;
    OrderedMap<std::string, ZipEntry> mEntries;
};
