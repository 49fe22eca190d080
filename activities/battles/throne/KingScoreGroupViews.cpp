#include "activities/battles/throne/KingScoreGroupViews.h"

#include "app/specs/ResourceSpec.h"
#include "ui/items/ItemCards.h"
#include "ui/style/StyledText.h"

namespace Throne {

namespace {

constexpr size_t mostServers = 10;  // that an open group shows; the others are left out
constexpr float closedHeight = 100, lineHeight = 35;

std::string Score(int64_t score) { return ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(score)); }

}  // namespace

// ---- a server ----

void ActivityKingScroeGroupRankItem::OnBind(Binder& node) {
    node("BgImage", mBgImage);
    node("RankText", mRankTextStyledText);
    node("ServerText", mServerTextStyledText);
    node("ScoreText", mScoreTextStyledText);
}

void ActivityKingScroeGroupRankItem::InitActivityKingScroeGroupRankItem(const GrModel& grModel, bool showBg) {
    mRankTextStyledText->SetText(std::to_string(grModel.R + 1));
    mServerTextStyledText->SetText(std::to_string(grModel.Sid));
    mScoreTextStyledText->SetText(Score(grModel.S));
    mBgImage->SetActive(showBg);
}

// ---- a group ----

void ActivityKingScroeGroupItem::OnBind(Binder& node) {
    node("", &ActivityKingScroeGroupItem::OnClickKingScore);
    node("YellowBgImage", mYellowBgImage);
    for (int i = 0; i < 3; ++i) node(Format("Rank{0}Image", i + 1), mMedals[i]);
    node("RankImage", mRankImage);
    node("RankImage/RankText", mRankTextStyledText);
    node("RankNumberText", mRankNumberTextStyledText);
    node("ScroeText", mScroeTextStyledText);
    node("RewardAnchorRect", mRewardAnchorRect);
    node("NotOpenImage", mNotOpenImage);
    node("OpenImage", mOpenImage);
    node("SubRankRect", mSubRankRect);
    node("SubRankRect/VerticalLayoutGroup", mVerticalLayoutGroup);
}

void ActivityKingScroeGroupItem::InitActivityKingScroeGroupItem(int64_t rank, int32_t group, int64_t score) {
    SetRank(rank);
    mRankNumberTextStyledText->SetText(std::to_string(group + 1));
    mScroeTextStyledText->SetText(Score(score));
    for (const Ref<Node>& part : {mOpenImage, mNotOpenImage, mSubRankRect}) part->SetActive(false);
    mYellowBgImage->SetActive(true);
}

void ActivityKingScroeGroupItem::SetRank(int64_t rank) {
    for (int i = 0; i < 3; ++i) mMedals[i]->SetActive(rank == i + 1);
    mRankImage->SetActive(rank < 1 || rank > 3);
    mRankTextStyledText->SetText(rank == 0 ? "-" : std::to_string(rank));
}

void ActivityKingScroeGroupItem::Binding(const Ref<KingScoreRankModel>& data, int) {
    mKingScoreRankModel = data;
    InitActivityKingScroeGroupItem(data->R, data->Id, data->S);
    mYellowBgImage->SetActive(false);
    RemoveSubitemsFromNode(mRewardAnchorRect);
    if (!data->Rewards.empty()) {  // there is room for one
        Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(mRewardAnchorRect);
        card->SetSize(mRewardAnchorRect->Size());
        card->SetContext(data->Rewards[0], EnumPresenterStyle::RewardIconOnlyStyle);
    }
    ResetOpen();
}

void ActivityKingScroeGroupItem::OnClickKingScore() {
    if (!mKingScoreRankModel) return;  // the player's own line has none
    mKingScoreRankModel->IsOpen = !mKingScoreRankModel->IsOpen;
    ResetOpen();
    OnClick();
}

void ActivityKingScroeGroupItem::ResetOpen() {
    const bool isOpen = mKingScoreRankModel->IsOpen;
    mSubRankRect->SetActive(isOpen);
    mOpenImage->SetActive(isOpen);
    mNotOpenImage->SetActive(!isOpen);
    if (!isOpen) return;
    const std::vector<GrModel>& servers = mKingScoreRankModel->Grs;
    const size_t count = std::min(servers.size(), mostServers);
    while (mActivityKingScroeGroupRankItems.size() < count)
        mActivityKingScroeGroupRankItems.push_back(
            AddSubitemToNode<ActivityKingScroeGroupRankItem>(mVerticalLayoutGroup));
    for (size_t i = 0; i < mActivityKingScroeGroupRankItems.size(); ++i) {
        mActivityKingScroeGroupRankItems[i]->SetActive(i < count);
        if (i < count) mActivityKingScroeGroupRankItems[i]->InitActivityKingScroeGroupRankItem(servers[i], i % 2 == 0);
    }
}

// ---- the page ----

ActivityKingScroeGroupView::ActivityKingScroeGroupAdapter::ActivityKingScroeGroupAdapter(
    Ptr<ActivityKingScroeGroupView> context)
    : TableViewAdapter(context) {
    UseDynamicSize = true;
}

Vector2 ActivityKingScroeGroupView::ActivityKingScroeGroupAdapter::GetViewSizeForIndex(int index) {
    const Ref<KingScoreRankModel>& group = GetDataByIndex(index);
    // The margins around the servers are as high as another line.
    const size_t lines = group && group->IsOpen ? 1 + std::min(group->Grs.size(), mostServers) : 0;
    return {640, closedHeight + lineHeight * static_cast<float>(lines)};
}

void ActivityKingScroeGroupView::ActivityKingScroeGroupAdapter::OnBindingItem(ActivityKingScroeGroupItem& view,
                                                                              int index) {
    TableViewAdapter::OnBindingItem(view, index);
    view.OnClick = {this, &ActivityKingScroeGroupAdapter::NotifyRebuildSize};
}

void ActivityKingScroeGroupView::OnBind(Binder& node) {
    node("TableView", mTableViewTableView);
    node("SelfRect", mSelfRect);
}

void ActivityKingScroeGroupView::OnInitializeComponent() {
    mActivityKingScroeGroupAdapter = Make<ActivityKingScroeGroupAdapter>(this);
    mTableViewTableView->SetAdapter(mActivityKingScroeGroupAdapter);
}

void ActivityKingScroeGroupView::InitActivityKingScroeGroupView(
    const Ref<ActivityKingScoreAllGroupModel>& activityKingScoreAllGroupModel) {
    const ActivityKingScoreAllGroupModel& groups = *activityKingScoreAllGroupModel;
    RemoveSubitemsFromNode(mSelfRect);
    AddSubitemToNode<ActivityKingScroeGroupItem>(mSelfRect)->InitActivityKingScroeGroupItem(groups.Mr, groups.Mg,
                                                                                            groups.Ms);
    mActivityKingScroeGroupAdapter->SetDatas(groups.As);
}

}  // namespace Throne
