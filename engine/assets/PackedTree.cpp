/*
 * Writes a tree of nodes with their components and fields into bytes, and builds it again from
 * them. Nodes go parent first, and their position in that order is the number by which references
 * name them. The packer therefore numbers the whole tree before it writes anything, and the
 * unpacker collects its nodes in the same order and sets references among them only when the tree
 * is complete. Pack and Unpack must read and write the same things in the same order.
 */
#include "engine/assets/PackedTree.h"

#include "engine/assets/Bind.h"
#include "engine/core/LiveObjects.h"

namespace {

// These bits are stored in bundles, one byte for each node.
enum NodeFlags : uint8_t { Active = 1, HasRect = 2, Open = 4 };
// Keeps damaged bytes from exhausting the stack, as Unpack calls itself for each level. The root
// has depth 0.
constexpr int maxDepth = 200;

class TreePacker {
public:
    // The lambda holds `this` and a reference to `findAsset`, so the packer must stay where it is
    // and not outlive the call of PackTree.
    TreePacker(NameTable& names, const FieldPacker::Refer& findAsset, ByteWriter& to)
        : names(names), to(to), fields(names, [&](Counted* object) { return Refer(object, findAsset); }) {
        freshRect->MakeRect();
    }

    // Counts parent first: a root with children A and B, where A has a child C, gives root 0, A 1,
    // C 2 and B 3. TreeUnpacker fills `nodes` in this order. It must run before Pack, since a
    // field may refer to a node that is written later.
    void NumberNodes(Node& node) {
        uint32_t number = nodeCount++;
        places[&node] = {PackedReference::ToNode, number};
        for (uint32_t i = 0; i < node.Components().size(); ++i)
            places[node.Components()[i].Raw()] = {PackedReference::ToComponent, number, i};
        for (const Ref<Node>& child : node.Children()) NumberNodes(*child);
    }

    void Pack(Node& node, bool isRoot) {
        to.Text(node.Name());
        // Only the root says that the tree is open; for inner nodes the bit stays clear.
        to.Write<uint8_t>((node.IsActive() ? Active : 0) | (node.HasRect() ? HasRect : 0) |
                          (isRoot && MayGrow(&node) ? Open : 0));
        to.Write<uint8_t>(static_cast<uint8_t>(node.Layer()));
        to.Packed(names.Number(node.Tag()));
        // The fresh node must have a rect exactly when this one does, so that both list the same
        // fields with comparable values.
        PackFields(node, node.HasRect() ? *freshRect : *fresh);
        to.Packed(static_cast<uint32_t>(node.Components().size()));
        for (const Ref<Component>& component : node.Components()) PackComponent(*component);
        std::vector<Ref<Node>> children = node.Children();
        to.Packed(static_cast<uint32_t>(children.size()));
        for (const Ref<Node>& child : children) Pack(*child, /*isRoot=*/false);
    }

private:
    void PackComponent(Component& component) {
        const char* name = ComponentTypes::NameOf(component.Type());
        // A mistake in the program, not in the content, hence no ContentProblem: the loader could
        // never find this component by name.
        if (!name) throw std::logic_error("no table lists the component " + TypeName(typeid(component)));
        to.Packed(names.Number(name));
        to.Write<uint8_t>(component.IsEnabled());
        // The fresh component is a temporary that lives until PackFields returns.
        PackFields(component, *component.Type().make());
    }

    template <class T>
    void PackFields(T& object, T& freshObject) {
        fields.Pack(FieldList(object), FieldList(freshObject), to);
    }

    PackedReference Refer(Counted* object, const FieldPacker::Refer& findAsset) {
        if (!object) return {};
        auto place = places.find(object);
        // Objects of this tree come first; whatever isn't among them has to be an asset, and
        // `findAsset` answers for it.
        return place != places.end() ? place->second : findAsset(object);
    }

