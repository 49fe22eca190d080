/*
 * Stores a binary tree in a vector, where the children of place i stand at 2i + 1 and 2i + 2. Add
 * appends an element and lets it rise; PopTop and Fill let elements sink. The base class does all
 * the moving and asks Dominates which of two may stand above, and the two final classes answer
 * from the sign of Compare.
 */
#pragma once
// Binary heaps, ordered by a comparison (below zero: the first orders before the second) or by the type's own order.
// Equal elements keep their places: a child never passes a parent that is as good. Only tests use them.

#include <stdexcept>
#include <vector>

#include "engine/core/Callback.h"

template <class T>
class Heap {
public:
    using Comparer = Function<int32_t, T, T>;

    virtual ~Heap() = default;

    int32_t Count() const { return static_cast<int32_t>(mHeap.size()); }
    void Add(T item) {
        mHeap.push_back(std::move(item));
        // Parent(0) is -1, so i > 0 must be tested before the parent is read. Places 3 and 4 both
        // lead to 1.
        for (int32_t i = Count() - 1; i > 0 && !Dominates(mHeap[Parent(i)], mHeap[i]); i = Parent(i))
            std::swap(mHeap[i], mHeap[Parent(i)]);
    }
    const T& PeekTop() const {
        if (mHeap.empty()) throw std::logic_error("Heap is empty");
        return mHeap[0];
    }
    // Equal elements may leave out of order: with A, B, C all equal, popping A moves C to the
    // front, and it goes before B. An empty heap throws before anything changes.
    T PopTop() {
        T top = PeekTop();
        std::swap(mHeap.front(), mHeap.back());
        mHeap.pop_back();
        SiftDown(0);
        return top;
    }
    void Clear() { mHeap.clear(); }
    auto begin() const { return mHeap.begin(); }  // in the heap's order, not sorted
    auto end() const { return mHeap.end(); }

protected:
    explicit Heap(Comparer comparer) : mComparer(std::move(comparer)) {}
    virtual bool Dominates(const T& x, const T& y) const = 0;  // x may stand above y

    int32_t Compare(const T& x, const T& y) const {
        // Types without < still compile, but they need a comparer.
        if constexpr (requires { x < y; })
            if (!mComparer) return x < y ? -1 : y < x;
        return mComparer(x, y);
    }
    // Called by the derived constructors, as Dominates is still pure virtual while Heap's own
    // constructor runs.
    void Fill(std::vector<T> collection) {
        mHeap = std::move(collection);
        // Starts at the last element that has a child and works up, so both subtrees are in order
        // before their parent sinks. Three elements start at place 0; none or one start at -1 and
        // skip the loop.
        for (int32_t i = Count() / 2 - 1; i >= 0; --i) SiftDown(i);
    }

private:
    static int32_t Parent(int32_t i) { return (i + 1) / 2 - 1; }
    void SiftDown(int32_t i) {
        for (;;) {
            int32_t best = i;
            // The second child is compared with the better of the first two, since moving up the
            // lesser child would put it above its sibling.
            for (int32_t child : {2 * i + 1, 2 * i + 2})
                if (child < Count() && !Dominates(mHeap[best], mHeap[child])) best = child;
            if (best == i) return;
            std::swap(mHeap[i], mHeap[best]);
            i = best;
        }
    }

    std::vector<T> mHeap;
    Comparer mComparer;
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

// Takes the same comparison as MaxHeap and reads its sign the other way: 1 against 3 gives -1, so
// 1 stands above.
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
