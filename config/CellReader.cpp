/*
 * Decodes config rows from bytes into structs whose layout the columns describe. Row takes the
 * columns in order and writes each cell at its offset while the cursor `at` moves on, so columns
 * must stand in the order of the file. The row count comes before the rows and has to be read
 * first. A CellError leaves the row with the cells read so far.
 */
#include "config/CellReader.h"

#include <cstring>

const Column* FindColumn(std::span<const Column> columns, std::string_view name) {
    for (const Column& each : columns)
        if (each.name == name) return &each;
    return nullptr;
}

template <class T>
T CellReader::Number() {
    if (end - at < static_cast<ptrdiff_t>(sizeof(T))) throw CellError("the file ends early");
    T value;
    // Cells lie back to back, so `at` may not be aligned for T and can't be read through a T
    // pointer.
    std::memcpy(&value, at, sizeof(T));
    at += sizeof(T);
    return value;
}

std::string_view CellReader::String() {
    uint32_t size = 0;
    // The length comes in groups of 7 bits, lowest first, with the high bit set while more follow:
    // AC 02 is 44 + (2 << 7) = 300. The fifth group starts at bit 28 and may add only 3 bits,
    // which keeps the length below 2^31 and ends the loop.
    for (int shift = 0;; shift += 7) {
        const uint8_t group = Number<uint8_t>();
        if (shift == 28 && group > 7) throw CellError("a text has no true length");
        size |= static_cast<uint32_t>(group & 0x7F) << shift;
        if (group < 0x80) break;
    }
    if (static_cast<size_t>(end - at) < size) throw CellError("the file ends early");
    std::string_view text(at, size);
    at += size;
    return text;
}

size_t CellReader::Count(size_t leastBytes) {
    const int32_t count = Int32();
    // Dividing can't overflow as a product could: with 10 bytes left and 4 per item, 10 / 4 = 2,
    // so a count of 3 throws before a list is resized. leastBytes must not be 0.
    if (count < 0 || static_cast<size_t>(end - at) / leastBytes < static_cast<size_t>(count))
        throw CellError("a count is larger than the file");
    return count;
}

template <class T>
void CellReader::Numbers(std::vector<T>& list) {
    list.resize(Count(sizeof(T)));
    // data() of an empty vector may be null, which memcpy must not get even for 0 bytes.
    if (list.empty()) return;
    std::memcpy(list.data(), at, list.size() * sizeof(T));
    at += list.size() * sizeof(T);
}

void CellReader::Strings(std::vector<std::string_view>& list, size_t count) {
    list.resize(count);
    for (std::string_view& text : list) text = String();
}

void CellReader::Read(Information& cell) {
    Strings(cell.Title, Number<uint8_t>());
    const int16_t lines = Number<int16_t>();
    if (lines < 0) throw CellError("a count is below 0");
    cell.Lines.resize(lines);
    for (std::vector<IntVec2>& line : cell.Lines) {
        line.resize(Number<uint8_t>());
        for (IntVec2& pair : line) pair = Number<IntVec2>();
    }
}

size_t CellReader::LeastBytes(std::span<const Column> columns) {
    // Indexed by Cell, so it must keep the order of that enumeration. An empty text takes 1 byte,
    // an empty list its 4-byte count, and an Information 1 + 2 for its two counts.
    static constexpr size_t least[] = {4, 2, 1, 4, 1, 4, 4, 4, 4, 8, 3};
    size_t sum = 0;
    for (const Column& column : columns) sum += least[static_cast<size_t>(column.cell)];
    return sum;
}

void CellReader::Row(std::span<const Column> columns, void* row) {
    for (const Column& column : columns) {
        void* cell = static_cast<char*>(row) + column.offset;
        switch (column.cell) {
            case Cell::Int32: *static_cast<int32_t*>(cell) = Int32(); break;
            case Cell::Int16: *static_cast<int16_t*>(cell) = Number<int16_t>(); break;
            case Cell::Boolean: *static_cast<bool*>(cell) = Number<uint8_t>() != 0; break;
            case Cell::Single: *static_cast<float*>(cell) = Number<float>(); break;
            case Cell::String: *static_cast<std::string_view*>(cell) = String(); break;
            case Cell::Ints: Numbers(*static_cast<std::vector<int32_t>*>(cell)); break;  // enumerations are as wide
            case Cell::Strings: Strings(*static_cast<std::vector<std::string_view>*>(cell), Count(1)); break;
            case Cell::IntArrays: {
                auto& list = *static_cast<std::vector<IntArray>*>(cell);
                // Each inner list takes at least the 4 bytes of its own count.
                list.resize(Count(4));
                for (IntArray& each : list) Numbers(each.mValueList);
                break;
            }
            case Cell::FloatArrays: {
                auto& list = *static_cast<std::vector<FloatArray>*>(cell);
                list.resize(Count(4));
                for (FloatArray& each : list) Numbers(each.mValueList);
                break;
            }
            case Cell::IntVec2: *static_cast<IntVec2*>(cell) = Number<IntVec2>(); break;
            case Cell::Information: Read(*static_cast<Information*>(cell)); break;
        }
    }
}
