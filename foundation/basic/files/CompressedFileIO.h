#pragma once
// A file of bytes, integers and texts one after the other, little-endian. It compresses nothing. What is written takes
// the old file's place when it is closed. Every operation answers whether it worked. Only tests use it.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/io/Stream.h"

class CompressedFileIO {
public:
    explicit CompressedFileIO(std::string rootDir) : RootDir(std::move(rootDir)) {}

    bool TryOpen(const std::string& fileName, bool open4Write);
    bool TryClose();
    bool IsStreamReadly() const { return mIsOpen; }

    bool ReadByte(uint8_t& val) { return Read(&val, sizeof val); }
    bool ReadInt16(int16_t& val) { return Read(&val, sizeof val); }
    bool ReadInt32(int32_t& val) { return Read(&val, sizeof val); }
    bool ReadUtf8String(std::string& val);
    bool WriteByte(uint8_t val) { return Write(&val, sizeof val); }
    bool WriteInt16(int16_t val) { return Write(&val, sizeof val); }
    bool WriteInt32(int32_t val) { return Write(&val, sizeof val); }
    bool WriteUtf8String(std::string_view val);  // of at most 32767 bytes
    bool GetPosition(int64_t& position) const;
    bool Seek(int32_t offset, SeekOrigin origin);

    std::string Path() const { return RootDir + "/" + FileName; }
    const std::string RootDir;
    std::string FileName;

private:
    bool Read(void* value, size_t size);  // 0 when there isn't enough left
    bool Write(const void* value, size_t size);

    std::string mContent;
    size_t mAt = 0;
    bool mIsOpen = false, mIsWriting = false;
};
