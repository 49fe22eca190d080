/*
 * Shows a table of groups whose rows unfold into their servers, with the player's own group on a
 * separate line. Whether a row is open is kept in the group's model and not in the row: OnPress
 * flips IsOpen, ShowServers draws by it, and OnClick tells the adapter to measure again.
 * GetViewSizeForIndex reads the same flag and the same limit of servers, so the height it gives
 * must be kept in step with what ShowServers draws.
 */
#include "activities/battles/throne/KingScoreGroupViews.h"

#include "app/specs/ResourceSpec.h"
#include "ui/items/ItemCards.h"
#include "ui/style/StyledText.h"

namespace Throne {

namespace {

constexpr size_t maxServers = 10;  // that an open group shows; the others are left out
constexpr float groupWidth = 640, closedHeight = 100, lineHeight = 35;

std::string ScoreText(int64_t score) {
    return ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(score));
}

}  // namespace

// ---- a server ----

void ActivityKingScroeGroupRankItem::OnBind(Binder& node) {
    node("BgImage", mBackground);
    node("RankText", mRank);
    node("ServerText", mServer);
    node("ScoreText", mScore);
}

void ActivityKingScroeGroupRankItem::ShowServer(const GrModel& server, bool hasBackground) {
    // A server's rank counts from zero, so 0 is shown as 1. A group's rank in SetRank is shown as
    // it comes.
    mRank->SetText(std::to_string(server.R + 1));
    mServer->SetText(std::to_string(server.Sid));
    mScore->SetText(ScoreText(server.S));
    mBackground->SetActive(hasBackground);
}

// ---- a group ----

void ActivityKingScroeGroupItem::OnBind(Binder& node) {
    node("", &ActivityKingScroeGroupItem::OnPress);
    node("YellowBgImage", mOwnBackground);
    node("Rank{0}Image", mMedals, 3);
    node("RankImage", mRankBadge);
    node("RankImage/RankText", mRank);
    node("RankNumberText", mGroupNumber);
    node("ScroeText", mScore);
    node("RewardAnchorRect", mRewardPlace);
    node("NotOpenImage", mClosedMark);
    node("OpenImage", mOpenMark);
    node("SubRankRect", mServerPart);
    node("SubRankRect/VerticalLayoutGroup", mServerRows);
}

// Used directly for the player's own line, which keeps the highlight and has neither marks nor
// servers. Binding calls it for the table's rows too and then changes what differs there. The
// group number counts from zero, so 6 is shown as 7.
void ActivityKingScroeGroupItem::InitActivityKingScroeGroupItem(int64_t rank, int32_t group, int64_t score) {
    SetRank(rank);
    mGroupNumber->SetText(std::to_string(group + 1));
    mScore->SetText(ScoreText(score));
    for (const Ref<Node>& part : {mOpenMark, mClosedMark, mServerPart}) part->SetActive(false);
    mOwnBackground->SetActive(true);
}

// With three medals, rank 2 lights the second one and hides the badge. Ranks 0 and 4 show the
// badge instead, with "-" for 0.
void ActivityKingScroeGroupItem::SetRank(int64_t rank) {
    for (int32_t i = 0; i < std::ssize(mMedals); ++i) mMedals[i]->SetActive(rank == i + 1);
    mRankBadge->SetActive(rank < 1 || rank > std::ssize(mMedals));
    mRank->SetText(rank == 0 ? "-" : std::to_string(rank));
}

void ActivityKingScroeGroupItem::Binding(const Ref<KingScoreRankModel>& data, int) {
    mGroup = data;
    InitActivityKingScroeGroupItem(data->R, data->Id, data->S);
    mOwnBackground->SetActive(false);
    // A row can be bound again to another group, so the card of the previous one has to go first,
    // even if the new group has no reward.
    RemoveSubitemsFromNode(mRewardPlace);
    if (!data->Rewards.empty()) {  // there is room for one
        Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(mRewardPlace);
        card->SetSize(mRewardPlace->Size());
        card->SetContext(data->Rewards[0], EnumPresenterStyle::RewardIconOnlyStyle);
    }
    ShowServers();
}

