/*
 * Searches a tree of nodes depth first and lists matches in the order of the children.
 */
#include "foundation/toolkit/motion/TransformExt.h"

#include "engine/text/Utf.h"

RefList<Node> TransformExt::FindChildIfContainName(Ptr<Node> root, std::string_view name) {
    if (!root) return {};
    // An empty name is part of any name, so it gives just the root.
    if (LowerAscii(root->Name()).find(LowerAscii(std::string(name))) != std::string::npos) return {root};
    RefList<Node> found;
    for (const Ref<Node>& child : root->Children())
        for (const Ref<Node>& each : FindChildIfContainName(child, name)) found.push_back(each);
    return found;
}
