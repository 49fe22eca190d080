// Who needs help with a task: a tab of the page, declared in BuildBoatTabs.h.

#include "activities/alliances/buildboat/ActivityBuildBoat.h"
#include "activities/alliances/buildboat/BuildBoatTabs.h"
#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace BuildBoat {

namespace {

// Draws one seat for each help that the task can take, but five at most: a HelpMax of 3 gives
// three seats, a HelpMax of 8 gives five.
void ShowHelpers(HeadSeats& seats, const BuildBoatHelpModel& request) {
    std::vector<SeatedPlayer> helpers;
    for (const BuildBoatHelpPlayerModel& helper : request.HelpPlayers)
        helpers.push_back({helper.Uid, helper.Name, helper.PicVer});
    constexpr int32_t maxSeats = 5;  // that fit into the row
    seats.ShowSeats(std::min(request.HelpMax, maxSeats), helpers);
}

// One request of another player. A press only passes on his uid, and the row changes when the
// answer makes the whole tab redraw.
class BuildBoatHelpItem : public UIItem {
public:
    void Binding(const BuildBoatHelpModel& request) {
        const bool wasHelped = request.WasHelpedBy(Me().Uid);
        mUid = request.Uid;
        // "{0} needs help with a task"
        mTip->SetText(Lang::GetString("buildboat_26", AsTyped(request.Name)));
        // The button is dead if he has helped already or if the request is full, as with 3 helpers
        // of 3. In the second case it still reads "Help", since the text depends on him alone.
        mHelpButton->SetInteractable(!wasHelped && std::ssize(request.HelpPlayers) < request.HelpMax);
        mHelpButton->SetButtonText(Lang::GetString(wasHelped ? "buildboat_25" : "buildboat_24"));  // "Helped", "Help"
        ShowHelpers(*mHelpers, request);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblTip", mTip)("Players", mHelpers);
        node("Top/mBtnHelp", mHelpButton, [this] { GetActivity<ActivityBuildBoat>()->HelpSomebody(mUid); });
    }

    std::string mUid;
    Ref<StyledText> mTip;
    Ref<StyledButton> mHelpButton;
    Ref<HeadSeats> mHelpers;
};

}  // namespace

BuildBoatHelpView::BuildBoatHelpView() : mActivity(GetActivity<ActivityBuildBoat>()) {}

void BuildBoatHelpView::OnBind(Binder& node) {
    node("mMyRequest", mMyRequest)("mMyRequest/mLblTitle", mTitle)("mMyRequest/mLblTip", mTip);
    node("mMyRequest/mPlayerList", mOwnHelpers)("mTableView", mRequests)("mLblNoItem", mNoRequests);
}

void BuildBoatHelpView::OnInitializeComponent() {
    // Draws at once from the list that Provider holds, and again at each event. The subscription
    // ends with the view.
    mActivity->RefreshHelpViewEvent.Subscribe({this, &BuildBoatHelpView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void BuildBoatHelpView::RefreshView() {
    // Works on a copy, because his own request is taken out for the table but must stay in
    // Provider, where GetMyselfHelpItem looks for it.
    std::vector<BuildBoatHelpModel> others = mActivity->Provider.HelpList;
    std::erase_if(others, [](const BuildBoatHelpModel& request) { return request.Uid == Me().Uid; });
    mNoRequests->SetActive(others.empty());
    ShowRows<BuildBoatHelpItem>(mRequests, others);

    // Points into the provider's list, so it is used within this call and not kept.
    const BuildBoatHelpModel* ownRequest = mActivity->GetMyselfHelpItem();
    mMyRequest->SetActive(ownRequest);
    if (!ownRequest) return;
    // "My request"
    mTitle->SetText(
        Format("{0} ({1}/{2})", Lang::GetString("buildboat_15"), ownRequest->HelpPlayers.size(), ownRequest->HelpMax));
    mTip->SetText(Lang::GetString("buildboat_23", ownRequest->HelpMax));  // "{0} helps complete your task."
    ShowHelpers(*mOwnHelpers, *ownRequest);
}

}  // namespace BuildBoat
