#include "engine/assets/Bind.h"

#include "engine/assets/GrownRow.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"

namespace {

constexpr Vector2 plainSize{300, 40};
constexpr float columnWidth = 320, columnHeight = 1100, gap = 4;
// The widest part of a row: a share of the row, so that a picture and three texts stand in a line, but at least so
// much.
constexpr float widestInRow = 0.28f, leastWidest = 150;

struct Path {
    explicit Path(std::string_view rest) : rest(rest) {}
    // False at the path's end.
    bool TakeName(std::string& name) {
        if (rest.empty()) return false;
        size_t slash = rest.find('/');
        name = rest.substr(0, slash);
        rest = slash == rest.npos ? "" : rest.substr(slash + 1);
        return true;
    }
    std::string_view rest;
};

Slot<OrderedMap<std::string, bool>> grownPaths;

bool HasPart(const Node& node, const BoundPart& part) { return !part.type || part.isOn(node); }

// How far down the columns of a page reach.
struct ColumnEnds {
    float left = 0, right = 0;
};

// Puts parts of a row one behind the other, in lines of its width.
class LineFlow {
public:
    explicit LineFlow(float width) : width(width) {}

    void Add(Vector2 size) {
        if (x > gap && x + size.x + gap > width) EndLine();
        places.push_back({x + size.x / 2, 0});
        x += size.x + gap;
        height = std::max(height, size.y);
    }
    // Its parts stand on one height.
    void EndLine() {
        for (; placedCount < places.size(); ++placedCount) places[placedCount].y = -top - height / 2;
        top += height + gap;
        x = gap;
        height = 0;
    }
    const std::vector<Vector2>& Places() const { return places; }  // of their middles, from the row's upper left
    float Height() const { return top; }                           // of all lines that have ended

private:
    float width;
    float x = gap, top = gap, height = 0;  // of the line that is being filled
    std::vector<Vector2> places;
    size_t placedCount = 0;  // of those in lines that have ended
};

}  // namespace

class TemplateGrowth {
public:
    // The node where new parts are added first: the node itself in a template; in an instance, the one it was cloned
    // from. An instance that has outlived its template grows alone.
    static Ptr<Node> ModelOf(Node& node) {
        if (node.growth != Node::Growth::None) return &node;
        if (node.model == nullptr) return nullptr;  // not from an open template
        if (node.model) return node.model;          // else it is destroyed
        node.growth = Node::Growth::Drawn;
        return &node;
    }

    static void Open(Node& tree) {
        tree.growth = Node::Growth::Drawn;
        for (const Ref<Node>& child : tree.children) Open(*child);
    }

    // ---- growing ----

    static Ptr<Node> GrowPath(Node& from, std::string_view relativePath, const BoundPart& part) {
        Node* at = &from;
        std::string name;
        bool isNew = false;
        for (Path path(relativePath); path.TakeName(name);) {
            Ptr<Node> child = at->Find(name);
            isNew = child == nullptr;
            if (isNew) {
                Spread(*at);
                child = GrowChild(*at, name, /*isLast=*/path.rest.empty());
            }
            at = child.Raw();
        }
        bool lacksPart = !HasPart(*at, part);
        if (lacksPart && at->growth == Node::Growth::Container)
            GrowOnContainer(*at, part);
        else if (lacksPart)
            at->AddComponent(*part.type)->OnGrown();
        if (isNew) Place(*at);
        if (isNew || lacksPart)
            grownPaths->Set(at->Path() + (part.type ? " (" + TypeName(*part.type->info) + ")" : std::string()), true);
        return at;
    }

    static Ptr<Node> GrowChild(Node& parent, const std::string& name, bool isLast) {
        Ref<Node> child = Node::CreateRect(name, &parent);
        child->SetLayer(parent.Layer());
        child->growth = isLast ? Node::Growth::Placed : Node::Growth::Container;
        if (!isLast) child->FillParent();
        return child;
    }

    // An item of the view that gets parts: they stand in the view's columns, too.
    static void Spread(Node& node) {
        if (node.growth != Node::Growth::Placed || !node.components.empty()) return;
        for (Node* above = node.parent; above && above->growth != Node::Growth::Drawn; above = above->parent)
            if (!above->components.empty()) return;  // it lies in a list
        node.growth = Node::Growth::Container;
        node.FillParent();
    }

