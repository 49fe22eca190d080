/*
 * Turns the edited text of a table into the bytes that RowReader reads. SplitRows cuts the text
 * into objects, AddRows parses each and checks its column names and id, and PackTable writes the
 * cells through CellWriter. Mistakes in the content don't stop the work: they are collected in
 * problems with file and line, so that one run reports many. The packed bytes are of use only if
 * problems stayed empty.
 */
#include "config/TableText.h"

#include <limits>
#include <set>

#include "engine/io/Bytes.h"
#include "engine/text/Format.h"

namespace {

using Kind = JsonValue::Kind;

struct CellFault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct RowText {
    int line;
    std::string text;
};

// The comment, the quoted text or the single character with which a text begins.
std::string_view FirstPiece(std::string_view text) {
    if (text.starts_with("//")) return text.substr(0, text.find('\n'));
    if (text[0] != '"') return text.substr(0, 1);
    // A backslash skips the character after it, so an escaped quote doesn't end the text. Since a
    // quoted text is one piece, braces and slashes in it mean nothing to SplitRows. Without a
    // closing quote the piece runs to the end.
    size_t end = 1;
    while (end < text.size() && text[end] != '"') end += text[end] == '\\' ? 2 : 1;
    return text.substr(0, end + 1);
}

// The objects of the outer array, without comments.
std::vector<RowText> SplitRows(std::string_view text) {
    std::vector<RowText> rows;
    int line = 1, depth = 0;
    while (!text.empty()) {
        const std::string_view piece = FirstPiece(text);
        text.remove_prefix(piece.size());
        if (piece.starts_with("//")) continue;
        if (piece == "\n") ++line;
        if (piece == "{") {
            if (depth == 0) rows.push_back({line, ""});
            ++depth;
        }
        // Drops what stands between rows, such as the outer brackets and commas, which is why a
        // comma after the last row is fine. The depth rises before this test and falls after the
        // append, so both outer braces are kept; {"a": {"b": 1}} goes through depths 1, 2, 1, 0
        // and stays one row.
        if (depth == 0) continue;
        rows.back().text += piece;
        if (piece == "}") --depth;
    }
    return rows;
}

// The counterpart of RowReader::Read: the order of cells and the width of each count must match
// there. Its Write hides that of the base class, hence the qualified calls. A CellFault can leave
// a cell half written.
class CellWriter : public ByteWriter {
public:
    void Write(const Column& column, const JsonValue& value) {
        const auto integer = [&](const JsonValue& each) { Integer<int32_t>(each, column.names); };
        switch (column.cell) {
            case Cell::Int32: integer(value); break;
            case Cell::Int16: Integer<int16_t>(value, column.names); break;
            case Cell::Boolean: Boolean(value); break;
            case Cell::Single: Single(value); break;
            case Cell::String: String(value); break;
            case Cell::Ints: List<int32_t>(value, integer); break;
            case Cell::Strings: List<int32_t>(value, [&](const JsonValue& each) { String(each); }); break;
            case Cell::IntArrays:
                List<int32_t>(value, [&](const JsonValue& each) { List<int32_t>(each, integer); });
                break;
            case Cell::FloatArrays:
                List<int32_t>(value, [&](const JsonValue& each) {
                    List<int32_t>(each, [&](const JsonValue& number) { Single(number); });
                });
                break;
            case Cell::IntVec2: Pair(value); break;
            case Cell::Information:  // {"Title": ["key"], "Lines": [[[7, -1]]]}
                if (value.GetKind() != Kind::Object) throw CellFault("titles and lines are wanted");
                // The example becomes a byte 1, the key, an int16 1, a byte 1, then 7 and -1 in
                // four bytes each.
                List<uint8_t>(value["Title"], [&](const JsonValue& each) { String(each); });
                List<int16_t>(value["Lines"], [&](const JsonValue& line) {
                    List<uint8_t>(line, [&](const JsonValue& pair) { Pair(pair); });
                });
                break;
        }
    }

private:
    template <class T>
    void Integer(const JsonValue& value, EnumNamesOf names = nullptr) {
        int64_t number = value.ToLong();
        if (value.GetKind() != Kind::Integer) {
            if (!names) throw CellFault("a whole number is wanted");
            if (value.GetKind() != Kind::Text || !ParseEnumOf(names(), value.ToText(), number))
                throw CellFault(Format("{0} is none of the names", value.Text()));
        }
        // Checked before the cast, which would cut the number: 40000 doesn't fit an int16 column,
        // whose limit is 32767. Enumerations given as numbers pass through here without a look at
        // the names.
        if (number < std::numeric_limits<T>::min() || number > std::numeric_limits<T>::max())
            throw CellFault(Format("{0} is out of range", number));
        ByteWriter::Write(static_cast<T>(number));
    }
    void Boolean(const JsonValue& value) {
        if (value.GetKind() != Kind::Bool) throw CellFault("true or false is wanted");
        ByteWriter::Write<uint8_t>(value.ToBool());
    }
    void Single(const JsonValue& value) {
        if (!value.IsNumber()) throw CellFault("a number is wanted");
        // For example, 0.1 is accepted, but 16777217 is refused, since the nearest float is
        // 16777216.
        const double number = value.ToDouble();
        // A fraction may be rounded. A whole number that changes would be a fault.
        if (value.GetKind() == Kind::Integer && static_cast<float>(number) != number)
            throw CellFault(Format("{0} can't be held exactly", value.Text()));
        ByteWriter::Write(static_cast<float>(number));
    }
    void String(const JsonValue& value) {
        if (value.GetKind() != Kind::Text) throw CellFault("a text is wanted");
        Text(value.ToText());
    }
    template <class Count, class Each>
    void List(const JsonValue& value, Each each) {
        if (value.GetKind() != Kind::List && !value.IsNull()) throw CellFault("a list is wanted");
        const std::vector<JsonValue>& items = value.Items();
        // Without this, 256 titles would be written with a count of 0, as that count has one byte.
        if (items.size() > static_cast<size_t>(std::numeric_limits<Count>::max()))
            throw CellFault(Format("{0} entries are too many", items.size()));
        ByteWriter::Write(static_cast<Count>(items.size()));
        for (const JsonValue& item : items) each(item);
    }
    void Pair(const JsonValue& value) {
        // The reader takes two numbers without a count, so any other length would shift all that
        // follows.
        if (value.GetKind() != Kind::List || value.Items().size() != 2) throw CellFault("a pair is wanted");
        for (const JsonValue& number : value.Items()) Integer<int32_t>(number);
    }
};

// The value of a cell that isn't written.
const JsonValue& EmptyValueOf(Cell cell) {
    // Each value must pass the checks of its own cell kind. Pair refuses an empty list, so a pair
    // needs two zeros. The number 0 also serves enumerations, because whole numbers need no name.
    static const JsonValue number(0), no(false), text(""), list(Kind::List), object(Kind::Object),
        pair = JsonValue().Add(0).Add(0);
    switch (cell) {
        case Cell::Int32:
        case Cell::Int16:
        case Cell::Single: return number;
        case Cell::Boolean: return no;
        case Cell::String: return text;
        case Cell::IntVec2: return pair;
        case Cell::Information: return object;
        default: return list;
    }
}

void WriteCell(CellWriter& out, const TableText::Row& row, const Column& column,
               std::vector<ContentProblem>& problems) {
    try {
        out.Write(column, row.cells.Has(column.name) ? row.cells[column.name] : EmptyValueOf(column.cell));
    } catch (const CellFault& fault) {
        row.Complain(column.name, fault.what(), problems);
    }
}

void CheckColumnNames(const TableText::Row& row, const TableInfo& table, std::vector<ContentProblem>& problems) {
    std::set<std::string> names;
    for (const std::string& name : row.cells.Keys()) {
        // PackTable asks only for known columns, so a misspelt name would otherwise vanish and its
        // cell become empty.
        if (!FindColumn(table.columns, name)) row.Complain(name, "there is no such column", problems);
        if (!names.insert(name).second) row.Complain(name, "stands in the row twice", problems);
    }
}

}  // namespace

