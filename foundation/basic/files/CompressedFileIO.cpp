/*
 * Keeps the whole content in memory between opening and closing: opening for reading loads it at
 * once, and writing changes only mContent until TryClose stores it. Reading, writing and seeking
 * share the position mAt, which stays between 0 and the size of mContent; the subtractions of mAt
 * from that size rely on it. A file is open either for reading or for writing, never for both.
 */
#include "foundation/basic/files/CompressedFileIO.h"

#include <cstring>

#include "engine/io/Files.h"
#include "engine/text/Utf.h"
#include "foundation/basic/logging/QNLogger.h"

bool CompressedFileIO::TryOpen(const std::string& fileName, bool open4Write) {
    FileName = fileName;
    mIsWriting = open4Write;
    mAt = 0;
    mContent.clear();
    // Opening for writing doesn't touch the disk, so a path that can't be written shows only in
    // the answer of TryClose.
    mIsOpen = open4Write;
    if (open4Write) return true;
    if (auto read = Files::Read(Path())) {
        mContent = std::move(*read);
        return mIsOpen = true;
    }
    QNLogger::LogError("{0} can't be read", Path());
    return false;
}

bool CompressedFileIO::TryClose() {
    // Marked closed before the write, so a second call answers false and stores nothing again.
    const bool wasOpen = std::exchange(mIsOpen, false);
    return wasOpen && (!mIsWriting || Files::Write(Path(), mContent));
}

bool CompressedFileIO::Read(void* value, size_t size) {
    std::memset(value, 0, size);
    if (!mIsOpen || mIsWriting || mContent.size() - mAt < size) return false;
    std::memcpy(value, mContent.data() + mAt, size);
    mAt += size;
    return true;
}

bool CompressedFileIO::Write(const void* value, size_t size) {
    if (!mIsOpen || !mIsWriting) return false;
    // Overwrites what lies at the position and grows past the end: 4 bytes written at 8 of 10
    // replace two and make the size 12.
    mContent.replace(mAt, size, static_cast<const char*>(value), size);
    mAt += size;
    return true;
}

bool CompressedFileIO::ReadUtf8String(std::string& val) {
    int16_t length = 0;
    val.clear();
    if (!ReadInt16(length) || length < 0 || mContent.size() - mAt < static_cast<size_t>(length)) return false;
    val = CleanUtf8(std::string_view(mContent).substr(mAt, length));
    // Moves by the stored length, because the cleaned text may have another one.
    mAt += length;
    return true;
}

bool CompressedFileIO::WriteUtf8String(std::string_view val) {
    // The length is checked first, so a text that is too long leaves no bytes behind.
    return val.size() <= INT16_MAX && WriteInt16(static_cast<int16_t>(val.size())) && Write(val.data(), val.size());
}

bool CompressedFileIO::GetPosition(int64_t& position) const {
    position = static_cast<int64_t>(mAt);
    return mIsOpen;
}

bool CompressedFileIO::Seek(int32_t offset, SeekOrigin origin) {
    // Added up in 64 bits, so a large offset can't overflow before the range check.
    int64_t to = offset;
    if (origin == SeekOrigin::Current) to += static_cast<int64_t>(mAt);
    if (origin == SeekOrigin::End) to += static_cast<int64_t>(mContent.size());
    if (!mIsOpen || to < 0 || to > static_cast<int64_t>(mContent.size())) return false;
    mAt = static_cast<size_t>(to);
    return true;
}
