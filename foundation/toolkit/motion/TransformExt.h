#pragma once
// A search below a node that Node itself doesn't offer. Whole names are found by Node::FindDeep, components by
// Node::GetBelow; GameObjectExtension::DestroyChildrenGO empties a node.

#include "engine/object/Node.h"

namespace TransformExt {

// The nodes with a part of their name, whatever the case of its letters, the node itself too. Nothing below one of them
// is looked at.
RefList<Node> FindChildIfContainName(Ptr<Node> root, std::string_view name);

}  // namespace TransformExt
