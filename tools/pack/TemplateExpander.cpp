/*
 * Expands a template in two passes. The first reads the entries into a tree of node sketches;
 * where a line's first word names a part, the part's source is read into the same node, one depth
 * further in. The second, Write, walks the finished tree, works out places and loose fields and
 * puts out flat entries. It has to wait for the whole tree, because a field may belong to a
 * component that comes from a later line or from a part. Which value overrides which rests on the
 * depth stored with each, and on the order of reading only where depths are equal.
 */
#include "tools/pack/TemplateExpander.h"

#include <algorithm>
#include <list>
#include <map>

#include "engine/object/Component.h"
#include "engine/object/Fields.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "tools/pack/TemplatePlace.h"

namespace {

// A part that uses itself would recurse without end; Describe throws when a line at this depth
// names yet another part.
constexpr int maxParts = 16;          // within one another
// Larger than every real depth, so std::min replaces it by the first real one, and Json puts
// fields with it first, where the others override them.
constexpr int notSet = maxParts + 1;  // a depth that gives way to all others

// Where a value was written: the template itself has depth 0, its parts 1, theirs 2. The lowest depth wins. (The depth
// of a ContentEntry is another: how far it is indented.)
struct Origin {
    int depth, line;
    int use;  // tells the uses of parts apart; -1: so far only a path has named it
};

struct Word {
    std::string text;
    Origin origin;
};

// Fields without their braces.
struct FieldText {
    std::string fields;
    int depth;
};

struct Sketch {
    std::string name;
    Origin origin;
    std::list<FieldText> fieldTexts;

    void AddFields(std::string_view json, int depth) {
        // Neither an empty text nor {} leaves a trace, which matters to IsGroup: it takes a node
        // without field texts for a mere step in a path.
        if (json.size() > 2) fieldTexts.push_back({std::string(json.substr(1, json.size() - 2)), depth});
    }
    std::string Json() {
        // List sorting is stable, so texts of equal depth keep their order and the later one wins.
        // If a part at depth 1 has "spacing": 4 and the template at depth 0 has "spacing": 8, the
        // 4 is put out first and the 8 counts.
        fieldTexts.sort([](auto& a, auto& b) { return a.depth > b.depth; });
        std::string json;
        for (const FieldText& each : fieldTexts)  // if a field occurs twice, the last one counts
            if (!Trim(each.fields).empty()) json += (json.empty() ? "{" : ", ") + each.fields;
        return json.empty() ? "" : json + "}";
    }
};

struct NodeSketch : Sketch {
    std::list<Sketch> components;
    std::list<NodeSketch> children;
    std::vector<Word> looseFields;  // name=value, for whichever component has that field
    TemplatePlace place;
    int placedAt = notSet, rectAt = notSet;  // the depths at which words, and fields, set its place
    bool isShort = false;                    // written with " = ", or a group: it has a place even without words for it

