/*
 * Turns the entries of a content text into a tree of nodes with their components, in two passes.
 * The first goes down the entries, hangs each node under the last one of lesser depth and adds the
 * components without reading their fields. The second reads those fields, once the whole tree
 * stands and names in it can be found. What is wrong goes into a shared list with its line and
 * reading goes on, so one run tells of many problems; only FromText throws, with the first of
 * them.
 */
#include "engine/assets/Bind.h"
#include "engine/assets/Template.h"
#include "engine/core/LiveObjects.h"
#include "engine/object/FieldsJson.h"
#include "engine/object/Stage.h"
#include "engine/ui/Image.h"

namespace {

// What a text can state of a node, beside its place.
struct NodeFacts {
    bool active = true, fill = false, open = false;
    std::string layer, tag;
    void ListFields(Fields& f) { f("active", active)("fill", fill)("open", open)("layer", layer)("tag", tag); }
};

// Searches the raw JSON for the quoted names, because a node must have its rect before its own
// fields are listed and read.
bool StatesRect(const std::string& json) {
    for (const char* fact :
         {"\"anchorMin\"", "\"anchorMax\"", "\"pivot\"", "\"anchoredPosition\"", "\"size\"", "\"fill\"", "\"open\""})
        if (json.find(fact) != json.npos) return true;
    return false;
}

class Reader {
public:
    Reader(const std::string& file, std::vector<ContentProblem>& problems, const Template::FindAssets& assets)
        : file(file), problems(problems), assets(assets) {}

    Ref<Node> Read(const std::vector<ContentEntry>& entries) {
        for (const ContentEntry& entry : entries)
            if (entry.words.starts_with("+ "))
                AddComponent(entry);
            else
                AddNode(entry);
        if (!root) {
            // The nameless node stands in so that a tree comes out of even an empty text.
            Complain(1, "a template without a node");
            root = Make<Node>("");
        }
        // References may name what stands further down.
        for (const auto& [component, entry] : components) ReadComponent(*component, *entry);
        // One open node anywhere sets this for the whole template. It waits for the second pass,
        // so the components already have their fields.
        if (open) {
            LetGrow(root);
            for (const auto& [component, entry] : components)
                if (entry->json.empty()) component->OnGrown();  // one with stated fields counts as drawn
        }
        return root;
    }

private:
    void AddNode(const ContentEntry& entry) {
        // The depth counts the nodes above an entry. With root and a in the list, depth 1 cuts it
        // to root and makes a sibling of a, depth 2 makes a child of a, and depth 3 is refused.
        if (entry.depth > above.size()) return Complain(entry.line, entry.words + " stands under a component");
        above.resize(entry.depth);
        // The list is already cut to nothing here, so whatever stands under the refused root is
        // refused as well.
        if (root && above.empty()) return Complain(entry.line, "a second root: " + entry.words);
        if (entry.words.find('/') != std::string::npos) Complain(entry.line, "a / in a name: " + entry.words);
        Ref<Node> parent = above.empty() ? nullptr : above.back();
        Ref<Node> node = parent ? Node::Create(entry.words, parent) : Make<Node>(entry.words);
        if (!root) root = node;
        above.push_back(node);
        // Comes before the facts are read, so that a stated layer replaces the one of the parent.
        if (parent) node->SetLayer(parent->Layer());
        // A rect passes down: below a node that has one, each node gets one, whether it states a
        // place or not.
        if ((parent && parent->HasRect()) || StatesRect(entry.json)) {
            node->MakeRect();
            node->SetAnchoredPosition({});  // it counts from its anchor, wherever the parent's pivot is
        }
        if (!entry.json.empty()) ReadFacts(*node, entry);
    }

    void ReadFacts(Node& node, const ContentEntry& entry) {
        NodeFacts facts;
        // The facts and the node's own fields share one list, so that a single JSON object can
        // state both.
        FieldList fields(facts);
        node.ListFields(fields);
        ReadFields(fields, entry, &node);
        // Empty means that no layer was stated, and the node keeps the one of its parent. An
        // unknown layer is told and changes nothing either.
        if (!facts.layer.empty()) {
            int layer = Layers::Index(facts.layer);
            if (layer < 0)
                Complain(entry.line, "there is no layer " + facts.layer);
            else
                node.SetLayer(layer);
        }
        node.SetTag(facts.tag);
        node.SetActive(facts.active);
        if (facts.fill || facts.open) node.FillParent();
        open = open || facts.open;
    }

