/*
 * Turns packed table bytes into row structs. The constructor makes a list of steps from the
 * columns and takes the row count. After that the caller makes Count() rows and calls Read once
 * for each, in order, since the byte reader behind all calls only moves forward. FindColumn serves
 * the text side, which checks the names written in a row with it.
 */
#include "config/RowReader.h"

const Column* FindColumn(std::span<const Column> columns, std::string_view name) {
    for (const Column& each : columns)
        if (each.name == name) return &each;
    return nullptr;
}

namespace {

// Count is told the size of an element, so that a count too large for the bytes left fails before
// the vector grows.
template <class T>
void ReadCell(ByteReader& in, std::vector<T>& numbers) {
    numbers.resize(in.Count(sizeof(T)));
    const std::string_view bytes = in.Take(numbers.size() * sizeof(T));
    std::copy(bytes.begin(), bytes.end(), reinterpret_cast<char*>(numbers.data()));
}

template <class T>
void ReadCell(ByteReader& in, std::vector<ValueArray<T>>& lists) {
    lists.resize(in.Count(sizeof(int32_t)));  // each has at least a count of its own
    for (ValueArray<T>& each : lists) ReadCell(in, each.mValueList);
}

void ReadTexts(ByteReader& in, std::vector<std::string_view>& texts, size_t count) {
    texts.resize(count);
    for (std::string_view& text : texts) text = in.Text();
}

void ReadCell(ByteReader& in, IntVec2& pair) {
    pair.v1 = in.Read<int32_t>();
    pair.v2 = in.Read<int32_t>();
}

void ReadCell(ByteReader& in, Information& cell) {
    ReadTexts(in, cell.Title, in.Read<uint8_t>());
    const int16_t lines = in.Read<int16_t>();
    // The count is signed: -1 turned into a size would ask resize for an enormous vector.
    if (lines < 0) throw BytesError("a count is below 0");
    cell.Lines.resize(lines);
    for (std::vector<IntVec2>& line : cell.Lines) {
        line.resize(in.Read<uint8_t>());
        for (IntVec2& pair : line) ReadCell(in, pair);
    }
}

}  // namespace

RowReader::RowReader(ByteReader& in, std::span<const Column> columns) : mIn(in) {
    // Of each Cell, in the order of the enumeration: a number's size, or those of the counts in it.
    static constexpr uint32_t minBytes[] = {4, 2, 1, 4, 1, 4, 4, 4, 4, 8, 3};
    size_t row = 0;
    for (const Column& column : columns) {
        const uint32_t bytes = minBytes[static_cast<size_t>(column.cell)];
        row += bytes;
        // Neighbouring int32 fields become one step when the second starts where the first ends.
        // Help_LinkConfig, with offsets 0 and 4, gets a single step of 8 bytes, copied by one
        // memcpy. A gap in the struct or another kind of cell between them starts a new step.
        if (column.cell == Cell::Int32 && !mSteps.empty() && mSteps.back().cell == Cell::Int32 &&
            mSteps.back().offset + mSteps.back().bytes == column.offset)
            mSteps.back().bytes += bytes;
        else
            mSteps.push_back({column.cell, column.offset, bytes});
    }
    mCount = in.Count(row);
}

// row must point to a live struct of the type whose columns the constructor got, since the offsets
// and casts fit no other.
void RowReader::Read(void* row) {
    for (const Step& step : mSteps) {
        void* cell = static_cast<char*>(row) + step.offset;
        switch (step.cell) {
            case Cell::Int32: std::memcpy(cell, mIn.Take(step.bytes).data(), step.bytes); break;
            case Cell::Int16: *static_cast<int16_t*>(cell) = mIn.Read<int16_t>(); break;
            case Cell::Boolean: *static_cast<bool*>(cell) = mIn.Read<uint8_t>() != 0; break;
            case Cell::Single: *static_cast<float*>(cell) = mIn.Read<float>(); break;
            case Cell::String: *static_cast<std::string_view*>(cell) = mIn.Text(); break;
            case Cell::Ints: ReadCell(mIn, *static_cast<std::vector<int32_t>*>(cell)); break;  // or enumerations
            case Cell::Strings: ReadTexts(mIn, *static_cast<std::vector<std::string_view>*>(cell), mIn.Count(1)); break;
            case Cell::IntArrays: ReadCell(mIn, *static_cast<std::vector<IntArray>*>(cell)); break;
            case Cell::FloatArrays: ReadCell(mIn, *static_cast<std::vector<FloatArray>*>(cell)); break;
            case Cell::IntVec2: ReadCell(mIn, *static_cast<IntVec2*>(cell)); break;
            case Cell::Information: ReadCell(mIn, *static_cast<Information*>(cell)); break;
        }
    }
}