    // The node is only a step in the paths of others, and is arranged like its parent.
    bool IsGroup() const {
        // For Bottom/mBtnOk = button, Bottom is a group as long as no line gives it fields,
        // components or a place. At least one child must be short or a group itself, so a plain
        // node with plain children is left alone.
        return components.empty() && fieldTexts.empty() && looseFields.empty() && placedAt == notSet &&
               std::ranges::any_of(children, [](auto& child) { return child.isShort || child.IsGroup(); });
    }
    bool IsFree() const { return IsGroup() ? std::ranges::all_of(children, &NodeSketch::IsFree) : place.isFree; }
    Arrangement Arranges() const {
        for (const Sketch& each : components) {
            if (each.name == "VerticalLayout") return Arrangement::Column;
            if (each.name == "HorizontalLayout" || each.name == "StyledTabView") return Arrangement::Row;
            if (each.name == "GridLayout") return Arrangement::Grid;
        }
        return Arrangement::None;
    }
};

using Parameters = std::map<std::string, std::string>;

std::string Filled(std::string text, const Parameters& parameters) {
    if (text.find("$(") == text.npos) return text;
    // A $(name) without a parameter stays as it is. Values are filled in by order of parameter
    // name, so a $(b) inside a value is replaced only if b sorts after that value's own name.
    for (const auto& [name, value] : parameters) text = Replaced(std::move(text), "$(" + name + ")", value);
    return text;
}

std::pair<std::string, std::string> AtEquals(const std::string& word) {
    const size_t equals = word.find('=');
    return {word.substr(0, equals), equals == word.npos ? "" : word.substr(equals + 1)};
}

// Replaces short signs by the names of their fields.
std::string Spelled(std::string word) {
    // Each result begins with a letter, so no later sign applies to it. The quotes must go last,
    // as the second line recognises a literal text by them: "Hi" becomes text=#"Hi" and then
    // text=#Hi.
    if (word.starts_with('@')) word = "text=" + word;
    if (word.starts_with('"')) word = "text=#" + word;
    if (word.starts_with(':')) word = "sprite=" + word.substr(1);
    if (word.starts_with('#')) word = "color=" + word;
    if (word == "taps") word = "hitTarget=true";
    std::erase(word, '"');
    return word;
}

// Tried from left to right, so gap means spacing if a component has that field, and space if none
// does.
constexpr std::pair<const char*, const char*> shortFieldNames[] = {
    {"pad", "padding"}, {"gap", "spacing"}, {"gap", "space"}};

std::string JsonOfValue(const FieldType& type, const std::string& value) {
    using Kind = FieldType::Kind;
    if (type.kind == Kind::Text || type.kind == Kind::Enum || type.kind == Kind::Reference || value.starts_with('#'))
        return '"' + value + '"';
    if (type.kind != Kind::Floats && type.kind != Kind::List) return value;
    std::string list = value;  // 8 is 8,8,8,8 and 8,4 is 8,4,8,4
    const int given = static_cast<int>(std::ranges::count(value, ',')) + 1;
    for (int count = given; count < type.floats; count += given) list += "," + value;
    return "[" + list + "]";
}

class Expander {
public:
    Expander(const FindTemplateSource& find, bool isUi, const std::string& file, std::vector<ContentProblem>& problems)
        : find(find), isUi(isUi), file(file), problems(problems) {}

    std::vector<ContentEntry> Expand(TemplateSource source) {
        // Use 0 is the template itself; NewUse counts from 1, and -1 is left for nodes that only a
        // path has named. The source mustn't be empty, which ExpandTemplate sees to.
        NodeSketch root{{NameOfEntry(source[0]), {0, source[0].line, 0}}};
        Use(root, source, {}, root.origin);
        Write(root, Arrangement::None, 0);
        return std::move(written);
    }

private:
    // ---- from entries to sketches ----

    // Builds the node from the source's root. Words that aren't parameters are added to the root's line.
    void Use(NodeSketch& node, TemplateSource source, std::vector<Word> words, Origin origin) {
        // Must come before Describe: it takes out the words that set parameters, which would
        // otherwise be taken as loose fields or reported as unknown.
        const Parameters parameters = TakeParameters(source, words);
        Describe(node, source[0], parameters, std::move(words), origin);
        AddBelow(node, source, parameters, origin);
    }

    static Parameters TakeParameters(TemplateSource source, std::vector<Word>& words) {
        Parameters parameters;
        std::vector<std::string> taken;
        for (const ContentEntry& entry : source) {
            if (!entry.words.starts_with("$ ")) continue;
            const std::vector<std::string> line = SplitWords(entry.words);
            TakeParameter(line[1], std::span(line).subspan(2), words, parameters[line[1]], taken);
        }
        // Done after all parameters have been read, so one word can set several of them.
        std::erase_if(words, [&](const Word& word) { return std::ranges::count(taken, word.text) > 0; });
        return parameters;
    }

