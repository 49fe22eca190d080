#pragma once
// Bases of shared data accessors, of which there is one for each class: DataAccessor::Take<ThroneAccessor>(). It is
// made at its first use and lives until it is removed. Only tests use them.

#include <typeindex>

#include "engine/core/Disposable.h"

class DataAccessor : public Counted {
public:
    template <class T, class... Args>
    static Ptr<T> Take(Args&&... args) {
        if (const Ptr<DataAccessor> cached = TryGetCache(typeid(T))) return static_cast<T*>(cached.Raw());
        Ref<T> made = Make<T>(std::forward<Args>(args)...);
        made->OnActivate();
        Store(typeid(T), made);
        return made;
    }
    template <class T>
    static void RemoveAccessor() {
        RemoveAccessor(typeid(T));
    }
    static void RemoveAccessor(std::type_index type);
    static void RemoveAllAccessor();
    void Dispose() { RemoveAccessor(typeid(*this)); }

    DisposableGroup& Disposables() { return mDisposables; }

protected:
    virtual void OnActivate() = 0;
    virtual void OnRelease() = 0;

private:
    static Ptr<DataAccessor> TryGetCache(std::type_index type);
    static void Store(std::type_index type, Ref<DataAccessor> accessor);
    void Release();

    DisposableGroup mDisposables;
};
