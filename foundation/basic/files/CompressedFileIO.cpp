#include "foundation/basic/files/CompressedFileIO.h"

#include <cstring>

#include "engine/io/Files.h"
#include "engine/text/Utf.h"
#include "foundation/basic/logging/QNLogger.h"

bool CompressedFileIO::TryOpen(const std::string& fileName, bool open4Write) {
    FileName = fileName;
    mIsOpen4Write = open4Write;
    at = 0;
    content.clear();
    isOpen = open4Write;
    if (open4Write) return true;
    if (auto read = Files::Read(Path())) {
        content = std::move(*read);
        return isOpen = true;
    }
    QNLogger::LogError("{0} can't be read", Path());
    return false;
}

bool CompressedFileIO::TryClose() {
    const bool wasOpen = std::exchange(isOpen, false);
    return wasOpen && (!mIsOpen4Write || Files::Write(Path(), content));
}

bool CompressedFileIO::Read(void* value, size_t size) {
    std::memset(value, 0, size);
    if (!isOpen || mIsOpen4Write || content.size() - at < size) return false;
    std::memcpy(value, content.data() + at, size);
    at += size;
    return true;
}

bool CompressedFileIO::Write(const void* value, size_t size) {
    if (!isOpen || !mIsOpen4Write) return false;
    content.replace(at, size, static_cast<const char*>(value), size);
    at += size;
    return true;
}

bool CompressedFileIO::ReadUtf8String(std::string& val) {
    int16_t length = 0;
    val.clear();
    if (!ReadInt16(length) || length < 0 || content.size() - at < static_cast<size_t>(length)) return false;
    val = CleanUtf8(std::string_view(content).substr(at, length));
    at += length;
    return true;
}

bool CompressedFileIO::WriteUtf8String(std::string_view val) {
    return val.size() <= INT16_MAX && WriteInt16(static_cast<int16_t>(val.size())) && Write(val.data(), val.size());
}

bool CompressedFileIO::GetPosition(int64_t& position) const {
    position = static_cast<int64_t>(at);
    return isOpen;
}

bool CompressedFileIO::Seek(int32_t offset, SeekOrigin origin) {
    const size_t from = origin == SeekOrigin::Begin ? 0 : origin == SeekOrigin::Current ? at : content.size();
    const int64_t to = static_cast<int64_t>(from) + offset;
    if (!isOpen || to < 0 || to > static_cast<int64_t>(content.size())) return false;
    at = static_cast<size_t>(to);
    return true;
}
