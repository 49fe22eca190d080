#pragma once
// A list that announces its changes, each kind in a stream of its own.
//
//   ReactiveCollection<Ref<HeroCardInfo>> AllHeroes;                    in the model
//   AllHeroes.Add(hero);
//   heroes.ObserveAdd().Subscribe({this, &HeroListView::OnAdd}).AddTo(disposables);
//   void HeroListView::OnAdd(int index, const Ref<HeroCardInfo>& hero)
//
// The list changes first, then it announces: add, remove, replace or reset, then the new count. All listeners get the
// changes in the order in which they were made: a handler's own changes are announced after the current one. A
// handler's error is thrown to the code that changed the list, after all listeners have been called. Copies of a
// collection are one collection.

#include <algorithm>
#include <vector>

#include "engine/reactive/ChangeCore.h"

template <class T>
struct CollectionCore : ChangeCore {
    enum Channel { Added, Removed, Replaced, Moved, Reset, CountChanged };

    int Count() const { return static_cast<int>(items.size()); }
    int IndexOf(const T& item) const {
        auto found = std::find(items.begin(), items.end(), item);
        return found == items.end() ? -1 : static_cast<int>(found - items.begin());
    }
    void Insert(int index, T item) {
        if (index != Count()) items.at(index);  // throws for a wrong one, as in all of these
        items.insert(items.begin() + index, item);
        Announce([this, index, item, count = Count()] {
            Tell<int, T>(Added, index, item);
            Tell<int>(CountChanged, count);
        });
    }
    void RemoveAt(int index) {
        T item = items.at(index);
        items.erase(items.begin() + index);
        Announce([this, index, item, count = Count()] {
            Tell<int, T>(Removed, index, item);
            Tell<int>(CountChanged, count);
        });
    }
    void Set(int index, T item) {
        T old = std::exchange(items.at(index), item);
        Announce([this, index, old, item] { Tell<int, T, T>(Replaced, index, old, item); });
    }
    void Move(int from, int to) {
        T item = items.at(from);
        items.at(to);
        items.erase(items.begin() + from);
        items.insert(items.begin() + to, item);
        Announce([this, from, to, item] { Tell<int, int, T>(Moved, from, to, item); });
    }
    void Clear() {
        bool wasEmpty = items.empty();
        items.clear();
        Announce([this, wasEmpty] {
            Tell<>(Reset);
            if (!wasEmpty) Tell<int>(CountChanged, 0);
        });
    }
    void Refill(std::vector<T> newItems) {
        items = std::move(newItems);
        Announce([this, count = Count()] { Tell<int>(CountChanged, count); });
    }
    virtual void Dispose() { EndStreams(); }

    std::vector<T> items;
};

template <class T>
class ReactiveCollection {
public:
    using Core = CollectionCore<T>;

    ReactiveCollection() : core(Make<Core>()) {}

    int Count() const { return core->Count(); }
    bool IsEmpty() const { return core->items.empty(); }
    const std::vector<T>& Items() const { return core->items; }
    const T& operator[](int index) const { return core->items.at(index); }
    int IndexOf(const T& item) const { return core->IndexOf(item); }  // -1: not there
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }

    void Add(T item) { core->Insert(Count(), std::move(item)); }
    void Insert(int index, T item) { core->Insert(index, std::move(item)); }
    void Set(int index, T item) { core->Set(index, std::move(item)); }
    void Move(int from, int to) { core->Move(from, to); }
    bool Remove(const T& item) {  // the first that equals it
        int index = IndexOf(item);
        if (index >= 0) core->RemoveAt(index);
        return index >= 0;
    }
    void RemoveAt(int index) { core->RemoveAt(index); }
    void Clear() { core->Clear(); }
    // Replaces the contents and announces only the new count.
    void Refill(std::vector<T> items) { core->Refill(std::move(items)); }

    Observable<int, T> ObserveAdd() const { return {core, Core::Added}; }            // index, item
    Observable<int, T> ObserveRemove() const { return {core, Core::Removed}; }       // index, item
    Observable<int, T, T> ObserveReplace() const { return {core, Core::Replaced}; }  // index, old item, new item
    Observable<int, int, T> ObserveMove() const { return {core, Core::Moved}; }      // old index, new index, item
    Observable<> ObserveReset() const { return {core, Core::Reset}; }                // cleared
    Observable<int> ObserveCountChanged() const { return {core, Core::CountChanged}; }
    Disposable SubscribeCount(const Callback<int>& call) const {  // called at once with the current count
        Disposable subscription = ObserveCountChanged().Subscribe(call);
        if (!subscription.IsDisposed()) call(Count());
        return subscription;
    }

    void Dispose() { core->Dispose(); }  // ends the streams
    void AddTo(DisposableGroup& group) const {
        group.Add(Disposable(Callback<>([core = core] { core->Dispose(); })));
    }

    // Walking by range gives copies, one index after the other: the list may change meanwhile.
    struct Iterator {
        const std::vector<T>* items;
        size_t index;
        T operator*() const { return (*items)[index]; }
        void operator++() { ++index; }
        bool operator!=(std::nullptr_t) const { return index < items->size(); }
    };
    Iterator begin() const { return {&core->items, 0}; }
    std::nullptr_t end() const { return nullptr; }

protected:
    explicit ReactiveCollection(Ref<Core> core) : core(std::move(core)) {}
    Ref<Core> core;
};
