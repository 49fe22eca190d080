#include "ui/loading/PageWaiting.h"

#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "net/Command.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/controls/PrefabContent.h"
#include "ui/core/UIManager.h"
#include "ui/style/StyledToggleButton.h"
#include "ui/windows/RewardLists.h"

namespace {

Slot<Weak<PageWaiting>> opening;  // of the page that opens in this frame

// These only show a message or rewards, so they don't wait for data: the page below them does.
bool OnlyShows(const Ptr<UIView>& alert) {
    const Ptr<UIAlertView> window = Cast<UIAlertView>(alert);
    const Ptr<UIItem> body = window ? window->Body() : nullptr;
    return Cast<UIYesNoAlert>(body) || Cast<UIGetRewardsAlert>(body) || Cast<UIGetGoldenAlert>(body);
}

Ptr<UIView> TopWindow() {
    UIManager& windows = UIManager::Instance();
    const Ptr<UIView> alert = windows.AlertViewManager().VisibleTop();
    return alert && !OnlyShows(alert) ? alert : windows.GetTopActionBarView();
}

bool HasWords(Ptr<Node> part) {
    const Ptr<Text> first = part->GetBelow<Text>();
    return first && !first->GetText().empty();
}

bool IsKnown(Ptr<Node> part) {
    return part->IsActive() &&
           (part->Get<KnownAtOnce>() || part->Get<UIBusyIndicator>() || (part->Get<StyledTabView>() && HasWords(part)));
}

bool HoldsKnown(Ptr<Node> part) { return IsKnown(part) || std::ranges::any_of(part->Children(), HoldsKnown); }

}  // namespace

PageWaiting::PageWaiting() { SetAsset("scenetransactionview"); }

void PageWaiting::OnBind(Binder& node) { node("BusyIndicator", BusyIndicator); }

void PageWaiting::OnInitializeComponent() {
    constexpr double ringDelay = 0.03;  // like WaitingInterface
    Timer::After(ringDelay, {this,
                             [this] {
                                 ShowRing();
                                 Timer::EveryFrame({this, &PageWaiting::ShowRing}).AddTo(Disposables());
                             }})
        .AddTo(Disposables());
}

void PageWaiting::OnDestroy() {
    for (const Ref<AlphaGroup>& part : mHeldBack) {
        if (!part) continue;
        part->SetAlpha(1);
        part->SetTakesHits(true);
    }
    UIItem::OnDestroy();
}

void PageWaiting::ShowRing() { BusyIndicator->SetActive(!SaysToWait(Root()->Parent(), Root())); }

void PageWaiting::WaitFor(Command& command) {
    ++mRequests;
    command.Finally([screen = Ref<PageWaiting>(this)] {
        if (--screen->mRequests == 0) screen->Close();
    });
}

void PageWaiting::Until(Command& command, Ptr<UIContainer> frame, Ptr<Node> page, bool isOpening, bool coversOthers) {
    if (const Ref<PageWaiting> first = opening->Lock(); isOpening && first) return first->WaitFor(command);
    const Ref<PageWaiting> screen = Make<PageWaiting>();
    if (isOpening) *opening = screen;
    screen->WaitFor(command);
    const auto open = [=, screen = screen.Raw(), frame = Weak<UIContainer>(frame), page = Weak<Node>(page)] {
        if (isOpening) *opening = {};
        const Ref<UIView> top = TopWindow();
        if (!top) return;
        const bool isPage = frame.Lock() == top;
        if (!isPage && !coversOthers) return;
        const Ref<Node> place = isPage ? page.Lock() : Ref<Node>(top->Root());
        if (isPage && isOpening)
            for (const Ref<Node>& part : place->Children()) screen->HoldBack(part);
        top->AddSubItemInstanceToNode(screen, place);
    };
    Timer::PostToEndOfFrame({screen, open});
}

Command PageWaiting::Fetch(std::string name, bool isLookedAt) {
    Command command(std::move(name));
    if (isLookedAt) Fetch(command);
    return command;
}

Command& PageWaiting::Fetch(Command& command) { return LieOver(command, /*leavesPageFree=*/false); }

Command& PageWaiting::With(Command& command) { return LieOver(command, /*leavesPageFree=*/true); }

Command& PageWaiting::LieOver(Command& command, bool leavesPageFree) {
    const Ref<PageWaiting> screen = Make<PageWaiting>();
    screen->WaitFor(command);
    const auto open = [screen = screen.Raw(), leavesPageFree] {
        const Ref<UIView> top = TopWindow();
        if (!top) return;
        top->AddSubItemInstanceToNode(screen, top->Root());
        const bool isPage = top == UIManager::Instance().GetTopActionBarView();
        screen->Root()->GetOrAdd<AlphaGroup>()->SetTakesHits(isPage && !leavesPageFree);
    };
    Timer::PostToEndOfFrame({screen, open});
    return command;
}

void PageWaiting::HoldBack(Ptr<Node> part) {
    if (IsKnown(part)) return;
    if (HoldsKnown(part)) {
        for (const Ref<Node>& each : part->Children()) HoldBack(each);
        return;
    }
    mHeldBack.push_back(part->GetOrAdd<AlphaGroup>());
    mHeldBack.back()->SetAlpha(0);
    mHeldBack.back()->SetTakesHits(false);
}

bool PageWaiting::SaysToWait(Ptr<Node> page, Ptr<Node> besides) {
    return UIManager::IsWaitingInterfaceVisible() ||
           std::ranges::any_of(page->GetAllBelow<UIBusyIndicator>(),
                               [&](const auto& ring) { return !ring->GetNode()->IsUnder(besides); });
}
