/*
 * Keeps its node transparent until the requests found pending at its first update are no longer
 * awaited. OnEnable starts this anew; later requests don't delay it, and with none pending it is
 * seen at that first update.
 */
#include "ui/loading/AfterReplies.h"

#include "app/KelSystemManager.h"
#include "engine/object/Node.h"
#include "engine/ui/Canvas.h"
#include "net/NetSystem.h"

namespace {

RefList<SFSCommand> AwaitedNow() {
    if (!HasSystems() || !Systems().Net()) return {};
    RefList<SFSCommand> awaited = Systems().Net()->SFS().Awaited();
    // The reply to a request that was under way when the line was lost never comes.
    std::erase_if(awaited, [](const Ref<SFSCommand>& command) { return command->IsTimeOut(); });
    return awaited;
}

}  // namespace

void AfterReplies::OnEnable() {
    mStage = Stage::Appears;
    Show(false);
}

void AfterReplies::OnUpdate() {
    if (mStage == Stage::Seen) return;
    const RefList<SFSCommand> awaited = AwaitedNow();
    if (mStage == Stage::Appears) mAwaited = awaited;
    // If A and B were pending and now B and C are, only B is left to wait for.
    std::erase_if(mAwaited, [&](const auto& command) { return !std::ranges::count(awaited, command); });
    mStage = mAwaited.empty() ? Stage::Seen : Stage::Waits;
    Show(mStage == Stage::Seen);
}

void AfterReplies::Show(bool isShown) { GetNode()->GetOrAdd<AlphaGroup>()->SetAlpha(isShown ? 1 : 0); }
