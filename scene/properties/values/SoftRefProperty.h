#pragma once
// An object that several users share. Its creator is notified when the last of them has released it.
//
//   auto photo = Make<SoftRefManagerProperty<Sprite>>(sprite);
//   photo->OnAboutToDestroy = {this, &PhotoCache::Forget};
//   SoftRefProperty<Sprite> shown = photo->CreateSoftRef();         lets go when it is disposed or dropped
//
// Nobody uses it yet.

#include "engine/core/Disposable.h"

template <class T>
class [[nodiscard]] SoftRefProperty : public Disposable {
public:
    SoftRefProperty() = default;
    SoftRefProperty(Callback<> end, Ref<T> target) : Disposable(std::move(end)), Target(std::move(target)) {}
    Ref<T> Target;
};

template <class T>
class SoftRefManagerProperty : public Counted {
public:
    explicit SoftRefManagerProperty(Ref<T> target) : Target(std::move(target)) {}

    const Ref<T> Target;
    Callback<> OnAboutToDestroy;  // each time when nobody is left

    SoftRefProperty<T> CreateSoftRef() {
        SetRefCount(refCount + 1);
        return {Callback<>([held = Ref(this)] { held->SetRefCount(held->refCount - 1); }), Target};
    }
    int32_t RefCount() const { return refCount; }
    void SetRefCount(int32_t count) {
        if (std::exchange(refCount, count) != count && count <= 0) OnAboutToDestroy();
    }

private:
    int32_t refCount = 0;
};
