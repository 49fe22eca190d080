#pragma once
// All trees on the stage, and the frame calls of their components.

#include "engine/object/Node.h"

class Stage {
public:
    // ---- levels: named sets of top-level nodes. The game stays in the first: its scenes are layers (scene/) ----
    // Opens an empty one and makes it the active one, beside the open levels or in their place; nodes marked as kept
    // stay either way.
    static void OpenLevel(const std::string& name, bool beside);
    static std::string ActiveLevel();  // nobody calls it yet
    static void Keep(Ptr<Node> root);  // outlives levels
    static std::vector<Ref<Node>> Roots();

    // ---- look-ups over everything: active objects only, in tree order ----
    static Ptr<Node> Find(std::string_view path);
    template <class T>
    static Ptr<T> FindComponent() {
        for (const Ref<Node>& root : Roots())
            if (Ptr<T> found = root->GetBelow<T>(); found != nullptr) return found;
        return nullptr;
    }

    // ---- the engine's frame ----
    static void RunFixedUpdates();
    static void RunStartsAndUpdates();
    static void RunLateUpdates();
    static void BuryDead();
    static void DestroyAll();  // at the engine's end, while everything that hooks may use still exists

private:
    friend class Node;
    friend class Component;
    friend void Destroy(Ptr<Node> node);
    friend void Destroy(Ptr<Component> component);
    struct State;
    static State& Get();
};

// Names of the 32 layers. Unknown names are -1.
namespace Layers {
void SetNames(std::vector<std::string> names);  // by index
int Index(std::string_view name);
std::string Name(int index);
// Of an unknown layer (-1): that of layer 31, on which nothing stands.
inline uint32_t Mask(int index) { return 1u << (static_cast<uint32_t>(index) % 32); }
}  // namespace Layers
