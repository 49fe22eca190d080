#pragma once
// Binary heaps, ordered by a comparison (below zero: the first orders before the second) or by the type's own order.
// Equal elements keep their places: a child never passes a parent that is as good. Nobody uses them yet.

#include <stdexcept>
#include <vector>

#include "engine/core/Callback.h"

template <class T>
class Heap {
public:
    using Comparer = Function<int32_t, T, T>;

    virtual ~Heap() = default;

    int32_t Count() const { return static_cast<int32_t>(_heap.size()); }
    void Add(T item) {
        _heap.push_back(std::move(item));
        for (int32_t i = Count() - 1; i > 0 && !Dominates(_heap[Parent(i)], _heap[i]); i = Parent(i))
            std::swap(_heap[i], _heap[Parent(i)]);
    }
    const T& PeekTop() const {
        if (_heap.empty()) throw std::logic_error("Heap is empty");
        return _heap[0];
    }
    T PopTop() {
        T top = PeekTop();
        std::swap(_heap.front(), _heap.back());
        _heap.pop_back();
        SiftDown(0);
        return top;
    }
    void Clear() { _heap.clear(); }
    auto begin() const { return _heap.begin(); }  // in the heap's order, not sorted
    auto end() const { return _heap.end(); }

protected:
    explicit Heap(Comparer comparer) : comparer(std::move(comparer)) {}
    virtual bool Dominates(const T& x, const T& y) const = 0;  // x may stand above y

    int32_t Compare(const T& x, const T& y) const {
        if constexpr (requires { x < y; })
            if (!comparer) return x < y ? -1 : y < x;
        return comparer(x, y);
    }
    void Fill(std::vector<T> collection) {
        _heap = std::move(collection);
        for (int32_t i = Count() / 2 - 1; i >= 0; --i) SiftDown(i);
    }

private:
    static int32_t Parent(int32_t i) { return (i + 1) / 2 - 1; }
    void SiftDown(int32_t i) {
        for (;;) {
            int32_t best = i;
            for (int32_t child : {2 * i + 1, 2 * i + 2})
                if (child < Count() && !Dominates(_heap[best], _heap[child])) best = child;
            if (best == i) return;
            std::swap(_heap[i], _heap[best]);
            i = best;
        }
    }

    std::vector<T> _heap;
    Comparer comparer;
};

template <class T>
class MaxHeap final : public Heap<T> {
public:
    explicit MaxHeap(typename Heap<T>::Comparer comparer = {}) : Heap<T>(std::move(comparer)) {}
    explicit MaxHeap(std::vector<T> collection, typename Heap<T>::Comparer comparer = {}) : MaxHeap(comparer) {
        this->Fill(std::move(collection));
    }

private:
    bool Dominates(const T& x, const T& y) const override { return this->Compare(x, y) >= 0; }
};

template <class T>
class MinHeap final : public Heap<T> {
public:
    explicit MinHeap(typename Heap<T>::Comparer comparer = {}) : Heap<T>(std::move(comparer)) {}
    explicit MinHeap(std::vector<T> collection, typename Heap<T>::Comparer comparer = {}) : MinHeap(comparer) {
        this->Fill(std::move(collection));
    }

private:
    bool Dominates(const T& x, const T& y) const override { return this->Compare(x, y) <= 0; }
};