void TableText::Row::Complain(std::string_view column, std::string_view reason,
                              std::vector<ContentProblem>& problems) const {
    problems.push_back({file, line, Format("{0}: {1}", column, reason)});
}

TableText ParseTable(const TableInfo& table, const std::string& file, std::string_view text,
                     std::vector<ContentProblem>& problems) {
    TableText parsed{&table, {}};
    parsed.AddRows(file, text, problems);
    return parsed;
}

void TableText::AddRows(const std::string& file, std::string_view text, std::vector<ContentProblem>& problems) {
    const char* key = table->columns[0].name;
    std::set<std::string> ids;
    // The ids of earlier calls count too, so a table spread over several files can't repeat an id
    // unnoticed. The first column is the key.
    for (const Row& row : rows) ids.insert(row.cells[key].Text());
    for (const RowText& written : SplitRows(text)) {
        Row row{file, written.line, JsonValue::Parse(written.text)};
        if (row.cells.IsNull()) {
            row.Complain("row", "this is no JSON object", problems);
            continue;
        }
        CheckColumnNames(row, *table, problems);
        const std::string id = row.cells[key].Text();
        if (!ids.insert(id).second) row.Complain(key, id + " is there already", problems);
        rows.push_back(std::move(row));
    }
}

std::string PackTable(const TableText& text, std::vector<ContentProblem>& problems) {
    CellWriter out;
    out.ByteWriter::Write(static_cast<int32_t>(text.rows.size()));
    for (const TableText::Row& row : text.rows)
        for (const Column& column : text.table->columns) WriteCell(out, row, column, problems);
    // The bytes are a member of a local object, which return alone would copy.
    return std::move(out.bytes);
}
