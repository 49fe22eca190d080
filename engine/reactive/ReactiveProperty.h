#pragma once
// A value that tells its changes.
//
//   ReactiveProperty<int32_t> Level{1};                                 in the model
//   Level.SetValue(2);
//   player->Level.Subscribe({this, &LordView::OnLevel}).AddTo(disposables);
//
// Subscribing hands over the value at once, then each change, when it is already stored. Copies of a property are one
// property.

#include "engine/reactive/Subject.h"

template <class T>
class ReactiveProperty {
public:
    ReactiveProperty() : ReactiveProperty(T()) {}
    explicit ReactiveProperty(T value) : core(Make<Core>(std::move(value))) {}

    const T& Value() const { return core->value; }
    void SetValue(T value) {
        if (!(core->value == value)) SetValueAndForceNotify(std::move(value));
    }
    void SetValueAndForceNotify(T value) {
        core->value = std::move(value);
        core->TellValue();
    }

    Disposable Subscribe(const Callback<T>& call) const {
        Disposable subscription = core->Add(0, call);
        if (!subscription.IsDisposed()) call(T(core->value));
        return subscription;
    }
    Observable<T> ObserveChange() const { return {core, 0}; }  // without the value of the moment
    bool HasObservers() const { return core->HasListeners(0); }
    void Dispose() { core->EndStreams(); }

private:
    struct Core final : StreamCore {
        explicit Core(T value) : value(std::move(value)) {}
        // A listener that sets the value anew has told everybody the newer one: the older goes no further.
        void TellValue() {
            uint64_t change = ++changes;
            const T told = value;
            ForEach(0, Count(), [&](const AnyCallback& call) {
                if (change == changes) Callback<T>::Run(call, told);
            });
        }
        T value;
        uint64_t changes = 0;
    };

    Ref<Core> core;
};
