#pragma once
// The parts of a scene layer or an entity: each learns whose part it is, and cleans up with it.

#include "engine/core/Ref.h"

class ISupersetInterface {
public:
    virtual ~ISupersetInterface() = default;
};

class ISubsetInterface {
public:
    virtual ~ISubsetInterface() = default;
    virtual void SetSuperset(Ptr<ISupersetInterface> super) = 0;
    virtual void ClearOnExiting() = 0;  // the owner's scene is left for a while
    virtual void ClearOnLeave() = 0;    // the owner is destroyed
};

class BindSetProperty {
public:
    template <class T>
    Ref<T> AddSubset(Ref<T> subset) {
        added.push_back(subset);
        return subset;
    }
    // Initializes the parts added since the last call. Only those with `keep` are cleaned up later.
    void OnInitialize(Ptr<ISupersetInterface> super, bool keep);
    void ClearOnExiting() { ClearOnExitingWithoutSubsets({}); }
    void ClearOnExitingWithoutSubsets(const RefList<ISubsetInterface>& subsets);
    void ClearOnLeave();

private:
    RefList<ISubsetInterface> added, kept;
};
