#pragma once
// Ways to use objects again:
//
//   ObjectPool<T>                     objects that reset themselves when they are stored and when they are handed out
//   ObjectPool<T, CONTEXT>            objects made from a context, with hooks and counters
//   ObjectManagement::ObjectPool<T>   keeps so many and destroys the rest
//
// An object that is given back twice is refused, with a line in the log: it would be handed out twice.

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <vector>

#include "engine/core/Callback.h"
#include "foundation/basic/logging/QNLogger.h"

template <class List, class T>
bool IsPooled(const List& free, const T& object) {
    if (std::find(free.begin(), free.end(), object) == free.end()) return false;
    QNLogger::LogError("an object came back to its pool twice");
    return true;
}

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
        if (_objectStack.empty()) {
            object = Make<T>();
        } else {
            object = std::move(_objectStack.back());
            _objectStack.pop_back();
        }
        object->ResetFromPool();
        return object;
    }
    void Store(Ref<T> obj) {
        if (IsPooled(_objectStack, obj)) return;
        obj->ResetFromPool();
        _objectStack.push_back(std::move(obj));
    }

private:
    std::vector<Ref<T>> _objectStack;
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
        if (mPool.empty()) {
            object = OnCreateInstance(context);
            ++mStatistics.CreateCount;
        } else {
            object = std::move(mPool.back());
            mPool.pop_back();
        }
        if (!object) return object;
        OnBeforeRent(object, context);
        ++mStatistics.RentCount;
        return object;
    }
    void Return(const OBJECT& instance) {
        if (!instance || IsPooled(mPool, instance)) return;
        OnBeforeReturn(instance);
        mPool.push_back(instance);
        ++mStatistics.ReturnCount;
    }
    void Clear() {  // what is rented may still come back
        while (!mPool.empty()) {
            OBJECT object = std::move(mPool.back());
            mPool.pop_back();
            OnClearInstance(object);
        }
        mStatistics = {};
    }
    const ObjectPoolStatistics& Statisttics() const { return mStatistics; }

private:
    std::vector<OBJECT> mPool;
    ObjectPoolStatistics mStatistics;
};

namespace ObjectManagement {

template <class T>
class ObjectPool {
public:
    ObjectPool(int32_t capacity, Function<Ref<T>> onCreate, Callback<Ref<T>> onDestroy, Callback<Ref<T>> onActive = {},
               Callback<Ref<T>> onInactive = {})
        : Size(capacity),
          _createObject(std::move(onCreate)),
          _destroyObject(std::move(onDestroy)),
          onActiveObject(std::move(onActive)),
          onInactiveObject(std::move(onInactive)) {
        if (!_createObject || !_destroyObject)
            throw std::invalid_argument("缓存池的创建对象委托与销毁对象委托不能为null.");
    }

    int32_t Size;  // the most that are kept; a lower one only stops others from coming in

    Ref<T> Get() {
        Ref<T> object;
        if (!_cacheQueue.empty()) {
            object = std::move(_cacheQueue.front());
            _cacheQueue.pop_front();
        }
        if (!object) object = _createObject();
        onActiveObject(object);
        return object;
    }
    bool Recycle(const Ref<T>& obj) {
        if (!obj || IsPooled(_cacheQueue, obj)) return false;
        onInactiveObject(obj);
        if (Count() < Size)
            _cacheQueue.push_back(obj);
        else
            _destroyObject(obj);
        return true;
    }
    void Clear() {
        while (!_cacheQueue.empty()) {
            Ref<T> object = std::move(_cacheQueue.front());
            _cacheQueue.pop_front();
            _destroyObject(object);
        }
    }
    void Preload() { Preload(Size); }
    void Preload(int32_t number) {
        if (number > Size) return;
        while (Count() < number) {
            Ref<T> object = _createObject();
            onInactiveObject(object);
            _cacheQueue.push_back(std::move(object));
        }
    }
    bool Contains(const Ref<T>& obj) const {
        return std::find(_cacheQueue.begin(), _cacheQueue.end(), obj) != _cacheQueue.end();
    }
    int32_t Count() const { return static_cast<int32_t>(_cacheQueue.size()); }

private:
    std::deque<Ref<T>> _cacheQueue;
    Function<Ref<T>> _createObject;
    Callback<Ref<T>> _destroyObject, onActiveObject, onInactiveObject;
};

}  // namespace ObjectManagement
