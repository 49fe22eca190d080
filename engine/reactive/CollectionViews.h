#pragma once
// Live views of a collection: its entries that pass a filter, in an order, or split by a key. So far only filtered
// ones are used.
//
//   auto strong = AsFiltered(AllHeroes, [](const Ref<HeroCardInfo>& hero) { return hero->Level > 30; });
//   mHeroes = AsSorted(strong, &HeroSortHelper::SortByPower);
//
// A view is updated within each change of its source, but not by a Refill. Filtered and sorted views are collections
// themselves, so they can be chained and subscribed to. A view lives as long as it, a view of it, or a subscription to
// it is held, or until it is disposed. Whatever is added to DisposableContainer ends with it.

#include "engine/core/OrderedMap.h"
#include "engine/core/Sort.h"
#include "engine/reactive/ReactiveCollection.h"

// A move changes no view.
template <class T, class View>
void Follow(const ReactiveCollection<T>& target, View* view, DisposableGroup& disposables) {
    target.ObserveAdd().Subscribe({view, &View::OnContentAdded}).AddTo(disposables);
    target.ObserveRemove().Subscribe({view, &View::OnContentRemoved}).AddTo(disposables);
    target.ObserveReplace().Subscribe({view, &View::OnContentReplaced}).AddTo(disposables);
    target.ObserveReset().Subscribe({view, &View::OnContentReseted}).AddTo(disposables);
}

// The base of views that are collections.
template <class T>
struct HolderCore : CollectionCore<T> {
    explicit HolderCore(ReactiveCollection<T> target) : target(std::move(target)) {}

    void OnMade() override { Follow(target, this, disposables); }
    virtual void OnContentAdded(int index, const T& item) = 0;
    virtual void OnContentRemoved(int, const T& item) {
        if (int index = this->IndexOf(item); index >= 0) this->RemoveAt(index);
    }
    virtual void OnContentReplaced(int index, const T& old, const T& item) {
        OnContentRemoved(index, old);
        OnContentAdded(index, item);
    }
    virtual void OnContentReseted() { this->Clear(); }  // the source has been emptied
    void Dispose() override {
        CollectionCore<T>::Dispose();
        disposables.Dispose();
    }

    ReactiveCollection<T> target;
    DisposableGroup disposables;
};

template <class T>
class ReactiveCollectionHolder : public ReactiveCollection<T> {
public:
    const ReactiveCollection<T>& TargetCollection() const { return Holder().target; }
    DisposableGroup& DisposableContainer() { return Holder().disposables; }

protected:
    explicit ReactiveCollectionHolder(Ref<HolderCore<T>> core) : ReactiveCollection<T>(std::move(core)) {}
    HolderCore<T>& Holder() const { return static_cast<HolderCore<T>&>(*this->core); }
};

// New entries come last. One that changes later stays until it is replaced.
template <class T>
class FilteredReactiveCollection : public ReactiveCollectionHolder<T> {
public:
    FilteredReactiveCollection(const ReactiveCollection<T>& target = {}, Function<bool, T> filter = {})
        : ReactiveCollectionHolder<T>(Make<Core>(target, std::move(filter))) {}

private:
    struct Core final : HolderCore<T> {
        Core(const ReactiveCollection<T>& target, Function<bool, T> filter)
            : HolderCore<T>(target), filter(std::move(filter)) {}
        void OnMade() override {
            HolderCore<T>::OnMade();
            for (const T& item : this->target) OnContentAdded(0, item);
        }
        void OnContentAdded(int, const T& item) override {
            if (!filter || filter(item)) this->Insert(this->Count(), item);
        }
        Function<bool, T> filter;
    };
};

// Ascending by a number. A new entry stands before the equal one that the binary search meets. For long lists.
template <class T>
class SortedReactiveCollection : public ReactiveCollectionHolder<T> {
public:
    SortedReactiveCollection(const ReactiveCollection<T>& target = {}, Function<int32_t, T> orderer = {})
        : ReactiveCollectionHolder<T>(Make<Core>(target, std::move(orderer))) {}

private:
    struct Core final : HolderCore<T> {
        Core(const ReactiveCollection<T>& target, Function<int32_t, T> orderer)
            : HolderCore<T>(target), orderer(std::move(orderer)) {}
        void OnMade() override {
            if (!orderer) return;  // a member that gets its view later
            HolderCore<T>::OnMade();
            for (const T& item : this->target) OnContentAdded(0, item);
        }
        void OnContentAdded(int, const T& item) override { this->Insert(PlaceFor(orderer(item)), item); }
        int PlaceFor(int32_t key) const {
            int low = 0, high = this->Count() - 1;
            while (low <= high) {
                int middle = low + (high - low) / 2;
                int32_t other = orderer(this->items[middle]);
                if (other == key) return middle;
                if (other > key)
                    high = middle - 1;
                else
                    low = middle + 1;
            }
            return low;
        }
        Function<int32_t, T> orderer;
    };
};

