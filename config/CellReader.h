#pragma once
// Reads the binary form of config tables: little-endian cells back to back, after the number of rows. Texts are views
// into the bytes. A read past the end or a count that can't be true throws CellError.

#include <stdexcept>

#include "config/Cells.h"

struct CellError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class CellReader {
public:
    explicit CellReader(std::string_view bytes) : at(bytes.data()), end(at + bytes.size()) {}

    int32_t Int32() { return Number<int32_t>(); }
    std::string_view String();
    // A count of things that take at least so many bytes each.
    size_t Count(size_t leastBytes);
    size_t RowCount(std::span<const Column> columns) { return Count(LeastBytes(columns)); }
    void Row(std::span<const Column> columns, void* row);

private:
    template <class T>
    T Number();
    template <class T>
    void Numbers(std::vector<T>& list);
    void Strings(std::vector<std::string_view>& list, size_t count);
    void Read(Information& cell);
    static size_t LeastBytes(std::span<const Column> columns);

    const char* at;
    const char* end;
};