    NameTable& names;
    ByteWriter& to;
    FieldPacker fields;
    std::unordered_map<Counted*, PackedReference> places;
    uint32_t nodeCount = 0;
    Ref<Node> fresh = Make<Node>(""), freshRect = Make<Node>("");  // only what differs from them is stored
};

class TreeUnpacker {
public:
    TreeUnpacker(const std::vector<std::string>& names, const FieldUnpacker::Refer& setAsset, ByteReader& from)
        : from(from), fields(names, [&](const PackedReference& to, const FieldType& type, void* member) {
              // The target may not have been read yet, so the reference waits for Resolve. All
              // other kinds, None too, go to `setAsset` at once.
              if (to.kind == PackedReference::ToNode || to.kind == PackedReference::ToComponent)
                  inner.push_back({to, &type, member});
              else
                  setAsset(to, type, member);
          }) {}

    Ref<Node> Unpack() {
        try {
            Unpack(nullptr, 0);
            for (const Inner& reference : inner) Resolve(reference);
        } catch (...) {
            Destroy(root);  // cuts what already refers to one another
            throw;
        }
        return root;
    }

private:
    struct Inner {
        PackedReference to;
        const FieldType* type;
        void* member;
    };

    // Reads what TreePacker::Pack wrote, in its order: name, flags, layer, tag, fields,
    // components, children.
    void Unpack(Ptr<Node> parent, int depth) {
        if (depth > maxDepth) throw BytesError("a tree that is too deep");
        std::string name(from.Text());
        Ref<Node> node = parent != nullptr ? Node::Create(std::move(name), parent) : Make<Node>(std::move(name));
        // Kept from the first node on, so that Unpack can destroy a tree that is only half read.
        if (!root) root = node;
        // Its index here is the number that NumberNodes gave it.
        nodes.push_back(node.Raw());
        uint8_t flags = from.Read<uint8_t>();
        node->SetActive(flags & Active);
        if (flags & HasRect) {
            // Must come before ReadFields: the stored fields are differences from a node that has
            // a rect already.
            node->MakeRect();
            node->SetAnchoredPosition({});  // it counts from its anchor, wherever the parent's pivot is
        }
        node->SetLayer(from.Read<uint8_t>());
        node->SetTag(fields.Name(from));
        ReadFields(*node);
        for (uint32_t remaining = from.Packed(); remaining; --remaining) UnpackComponent(*node);
        for (uint32_t remaining = from.Packed(); remaining; --remaining) Unpack(node, depth + 1);
        if (flags & Open) LetGrow(node);
    }

    void UnpackComponent(Node& node) {
        const std::string& name = fields.Name(from);
        const ComponentType* type = ComponentTypes::Find(name);
        // Unlike an unknown field, an unknown component ends the loading of the whole tree.
        if (!type) throw BytesError("there is no component " + name);
        Ptr<Component> component = node.AddComponent(*type);
        component->SetEnabled(from.Read<uint8_t>());
        ReadFields(*component);
    }

    template <class T>
    void ReadFields(T& object) {
        // One list serves all objects in turn, to reuse its memory. It is cleared because listing
        // adds to it. Records in fields have lists of their own, so nothing else uses it during
        // Unpack.
        list.fields.clear();
        object.ListFields(list);
        fields.Unpack(list, from);
    }

    // Both indexes come from the file and are checked. Number 1 with component 0 means the first
    // component of the second node.
    void Resolve(const Inner& reference) {
        if (reference.to.number >= nodes.size()) throw BytesError("a reference to a node that isn't there");
        Node* node = nodes[reference.to.number];
        Counted* target = node;
        if (reference.to.kind == PackedReference::ToComponent) {
            if (reference.to.component >= node->Components().size())
                throw BytesError("a reference to a component that isn't there");
            target = node->Components()[reference.to.component].Raw();
        }
        reference.type->setReference(reference.member, target);
    }

    ByteReader& from;
    FieldUnpacker fields;
    FieldList list;
    Ref<Node> root;
    std::vector<Node*> nodes;
    std::vector<Inner> inner;
};

}  // namespace

void PackTree(Ptr<Node> tree, NameTable& names, const FieldPacker::Refer& findAsset, ByteWriter& to) {
    TreePacker packer(names, findAsset, to);
    // Fills the places that Pack looks up.
    packer.NumberNodes(*tree);
    packer.Pack(*tree, /*isRoot=*/true);
}

Ref<Node> UnpackTree(const std::vector<std::string>& names, const FieldUnpacker::Refer& setAsset, ByteReader& from) {
    return TreeUnpacker(names, setAsset, from).Unpack();
}
