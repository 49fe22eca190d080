/*
 * Checks that what table cells refer to exists: rows of other tables, and texts. The ids of all
 * given tables are gathered first; then each column with a reference has its form parsed, and its
 * cells are taken apart into words, each of which is looked up. Cells with information for the
 * player's eyes have a layout of their own and need no reference. What doesn't fit is added to the
 * caller's problems, and checking goes on.
 */
#include "tools/pack/TableReferences.h"

#include <cstring>
#include <functional>
#include <map>

#include "config/CompiledTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "tools/pack/ColumnReferences.h"

namespace {

// A column's form (ColumnReferences.h), taken apart.
struct Form {
    std::vector<std::string> words;
    char inside = 0;      // between the words of an entry
    std::string between;  // between entries, and between lists of them
    // No two entries of one list may begin with the same word.
    bool once = false;
};

// Item:n|; gives the words Item and n, a colon inside, and "|;" between. A form needs at least one
// word, as CheckCell and CheckList rely on it, and the same single character between all its
// words, as only the last is kept.
Form ParseForm(std::string_view text) {
    const auto isWord = [](char c) { return isalnum(static_cast<unsigned char>(c)) || strchr("_{}", c); };
    Form form;
    for (size_t i = 0; i < text.size();) {
        const size_t start = i;
        while (i < text.size() && isWord(text[i])) ++i;
        form.words.emplace_back(text.substr(start, i - start));
        // A character with a word after it stands within the entry; otherwise the rest of the form
        // is separators, the innermost first.
        if (i + 1 >= text.size() || !isWord(text[i + 1])) {
            form.between = text.substr(i);
            break;
        }
        form.inside = text[i];
        ++i;
    }
    return form;
}

// Holds references to the texts and the problems, so both must outlive it.
class Checker {
public:
    Checker(const std::vector<TableText>& tables, const std::set<std::string>& texts,
            std::vector<ContentProblem>& problems)
        : texts(texts), problems(problems) {
        // Done for all tables before any is checked, so that they can refer to each other in any
        // order. The first column has the id.
        for (const TableText& table : tables)
            for (const TableText::Row& row : table.rows)
                ids[table.table->name].insert(Value(table.table->columns[0], row.cells[table.table->columns[0].name]));
    }

    void Check(const TableText& table) {
        for (const Column& column : table.table->columns) {
            const ColumnReference* reference = Find(table.table->name, column.name);
            if (column.cell != Cell::Information && !reference) continue;
            Form form = ParseForm(reference ? reference->form : "text");
            form.once = reference && reference->once;
            for (const TableText::Row& row : table.rows) CheckRow(row, column, form);
        }
    }

private:
    void CheckRow(const TableText::Row& row, const Column& column, const Form& form) {
        const JsonValue& cell = row.cells[column.name];
        // Set anew for each cell, so that the checks below needn't pass row and column along. It
        // refers to both and must not be called after this method has returned.
        complain = [&](const std::string& what) { row.Complain(column.name, what, problems); };
        if (column.cell == Cell::Information)
            CheckInformation(cell);
        else if (!cell.IsNull())
            CheckCell(column, cell, form);
    }

    static const ColumnReference* Find(std::string_view table, std::string_view column) {
        const ColumnReference* found = nullptr;
        // A reference for the table itself wins over one for "*", wherever it stands in the list:
        // it replaces what was found, while "*" counts only if nothing was.
        for (const ColumnReference& each : columnReferences)
            if (column == each.column && (table == each.table || (!found && std::string_view(each.table) == "*")))
                found = &each;
        return found;
    }

    // As texts write it; an enumeration's value by its name.
    static std::string Value(const Column& column, const JsonValue& value) {
        // Ids and most references both come through here, so that they compare as equal strings.
        if (value.GetKind() == JsonValue::Kind::Text) return value.ToText();
        return column.names ? EnumTextOf(column.names(), value.ToLong()) : value.Text();
    }

    void CheckCell(const Column& column, const JsonValue& cell, const Form& form) {
        if (cell.GetKind() == JsonValue::Kind::List) return CheckList(column, cell, form);
        if (cell.GetKind() == JsonValue::Kind::Text && !column.names) {
            // Each separator between entries is one level of lists, so "|;" starts at level 2. An
            // empty text refers to nothing.
            if (!cell.ToText().empty()) CheckText(cell.ToText(), form, form.between.size());
            return;
        }
        // Zero means no reference, except in an enumeration, where it is a value like others.
        if (cell.ToLong() == 0 && !column.names) return;
        // Its ids are numbers, though effects have names.
        const bool isEffect = form.words[0] == "Game_EffectConfig";
        CheckWord(isEffect ? std::to_string(cell.ToLong()) : Value(column, cell), form.words[0]);
    }

