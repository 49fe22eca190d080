#pragma once
// The small models of marches, which come and go all the time. One that isn't wanted again within ten seconds is
// destroyed.
//
//   PoolItem tank = pool->GetFreeItem(bundle, "", parent);
//
// The model goes back when the item is destroyed, which must come before its parent's end.

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/object/Node.h"

class GoPool;

class PoolItem {
public:
    PoolItem() = default;
    PoolItem(PoolItem&&) = default;
    PoolItem& operator=(PoolItem other) noexcept;
    ~PoolItem();

    explicit operator bool() const { return bool(mHeld.go); }
    Ptr<Node> operator->() const { return mHeld.go; }

private:
    friend class GoPool;
    struct Held {
        std::string kind;
        Ref<Node> go;
        Disposable bundle;
        double recycleTime = 0;
    };

    Ref<GoPool> mPool;
    Held mHeld;
};

class GoPool : public Counted {
public:
    ~GoPool() override;

    // The item appears at its parent's place. A model that is missing is an error, and an empty node.
    PoolItem GetFreeItem(const AssetBundleLocator& locator, const std::string& assetName, Ptr<Node> parent,
                         float scale = 1);
    size_t IdleCount() const { return mIdle.size(); }

private:
    friend class PoolItem;

    void RecycleItem(PoolItem::Held item);
    void Update();

    std::vector<PoolItem::Held> mIdle;  // the newest last
    SerialDisposable mSweep;
};
