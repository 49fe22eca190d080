#pragma once
// The map of entities. A missing key reads as the value's zero, and adding an existing key again keeps its value. Loops
// follow the order in which keys were added, but a new key takes the place that was freed last: a, b, c without b and
// with d is a, d, c. Values never move in memory, and the map may change during a loop.

#include <cstdint>
#include <deque>
#include <iterator>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

template <class Key, class Value>
class KeyValueProperty {
public:
    using Entry = std::pair<const Key, Value>;

    bool ContainsKey(const Key& key) const { return Find(key) != nullptr; }
    Value* Find(const Key& key) {
        auto found = index.find(key);
        return found == index.end() ? nullptr : &entries[found->second]->second;
    }
    const Value* Find(const Key& key) const { return const_cast<KeyValueProperty*>(this)->Find(key); }
    Value TryGetValue(const Key& key) const {
        const Value* found = Find(key);
        return found ? *found : Value();
    }
    Value& EnsureGetValue(const Key& key) {
        Value* found = Find(key);
        return found ? *found : Insert(key, Value());
    }
    void Add(const Key& key, Value value) {
        if (!ContainsKey(key)) Insert(key, std::move(value));
    }
    void Set(const Key& key, Value value) {
        if (Value* found = Find(key))
            *found = std::move(value);
        else
            Insert(key, std::move(value));
    }
    void Remove(const Key& key) {
        auto found = index.find(key);
        if (found == index.end()) return;
        const size_t place = found->second;
        index.erase(found);
        freed.push_back(place);
        entries[place].reset();
    }
    void Clear() {
        index.clear();
        freed.clear();
        entries.clear();
    }
    size_t Count() const { return index.size(); }

    template <class Owner>
    class Walk {
    public:
        explicit Walk(Owner& owner) : owner(owner) { Skip(); }
        auto& operator*() const { return *owner.entries[at]; }
        Walk& operator++() {
            ++at;
            Skip();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return at >= owner.entries.size(); }

    private:
        void Skip() {
            while (at < owner.entries.size() && !owner.entries[at]) ++at;
        }
        Owner& owner;
        size_t at = 0;
    };
    auto begin() { return Walk(*this); }
    auto begin() const { return Walk(*this); }
    std::default_sentinel_t end() const { return {}; }

private:
    Value& Insert(const Key& key, Value value) {
        size_t place = entries.size();
        if (freed.empty()) {
            entries.emplace_back();
        } else {
            place = freed.back();
            freed.pop_back();
        }
        index.emplace(key, place);
        return entries[place].emplace(key, std::move(value)).second;
    }

    std::deque<std::optional<Entry>> entries;
    std::unordered_map<Key, size_t> index;
    std::vector<size_t> freed;
};
