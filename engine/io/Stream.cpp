/*
 * Builds seeking and complete reads on the few virtual methods of Stream, and implements these for
 * files and memory. Both kinds keep their own position, which Read moves on by what it got and
 * SetPosition changes without a check.
 */
#include "engine/io/Stream.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <system_error>

// With a length of 10, -3 from the end leads to 7.
int64_t Stream::Seek(int64_t offset, SeekOrigin origin) {
    if (origin == SeekOrigin::Current) offset += Position();
    if (origin == SeekOrigin::End) offset += Length();
    SetPosition(offset);
    return Position();
}

size_t Stream::ReadFully(void* to, size_t count) {
    size_t total = 0;
    while (total < count) {
        const size_t piece = Read(static_cast<char*>(to) + total, count - total);
        if (piece == 0) break;
        total += piece;
    }
    return total;
}

std::string Stream::ReadToEnd() {
    // A position behind the end counts as nothing left. The resize below cuts the text if fewer
    // bytes came than the length promised.
    std::string bytes(static_cast<size_t>(std::max<int64_t>(Length() - Position(), 0)), '\0');
    bytes.resize(ReadFully(bytes.data(), bytes.size()));
    return bytes;
}

namespace {
[[noreturn]] void ThrowSystemError(const std::string& what) {
    throw std::system_error(errno, std::generic_category(), what);
}
}  // namespace

FileStream::FileStream(const std::string& path) : file(open(path.c_str(), O_RDONLY | O_CLOEXEC)) {
    if (file < 0) ThrowSystemError(path);
    struct stat info;
    // Linux opens a folder for reading without complaint, so it is refused here. errno is set
    // after close, which could change it.
    if (fstat(file, &info) == 0 && S_ISDIR(info.st_mode)) {
        close(file);
        errno = EISDIR;
        ThrowSystemError(path);
    }
}

size_t FileStream::Read(void* to, size_t count) {
    if (file < 0) throw std::logic_error("a closed file is read");
    // pread leaves the offset of the descriptor alone, so `position` is the only one that counts.
    ssize_t got = pread(file, to, count, position);
    if (got < 0) ThrowSystemError("reading a file");
    position += got;
    return static_cast<size_t>(got);
}

int64_t FileStream::Length() const {
    struct stat info;
    return file >= 0 && fstat(file, &info) == 0 ? info.st_size : 0;
}

void FileStream::Close() {
    // The exchange makes a second call harmless, such as the destructor's after an explicit Close.
    if (file >= 0) close(std::exchange(file, -1));
}

size_t MemoryStream::Read(void* to, size_t count) {
    // Checked before the cast, since a negative position would become a huge size.
    if (position < 0 || position >= Length()) return 0;
    count = std::min(count, bytes.size() - static_cast<size_t>(position));
    std::memcpy(to, bytes.data() + position, count);
    position += static_cast<int64_t>(count);
    return count;
}
