/*
 * Makes the common parent node on demand, whenever its slot is empty.
 */
#include "foundation/basic/singletons/Singletons.h"

Ptr<Node> SingletonLoomRoot::Instance() {
    static Slot<Ref<Node>> root;
    if (!root.Get()) {
        root.Get() = Node::Create("SingletonLoomRoot");
        Stage::Keep(root.Get());
    }
    return root.Get();
}
