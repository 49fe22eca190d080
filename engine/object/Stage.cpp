/*
 * Runs the components' frame calls, holds the top-level nodes of all levels, and takes destroyed
 * objects apart later than they are destroyed. An enabled component waits in the `added` part of a
 * frame list until the next walk sorts it in. OnStart runs at the head of RunStartsAndUpdates, and
 * the three walks pass over whatever hasn't started. Destroyed objects gather in two lists that
 * BuryDead empties. Hooks can change nearly all of these lists while they are being read, so the
 * code works on copies or on lists that it has taken out.
 */
#include "engine/object/Stage.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/object/StageState.h"

namespace {
Slot<std::vector<std::string>> layerNames;
}

// ---- frame lists ----

void FrameList::Add(Component* component, uint64_t order) { added.push_back({order, component}); }

void FrameList::Remove(Component* component, uint64_t order) {
    // It may have been added since the last walk and not be sorted in yet. Then no walk is using
    // it, and it can be erased at once.
    auto standing = std::find_if(added.begin(), added.end(), [&](const Entry& e) { return e.component == component; });
    if (standing != added.end()) {
        added.erase(standing);
        return;
    }
    // The binary search needs `entries` in order, which Settle sees to, and the same number that
    // the component was added with.
    auto entry = std::lower_bound(entries.begin(), entries.end(), order,
                                  [](const Entry& e, uint64_t value) { return e.order < value; });
    if (entry == entries.end() || entry->component != component) return;
    // Only emptied, because erasing would shift the entries under a walk that is in progress.
    entry->component = nullptr;
    hasHoles = true;
}

void FrameList::Settle() {
    if (walking) return;  // only if a component runs a frame itself, which none does yet
    // Holes go before the new entries come: a component that was switched off and on returns with
    // its old number, and Remove would otherwise meet the hole first.
    if (hasHoles) std::erase_if(entries, [](const Entry& e) { return !e.component; });
    hasHoles = false;
    if (added.empty()) return;
    auto before = [](const Entry& a, const Entry& b) { return a.order < b.order; };
    entries.insert(entries.end(), added.begin(), added.end());
    added.clear();
    // Components enabled for the first time have the highest numbers, so appending them usually
    // keeps the order. One that returns with 2 behind 1 and 3 makes the sort necessary.
    if (!std::is_sorted(entries.begin(), entries.end(), before)) std::sort(entries.begin(), entries.end(), before);
}

template <class Call>
void FrameList::Walk(const char* what, Call&& call) {
    Settle();
    ++walking;
    // `i` lives outside the guarded call, so it still points at the entry that threw. If the
    // second of five throws, `i` is 1, the step below makes it 2, and a new guard goes on with the
    // third.
    for (size_t i = 0; i < entries.size();) {
        bool completed = Guard(what, [&] {  // one guard for all calls up to the first error
            for (; i < entries.size(); ++i)
                if (Component* component = entries[i].component) call(component);
        });
        if (!completed) ++i;
    }
    --walking;
}

// ---- stage ----

Stage::State& Stage::Get() {
    static Slot<State> state;
    return state.Get();
}

void Stage::DestroyAll() {
    State& state = Get();
    // Hooks may still create nodes: what they leave goes in the next round. Those of the last one stay.
    constexpr int maxRounds = 8;
    for (int round = 0; round < maxRounds; ++round) {
        // A copy, since destroying the roots may change the lists that they stand in.
        std::vector<Ref<Node>> roots = state.kept.roots;
        // Before the kept ones, which their hooks may use.
        for (Level& level : state.levels) roots.insert(roots.begin(), level.roots.begin(), level.roots.end());
        // The dead lists count too: hooks may have destroyed something that isn't buried yet.
        if (roots.empty() && state.deadNodes.empty() && state.deadComponents.empty()) return;
        for (const Ref<Node>& root : roots) Destroy(root);
        BuryDead();
    }
}

void Stage::OpenLevel(const std::string& name, bool beside) {
    State& state = Get();
    if (!beside) {
        for (Level& level : state.levels)
            for (const Ref<Node>& root : std::vector(level.roots)) Destroy(root);
        // A hook may have put a new node into one.
        state.levels.remove_if([](const Level& level) { return level.roots.empty(); });
    }
    state.levels.push_back({name, {}});
}

