#include "config/RowReader.h"

const Column* FindColumn(std::span<const Column> columns, std::string_view name) {
    for (const Column& each : columns)
        if (each.name == name) return &each;
    return nullptr;
}

size_t ReadRowCount(ByteReader& in, std::span<const Column> columns) {
    static constexpr size_t leastBytes[] = {4, 2, 1, 4, 1, 4, 4, 4, 4, 8, 3};
    size_t row = 0;
    for (const Column& column : columns) row += leastBytes[static_cast<size_t>(column.cell)];
    return in.Count(row);
}

template <class T>
static void Read(ByteReader& in, std::vector<T>& numbers) {
    numbers.resize(in.Count(sizeof(T)));
    const std::string_view bytes = in.Take(numbers.size() * sizeof(T));
    std::copy(bytes.begin(), bytes.end(), reinterpret_cast<char*>(numbers.data()));
}

template <class T>
static void Read(ByteReader& in, std::vector<ValueArray<T>>& lists) {
    lists.resize(in.Count(4));
    for (ValueArray<T>& each : lists) Read(in, each.mValueList);
}

static void Read(ByteReader& in, std::vector<std::string_view>& texts, size_t count) {
    texts.resize(count);
    for (std::string_view& text : texts) text = in.Text();
}

static void Read(ByteReader& in, IntVec2& pair) {
    pair.v1 = in.Read<int32_t>();
    pair.v2 = in.Read<int32_t>();
}

static void Read(ByteReader& in, Information& cell) {
    Read(in, cell.Title, in.Read<uint8_t>());
    const int16_t lines = in.Read<int16_t>();
    if (lines < 0) throw BytesError("a count is below 0");
    cell.Lines.resize(lines);
    for (std::vector<IntVec2>& line : cell.Lines) {
        line.resize(in.Read<uint8_t>());
        for (IntVec2& pair : line) Read(in, pair);
    }
}

void ReadRow(ByteReader& in, std::span<const Column> columns, void* row) {
    for (const Column& column : columns) {
        void* cell = static_cast<char*>(row) + column.offset;
        switch (column.cell) {
            case Cell::Int32: *static_cast<int32_t*>(cell) = in.Read<int32_t>(); break;
            case Cell::Int16: *static_cast<int16_t*>(cell) = in.Read<int16_t>(); break;
            case Cell::Boolean: *static_cast<bool*>(cell) = in.Read<uint8_t>() != 0; break;
            case Cell::Single: *static_cast<float*>(cell) = in.Read<float>(); break;
            case Cell::String: *static_cast<std::string_view*>(cell) = in.Text(); break;
            case Cell::Ints: Read(in, *static_cast<std::vector<int32_t>*>(cell)); break;  // enumerations are as wide
            case Cell::Strings: Read(in, *static_cast<std::vector<std::string_view>*>(cell), in.Count(1)); break;
            case Cell::IntArrays: Read(in, *static_cast<std::vector<IntArray>*>(cell)); break;
            case Cell::FloatArrays: Read(in, *static_cast<std::vector<FloatArray>*>(cell)); break;
            case Cell::IntVec2: Read(in, *static_cast<IntVec2*>(cell)); break;
            case Cell::Information: Read(in, *static_cast<Information*>(cell)); break;
        }
    }
}