    // Its value is that of the first choice, unless a word names another one or gives a value itself.
    static void TakeParameter(const std::string& name, std::span<const std::string> choices,
                              const std::vector<Word>& words, std::string& value, std::vector<std::string>& taken) {
        // Without "=" find gives npos, and npos + 1 is 0, so the whole choice is the value: 40
        // gives 40, green=btn_green gives btn_green.
        if (!choices.empty()) value = choices[0].substr(choices[0].find('=') + 1);
        // There is no early exit, so the last fitting word wins. With the choices green=btn_green
        // and red=btn_red, the word red gives btn_red; for a parameter named size, size=60 gives
        // 60.
        for (const Word& word : words) {
            const auto choice = std::ranges::find_if(choices, [&](auto& c) { return c.starts_with(word.text + "="); });
            const bool isChoice = choice != choices.end();
            if (!isChoice && !word.text.starts_with(name + "=")) continue;
            value = AtEquals(isChoice ? *choice : word.text).second;
            if (!TemplatePlace().Take(word.text)) taken.push_back(word.text);  // "left" is for both
        }
    }

    void Describe(NodeSketch& node, const ContentEntry& entry, const Parameters& parameters, std::vector<Word> more,
                  Origin origin) {
        std::vector<Word> words = WordsOf(entry, parameters, origin);
        if (entry.words.find(" = ") != std::string::npos) node.isShort = true;
        // Only the entry's own first word can name a part, so this lookup comes before the words
        // from outside are added behind it.
        const TemplateSource part = words.empty() ? TemplateSource() : find(words[0].text);
        words.insert(words.end(), more.begin(), more.end());
        if (part.empty())
            for (const Word& word : words) TakeWord(node, word);
        else if (origin.depth < maxParts)
            Use(node, part, {words.begin() + 1, words.end()}, NewUse(origin.depth + 1, origin.line));
        else
            throw std::runtime_error(words[0].text + " uses itself");
        node.AddFields(Filled(entry.json, parameters), origin.depth);
        // An open template fills its parent, so "open" sets its rectangle, too.
        for (const char* field : {"\"size\"", "\"fill\"", "\"anchorMin\"", "\"anchoredPosition\"", "\"open\""})
            if (entry.json.find(field) != std::string::npos) node.rectAt = std::min(node.rectAt, origin.depth);
    }

    // Those behind "=".
    static std::vector<Word> WordsOf(const ContentEntry& entry, const Parameters& parameters, Origin origin) {
        const size_t equals = entry.words.find(" = ");
        if (equals == std::string::npos) return {};
        std::vector<Word> words;
        // Split first and filled afterwards, so that a value with spaces stays one word; a word
        // that consists of an empty parameter vanishes.
        for (const std::string& word : SplitWords(std::string_view(entry.words).substr(equals + 3)))
            if (std::string text = Spelled(Filled(word, parameters)); !text.empty()) words.push_back({text, origin});
        return words;
    }

    // The order of the attempts lets a place word win over a component of the same name. A word
    // with "=" is only put aside, as the component that has the field may not exist yet.
    void TakeWord(NodeSketch& node, const Word& word) {
        if (word.text.find('=') != std::string::npos)
            node.looseFields.push_back(word);
        else if (word.text == "hidden")
            node.AddFields(R"({"active": false})", word.origin.depth);
        else if (node.place.Take(word.text))
            node.placedAt = std::min(node.placedAt, word.origin.depth);
        else if (ComponentTypes::Find(word.text))
            ComponentOf(node, word.text, NewUse(word.origin.depth, word.origin.line));
        else
            Complain(word.origin, node.name + ": there is no part, place or component " + word.text);
    }

    void AddBelow(NodeSketch& node, TemplateSource source, const Parameters& parameters, Origin origin) {
        for (size_t at = 1; at < source.size();) {
            const TemplateSource below = source.subspan(at, LengthOfTree(source, at));
            at += below.size();
            if (origin.depth == 0) origin.line = below[0].line;
            if (below[0].words.starts_with("$ ")) continue;
            if (below[0].words.starts_with("+ "))
                AddComponent(node, below, parameters, origin);
            else
                AddChildren(node, below, parameters, origin);
        }
    }

