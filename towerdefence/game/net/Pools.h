#pragma once
// Objects and arrays that are used again. What is given back is moved into its pool, so nothing gets there twice.
// Nobody uses them yet.

#include <algorithm>
#include <bit>
#include <deque>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/core/Slot.h"

namespace TD {

template <class T>
class PooledClassManager {
public:
    // The object that was returned first, reset; or a new one.
    static std::unique_ptr<T> CreateClass() {
        if (waiting->empty()) return std::make_unique<T>();
        std::unique_ptr<T> object = std::move(waiting->front());
        waiting->pop_front();
        *object = T();
        return object;
    }
    static void DeleteClass(std::unique_ptr<T> object) {
        if (object) waiting->push_back(std::move(object));
    }

private:
    static inline Slot<std::deque<std::unique_ptr<T>>> waiting;
};

// Lends arrays of 16, 32, 64 ... elements, a limited number of each size. Beyond that, it makes plain ones.
template <class T>
class ArrayPool {
public:
    explicit ArrayPool(size_t maxArrayLength = 1 << 20, size_t maxArraysPerBucket = 50)
        : mMaxArraysPerBucket(maxArraysPerBucket) {
        if (maxArrayLength < 1) throw std::out_of_range("maxArrayLength");
        if (maxArraysPerBucket < 1) throw std::out_of_range("maxArraysPerBucket");
        mBuckets.resize(SelectBucketIndex(std::min<size_t>(maxArrayLength, 1 << 30)) + 1);
    }

    std::vector<T> Rent(size_t minimumLength) {
        const size_t fitting = SelectBucketIndex(minimumLength);
        if (fitting >= mBuckets.size()) return std::vector<T>(minimumLength);
        for (size_t i = fitting; i < std::min(fitting + 2, mBuckets.size()); ++i) {
            Bucket& bucket = mBuckets[i];
            if (bucket.lent == mMaxArraysPerBucket) continue;
            ++bucket.lent;
            if (bucket.kept.empty()) return std::vector<T>(LengthOf(i));
            std::vector<T> array = std::move(bucket.kept.back());
            bucket.kept.pop_back();
            return array;
        }
        return std::vector<T>(LengthOf(fitting));
    }

    void Return(std::vector<T> array, bool clearArray) {
        const size_t index = SelectBucketIndex(array.size());
        if (index >= mBuckets.size()) return;
        if (array.size() != LengthOf(index)) throw std::invalid_argument("The array isn't from this pool");
        if (mBuckets[index].lent == 0) return;
        if (clearArray) std::ranges::fill(array, T());
        --mBuckets[index].lent;
        mBuckets[index].kept.push_back(std::move(array));
    }

private:
    struct Bucket {
        size_t lent = 0;
        std::vector<std::vector<T>> kept;
    };
    static size_t SelectBucketIndex(size_t length) { return std::bit_width((length - 1) >> 4); }  // of 0: beyond all
    static size_t LengthOf(size_t bucket) { return size_t{16} << bucket; }

    std::vector<Bucket> mBuckets;
    size_t mMaxArraysPerBucket;
};

}  // namespace TD