    void CheckList(const Column& column, const JsonValue& list, const Form& form) {
        size_t numbers = 0;
        for (const JsonValue& item : list.Items()) {
            if (item.GetKind() != JsonValue::Kind::Integer) {
                CheckCell(column, item, form);
                continue;
            }
            // Numbers in a flat list take the form's words in turn: with Item:n, the list 5, 2, 7,
            // 1 has the items 5 and 7. A zero isn't looked up but still takes its place. Texts and
            // inner lists are checked on their own and don't count.
            const std::string& word = form.words[numbers % form.words.size()];
            ++numbers;
            if (item.ToLong() != 0 || column.names) CheckWord(Value(column, item), word);
        }
        if (numbers % form.words.size() != 0) complain("the list ends within an entry");
    }

    // At level 0 a text is one entry, at 1 a list of them, and at 2 a list of such lists.
    void CheckText(std::string_view text, const Form& form, size_t level) {
        if (level > 0) {
            // The outermost separator is the last: with Item:n|; the text 1:2|3:4;5:6 is split at
            // the semicolon, then at the bar, and at level 0 at the colon.
            for (std::string_view piece : Split(text, form.between[level - 1])) CheckText(piece, form, level - 1);
            if (level == 1 && form.once) CheckBeginnings(text, form);
            return;
        }
        const std::vector<std::string_view> pieces =
            form.inside ? Split(text, form.inside) : std::vector<std::string_view>{text};
        // Past this point each piece has its word, so one index serves both.
        if (pieces.size() != form.words.size()) {
            complain(Format("\"{0}\" has not the {1} parts that are wanted", text, form.words.size()));
            return;
        }
        for (size_t i = 0; i < pieces.size(); ++i) CheckWord(pieces[i], form.words[i]);
    }

    void CheckBeginnings(std::string_view list, const Form& form) {
        std::set<std::string_view> beginnings;
        for (std::string_view entry : Split(list, form.between[0])) {
            // Up to the first separator within the entry: 3:10 and 3:20 both begin with 3. Lists
            // of a longer text are checked one by one, so they may share beginnings.
            const std::string_view beginning = entry.substr(0, entry.find(form.inside));
            if (!beginnings.insert(beginning).second) complain(Format("{0} is there twice", beginning));
        }
    }

    void CheckWord(std::string_view value, const std::string& word) {
        if (word == "any") return;
        if (word == "n") {
            if (!ParseNumber<double>(value)) complain(Format("\"{0}\" is no number", value));
        } else if (word == "text" || word.find("{0}") != word.npos) {
            // A word with {0} is a pattern for the key: hero_{0} and 7 ask for the text hero_7.
            const std::string key = word == "text" ? std::string(value) : Format(word, value);
            // Any other word is the name of a table. Ids are compared as text, so 07 doesn't find
            // row 7.
            if (!texts.contains(key)) complain(Format("there is no text {0}", key));
        } else if (!IdsOf(word).contains(std::string(value))) {
            complain(Format("{0} has no row {1}", word, value));
        }
    }

    void CheckInformation(const JsonValue& cell) {
        const Form text = ParseForm("text");
        for (const JsonValue& title : cell["Title"].Items()) CheckText(title.ToText(), text, 0);
        // A pair counts only if it begins with a number above zero, which is the key of a text.
        for (const JsonValue& line : cell["Lines"].Items())
            for (const JsonValue& pair : line.Items())
                if (!pair.Items().empty() && pair.Items()[0].ToLong() > 0) CheckWord(pair.Items()[0].Text(), "text");
    }

    const std::set<std::string>& IdsOf(const std::string& table) {
        // Tables that weren't given, or have no rows there, are filled from the compiled ones when
        // first asked for. If those have none either, the set stays empty and each reference to it
        // is a problem.
        std::set<std::string>& found = ids[table];
        const TableInfo* compiled = found.empty() ? CSVConfigFactory::GetConfigContainer(table) : nullptr;
        for (int32_t i = 0; compiled && i < compiled->dataCount(); ++i)
            found.insert(std::to_string(*static_cast<const int32_t*>(compiled->lineAt(i))));  // the id comes first
        return found;
    }

    const std::set<std::string>& texts;
    std::vector<ContentProblem>& problems;
    std::map<std::string, std::set<std::string>> ids;
    std::function<void(const std::string&)> complain;  // about the cell that is being checked
};

}  // namespace

void CheckReferences(const std::vector<TableText>& tables, const std::set<std::string>& texts,
                     std::vector<ContentProblem>& problems) {
    // The constructor must see all tables before the first check.
    Checker checker(tables, texts, problems);
    for (const TableText& table : tables) checker.Check(table);
}