    void AddComponent(const ContentEntry& entry) {
        std::string name = entry.words.substr(2);
        // Depth 1 is a component of the root, so depth 0 has no node to go to. Cutting the list to
        // the depth below makes the component's node the last one, and a node entry that is deeper
        // than the component then fails in AddNode.
        if (entry.depth == 0 || entry.depth > above.size()) return Complain(entry.line, name + " stands under no node");
        const ComponentType* type = ComponentTypes::Find(name);
        if (!type) return Complain(entry.line, "there is no component " + name);
        above.resize(entry.depth);
        components.emplace_back(above.back()->AddComponent(*type), &entry);
    }

    void ReadComponent(Component& component, const ContentEntry& entry) {
        if (entry.json.empty()) return;
        // Not among the fields that a component lists itself, so it is added here. It stays true
        // unless stated and is applied after the other fields.
        bool enabled = true;
        FieldList fields;
        fields("enabled", enabled);
        component.ListFields(fields);
        ReadFields(fields, entry, component.GetNode());
        component.SetEnabled(enabled);
        // A type that the text states is kept, even if the sprite has a border.
        if (entry.json.find("\"type\"") == std::string::npos) SliceFrame(fields);
    }

    // An image whose sprite has a border. Told by its fields, so that templates are read without the code that draws.
    static void SliceFrame(const FieldList& fields) {
        const Field* type = fields.Find("type");
        // Other components may have a field named type too; the address of its field type tells
        // whether it is the one of an image. A Ref<Sprite> field named sprite is expected beside
        // it.
        if (!type || type->type != &FieldTypeOf<ImageType>()) return;
        const Ref<Sprite>& sprite = *static_cast<Ref<Sprite>*>(fields.Find("sprite")->member);
        if (sprite && sprite->Border() != Vector4{}) *static_cast<ImageType*>(type->member) = ImageType::Sliced;
    }

    void ReadFields(const FieldList& fields, const ContentEntry& entry, Ptr<Node> from) {
        auto set = [&](const std::string& text, const FieldType& type, void* field) {
            return SetReference(text, type, field, from);
        };
        for (const FieldsJson::Problem& problem : FieldsJson::Read(fields, entry.json, set))
            Complain(entry.line + problem.line, entry.words + ": " + problem.what);
    }

    // The node itself is tried before its components, and these in their order. A refusal by
    // setReference only means that the type doesn't fit, so the search goes on.
    static bool SetToPartOf(Node& node, const FieldType& type, void* field) {
        if (type.setReference(field, &node)) return true;
        for (const Ref<Component>& component : node.Components())
            if (type.setReference(field, component.Raw())) return true;
        return false;
    }

    // Sets whatever fits the field: a node, its first fitting component, or an asset of that name.
    bool SetReference(const std::string& text, const FieldType& type, void* field, Ptr<Node> from) {
        // Climbs from the component's own node to the root, so the nearest fitting name wins. A
        // node that is found but doesn't fit doesn't end the climb. A single dot means the root
        // from wherever it is written.
        for (; from != nullptr; from = from->Parent()) {
            Ptr<Node> node = text == "." ? Ptr<Node>(root) : from->Find(text);
            if (node != nullptr && SetToPartOf(*node, type, field)) return true;
        }
        // Assets come last: a fitting node hides an asset of the same name. Without a finder, only
        // the tree is searched.
        if (assets)
            for (const Ref<Asset>& asset : assets(text))
                if (type.setReference(field, asset.Raw())) return true;
        return false;
    }

    void Complain(int line, std::string what) { problems.push_back({file, line, std::move(what)}); }

    const std::string& file;
    std::vector<ContentProblem>& problems;
    const Template::FindAssets& assets;
    Ref<Node> root;
    std::vector<Ref<Node>> above;  // the nodes that the next entry may stand under
    // In the order of the text. The entries belong to the caller of Read and must stay in place
    // until it returns.
    std::vector<std::pair<Ref<Component>, const ContentEntry*>> components;
    bool open = false;
};

}  // namespace

void Template::ReadText(std::string_view text, const std::string& file, std::vector<ContentProblem>& problems,
                        const FindAssets& assets) {
    // Parsing runs first and adds to the same list, so its problems stand before those of the
    // tree.
    ReadEntries(ParseContentText(text, file, problems), file, problems, assets);
}

void Template::ReadEntries(const std::vector<ContentEntry>& entries, const std::string& file,
                           std::vector<ContentProblem>& problems, const FindAssets& assets) {
    SetTree(Reader(file, problems, assets).Read(entries));
}

Ref<Template> Template::FromText(std::string_view text) {
    Ref<Template> made = Make<Template>();
    std::vector<ContentProblem> problems;
    made->ReadText(text, "template", problems);
    // Even one problem means no template, though the tree has been built by then.
    if (!problems.empty()) throw std::invalid_argument(problems.front().Text());
    made->SetName(made->tree->Name());
    return made;
}
