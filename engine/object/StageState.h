#pragma once
// The state behind Stage; only for this folder.

#include <list>

#include "engine/object/Stage.h"

// Components with one kind of frame call, in the order in which they were first enabled. It contains only those that
// are on, so an idle one costs nothing. Those added during a walk join the next one.
class FrameList {
public:
    void Add(Component* component, uint64_t order);
    void Remove(Component* component, uint64_t order);
    template <class Call>
    void Walk(const char* what, Call&& call);

private:
    struct Entry {
        uint64_t order;
        Component* component;  // none: removed since the last walk
    };
    void Settle();

    std::vector<Entry> entries, added;
    bool hasHoles = false;  // entries without a component
    int walking = 0;        // how deep walks are nested
};

struct Level {
    std::string name;
    std::vector<Ref<Node>> roots;
};

struct Stage::State {
    State() { levels.push_back({"", {}}); }
    // The first one that matches, in tree order; `match` answers what it found, or none.
    template <class Match>
    static Ptr<Node> FirstActive(const std::vector<Ref<Node>>& nodes, Match&& match);

    std::list<Level> levels;  // the last one is active
    Level kept;
    FrameList updates, lateUpdates, fixedUpdates;
    std::vector<Ref<Component>> starts;  // enabled; their OnStart runs before the next updates
    std::vector<Ref<Node>> deadNodes;    // destroyed in this frame, like the next ones
    std::vector<Ref<Component>> deadComponents;
    uint64_t nextOrder = 1;  // for the next component that is enabled for the first time
};
