#pragma once
// Ways to use objects again:
//
//   ObjectPool<T>                     objects that reset themselves when they are stored and when they are handed out
//   ObjectPool<T, CONTEXT>            objects made from a context, with hooks and counters
//   ObjectManagement::ObjectPool<T>   keeps objects up to a limit and destroys the rest
//
// An object that is given back twice is refused, with a line in the log: it would be handed out twice.

#include <deque>
#include <stdexcept>
#include <unordered_set>

#include "engine/core/Callback.h"
#include "foundation/basic/logging/QNLogger.h"

// The objects that wait in a pool, each of them once.
template <class T>
class PooledObjects {
public:
    bool IsEmpty() const { return mOrder.empty(); }
    int32_t Count() const { return static_cast<int32_t>(mOrder.size()); }
    bool Contains(const T& object) const { return mMembers.contains(object); }
    bool Refuses(const T& object) const {
        if (!Contains(object)) return false;
        QNLogger::LogError("an object came back to its pool twice");
        return true;
    }
    void Add(const T& object) {
        if (mMembers.insert(object).second) mOrder.push_back(object);
    }
    T TakeNewest() {
        T object = std::move(mOrder.back());
        mOrder.pop_back();
        mMembers.erase(object);
        return object;
    }
    T TakeOldest() {
        T object = std::move(mOrder.front());
        mOrder.pop_front();
        mMembers.erase(object);
        return object;
    }

private:
    std::deque<T> mOrder;
    std::unordered_set<T> mMembers;
};

class IObjectPoolAble {
public:
    virtual ~IObjectPoolAble() = default;
    virtual void ResetFromPool() = 0;
};

template <class OBJECT, class CONTEXT = void>
class ObjectPool;

template <class T>
class ObjectPool<T, void> {
public:
    Ref<T> New() {
        Ref<T> object;
        if (mWaiting.IsEmpty()) {
            object = Make<T>();
        } else {
            object = mWaiting.TakeNewest();
        }
        object->ResetFromPool();
        return object;
    }
    void Store(Ref<T> obj) {
        if (mWaiting.Refuses(obj)) return;
        obj->ResetFromPool();
        mWaiting.Add(obj);
    }

private:
    PooledObjects<Ref<T>> mWaiting;
};

struct ObjectPoolStatistics {
    int32_t CreateCount = 0, RentCount = 0, ReturnCount = 0;
};

template <class OBJECT, class CONTEXT>
class ObjectPool {
public:
    Callback<OBJECT, CONTEXT> OnBeforeRent;
    Callback<OBJECT> OnBeforeReturn;
    Function<OBJECT, CONTEXT> OnCreateInstance;  // needed before the first rent
    Callback<OBJECT> OnClearInstance;

    OBJECT Rent(const CONTEXT& context) {  // none when none could be made
        OBJECT object{};
        if (mPool.IsEmpty()) {
            object = OnCreateInstance(context);
            ++mStatistics.CreateCount;
        } else {
            object = mPool.TakeNewest();
        }
        if (!object) return object;
        OnBeforeRent(object, context);
        ++mStatistics.RentCount;
        return object;
    }
    void Return(const OBJECT& instance) {
        if (!instance || mPool.Refuses(instance)) return;
        OnBeforeReturn(instance);
        mPool.Add(instance);
        ++mStatistics.ReturnCount;
    }
    void Clear() {  // what is rented may still come back
        while (!mPool.IsEmpty()) {
            OBJECT object = mPool.TakeNewest();
            OnClearInstance(object);
        }
        mStatistics = {};
    }
    const ObjectPoolStatistics& Statisttics() const { return mStatistics; }

private:
    PooledObjects<OBJECT> mPool;
    ObjectPoolStatistics mStatistics;
};

namespace ObjectManagement {

template <class T>
class ObjectPool {
public:
    ObjectPool(int32_t capacity, Function<Ref<T>> onCreate, Callback<Ref<T>> onDestroy, Callback<Ref<T>> onActive = {},
               Callback<Ref<T>> onInactive = {})
        : Size(capacity),
          mOnCreate(std::move(onCreate)),
          mOnDestroy(std::move(onDestroy)),
          mOnActive(std::move(onActive)),
          mOnInactive(std::move(onInactive)) {
        if (!mOnCreate || !mOnDestroy)
            throw std::invalid_argument("A pool needs functions that create and destroy its objects");
    }

    int32_t Size;  // the most that are kept; a lower one only stops others from coming in

    Ref<T> Get() {
        Ref<T> object;
        if (!mKept.IsEmpty()) {
            object = mKept.TakeOldest();
        }
        if (!object) object = mOnCreate();  // also when the waiting one has been destroyed
        mOnActive(object);
        return object;
    }
    bool Recycle(const Ref<T>& obj) {
        if (!obj || mKept.Refuses(obj)) return false;
        mOnInactive(obj);
        if (Count() < Size)
            mKept.Add(obj);
        else
            mOnDestroy(obj);
        return true;
    }
    void Clear() {
        while (!mKept.IsEmpty()) {
            Ref<T> object = mKept.TakeOldest();
            mOnDestroy(object);
        }
    }
    void Preload() { Preload(Size); }
    void Preload(int32_t number) {
        if (number > Size) return;  // all of them, or none
        while (Count() < number) {
            Ref<T> object = mOnCreate();
            mOnInactive(object);
            mKept.Add(object);
        }
    }
    bool Contains(const Ref<T>& obj) const { return mKept.Contains(obj); }
    int32_t Count() const { return mKept.Count(); }

private:
    PooledObjects<Ref<T>> mKept;
    Function<Ref<T>> mOnCreate;
    Callback<Ref<T>> mOnDestroy, mOnActive, mOnInactive;
};

}  // namespace ObjectManagement
