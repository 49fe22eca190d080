#pragma once
// Tweens that end together, mostly with the view that owns them, and functions that tie a new tween or subscription to
// such an owner. Only tests use them.

#include "engine/anim/Tween.h"
#include "engine/core/Disposable.h"

class TweenerKiller {
public:
    // These three throw std::invalid_argument for none.
    void Add(Ptr<Tween> item);
    bool Remove(Ptr<Tween> item);
    bool Contains(Ptr<Tween> item) const;
    void Kill();  // each stays where it is; leaves this empty and usable
    void Clear() { Kill(); }
    size_t Count() const { return mTweens.size(); }

private:
    std::vector<Ref<Tween>> mTweens;  // in the order added; one may stand in it twice
};

class ICompositeDisposableProvider {
public:
    virtual ~ICompositeDisposableProvider() = default;
    virtual DisposableGroup& Disposables() = 0;
};

class ITweenerKillerProvider {
public:
    virtual ~ITweenerKillerProvider() = default;
    virtual TweenerKiller& GetTweenerKiller() = 0;
};

// Each answers what it was given.
template <class T>
T BindLifeCycleTo(T disposable, Ptr<ICompositeDisposableProvider> provider) {
    provider->Disposables().Add(disposable);
    return disposable;
}
template <class T>
T BindTweenerLifeCycleTo(T tweener, Ptr<ITweenerKillerProvider> provider) {
    provider->GetTweenerKiller().Add(tweener);
    return tweener;
}
