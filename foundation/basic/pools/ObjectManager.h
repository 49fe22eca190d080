#pragma once
// Objects that get a number, are found by it, and stand in the lists that their filters name. With post-update, they
// come and go when the owner calls PostUpdate(). Only tests use them.

#include <bit>

#include "foundation/basic/pools/ObjectCache.h"

class ManagedRecycableObject : public RecycableObject {
public:
    virtual void Start() {}                                  // it is in the lists now
    virtual std::vector<int32_t> GetFilter() { return {}; }  // the lists that it joins: 2, 4, 8 ...
    int32_t ObjectID = 0;
};

template <class OBJ>
class ObjectManager {
public:
    using List = std::vector<Ref<OBJ>>;

    explicit ObjectManager(bool postUpdateEnabled) : mPostUpdateEnabled(postUpdateEnabled) {}
    virtual ~ObjectManager() = default;

    int32_t Count() const { return static_cast<int32_t>(mObjects.Count()); }
    void AddObject(const Ref<OBJ>& obj) {
        if (!obj) return;
        obj->ObjectID = ++mLastId;
        if (mPostUpdateEnabled)
            ObjectsToAdd.push_back(obj);
        else
            ImmediatylyAdd(obj);
    }
    void ImmediatylyAdd(const Ref<OBJ>& obj) {
        if (!obj || mObjects.Has(obj->ObjectID)) return;
        mObjects.Set(obj->ObjectID, obj);
        for (int32_t filter : obj->GetFilter())
            if (filter >= 1) mLists[filter].push_back(obj);
        obj->Start();
        onPostAddObject(obj);
    }
    Ptr<OBJ> GetObjectByID(int32_t objectID) const { return mObjects.Get(objectID); }
    bool RemoveObjectByID(int32_t objectID) {
        Ref<OBJ> obj = GetObjectByID(objectID);
        if (!obj) return false;
        if (mPostUpdateEnabled)
            ObjectsToRemove.push_back(obj);
        else
            Detach(obj);
        return true;
    }
    // The objects that a filter selects. 1: all of them; one bit: the first list that has it; several bits: each list
    // that has one of them, so an object may come twice.
    List Select(int32_t filter) const {
        if (filter == 1) return mObjects.Values();
        List selected;
        for (const auto& [key, list] : mLists) {
            if (!(key & filter)) continue;
            selected.insert(selected.end(), list.begin(), list.end());
            if (std::has_single_bit(static_cast<uint32_t>(filter))) break;
        }
        return selected;
    }
    template <class Action>
    void Foreach(Action&& action, int32_t filter = 1) const {
        for (const Ref<OBJ>& each : Select(filter)) action(each);
    }
    template <class Action>
    Ptr<OBJ> Find(Action&& action, int32_t filter = 1) const {
        for (const Ref<OBJ>& each : Select(filter))
            if (action(each)) return each;
        return nullptr;
    }
    void PostUpdate() {
        for (const Ref<OBJ>& each : std::exchange(ObjectsToAdd, {})) ImmediatylyAdd(each);
        for (const Ref<OBJ>& each : std::exchange(ObjectsToRemove, {})) Detach(each);
    }
    void RemoveAll() {  // but not those that still wait to be added
        if (mPostUpdateEnabled)
            ObjectsToRemove = mObjects.Values();
        else
            DetachAll();
    }
    void Reset() {  // numbers begin anew
        DetachAll();
        ObjectsToAdd.clear();
        ObjectsToRemove.clear();
        mLastId = 0;
    }

    List ObjectsToAdd, ObjectsToRemove;  // wait for PostUpdate

protected:
    virtual void onPostRemoveObject(const Ref<OBJ>& obj) {}
    virtual void onPostAddObject(const Ref<OBJ>& obj) {}

private:
    void Detach(const Ref<OBJ>& obj) {
        if (!mObjects.Remove(obj->ObjectID)) return;
        for (auto& [filter, list] : mLists) std::erase(list, obj);
        onPostRemoveObject(obj);
    }
    void DetachAll() {
        mLists.Clear();
        for (const auto& [id, each] : std::exchange(mObjects, {})) onPostRemoveObject(each);
    }

    OrderedMap<int32_t, Ref<OBJ>> mObjects;
    OrderedMap<int32_t, List> mLists;
    int32_t mLastId = 0;
    bool mPostUpdateEnabled;
};

// Its objects come from an ObjectCache and go back there.
template <class T>
class CacheableObjectManager : public ObjectManager<T> {
public:
    using ObjectManager<T>::ObjectManager;

protected:
    void onPostRemoveObject(const Ref<T>& obj) override { obj->Recycle(); }
};