    // A node that only held others turns out to be a control: it gets a place of its own, and the others are placed on
    // it.
    static void GrowOnContainer(Node& node, const BoundPart& part) {
        node.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        node.SetSize({});
        node.AddComponent(*part.type)->OnGrown();
        if (node.Size() == Vector2{}) return node.FillParent();  // it has no size of its own, and still only holds them
        node.growth = Node::Growth::Placed;
        Place(node);
        std::vector<Node*> parts;
        CollectPlaced(node, parts);
        for (Node* each : parts) each->growth = Node::Growth::Drawn;  // they leave the old column one by one
        for (Node* each : parts) {
            each->growth = Node::Growth::Placed;
            Place(*each);
        }
    }

    // ---- places in a template ----

    // Below the one placed last in the frame: the nearest node above that is more than a grown container.
    static void Place(Node& node) {
        Node* frame = node.parent;
        while (frame->parent && frame->growth == Node::Growth::Container) frame = frame->parent;
        if (node.Size() == Vector2{}) node.SetSize(plainSize);
        if (!frame->components.empty() && frame->growth == Node::Growth::Placed && frame->Size().x <= columnWidth)
            return PlaceOnControl(node, *frame);
        // The columns stand beside each other below the last part that is wider than one.
        ColumnEnds ends;
        FindEnds(*frame, &node, ends);
        const bool goesRight = ends.left + node.Size().y > columnHeight;
        float middle = goesRight ? columnWidth / 2 : -columnWidth / 2, top = goesRight ? ends.right : ends.left;
        if (node.Size().x > columnWidth) {
            middle = 0;
            top = std::max(ends.left, ends.right);
        }
        node.SetAnchors({0.5f, 1}, {0.5f, 1});
        node.SetAnchoredPosition({middle, -top - node.Size().y / 2});
    }

    // Small marks stand in its upper right corner, one beside the other; anything else takes its middle, and the place
    // of its own label.
    static void PlaceOnControl(Node& node, Node& control) {
        const Vector2 size{std::min(node.Size().x, control.Size().x - 2 * gap), node.Size().y};
        node.SetSize(size);
        if (size.x > control.Size().x / 3) {
            node.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            node.SetAnchoredPosition({});
            if (Ptr<Node> label = control.Find("Text"); label != nullptr && label.Raw() != &node)
                label->SetActive(false);
            return;
        }
        float right = size.x / 2;
        for (const Ref<Node>& child : control.children)
            if (child != &node && child->AnchorMin() == Vector2{1, 1})
                right = std::min(right, child->AnchoredPosition().x - child->Size().x / 2 - gap);
        node.SetAnchors({1, 1}, {1, 1});
        node.SetAnchoredPosition({right - size.x / 2, 0});
    }

    // A part in the middle belongs to both columns.
    static void FindEnds(const Node& above, const Node* except, ColumnEnds& ends) {
        for (const Ref<Node>& child : above.children) {
            if (child->growth == Node::Growth::Container) FindEnds(*child, except, ends);
            if (child->growth != Node::Growth::Placed || child == except) continue;
            const float x = child->AnchoredPosition().x;
            const float end = child->Size().y / 2 - child->AnchoredPosition().y + gap;
            if (x <= 0) ends.left = std::max(ends.left, end);
            if (x >= 0) ends.right = std::max(ends.right, end);
        }
    }

    static void CollectPlaced(const Node& above, std::vector<Node*>& parts) {
        for (const Ref<Node>& child : above.children) {
            if (child->growth == Node::Growth::Container) CollectPlaced(*child, parts);
            if (child->growth == Node::Growth::Placed) parts.push_back(child.Raw());
        }
    }

    // True if anything has moved.
    static bool PlaceInLines(Node& row, float width) {
        std::vector<Node*> parts;
        CollectPlaced(row, parts);
        if (parts.empty()) return false;
        bool hasMoved = false;
        LineFlow flow(width);
        for (Node* part : parts) {
            if (part->components.empty()) hasMoved |= PlaceInLines(*part, width - 2 * gap);  // an item within the row
            part->SetWidth(std::min({part->Size().x, std::max(width * widestInRow, leastWidest), width - 2 * gap}));
            flow.Add(part->Size());
        }
        flow.EndLine();
        for (size_t i = 0; i < parts.size(); ++i) {
            const Vector2 place = flow.Places()[i];
            hasMoved |= parts[i]->AnchorMin() != Vector2{0, 1} || parts[i]->AnchoredPosition() != place;
            parts[i]->SetAnchors({0, 1}, {0, 1});
            parts[i]->SetAnchoredPosition(place);
        }
        row.SetSize({width, flow.Height()});
        return hasMoved;
    }

