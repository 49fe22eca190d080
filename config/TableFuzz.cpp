// fuzz: config/RowReader.cpp config/general/HotTextureConfig.cpp engine/io/Bytes.cpp
// Bytes of a table with every kind of cell, and of the catalogue of hot pictures.

#include "config/RowReader.h"
#include "config/general/HotTextureConfig.h"

namespace {

struct Line {
    int32_t Id = 0;
    int16_t Short = 0;
    bool Flag = false;
    float Share = 0;
    std::string_view Text;
    std::vector<int32_t> Numbers;
    std::vector<std::string_view> Texts;
    std::vector<IntArray> Grid;
    std::vector<FloatArray> Shares;
    IntVec2 Pair;
    Information Info;
};
COLUMNS(EveryCell, Line, Id, Short, Flag, Share, Text, Numbers, Texts, Grid, Shares, Pair, Info)

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    try {
        ByteReader in({data, size});
        RowReader reader(in, EveryCellColumns::List);
        std::vector<Line> rows(reader.Count());
        for (Line& row : rows) reader.Read(&row);
    } catch (const BytesError&) {
    }
    try {
        HotTextureConfig catalogue({data, size});
    } catch (const BytesError&) {
    }
    return 0;
}
