#pragma once
// Bytes that are read in pieces: a file, a part of one, memory. Errors of the system throw std::system_error.

#include <string>

#include "engine/core/Ref.h"

enum class SeekOrigin { Begin, Current, End };

class Stream : public Counted {
public:
    virtual size_t Read(void* to, size_t count) = 0;  // maybe less than asked for, even before the end; 0 only there
    virtual int64_t Length() const = 0;
    virtual int64_t Position() const = 0;
    virtual void SetPosition(int64_t position) = 0;
    virtual void Close() {}  // by itself with the last Ref

    int64_t Seek(int64_t offset, SeekOrigin origin);  // answers the new position
    size_t ReadFully(void* to, size_t count);         // less only at the end
    std::string ReadToEnd();
};

// A file, opened for reading. Streams of one file don't disturb each other.
class FileStream final : public Stream {
public:
    explicit FileStream(const std::string& path);
    ~FileStream() override { Close(); }
    size_t Read(void* to, size_t count) override;
    int64_t Length() const override;
    int64_t Position() const override { return position; }
    void SetPosition(int64_t to) override { position = to; }
    void Close() override;

private:
    int file;
    int64_t position = 0;
};

class MemoryStream final : public Stream {
public:
    explicit MemoryStream(std::string bytes) : bytes(std::move(bytes)) {}
    size_t Read(void* to, size_t count) override;
    int64_t Length() const override { return static_cast<int64_t>(bytes.size()); }
    int64_t Position() const override { return position; }
    void SetPosition(int64_t to) override { position = to; }

private:
    std::string bytes;
    int64_t position = 0;
};
