#pragma once
// Finds the buildings that reach a tile of the map. Each is stored once, with its square, under the blocks of tiles
// that the square touches. So adding one costs the same for any size, and a query only checks buildings nearby.

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/math/RapidVector2Int.h"

struct TileSquare {
    RapidVector2Int First, Last;  // both are in it

    bool Contains(RapidVector2Int tile) const {
        return tile.x >= First.x && tile.x <= Last.x && tile.y >= First.y && tile.y <= Last.y;
    }
    bool operator==(const TileSquare&) const = default;
};

struct StorageCell : Counted {
    int64_t PointId = 0;  // where the building stands
    TileSquare Square;
};

template <class T>
class InfluenceStorage {
public:
    using Order = bool (*)(const Ref<T>&, const Ref<T>&);
    explicit InfluenceStorage(Order order = nullptr) : mOrder(order) {}  // none: as they came

    void AddInfluence(const Ref<T>& source) {  // in place of the last from the same point
        RemoveInfluence(source->PointId);
        mSources[source->PointId] = source;
        ForEachBlock(source->Square, [&](RapidVector2Int block) {
            std::vector<Ref<T>>& there = mBlocks[block];
            there.insert(mOrder ? std::ranges::upper_bound(there, source, mOrder) : there.end(), source);
        });
    }
    void RemoveInfluence(int64_t pointId) {
        if (const auto gone = mSources.extract(pointId))
            ForEachBlock(gone.mapped()->Square,
                         [&](RapidVector2Int block) { std::erase(mBlocks[block], gone.mapped()); });
    }
    void Clear() {
        mSources.clear();
        mBlocks.clear();
    }

    bool IsEmpty() const { return mSources.empty(); }
    Ptr<T> Get(int64_t pointId) const {
        const auto found = mSources.find(pointId);
        return found == mSources.end() ? nullptr : Ptr<T>(found->second);
    }
    Ptr<T> FirstOver(RapidVector2Int tile) const {
        for (const Ref<T>& source : Near(tile))
            if (source->Square.Contains(tile)) return source;
        return nullptr;
    }
    RefList<T> AllOver(RapidVector2Int tile) const {
        RefList<T> over;
        for (const Ref<T>& source : Near(tile))
            if (source->Square.Contains(tile)) over.push_back(source);
        return over;
    }

private:
    static constexpr int32_t blockBits = 4;
    static RapidVector2Int BlockOf(RapidVector2Int tile) { return {tile.x >> blockBits, tile.y >> blockBits}; }

    template <class Call>
    static void ForEachBlock(const TileSquare& square, const Call& call) {
        const RapidVector2Int first = BlockOf(square.First), last = BlockOf(square.Last);
        for (int32_t x = first.x; x <= last.x; ++x)
            for (int32_t y = first.y; y <= last.y; ++y) call(RapidVector2Int{x, y});
    }
    const std::vector<Ref<T>>& Near(RapidVector2Int tile) const {
        static const std::vector<Ref<T>> none;
        const auto found = mBlocks.find(BlockOf(tile));
        return found == mBlocks.end() ? none : found->second;
    }

    const Order mOrder;
    std::unordered_map<int64_t, Ref<T>> mSources;  // by PointId
    std::unordered_map<RapidVector2Int, std::vector<Ref<T>>> mBlocks;
};
