/*
 * Keeps the entries in a linked list, in order of insertion, and finds them through a hash set of
 * iterators into that list. The set stores no keys of its own: it hashes and compares the key in
 * the entry an iterator points to. So an entry must be in the list before it is indexed, and leave
 * the index before it leaves the list. List nodes don't move, which keeps iterators and pointers
 * to values good until the entry is removed.
 */
#pragma once
// The usual map. It is iterated in the order of insertion, also after removals. Values keep their place in memory. Text
// keys can be looked up with any kind of text.

#include <cstdint>
#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<const K, V>;

    OrderedMap() = default;
    // Of equal keys the last value wins, in the place of the first: {a, 1}, {b, 2}, {a, 3} gives a
    // = 3, b = 2.
    OrderedMap(std::initializer_list<Entry> list) {
        for (const Entry& entry : list) (*this)[entry.first] = entry.second;
    }
    // Built anew, as a copied index would point into the other map's list.
    OrderedMap(const OrderedMap& other) {
        for (const Entry& entry : other) (*this)[entry.first] = entry.second;
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }

    template <class Q>
    V* Find(const Q& key) {
        auto found = index.find(AsKey(key));
        return found == index.end() ? nullptr : &(*found)->second;
    }
    template <class Q>
    const V* Find(const Q& key) const {
        return const_cast<OrderedMap*>(this)->Find(key);
    }
    template <class Q>
    bool Has(const Q& key) const {
        return Find(key) != nullptr;
    }
    template <class Q>
    V Get(const Q& key, V otherwise = V()) const {
        const V* found = Find(key);
        return found ? *found : std::move(otherwise);
    }
    // A missing key is added at the end with V(); one that is there keeps its place, also through
    // Set.
    V& operator[](const K& key) {
        if (V* found = Find(key)) return *found;
        entries.emplace_back(key, V());
        index.insert(std::prev(entries.end()));
        return entries.back().second;
    }
    void Set(const K& key, V value) { (*this)[key] = std::move(value); }
    template <class Q>
    bool Remove(const Q& key) {
        auto found = index.find(AsKey(key));
        if (found == index.end()) return false;
        // Copied first, as `found` is no longer valid after the erase.
        auto entry = *found;
        index.erase(found);
        entries.erase(entry);
        return true;
    }
    void Clear() {
        index.clear();
        entries.clear();
    }

    size_t Count() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    std::vector<K> Keys() const {
        std::vector<K> keys;
        for (const Entry& entry : entries) keys.push_back(entry.first);
        return keys;
    }
    std::vector<V> Values() const {
        std::vector<V> values;
        for (const Entry& entry : entries) values.push_back(entry.second);
        return values;
    }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    using Place = typename std::list<Entry>::iterator;
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;
    // Other kinds of key become a K, or a string_view when K is std::string, so that they hash as
    // the stored key does. The standard gives a string and its view equal hashes.
    template <class Q>
    static decltype(auto) AsKey(const Q& key) {
        if constexpr (std::is_same_v<Q, K>)
            return (key);
        else
            return Key(key);
    }
    struct Hash {
        using is_transparent = void;
        size_t operator()(Place place) const { return std::hash<K>()(place->first); }
        template <class Q>
        size_t operator()(const Q& key) const {
            return std::hash<Q>()(key);
        }
    };
    struct Same {
        using is_transparent = void;
        bool operator()(Place a, Place b) const { return a->first == b->first; }
        template <class Q>
        bool operator()(Place a, const Q& key) const {
            return a->first == key;
        }
        template <class Q>
        bool operator()(const Q& key, Place a) const {
            return a->first == key;
        }
    };
    // Iterators stay good when lists are swapped but then belong to the other list, so the index
    // must go along.
    void Swap(OrderedMap& other) noexcept {
        entries.swap(other.entries);
        index.swap(other.index);
    }

    std::list<Entry> entries;
    std::unordered_set<Place, Hash, Same> index;
};
