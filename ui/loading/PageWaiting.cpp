#include "ui/loading/PageWaiting.h"

#include "engine/core/Slot.h"
#include "engine/device/Input.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/InputField.h"
#include "net/Command.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/controls/PrefabContent.h"
#include "ui/core/UIManager.h"
#include "ui/loading/WaitingInterface.h"
#include "ui/style/StyledButton.h"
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
    const Ptr<UIView> alert = UIManager::AlertViewManager().VisibleTop();
    return alert && !OnlyShows(alert) ? alert : UIManager::GetTopActionBarView();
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

bool HasBusyButton(Ptr<Node> page) {
    const auto isOnButton = [](const Ref<UIBusyIndicator>& ring) {
        return ring->GetNode()->GetAbove<StyledButton>() != nullptr;
    };
    return std::ranges::any_of(page->GetAllBelow<UIBusyIndicator>(), isOnButton);
}

// Whether he sees such a screen, the waiting screen of the whole client, or the page's own busy ring.
bool SaysToWait(Ptr<Node> page, Ptr<Node> besides = nullptr) {
    return UIManager::IsWaitingInterfaceVisible() ||
           std::ranges::any_of(page->GetAllBelow<UIBusyIndicator>(),
                               [&](const auto& ring) { return !ring->GetNode()->IsUnder(besides); });
}

}  // namespace

void PageWaiting::OnBind(Binder& node) { node("BusyIndicator", mBusyIndicator); }

void PageWaiting::OnInitializeComponent() {
    const auto begin = [this] {
        ShowRing();
        Timer::EveryFrame({this, &PageWaiting::ShowRing}).AddTo(Disposables());
    };
    Timer::After(WaitingInterface::IndicatorDelay, {this, begin}).AddTo(Disposables());
}

void PageWaiting::OnDestroy() {
    for (const Ref<AlphaGroup>& part : mHeldBack) {
        if (!part) continue;
        part->SetAlpha(1);
        part->SetTakesHits(true);
    }
    UIItem::OnDestroy();
}

void PageWaiting::ShowRing() { mBusyIndicator->SetActive(!SaysToWait(Root()->Parent(), Root())); }

// One screen for all that is asked in a frame.
void PageWaiting::Until(Command& command) {
    Ref<PageWaiting> screen = opening->Lock();
    if (!screen) {
        screen = Make<PageWaiting>();
        *opening = screen;
        const Ptr<UIView> window = TopWindow();
        screen->mWasWaiting = window && SaysToWait(window->Root());
        Timer::PostToEndOfFrame({screen, &PageWaiting::Open});
    }
    ++screen->mRequests;
    ++screen->mUnanswered;
    command.OnAnswer([screen] { screen->OnAnswer(); }).AtFirstEnd([screen] {
        --screen->mRequests;
        if (screen->mRequests == 0) screen->End();
    });
}

// At the end of the frame it is known which window lies on top.
void PageWaiting::Open() {
    *opening = {};
    const Ref<UIView> window = TopWindow();
    if (!window || !UIManager::IsShowingPopupView()) return;                 // the main screen never waits
    if (!mWasWaiting && !Input::HasActed() && !window->IsOpening()) return;  // a push or a timer asks
    const Ref<Node> page = window->PageRoot();
    mIsPageNew = window->IsOpening();
    if (mIsPageNew && page != window->Root())
        for (const Ref<Node>& part : page->Children()) HoldBack(part);
    window->AddSubItemInstanceToNode(this, page);
    // Meanwhile he can close an alert, search for something else, and claim more if only his last claim says to wait.
    const bool isPage = window == UIManager::GetTopActionBarView();
    const bool goesOn = page->GetBelow<InputField>() || (!mIsPageNew && HasBusyButton(page));
    Root()->GetOrAdd<AlphaGroup>()->SetTakesHits(isPage && !goesOn);
}

void PageWaiting::OnAnswer() {
    --mUnanswered;
    if (mUnanswered == 0) std::exchange(mShowPage, nullptr)();
}

void PageWaiting::End() {
    const Ref<UIView> window = Cast<UIView>(Container());  // none if he has left
    const bool hasFailed = mIsPageNew && mUnanswered > 0;
    Close();
    if (window && hasFailed) mShowPage = window->OnPageFailed();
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