    // ---- instances ----

    // Brings an instance in line with its model along a path.
    static Ptr<Node> Follow(Node& root, const Node& model, std::string_view relativePath, const BoundPart& part) {
        Node* at = &root;
        const Node* from = &model;
        std::string name;
        FillAs(*at, *from);
        for (Path path(relativePath); path.TakeName(name);) {
            from = from->Find(name).Raw();
            Ptr<Node> child = at->Find(name);
            at = child != nullptr ? child.Raw() : from->Clone(at, &name).Raw();
            FillAs(*at, *from);
        }
        if (HasPart(*at, part)) return at;
        at->AddComponent(*part.type)->OnGrown();
        if (from->growth == Node::Growth::Placed) TakePlaces(*at, *from);
        return at;
    }
    static void FillAs(Node& node, const Node& model) {
        if (model.growth == Node::Growth::Container && node.AnchorMax() != Vector2{1, 1}) node.FillParent();
    }

    // Of the node and all below it.
    static void TakePlaces(Node& node, const Node& model) {
        node.SetAnchors(model.AnchorMin(), model.AnchorMax());
        node.SetAnchoredPosition(model.AnchoredPosition());
        node.SetSizeDelta(model.SizeDelta());
        for (const Ref<Node>& child : model.children)
            if (Ptr<Node> same = node.Find(child->name); same != nullptr) TakePlaces(*same, *child);
    }
};

Ptr<Node> BindNode(Ptr<Node> root, std::string_view path, const BoundPart& part) {
    if (!root) return nullptr;
    Ptr<Node> found = path.empty() ? root : root->Find(path);
    if (found != nullptr && HasPart(*found, part)) return found;
    Ptr<Node> model = TemplateGrowth::ModelOf(*root);
    if (model == nullptr) return found;
    Ptr<Node> grown = TemplateGrowth::GrowPath(*model, path, part);
    return model == root ? grown : TemplateGrowth::Follow(*root, *model, path, part);
}

std::vector<Ref<Node>> BindNodes(Ptr<Node> root, std::string_view path, size_t count, const BoundPart& part) {
    if (!root) return {};
    std::vector<Ref<Node>> found = root->FindAll(path);
    Ptr<Node> model = TemplateGrowth::ModelOf(*root);
    if (found.size() >= count || model == nullptr) return found;

    size_t slash = path.rfind('/');
    std::string name(slash == path.npos ? path : path.substr(slash + 1));
    std::string_view above = slash == path.npos ? std::string_view() : path.substr(0, slash);
    Ptr<Node> parent = BindNode(root, above, {});
    Ptr<Node> modelParent = TemplateGrowth::GrowPath(*model, above, {});
    for (size_t grown = modelParent->FindAll(name).size(); grown < count; ++grown) {
        Ptr<Node> child = TemplateGrowth::GrowChild(*modelParent, name, /*isLast=*/true);
        TemplateGrowth::GrowPath(*child, "", part);
        TemplateGrowth::Place(*child);
    }
    if (model != root) {
        std::vector<Ref<Node>> models = modelParent->FindAll(name);
        for (size_t i = found.size(); i < count; ++i) models[i]->Clone(parent, &name);
    }
    return parent->FindAll(name);
}

void GrowSize(Ptr<Component> control, Vector2 size) {
    Ptr<Node> node = control->GetNode();
    if (node->Size() == Vector2{}) node->SetSize(size);
}

void LetGrow(Ptr<Node> tree) { TemplateGrowth::Open(*tree); }
bool MayGrow(Ptr<Node> tree) { return TemplateGrowth::ModelOf(*tree) != nullptr; }

bool PlaceAsRow(Ptr<Node> row, float width) {
    Ptr<Node> model = TemplateGrowth::ModelOf(*row);
    if (model == nullptr) return false;
    model->SetAnchors({0.5f, 1}, {0.5f, 1});
    return TemplateGrowth::PlaceInLines(*model, width) && model != row;
}

std::vector<std::string> GrownParts() { return grownPaths->Keys(); }
