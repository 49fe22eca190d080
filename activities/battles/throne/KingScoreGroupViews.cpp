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
    node("BgImage", _BgImage);
    node("RankText", mRankTextStyledText);
    node("ServerText", mServerTextStyledText);
    node("ScoreText", mScoreTextStyledText);
}

void ActivityKingScroeGroupRankItem::InitActivityKingScroeGroupRankItem(const GrModel& grModel, bool showBg) {
    mRankTextStyledText->SetText(std::to_string(grModel.R + 1));
    mServerTextStyledText->SetText(std::to_string(grModel.Sid));
    mScoreTextStyledText->SetText(Score(grModel.S));
    _BgImage->SetActive(showBg);
}

// ---- a group ----

void ActivityKingScroeGroupItem::OnBind(Binder& node) {
    node("", &ActivityKingScroeGroupItem::OnClickKingScore);
    node("YellowBgImage", _YellowBgImage);
    for (int i = 0; i < 3; ++i) node(Format("Rank{0}Image", i + 1), medals[i]);
    node("RankImage", _RankImage);
    node("RankImage/RankText", mRankTextStyledText);
    node("RankNumberText", mRankNumberTextStyledText);
    node("ScroeText", mScroeTextStyledText);
    node("RewardAnchorRect", _RewardAnchorRect);
    node("NotOpenImage", _NotOpenImage);
    node("OpenImage", _OpenImage);
    node("SubRankRect", _SubRankRect);
    node("SubRankRect/VerticalLayoutGroup", _VerticalLayoutGroup);
}

void ActivityKingScroeGroupItem::InitActivityKingScroeGroupItem(int64_t rank, int32_t group, int64_t score) {
    SetRank(rank);
    mRankNumberTextStyledText->SetText(std::to_string(group + 1));
    mScroeTextStyledText->SetText(Score(score));
    for (const Ref<Node>& part : {_OpenImage, _NotOpenImage, _SubRankRect}) part->SetActive(false);
    _YellowBgImage->SetActive(true);
}

void ActivityKingScroeGroupItem::SetRank(int64_t rank) {
    for (int i = 0; i < 3; ++i) medals[i]->SetActive(rank == i + 1);
    _RankImage->SetActive(rank < 1 || rank > 3);
    mRankTextStyledText->SetText(rank == 0 ? "-" : std::to_string(rank));
}

void ActivityKingScroeGroupItem::Binding(const Ref<KingScoreRankModel>& data, int) {
    mKingScoreRankModel = data;
    InitActivityKingScroeGroupItem(data->R, data->Id, data->S);
    _YellowBgImage->SetActive(false);
    RemoveSubitemsFromNode(_RewardAnchorRect);
    if (!data->Rewards.empty()) {  // there is room for one
        Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(_RewardAnchorRect);
        card->SetSize(_RewardAnchorRect->Size());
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
    _SubRankRect->SetActive(isOpen);
    _OpenImage->SetActive(isOpen);
    _NotOpenImage->SetActive(!isOpen);
    if (!isOpen) return;
    const std::vector<GrModel>& servers = mKingScoreRankModel->Grs;
    const size_t count = std::min(servers.size(), mostServers);
    while (mActivityKingScroeGroupRankItems.size() < count)
        mActivityKingScroeGroupRankItems.push_back(
            AddSubitemToNode<ActivityKingScroeGroupRankItem>(_VerticalLayoutGroup));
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
    node("SelfRect", _SelfRect);
}

void ActivityKingScroeGroupView::OnInitializeComponent() {
    mActivityKingScroeGroupAdapter = Make<ActivityKingScroeGroupAdapter>(this);
    mTableViewTableView->SetAdapter(mActivityKingScroeGroupAdapter);
}

void ActivityKingScroeGroupView::InitActivityKingScroeGroupView(
    const Ref<ActivityKingScoreAllGroupModel>& activityKingScoreAllGroupModel) {
    const ActivityKingScoreAllGroupModel& groups = *activityKingScoreAllGroupModel;
    RemoveSubitemsFromNode(_SelfRect);
    AddSubitemToNode<ActivityKingScroeGroupItem>(_SelfRect)->InitActivityKingScroeGroupItem(groups.Mr, groups.Mg,
                                                                                            groups.Ms);
    mActivityKingScroeGroupAdapter->SetDatas(groups.As);
}

}  // namespace Throne