void ActivityKingScroeGroupItem::OnPress() {
    if (!mGroup) return;  // the player's own line has none
    mGroup->IsOpen = !mGroup->IsOpen;
    ShowServers();
    // Comes last, because the adapter computes the new height from IsOpen, which must have changed
    // by then.
    OnClick();
}

// Needs a group: Binding sets it before the call, and OnPress returns without one.
void ActivityKingScroeGroupItem::ShowServers() {
    const bool isOpen = mGroup->IsOpen;
    mServerPart->SetActive(isOpen);
    mOpenMark->SetActive(isOpen);
    mClosedMark->SetActive(!isOpen);
    // The rows of a closed group aren't updated, as their parent is hidden. They are filled when
    // it opens.
    if (!isOpen) return;
    const std::vector<GrModel>& servers = mGroup->Grs;
    const size_t count = std::min(servers.size(), maxServers);
    // Rows are added when needed and then kept. If this view showed ten servers before and now
    // shows four, the loop below hides the other six.
    while (mServerItems.size() < count)
        mServerItems.push_back(AddSubitemToNode<ActivityKingScroeGroupRankItem>(mServerRows));
    for (size_t i = 0; i < mServerItems.size(); ++i) {
        mServerItems[i]->SetActive(i < count);
        if (i < count) mServerItems[i]->ShowServer(servers[i], i % 2 == 0);
    }
}

// ---- the page ----

ActivityKingScroeGroupView::ActivityKingScroeGroupAdapter::ActivityKingScroeGroupAdapter(
    Ptr<ActivityKingScroeGroupView> context)
    : TableViewAdapter(context) {
    // An open row is higher than a closed one, so one fixed size wouldn't fit the table.
    UseDynamicSize = true;
}

// A closed group is 100 high. An open one without servers still gets the line for the margins and
// is 135 high.
Vector2 ActivityKingScroeGroupView::ActivityKingScroeGroupAdapter::GetViewSizeForIndex(int index) {
    const Ref<KingScoreRankModel>& group = GetDataByIndex(index);
    // The margins around the servers are as high as another line.
    const size_t lines = group && group->IsOpen ? 1 + std::min(group->Grs.size(), maxServers) : 0;
    return {groupWidth, closedHeight + lineHeight * static_cast<float>(lines)};
}

void ActivityKingScroeGroupView::ActivityKingScroeGroupAdapter::OnBindingItem(ActivityKingScroeGroupItem& view,
                                                                              int index) {
    TableViewAdapter::OnBindingItem(view, index);
    // The row doesn't know its table, so this callback is how a press reaches the adapter and has
    // the sizes rebuilt.
    view.OnClick = {this, &ActivityKingScroeGroupAdapter::NotifyRebuildSize};
}

void ActivityKingScroeGroupView::OnBind(Binder& node) {
    node("TableView", mGroups);
    node("SelfRect", mOwnGroup);
}

// The adapter must exist before InitActivityKingScroeGroupView is called, which hands it the
// groups.
void ActivityKingScroeGroupView::OnInitializeComponent() {
    mAdapter = Make<ActivityKingScroeGroupAdapter>(this);
    mGroups->SetAdapter(mAdapter);
}

void ActivityKingScroeGroupView::InitActivityKingScroeGroupView(const Ref<ActivityKingScoreAllGroupModel>& model) {
    const ActivityKingScoreAllGroupModel& groups = *model;
    // The page may be filled many times while it is open, so the old line is removed before a new
    // one is added. The new line gets no group model, and a press on it therefore does nothing.
    RemoveSubitemsFromNode(mOwnGroup);
    AddSubitemToNode<ActivityKingScroeGroupItem>(mOwnGroup)->InitActivityKingScroeGroupItem(groups.Mr, groups.Mg,
                                                                                            groups.Ms);
    // The table works on the model's own group objects, so a group that was opened stays open when
    // the same objects are set again.
    mAdapter->SetDatas(groups.As);
}

}  // namespace Throne
