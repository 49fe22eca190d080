#pragma once
// The groups of servers that compete for the throne: a line for the player's own group, and below it one for each,
// which opens to show its servers.

#include "activities/battles/throne/KingScoreModels.h"
#include "ui/lists/TableViewAdapter.h"

class StyledText;

namespace Throne {

class ActivityKingScroeGroupRankItem : public UIItem {
public:
    void ShowServer(const GrModel& server, bool hasBackground);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<Node> mBackground;
    Ref<StyledText> mRank, mServer, mScore;
};

class ActivityKingScroeGroupItem : public UIItem {
public:
    void InitActivityKingScroeGroupItem(int64_t rank, int32_t group, int64_t score);
    void SetRank(int64_t rank);
    void Binding(const Ref<KingScoreRankModel>& data, int dataIndex);
    Callback<> OnClick;  // it has opened or closed

protected:
    void OnBind(Binder& node) override;

private:
    void OnPress();
    void ShowServers();

    Ref<Node> mOwnBackground, mRankBadge, mRewardPlace, mClosedMark, mOpenMark, mServerPart, mServerRows;
    std::vector<Ref<Node>> mMedals;  // of the first ranks
    Ref<StyledText> mRank, mGroupNumber, mScore;
    Ref<KingScoreRankModel> mGroup;
    std::vector<Ref<ActivityKingScroeGroupRankItem>> mServerItems;  // reused
};

class ActivityKingScroeGroupView : public UIItem {
public:
    void InitActivityKingScroeGroupView(const Ref<ActivityKingScoreAllGroupModel>& model);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    struct ActivityKingScroeGroupAdapter
        : TableViewAdapter<ActivityKingScroeGroupView, Ref<KingScoreRankModel>, ActivityKingScroeGroupItem> {
        explicit ActivityKingScroeGroupAdapter(Ptr<ActivityKingScroeGroupView> context);
        Vector2 GetViewSizeForIndex(int index) override;
        void OnBindingItem(ActivityKingScroeGroupItem& view, int index) override;
    };

    Ref<TableView> mGroups;
    Ref<Node> mOwnGroup;
    Ref<ActivityKingScroeGroupAdapter> mAdapter;
};

}  // namespace Throne
