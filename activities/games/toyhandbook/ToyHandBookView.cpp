/*
 * Draws the handbook's page from the activity's lists and turns taps into claims, jumps or
 * previews of rewards. The page keeps no entries of its own: it listens to Changed, asks for the
 * panel, and redraws both the slots and the reward track at each notice. A claim takes the same
 * way back, through the activity's Refresh.
 */
#include "activities/games/toyhandbook/ToyHandBookView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyhandbook/ToyHandBook.h"
#include "engine/ui/controls/ScrollArea.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace ToyHandBook {

namespace {

// The number of Item nodes that OnBind looks up. The vectors of slots, names, pictures and buttons
// share one index with CollectModels.
constexpr size_t entryCount = 7;

}  // namespace

ToyHandBookView::ToyHandBookView() : mActivity(GetActivity<ToyHandBook>()) {}

void ToyHandBookView::OnBind(Binder& node) {
    const std::string slot = "ScrollView/Viewport/Content/Items/Item{0}";
    node("mNodeTime", mTime)("ScrollView", mBook)("HandBookCount", mHandBookCount)("mRwdBar", mRewardBar);
    node(slot + "/ItemNormal", mNormalCollections, entryCount)(slot + "/ItemLight", mLightCollections, entryCount);
    node(slot + "/ItemBtn", mItemButtons, entryCount, &ToyHandBookView::OnClickCollection);
    node(slot, mSlots, entryCount)(slot + "/mName", mNames, entryCount);
}

void ToyHandBookView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const auto refresh = [this] {
        RefreshCollections();
        ShowRewards();
        // The exchange yields the old value, so the page jumps to its foot at the first notice
        // alone. Later ones, such as after a claim, leave it where he has scrolled to.
        if (!std::exchange(mWasAtFoot, true)) mBook->SetNormalizedPosition({0, 0});
    };
    // Subscribing comes before the request, so that its reply finds a listener.
    mActivity->Changed.Subscribe({this, refresh}).AddTo(Disposables());
    mActivity->GetViewData();
}

void ToyHandBookView::RefreshCollections() {
    const auto& entries = mActivity->CollectModels;
    // The shorter of the two bounds the loop: with 5 entries the slots 0 to 4 are filled, and with
    // 9 it stops after slot 6.
    for (size_t i = 0; i < std::min(entryCount, entries.size()); ++i) {
        mSlots[i]->SetActive(true);
        mNames[i]->SetText(entries[i]->Name());
        mNormalCollections[i]->SetHotImageId(entries[i]->Picture());
        mLightCollections[i]->SetActive(entries[i]->CanActive());
        // An active entry keeps its colours even if he no longer has the thing.
        ImageExtension::SetGrayForUI(mNormalCollections[i], !entries[i]->Actived && !entries[i]->Had);
    }
}

void ToyHandBookView::ShowRewards() {
    // "Active"
    mHandBookCount->SetText(
        Lang::Labelled(Lang::GetString("toy_handbook_4"),
                       Format("{0}/{1}", mActivity->CollectionCount, mActivity->CollectModels.size())));
    // Each mark's handler holds its own Ref to the stage, which keeps that stage alive even if a
    // new reply replaces the list before the tap.
    std::vector<RewardBarMark> marks;
    for (const Ref<ToyHandBookRwdModel>& stage : mActivity->RwdModels)
        marks.push_back({.Goal = stage->Target,
                         .Icon = "toy_handbook_box",
                         .IsClaimed = stage->Received,
                         .OnClick = {this, [this, stage] { OnClickReward(*stage); }}});
    mRewardBar->ShowMarks(mActivity->CollectionCount, marks);
}

void ToyHandBookView::OnClickCollection(int index) {
    // A slot can be tapped while no entry stands behind it, for instance before the first reply.
    if (index >= static_cast<int>(mActivity->CollectModels.size())) return;
    const Ref<ToyHandBookCollectModel> entry = mActivity->CollectModels[index];
    if (entry->Actived) return ToastOf("toy_handbook_3");  // "You have activated this already."

    const auto view = ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "",
                                                     EnumActivityRewardViewSize::Large, entry->Rwd);
    // The handler captures the activity and the id rather than this page, so pressing the button
    // does not depend on the page still being there.
    const auto activate = [activity = mActivity.Raw(), id = entry->Id] { activity->SendActiveCmd(id); };
    if (entry->Had)
        view->ShowBottomBtn(Lang::GetString(Lang::Get), {mActivity, activate});
    else
        view->ShowBottomBtn(Lang::GetString(Lang::GoThere), [entry] { entry->Jump(); });
    view->SetBottomBtnStyle(entry->Had ? ButtonStyleEnum::LargeButtonNormalYellow
                                       : ButtonStyleEnum::LargeButtonNormalBlue);
}

void ToyHandBookView::OnClickReward(const ToyHandBookRwdModel& stage) {
    if (stage.Received) return;
    // This is the same comparison that lights the dot. With a target of 3, a count of 3 claims the
    // reward, while a count of 2 falls through to the preview.
    if (mActivity->CollectionCount >= stage.Target) return mActivity->GetRwdCmd(stage.Id);
    ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small, stage.Rwd);
}

}  // namespace ToyHandBook
