#include "config/TableText.h"

#include <limits>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/io/Bytes.h"
#include "engine/text/Format.h"

using Json = nlohmann::ordered_json;

namespace {

struct CellFault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct RowText {
    std::string_view text;
    int line;
};

// The objects of the outer array, each with the line where it begins.
std::vector<RowText> SplitRows(std::string_view text) {
    std::vector<RowText> rows;
    int line = 1, depth = 0, startLine = 1;
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\n') ++line;
        if (c == '"') {
            for (++i; i < text.size() && text[i] != '"'; ++i)
                if (text[i] == '\\') ++i;
        } else if (text.substr(i, 2) == "//") {
            while (i + 1 < text.size() && text[i + 1] != '\n') ++i;
        } else if (c == '{' && depth++ == 0) {
            start = i;
            startLine = line;
        } else if (c == '}' && --depth == 0) {
            rows.push_back({text.substr(start, i + 1 - start), startLine});
        }
    }
    if (depth != 0) rows.push_back({text.substr(start), startLine});
    return rows;
}

class CellWriter : public ByteWriter {
public:
    void String(const Json& value) {
        if (!value.is_string()) throw CellFault("a text is wanted");
        Text(value.get_ref<const std::string&>());
    }
    template <class T>
    void Integer(const Json& value, EnumNamesOf names = nullptr) {
        int64_t number;
        if (value.is_number_integer())
            number = value.get<int64_t>();
        else if (!names)
            throw CellFault("a whole number is wanted");
        else if (!value.is_string() || !ParseEnumOf(names(), value.get_ref<const std::string&>(), number))
            throw CellFault(Format("{0} is none of the names", value.dump()));
        if (number < std::numeric_limits<T>::min() || number > std::numeric_limits<T>::max())
            throw CellFault(Format("{0} is out of range", number));
        Write(static_cast<T>(number));
    }
    void Single(const Json& value) {
        if (!value.is_number()) throw CellFault("a number is wanted");
        const double number = value.get<double>();
        if (value.is_number_integer() && static_cast<double>(static_cast<float>(number)) != number)
            throw CellFault(Format("{0} can't be held exactly", value.dump()));
        Write(static_cast<float>(number));
    }
    template <class Count, class Each>
    void List(const Json& value, Each each) {
        if (!value.is_array()) throw CellFault("a list is wanted");
        if (value.size() > static_cast<size_t>(std::numeric_limits<Count>::max()))
            throw CellFault(Format("{0} entries are too many", value.size()));
        Write(static_cast<Count>(value.size()));
        for (const Json& entry : value) each(entry);
    }
    void Pair(const Json& value) {
        if (!value.is_array() || value.size() != 2) throw CellFault("a pair is wanted");
        Integer<int32_t>(value[0]);
        Integer<int32_t>(value[1]);
    }
    void Cell(const Column& column, const Json& value) {
        const auto integer = [&](const Json& each) { Integer<int32_t>(each, column.names); };
        switch (column.cell) {
            case Cell::Int32: integer(value); break;
            case Cell::Int16: Integer<int16_t>(value, column.names); break;
            case Cell::Boolean:
                if (!value.is_boolean()) throw CellFault("true or false is wanted");
                Write<uint8_t>(value.get<bool>());
                break;
            case Cell::Single: Single(value); break;
            case Cell::String: String(value); break;
            case Cell::Ints: List<int32_t>(value, integer); break;
            case Cell::Strings: List<int32_t>(value, [&](const Json& each) { String(each); }); break;
            case Cell::IntArrays: List<int32_t>(value, [&](const Json& each) { List<int32_t>(each, integer); }); break;
            case Cell::FloatArrays:
                List<int32_t>(
                    value, [&](const Json& each) { List<int32_t>(each, [&](const Json& number) { Single(number); }); });
                break;
            case Cell::IntVec2: Pair(value); break;
            case Cell::Information:  // {"Title": ["key"], "Lines": [[[7, -1]]]}
                if (!value.is_object()) throw CellFault("titles and lines are wanted");
                List<uint8_t>(value.value("Title", Json::array()), [&](const Json& each) { String(each); });
                List<int16_t>(value.value("Lines", Json::array()),
                              [&](const Json& line) { List<uint8_t>(line, [&](const Json& pair) { Pair(pair); }); });
                break;
        }
    }
};

const Json& Nothing(Cell cell) {
    static const Json nothing[] = {
        0, 0, false, 0, "", Json::array(), Json::array(), Json::array(), Json::array(), {0, 0}, Json::object()};
    return nothing[static_cast<size_t>(cell)];
}

}  // namespace

std::string PackTable(const TableInfo& table, const std::string& file, std::string_view text,
                      std::vector<std::string>& errors) {
    CellWriter out;
    const std::vector<RowText> rows = SplitRows(text);
    out.Write(static_cast<int32_t>(rows.size()));
    std::set<Json> ids;
    for (const RowText& row : rows) {
        const auto fault = [&](std::string_view column, std::string_view reason) {
            errors.push_back(Format("{0}:{1}: {2}: {3}", file, row.line, column, reason));
        };
        const Json cells = Json::parse(row.text, nullptr, false, true);
        if (cells.is_discarded()) {
            fault("row", "this is no JSON object");
            continue;
        }
        for (const auto& cell : cells.items())
            if (!FindColumn(table.columns, cell.key())) fault(cell.key(), "there is no such column");
        for (const Column& column : table.columns) {
            const auto cell = cells.find(column.name);
            const Json& value = cell == cells.end() ? Nothing(column.cell) : *cell;
            try {
                out.Cell(column, value);
            } catch (const CellFault& error) {
                fault(column.name, error.what());
            }
            if (&column == table.columns.data() && !ids.insert(value).second)
                fault(column.name, Format("{0} is there already", value.dump()));
        }
    }
    return std::move(out.bytes);
}
