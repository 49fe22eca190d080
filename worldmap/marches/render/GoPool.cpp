/*
 * Lends out model nodes and takes them back, so that a model wanted again soon needn't be cloned
 * anew. GetFreeItem prefers an idle node of the same bundle and asset and otherwise clones the
 * prefab; the PoolItem that it returns gives the node back from its destructor. Idle nodes wait,
 * switched off, under a shared parent until a timer destroys them.
 */
#include "worldmap/marches/render/GoPool.h"

#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/basic/Agent.h"

// The old model ends up in the parameter, whose destructor returns it to the pool; item = {}
// therefore gives a model back.
PoolItem& PoolItem::operator=(PoolItem other) noexcept {
    std::swap(mPool, other.mPool);
    std::swap(mHeld, other.mHeld);
    return *this;
}

PoolItem::~PoolItem() {
    if (mPool && mHeld.go) mPool->RecycleItem(std::move(mHeld));
}

GoPool::~GoPool() {
    for (const PoolItem::Held& item : mIdle) Destroy(item.go);
}

PoolItem GoPool::GetFreeItem(const AssetBundleLocator& locator, const std::string& assetName, Ptr<Node> parent,
                             float scale) {
    PoolItem item;
    item.mPool = this;
    PoolItem::Held& held = item.mHeld;
    held.kind = locator.AssetBundleName() + ", " + assetName;

    const auto idle =
        std::find_if(mIdle.rbegin(), mIdle.rend(), [&](const PoolItem::Held& each) { return each.kind == held.kind; });
    if (idle != mIdle.rend()) {
        held = std::move(*idle);
        // base() of a reverse iterator points one past its element, hence the std::next: for the
        // last of three it gives index 2, not 3.
        mIdle.erase(std::next(idle).base());
        held.go->SetParent(parent);
    } else {
        const auto model = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Scene, locator, assetName);
        held.bundle = model;
        if (!model.LoomEngineAsset()) Log::Error("No such model: " + held.kind);
        held.go = model.LoomEngineAsset() ? model.LoomEngineAsset()->Clone(parent)
                                          : Node::Create("GoPool_Get_GO_Fail", parent);
    }
    // A reused node still has the place, turn and scale of its last use.
    held.go->SetLocalPosition({});
    held.go->SetLocalRotation({});
    held.go->SetLocalScale({scale, scale, scale});
    held.go->SetActive(true);
    return item;
}

void GoPool::RecycleItem(PoolItem::Held item) {
    item.go->SetActive(false);
    item.go->SetParent(Agent::sBigMapMarchPoolGo());
    item.recycleTime = Clock::RealTime();
    mIdle.push_back(std::move(item));
    if (mSweep.IsDisposed()) mSweep = Timer::Every(1, {this, &GoPool::Update});
}

void GoPool::Update() {
    constexpr double lifeSeconds = 10;
    std::erase_if(mIdle, [](const PoolItem::Held& item) {
        if (Clock::RealTime() - item.recycleTime > lifeSeconds) Destroy(item.go);
        return !item.go;
    });
    if (mIdle.empty()) mSweep.Dispose();
}
