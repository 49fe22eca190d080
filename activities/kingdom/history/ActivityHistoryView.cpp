/*
 * Shows an event's past rounds as one flat table: a date row for each entry, then for its players
 * and its alliances a title and up to ten ranking rows. Opening creates the view, which subscribes
 * to the controller's subject and then sends the request. The reply comes back through the subject
 * and rebuilds the rows. The view remembers its own type and drops results for others, because the
 * subject carries whatever type was asked for.
 */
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
        // Rank 1 gives picture 2, and rank 3 gives picture 4. Rank 4 gets the plain badge with its
        // number, and so does a row without a rank, which shows "0".
        const int32_t picture = hasMedal ? row.Rank + 1 : plainBadge;
        mBadge->SetSprite(SpriteCollectionManager::GetSprite(Format("Alliance_Ranking{0}", picture)));
        mRank->SetText(hasMedal ? "" : std::to_string(row.Rank));
        mName->SetText(AsTyped(ActivityHistoryView::NameOf(row)));
        // The model starts with -1, so a row that came without points shows no score, while real 0
        // points are shown.
        mScore->SetText(row.Damage < 0 ? "" : Lang::GetString(2000373, row.Damage));  // "Score: {0:N0}"
    }

private:
    void OnBind(Binder& node) override {
        node("mBadge", mBadge);
        node("mBadge/mLblNumber", mRank);
        node("mLblName", mName);
        node("mLblDamage", mScore);
    }

    Ref<AdvancedImage> mBadge;
    Ref<StyledText> mRank, mName, mScore;
};

// Returns before the title is added, so an entry with only one of the two rankings shows no empty
// heading for the other.
void AddBestOfRound(RowList& rows, const std::string& title, Ptr<HistoryListModel> round) {
    constexpr size_t maxRows = 10;
    if (!round || round->RankList.empty()) return;
    rows.Add<ActivityHistoryTitleItem>(title);
    // The rows keep the order of the reply and aren't sorted by rank here: of 14 the first ten are
    // shown, of 3 all three.
    for (size_t i = 0; i < std::min(round->RankList.size(), maxRows); ++i)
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
    // A group or server of 0 is left out. With group 2 and server 7 the result is "Group 2:
    // 7#(ABC)Bob", without a group just "7#(ABC)Bob".
    const std::string server = row.Server != 0 ? Format("{0}#", row.Server) : "";
    return group + server + WorldMapSpec::GetFormattedPlayerNameFlat(row.AllianceAbbr, row.Name);
}

void ActivityHistoryView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::History));
}

void ActivityHistoryView::OnBind(Binder& node) { node("mTable", mRows)("mLblEmpty", mEmptyHint); }

void ActivityHistoryView::InitActivityHistoryView(EnumActivityHistoryType type) {
    ActivityHistoryController& history = Systems().Activity()->GetActivityHistoryController();
    // The type must be set before a result can arrive, as RefreshView compares with it; and the
    // subscription comes before the request, so that no reply is missed.
    mType = type;
    history.HistoryModelListSubject.Subscribe({this, &ActivityHistoryView::RefreshView}).AddTo(Disposables());
    history.SendGetDataCommand(type);
}

void ActivityHistoryView::RefreshView(EnumActivityHistoryType type, const std::vector<HistoryModel>& entries) {
    if (type != mType) return;  // a late reply for a view that has closed
    RowList rows;
    for (const HistoryModel& entry : entries) {
        // The date gets its row even if both rankings turn out empty. The hint below goes by the
        // entries, not by the ranking rows, so it stays hidden then, too.
        rows.Add<ActivityHistoryItem>(entry.TimeString);
        AddBestOfRound(rows, PlayersTitle(type), entry.HistoryListModel);
        AddBestOfRound(rows, Lang::GetString("activity_history_alliances"), entry.AllianceHistoryListModel);
    }
    ShowRows(mRows, std::move(rows));
    mEmptyHint->SetActive(entries.empty());
}