    void AddComponent(NodeSketch& node, TemplateSource source, const Parameters& parameters, Origin origin) {
        ComponentOf(node, source[0].words.substr(2), origin)
            .AddFields(Filled(source[0].json, parameters), origin.depth);
        if (source.size() > 1)
            Complain({0, origin.depth ? origin.line : source[1].line}, source[1].words + " stands under a component");
    }

    // One child, or a family of them.
    void AddChildren(NodeSketch& node, TemplateSource source, const Parameters& parameters, Origin origin) {
        for (const std::string& path : SpreadName(Filled(NameOfEntry(source[0]), parameters))) {
            if (path.empty()) continue;  // a parameter that was emptied
            NodeSketch& child = ChildAt(node, path, origin);
            Describe(child, source[0], parameters, {}, origin);
            AddBelow(child, source, parameters, origin);
        }
    }

    // Finds the node if a part or a path has created it. A name written twice in the same source makes two nodes.
    static NodeSketch& ChildAt(NodeSketch& node, const std::string& path, Origin origin) {
        const size_t slash = path.find('/');
        const bool isLast = slash == path.npos;
        const std::string name = path.substr(0, slash);
        // A step on the way takes the first child of that name, the last step only one from
        // another use. So after Bottom/mBtnOk a line Bottom of the same source claims the node
        // made with use -1, while a second line Bottom makes a new one.
        auto child = std::ranges::find_if(
            node.children, [&](auto& each) { return each.name == name && (!isLast || each.origin.use != origin.use); });
        if (child == node.children.end())
            child = node.children.insert(child, NodeSketch{{name, {origin.depth, origin.line, -1}}});
        if (!isLast) return ChildAt(*child, path.substr(slash + 1), origin);
        child->origin = origin;
        return *child;
    }

    // The same for components, where Image also means an AdvancedImage.
    static Sketch& ComponentOf(NodeSketch& node, const std::string& name, Origin origin) {
        // A component that a part brought is reused and keeps its name, but two "+" lines for the
        // same component in one source make two.
        for (Sketch& each : node.components)
            if (each.name.ends_with(name) && each.origin.use != origin.use) {
                each.origin = origin;
                return each;
            }
        return node.components.emplace_back(Sketch{name, origin});
    }

    // ---- from sketches to entries ----

    void Write(NodeSketch& node, Arrangement parentLayout, size_t depth) {
        // The order matters: a group gets its layout first, then the place may add components,
        // then loose fields look through all of them, and only then is the JSON put together. The
        // children come last, because a loose field may still go to a child named Text.
        if (isUi && node.IsGroup()) MakeGroup(node, parentLayout);
        // Fields that set a rectangle override words that come from deeper parts.
        const bool isPlaced =
            node.placedAt != notSet ? node.placedAt <= node.rectAt : isUi && node.isShort && node.rectAt == notSet;
        // With equal depths the words still count, and the fields then override them one by one.
        // Words at depth 1 against a "size" at depth 0 give no place at all. Without place words,
        // a short node in the UI gets the default place unless fields set its rectangle.
        if (isPlaced) Place(node, parentLayout, depth == 0);
        for (const Word& field : node.looseFields) SetLooseField(node, field);
        written.push_back({node.origin.line, depth, node.name, node.Json()});
        for (Sketch& each : node.components)
            written.push_back({each.origin.line, depth + 1, "+ " + each.name, each.Json()});
        for (NodeSketch& child : node.children) Write(child, node.Arranges(), depth + 1);
    }

