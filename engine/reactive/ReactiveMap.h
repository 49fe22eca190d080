#pragma once
// A map that announces its changes. It is iterated in the order of insertion.
//
//   ReactiveMap<std::string, Ref<QueueInfo>> AllQueue;                  in the model
//   AllQueue.Set(queue->Uuid, queue);                                   tells add, or replace, also for the same object
//   queues.ObserveAdd().Subscribe({this, &QueueButton::OnAdd}).AddTo(disposables);
//   void QueueButton::OnAdd(const std::string& uuid, const Ref<QueueInfo>& queue)
//
// Clearing it announces nothing: owners do that at a login, or when they go. The rest is as with ReactiveCollection.

#include "engine/core/OrderedMap.h"
#include "engine/reactive/ChangeCore.h"

template <class K, class V>
class ReactiveMap {
public:
    ReactiveMap() : core(Make<Core>()) {}

    size_t Count() const { return core->items.Count(); }
    bool IsEmpty() const { return core->items.IsEmpty(); }
    const OrderedMap<K, V>& Items() const { return core->items; }
    template <class Q>
    const V* Find(const Q& key) const {
        return std::as_const(core->items).Find(key);
    }
    template <class Q>
    bool Has(const Q& key) const {
        return core->items.Has(key);
    }
    template <class Q>
    V Get(const Q& key, V otherwise = V()) const {
        return core->items.Get(key, std::move(otherwise));
    }

    void Set(const K& key, V value) { core->Set(key, std::move(value)); }
    template <class Q>
    bool Remove(const Q& key) {
        return core->Remove(K(key));
    }
    void Clear() { core->items.Clear(); }

    Observable<K, V> ObserveAdd() const { return {core, Core::Added}; }            // key, value
    Observable<K, V> ObserveRemove() const { return {core, Core::Removed}; }       // key, value
    Observable<K, V, V> ObserveReplace() const { return {core, Core::Replaced}; }  // key, old value, new value
    void Dispose() { core->EndStreams(); }

private:
    struct Core final : ChangeCore {
        enum Channel { Added, Removed, Replaced };

        void Set(const K& key, V value) {
            V* held = items.Find(key);
            if (held) {
                V old = std::exchange(*held, value);
                Announce([this, key, old, value] { Tell<K, V, V>(Replaced, key, old, value); });
            } else {
                items.Set(key, value);
                Announce([this, key, value] { Tell<K, V>(Added, key, value); });
            }
        }
        bool Remove(const K& key) {
            const V* held = items.Find(key);
            if (!held) return false;
            V old = *held;
            items.Remove(key);
            Announce([this, key, old] { Tell<K, V>(Removed, key, old); });
            return true;
        }

        OrderedMap<K, V> items;
    };

    Ref<Core> core;
};
