/*
 * Lists the ladder's buffs and lets him buy them. The same command of the activity serves for the
 * first request and as the cells' buy callback; after either, BuffsChanged makes the view build
 * its rows again.
 */
#include "activities/battles/ladder/TenLevelBuffView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "effects/status/views/ItemStatusView.h"
#include "ui/ViewParts.h"

namespace Ladder {

TenLevelBuffView::TenLevelBuffView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelBuffView::Open() { UIManager::CreateActionBarView<TenLevelBuffView>(); }

void TenLevelBuffView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("ladder_buff_title"));
}
void TenLevelBuffView::OnBind(Binder& node) { node("mTableView", mRows); }

void TenLevelBuffView::OnInitializeComponent() {
    mActivity->BuffsChanged.Subscribe({this, &TenLevelBuffView::RefreshView}).AddTo(Disposables());
    // Sent once RefreshView is subscribed; the rows are first filled by BuffsChanged, not here.
    mActivity->SendLadderCheckBuffCommand("");
}

void TenLevelBuffView::RefreshView() {
    RefList<ItemStatusTypeData> rows;
    for (const Ref<LadderBuffInfoModel>& buff : mActivity->Buffs) rows.push_back(Make<ItemStatusTypeData>(buff));
    ShowRows<ItemStatusTypeCell>(mRows, rows, [this](ItemStatusTypeCell& cell, const auto& row) {
        // Given to the cell at every binding and before Binding, so the row never stands there
        // without its buy action.
        cell.BtnBuyLadderBuffCallBack = {mActivity, &LadderCompetitionActivity::SendLadderCheckBuffCommand};
        cell.Binding(row);
    });
}

}  // namespace Ladder