    void MakeGroup(NodeSketch& node, Arrangement parentLayout) {
        node.isShort = true;
        if (parentLayout == Arrangement::None || parentLayout == Arrangement::Grid) return;
        const char* kind = parentLayout == Arrangement::Row ? "row" : "column";
        if (node.IsFree()) kind = "fill";
        // Handled like a written line such as Bottom = row, but at depth 1, so that the template's
        // own values override it.
        Describe(node, {.words = node.name + " = " + kind}, {}, {}, NewUse(1, node.origin.line));
    }

    // A root gets the fields for both cases: it may be used alone or in a column.
    void Place(NodeSketch& node, Arrangement parentLayout, bool isRoot) {
        const auto add = [&](const char* component, const std::string& fields) {
            if (!fields.empty())
                ComponentOf(node, component, NewUse(notSet, node.origin.line))
                    .fieldTexts.push_back({fields, node.placedAt});
        };
        // A free node in a row gets both its own rectangle here and a LayoutElement below that
        // tells the layout to ignore it; one that isn't free gets only the LayoutElement.
        if (parentLayout == Arrangement::None || node.place.isFree) {
            node.fieldTexts.push_front(
                {node.place.NodeFields(), node.placedAt});  // fields of the same line override them
            add("SizeFitter", node.place.FitterFields());
        }
        if (parentLayout != Arrangement::None || isRoot) add("LayoutElement", node.place.ElementFields(parentLayout));
    }

    void SetLooseField(NodeSketch& node, const Word& word) {
        const auto [name, value] = AtEquals(word.text);
        if (value.empty() || SetField(node, name, value, word.origin)) return;
        for (const auto& [shortName, field] : shortFieldNames)
            if (name == shortName && SetField(node, field, value, word.origin)) return;
        if (name == "sprite" || name == "color") {  // a row with a background
            // With the depth notSet this is only a default: a hitTarget written at any real depth
            // overrides it.
            ComponentOf(node, "AdvancedImage", word.origin).AddFields(R"({"hitTarget": false})", notSet);
            if (SetField(node, name, value, word.origin)) return;
        }
        for (NodeSketch& child : node.children)
            if (child.name == "Text" && SetField(child, name, value, word.origin)) return;
        Complain(word.origin, node.name + ": nothing of it has a field \"" + name + "\"");
    }

    static bool SetField(NodeSketch& node, const std::string& name, const std::string& value, Origin origin) {
        for (Sketch& component : node.components) {
            const ComponentType* type = ComponentTypes::Find(component.name);
            if (!type) continue;  // reported when the template is read
            // The field list needs an instance, so one is made just to look up the name and type.
            // The first component with the field gets the value at the word's depth, so text=@ok
            // in the template overrides the text of its part.
            const Ref<Component> fresh = type->make();
            const FieldList fields(*fresh);
            const Field* field = fields.Find(name);
            if (!field) continue;
            component.fieldTexts.push_back({'"' + name + "\": " + JsonOfValue(*field->type, value), origin.depth});
            return true;
        }
        return false;
    }

    Origin NewUse(int depth, int line) {
        // A new number lets ChildAt and ComponentOf find what earlier uses made instead of making
        // it again.
        ++uses;
        return {depth, line, uses};
    }

    void Complain(Origin origin, std::string what) { problems.push_back({file, origin.line, std::move(what)}); }

    const FindTemplateSource& find;
    const bool isUi;
    const std::string& file;
    std::vector<ContentProblem>& problems;
    std::vector<ContentEntry> written;
    int uses = 0;
};

}  // namespace

std::vector<ContentEntry> ExpandTemplate(TemplateSource source, const FindTemplateSource& find, bool isUi,
                                         const std::string& file, std::vector<ContentProblem>& problems) {
    if (source.empty()) return {};
    try {
        return Expander(find, isUi, file, problems).Expand(source);
    } catch (const std::runtime_error& error) {
        // Problems found before the error stay in the list, and the result is the bare root
        // without fields or children.
        problems.push_back({file, source[0].line, error.what()});
        return {{source[0].line, 0, NameOfEntry(source[0]), ""}};
    }
}
