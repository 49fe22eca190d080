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

void ShowHelpers(HeadSeats& seats, const BuildBoatHelpModel& request) {
    std::vector<SeatedPlayer> helpers;
    for (const BuildBoatHelpPlayerModel& helper : request.HelpPlayers)
        helpers.push_back({helper.Uid, helper.Name, helper.PicVer});
    constexpr int32_t mostSeats = 5;  // that fit into the row
    seats.ShowSeats(std::min(request.HelpMax, mostSeats), helpers);
}

class BuildBoatHelpItem : public UIItem {
public:
    void Binding(const BuildBoatHelpModel& request) {
        const bool wasHelped = request.WasHelpedBy(Me().Uid);
        mUid = request.Uid;
        // "{0} needs help with a task"
        mLblTip->SetText(Lang::GetString("buildboat_26", AsTyped(request.Name)));
        mBtnHelp->SetInteractable(!wasHelped && std::ssize(request.HelpPlayers) < request.HelpMax);
        mBtnHelp->SetButtonText(Lang::GetString(wasHelped ? "buildboat_25" : "buildboat_24"));  // "Helped", "Help"
        ShowHelpers(*mPlayers, request);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblTip", mLblTip)("Players", mPlayers);
        node("Top/mBtnHelp", mBtnHelp, [this] { GetActivity<ActivityBuildBoat>()->HelpSomebody(mUid); });
    }

    std::string mUid;
    Ref<StyledText> mLblTip;
    Ref<StyledButton> mBtnHelp;
    Ref<HeadSeats> mPlayers;
};

}  // namespace

BuildBoatHelpView::BuildBoatHelpView() : mActivity(GetActivity<ActivityBuildBoat>()) {}

void BuildBoatHelpView::OnBind(Binder& node) {
    node("mMyRequest", mMyRequest)("mMyRequest/mLblTitle", mLblTitle)("mMyRequest/mLblTip", mLblTip);
    node("mMyRequest/mPlayerList", mPlayerList)("mTableView", mTableView)("mLblNoItem", mLblNoItem);
}

void BuildBoatHelpView::OnInitializeComponent() {
    mActivity->RefreshHelpViewEvent.Subscribe({this, &BuildBoatHelpView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void BuildBoatHelpView::RefreshView() {
    std::vector<BuildBoatHelpModel> others = mActivity->Provider.HelpList;
    std::erase_if(others, [](const BuildBoatHelpModel& request) { return request.Uid == Me().Uid; });
    mLblNoItem->SetActive(others.empty());
    ShowRows<BuildBoatHelpItem>(mTableView, others);

    const BuildBoatHelpModel* own = mActivity->GetMyselfHelpItem();
    mMyRequest->SetActive(own);
    if (!own) return;
    // "My request"
    mLblTitle->SetText(Format("{0} ({1}/{2})", Lang::GetString("buildboat_15"), own->HelpPlayers.size(), own->HelpMax));
    mLblTip->SetText(Lang::GetString("buildboat_23", own->HelpMax));  // "{0} helps complete your task."
    ShowHelpers(*mPlayerList, *own);
}

}  // namespace BuildBoat
