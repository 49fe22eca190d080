#pragma once
// Reads the binary form of config tables: the number of rows, then all cells without gaps. Texts are views of the
// bytes. Throws BytesError.

#include "config/Cells.h"
#include "engine/io/Bytes.h"

class RowReader {
public:
    RowReader(ByteReader& in, std::span<const Column> columns);

    size_t Count() const { return mCount; }
    void Read(void* row);

private:
    struct Step {
        Cell cell;
        uint32_t offset;
        uint32_t bytes;  // the least size of the cell; for adjacent numbers that are copied together, their total size
    };

    ByteReader& mIn;
    std::vector<Step> mSteps;
    size_t mCount;
};
