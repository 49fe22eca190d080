#pragma once
// A value that announces its changes.
//
//   ReactiveProperty<int32_t> Level{1};                                 in the model
//   Level.SetValue(2);
//   player->Level.Subscribe({this, &LordView::OnLevel}).AddTo(disposables);
//
// A new subscriber gets the value at once, and then each new value after it has been stored. Copies of a property are
// one property.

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
        if (!subscription.IsDisposed()) call(T(core->value));  // a copy, as the call may set another
        return subscription;
    }
    Observable<T> ObserveChange() const { return {core, 0}; }  // without the current value
    bool HasObservers() const { return core->HasListeners(0); }
    void Dispose() { core->EndStreams(); }

private:
    struct Core final : StreamCore {
        explicit Core(T value) : value(std::move(value)) {}
        // If a listener sets a new value, everybody has got that already: the older one isn't passed on.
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
