#pragma once
// Object templates: drawn trees that code clones and binds. In content/ one is a text with a line for each node: its
// name and what differs from an empty node. Its components (+) and children follow, indented:
//
//   mailcell  {"size": [640, 100]}
//       + Image {"sprite": "cell_back"}
//       Top
//           mLblTitle  {"anchoredPosition": [0, 20], "size": [400, 40], "active": false}
//               + Text {"fontSize": 24, "color": "#ffe0a0"}
//
// Node facts: active, layer, tag, position, rotation, scale; anchorMin, anchorMax, pivot, anchoredPosition, size, or
// fill. References name nodes by their path from the component's node or one above it ("." is the root), or assets.
// {"open": true} on the root makes an open template, which grows what is bound in it (Bind.h).

#include "engine/assets/Asset.h"
#include "engine/assets/ContentText.h"
#include "engine/object/Node.h"

class Template final : public Asset {
public:
    ~Template() override { Destroy(tree); }

    // The tree that is cloned. It may be searched and measured; it is nowhere on the stage.
    Ptr<Node> Tree() const { return tree; }
    void SetTree(Ref<Node> newTree) { tree = std::move(newTree); }
    Ref<Node> Clone(Ptr<Node> parent = nullptr, const std::string* name = nullptr) const {
        return tree->Clone(parent, name);
    }

    // The assets that a text may mean, in the order in which they are tried.
    using FindAssets = std::function<std::vector<Ref<Asset>>(const std::string& text)>;
    // What can't be read is left out and added to the problems.
    void ReadText(std::string_view text, const std::string& file, std::vector<ContentProblem>& problems,
                  const FindAssets& assets = nullptr);
    void ReadEntries(const std::vector<ContentEntry>& entries, const std::string& file,
                     std::vector<ContentProblem>& problems, const FindAssets& assets);
    // From a text that has no problems; throws the first one.
    static Ref<Template> FromText(std::string_view text);

private:
    Ref<Node> tree;
};