// There is always a last level: the state starts with one, and OpenLevel adds one after removing
// others.
std::string Stage::ActiveLevel() { return Get().levels.back().name; }

void Stage::Keep(Ptr<Node> root) {
    if (!root || root->parent) return;
    // Keeps the node alive between leaving its old list and entering the new one.
    Ref<Node> held = root;
    root->Leave();
    Get().kept.roots.push_back(held);
    root->siblings = &Get().kept.roots;
}

std::vector<Ref<Node>> Stage::Roots() {
    State& state = Get();
    std::vector<Ref<Node>> roots = state.kept.roots;
    for (const Level& level : state.levels) roots.insert(roots.end(), level.roots.begin(), level.roots.end());
    std::erase_if(roots, [](const Ref<Node>& root) { return root->dying; });
    return roots;
}

template <class Match>
Ptr<Node> Stage::State::FirstActive(const std::vector<Ref<Node>>& nodes, Match&& match) {
    for (const Ref<Node>& node : nodes) {
        // Skips the whole branch, not just this node.
        if (node->dying || !node->activeInTree) continue;
        if (Ptr<Node> found = match(*node); found != nullptr) return found;
        if (Ptr<Node> found = FirstActive(node->children, match); found != nullptr) return found;
    }
    return nullptr;
}

Ptr<Node> Stage::Find(std::string_view path) {
    const size_t slash = path.find('/');
    return State::FirstActive(Roots(), [&](Node& node) -> Ptr<Node> {
        if (node.Name() != path.substr(0, slash)) return nullptr;
        if (slash == path.npos) return &node;
        Ptr<Node> found = node.Find(path.substr(slash + 1));
        // An inactive end of the path counts as no match, so the search goes on to the next node
        // with the first name.
        return found != nullptr && found->IsActiveInTree() ? found : nullptr;
    });
}

void Stage::RunFixedUpdates() {
    Get().fixedUpdates.Walk("a fixed update", [](Component* component) {
        if (!component->started) return;
        Ref<Component> held = component;
        component->OnFixedUpdate();
    });
}

void Stage::RunStartsAndUpdates() {
    // Taken out first, so what an OnStart enables lands in a new list and starts with the next
    // frame. Until then the walk below passes over it.
    for (const Ref<Component>& component : std::exchange(Get().starts, {})) {
        component->startAsked = false;
        if (!component->on || component->started) continue;
        // Set before the call, so an OnStart that throws isn't repeated and the updates still
        // follow.
        component->started = true;
        Guard("a component's start", [&] { component->OnStart(); });
    }
    Get().updates.Walk("an update", [](Component* component) {
        if (!component->started) return;
        // Holds the component until its call returns, even if it destroys itself in it.
        Ref<Component> held = component;
        component->OnUpdate();
    });
}

void Stage::RunLateUpdates() {
    Get().lateUpdates.Walk("a late update", [](Component* component) {
        if (!component->started) return;
        Ref<Component> held = component;
        component->OnLateUpdate();
    });
}

void Stage::BuryDead() {
    State& state = Get();
    // Nodes come before components, so components that this step adds to the dead are still
    // handled in the same call. Nodes that it adds wait for the next.
    for (const Ref<Node>& node : std::exchange(state.deadNodes, {})) node->TakeApart();
    for (const Ref<Component>& component : std::exchange(state.deadComponents, {})) component->CutReferences();
}

// ---- layers ----

void Layers::SetNames(std::vector<std::string> names) { layerNames.Get() = std::move(names); }

int Layers::Index(std::string_view name) {
    auto& names = layerNames.Get();
    auto found = std::find(names.begin(), names.end(), name);
    // An empty name is -1 even if a layer without a name is in the list.
    return found == names.end() || name.empty() ? -1 : static_cast<int>(found - names.begin());
}

std::string Layers::Name(int index) {
    auto& names = layerNames.Get();
    return index >= 0 && index < static_cast<int>(names.size()) ? names[index] : "";
}
