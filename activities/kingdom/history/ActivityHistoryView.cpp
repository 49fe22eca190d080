#include "activities/kingdom/history/ActivityHistoryView.h"

#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

class ActivityHistoryItem : public UIItem {
public:
    void Binding(const std::string& text) { mText->SetText(text); }

private:
    void OnBind(Binder& node) override { node("Text", mText); }

    Ref<StyledText> mText;
};

// This row differs only in its template.
class ActivityHistoryTitleItem : public ActivityHistoryItem {};

class ActivityHistorySubItem : public UIItem {
public:
    void Binding(const HistoryListModel::RankListModel& row) {
        constexpr int32_t plainBadge = 5;  // the pictures 2 to 4 are the medals of the first three
        const bool hasMedal = row.Rank >= 1 && row.Rank <= 3;
        const int32_t picture = hasMedal ? row.Rank + 1 : plainBadge;
        mBadge->SetSprite(SpriteCollectionManager::GetSprite(Format("Alliance_Ranking{0}", picture)));
        mLblNumber->SetText(hasMedal ? "" : std::to_string(row.Rank));
        mLblName->SetText(AsTyped(ActivityHistoryView::NameOf(row)));
        mLblDamage->SetText(row.Damage < 0 ? "" : Lang::GetString(2000373, row.Damage));  // "Score: {0:N0}"
    }

private:
    void OnBind(Binder& node) override {
        node("mBadge", mBadge);
        node("mBadge/mLblNumber", mLblNumber);
        node("mLblName", mLblName);
        node("mLblDamage", mLblDamage);
    }

    Ref<AdvancedImage> mBadge;
    Ref<StyledText> mLblNumber, mLblName, mLblDamage;
};

void AddBestOfRound(RowList& rows, const std::string& title, Ptr<HistoryListModel> round) {
    constexpr size_t mostRows = 10;
    if (!round || round->RankList.empty()) return;
    rows.Add<ActivityHistoryTitleItem>(title);
    for (size_t i = 0; i < std::min(round->RankList.size(), mostRows); ++i)
        rows.Add<ActivityHistorySubItem>(round->RankList[i]);
}

std::string PlayersTitle(EnumActivityHistoryType type) {
    if (type == EnumActivityHistoryType::ActivityHeil) return Lang::GetString(Lang::History);
    // "Best of each group"
    if (type == EnumActivityHistoryType::PeakBattleType) return Lang::GetString("Dianfengzhizhan_11");
    return Lang::GetString(105827);  // "Best commanders"
}

}  // namespace

void ActivityHistoryView::Open(EnumActivityHistoryType type) {
    UIManager::CreateActionBarView<ActivityHistoryView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->InitActivityHistoryView(type);
}

std::string ActivityHistoryView::NameOf(const HistoryListModel::RankListModel& row) {
    // "Group {0}: "
    const std::string group = row.GroupId > 0 ? Lang::GetString("Dianfengzhizhan_8", row.GroupId) : "";
    const std::string server = row.Server != 0 ? Format("{0}#", row.Server) : "";
    return group + server + WorldMapSpec::GetFormattedPlayerNameFlat(row.AllianceAbbr, row.Name);
}

void ActivityHistoryView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::History));
}

void ActivityHistoryView::OnBind(Binder& node) { node("mTable", mTable)("mLblEmpty", mLblEmpty); }

void ActivityHistoryView::InitActivityHistoryView(EnumActivityHistoryType type) {
    ActivityHistoryController& history = Systems().Activity()->GetActivityHistoryController();
    mActivityHistoryType = type;
    history.HistoryModelListSubject.Subscribe({this, &ActivityHistoryView::RefreshView}).AddTo(Disposables());
    history.SendGetDataCommand(type);
}

void ActivityHistoryView::RefreshView(EnumActivityHistoryType type, const std::vector<HistoryModel>& entries) {
    if (type != mActivityHistoryType) return;  // a late reply for a view that has closed
    RowList rows;
    for (const HistoryModel& entry : entries) {
        rows.Add<ActivityHistoryItem>(entry.TimeString);
        AddBestOfRound(rows, PlayersTitle(type), entry.HistoryListModel);
        AddBestOfRound(rows, Lang::GetString("activity_history_alliances"), entry.AllianceHistoryListModel);
    }
    ShowRows(mTable, std::move(rows));
    mLblEmpty->SetActive(entries.empty());
}