// Sorted by a comparison: below zero puts the first before the second. It sorts anew at each change of the source and
// announces only its count, even if that is the same: subscribe to the count and read everything. For short lists.
template <class T>
class Sorted2ReactiveCollection : public ReactiveCollectionHolder<T> {
public:
    Sorted2ReactiveCollection(const ReactiveCollection<T>& target = {}, Function<int32_t, T, T> orderer = {})
        : ReactiveCollectionHolder<T>(Make<Core>(target, std::move(orderer))) {}

private:
    struct Core final : HolderCore<T> {
        Core(const ReactiveCollection<T>& target, Function<int32_t, T, T> orderer)
            : HolderCore<T>(target), orderer(std::move(orderer)) {}
        void OnMade() override {
            if (!orderer) return;
            HolderCore<T>::OnMade();
            Sort(this->target.Items());
        }
        void OnContentAdded(int, const T& item) override {
            std::vector<T> list = this->items;
            list.push_back(item);
            Sort(std::move(list));
        }
        void OnContentRemoved(int, const T& item) override { Sort(Without(item)); }
        void OnContentReplaced(int, const T& old, const T& item) override {
            std::vector<T> list = Without(old);
            list.push_back(item);
            Sort(std::move(list));
        }
        void OnContentReseted() override { this->Refill({}); }

        std::vector<T> Without(const T& item) const {
            std::vector<T> list = this->items;
            if (int index = this->IndexOf(item); index >= 0) list.erase(list.begin() + index);
            return list;
        }
        void Sort(std::vector<T> list) {
            SortBy(list, [this](const T& a, const T& b) { return orderer(a, b); });
            this->Refill(std::move(list));
        }
        Function<int32_t, T, T> orderer;
    };
};

// One live collection for each key. An entry stays in the group that it went into until it is replaced or removed.
template <class GROUP, class T>
class GroupedReactiveCollection {
public:
    GroupedReactiveCollection(const ReactiveCollection<T>& target = {}, Function<GROUP, T> grouper = {})
        : core(Make<Core>(target, std::move(grouper))) {}

    const ReactiveCollection<T>& TargetCollection() const { return core->target; }
    // Made empty when there is none yet.
    ReactiveCollection<T> EnsureGetGroup(const GROUP& group) const { return core->groups[group]; }
    void Dispose() { core->Dispose(); }

private:
    struct Placed {
        T item;
        GROUP group;
    };
    struct Core final : Counted {
        Core(const ReactiveCollection<T>& target, Function<GROUP, T> grouper)
            : target(target), grouper(std::move(grouper)) {}
        void OnMade() override {
            if (!grouper) return;
            Follow(target, this, disposables);
            for (const T& item : target) OnContentAdded(0, item);
        }
        void OnContentAdded(int, const T& item) {
            GROUP group = grouper(item);
            placed.push_back({item, group});
            ReactiveCollection<T>(groups[group]).Add(item);
        }
        void OnContentRemoved(int, const T& item) {
            auto found =
                std::find_if(placed.begin(), placed.end(), [&](const Placed& each) { return each.item == item; });
            if (found == placed.end()) return;
            ReactiveCollection<T> group = groups[found->group];
            placed.erase(found);
            group.Remove(item);
        }
        void OnContentReplaced(int index, const T& old, const T& item) {
            OnContentRemoved(index, old);
            OnContentAdded(index, item);
        }
        void OnContentReseted() {
            placed.clear();
            for (ReactiveCollection<T>& group : groups.Values()) group.Clear();
        }
        void Dispose() {
            disposables.Dispose();
            for (ReactiveCollection<T>& group : groups.Values()) group.Dispose();
            groups.Clear();
        }

        ReactiveCollection<T> target;
        Function<GROUP, T> grouper;
        OrderedMap<GROUP, ReactiveCollection<T>> groups;
        std::vector<Placed> placed;
        DisposableGroup disposables;
    };

    Ref<Core> core;
};

template <class T>
FilteredReactiveCollection<T> AsFiltered(const ReactiveCollection<T>& source,
                                         std::type_identity_t<Function<bool, T>> filter) {
    return {source, std::move(filter)};
}
template <class T>
SortedReactiveCollection<T> AsSorted(const ReactiveCollection<T>& source,
                                     std::type_identity_t<Function<int32_t, T>> orderer) {
    return {source, std::move(orderer)};
}
template <class T>
Sorted2ReactiveCollection<T> AsSorted(const ReactiveCollection<T>& source,
                                      std::type_identity_t<Function<int32_t, T, T>> orderer) {
    return {source, std::move(orderer)};
}
template <class T, class Grouper>
auto AsGrouped(const ReactiveCollection<T>& source, Grouper grouper) {
    return GroupedReactiveCollection<std::decay_t<std::invoke_result_t<Grouper&, const T&>>, T>(source, grouper);
}
// The entries of a plain list that pass, in their order.
template <class T, class Filter>
std::vector<T> AsFiltered(const std::vector<T>& list, Filter&& filter) {
    std::vector<T> passed;
    for (const T& item : list)
        if (filter(item)) passed.push_back(item);
    return passed;
}
