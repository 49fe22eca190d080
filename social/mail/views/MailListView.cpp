/*
 * Shows the mails of one channel and keeps the loaded mails, the ticks and the rows in step.
 * ShowView sets the channel, then LoadThenRefresh has the contents loaded before RefreshView takes
 * the mails from the data provider. Both a refresh and a change of the edit mode end in
 * RefreshSelection, which rebuilds the ticks and shows the rows again. More mails are requested
 * when the list is short or the player reaches its end, and mIsRequesting holds back a second
 * request while one is running.
 */
#include "social/mail/views/MailListView.h"

#include "activities/battles/peakbattle/PeakBattleActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "social/mail/views/MailListCell.h"
#include "social/mail/views/MailViews.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/TickBox.h"

namespace Mail {

namespace {

using enum EnumMailChannelID;

constexpr int32_t pageSize = 20;

// The row under the last mail, which says that there are more.
class MailListMoreCell : public UIItem {};

}  // namespace

void MailListView::Open(EnumMailChannelID channelId) {
    UIManager::CreateActionBarView<MailListView>()->ShowView(channelId);
}

void MailListView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_MORE_NORMALBG_MUTEX); }

void MailListView::OnBind(Binder& node) {
    node("Center/mInfoList", mRows);
    node("Center/mLblNoMail", mEmptyHint);
    node("mNodeEdit", mEditBar);
    node("mNodeEdit/mBtnSelectAll", &MailListView::OnClickSelectAll);
    node("mNodeEdit/mBtnSelectAll/mSprSelectAll", mSelectAllTick);
    node("mNodeEdit/mBtnReward", &MailListView::OnClickCollect);
    node("mNodeEdit/mBtnDelete", &MailListView::OnClickDelete);
}

void MailListView::OnInitializeComponent() {
    MailDataController& controller = Mails().DataController;
    controller.MailDeleteObserver.Subscribe({this, &MailListView::OnMailsDeleted}).AddTo(Disposables());
    controller.MailRewardAllObserver.Subscribe({this, &MailListView::OnRewardsCollected}).AddTo(Disposables());
    mRows->onTableViewEndDrag.AddListener({this, &MailListView::OnEndDrag});
}

void MailListView::ShowView(EnumMailChannelID channelId) {
    mChannel = channelId;
    // The channel must be set by now, as SetEditMode takes the title and the kind of action bar
    // from it.
    SetEditMode(false);
    LoadThenRefresh();
}

// Refreshes the list whenever he returns from a mail.
void MailListView::OnShow() {
    UIActionBarBaseView::OnShow();
    // Without a channel there is nothing to list yet; ShowView brings one and loads the mails
    // itself.
    if (mChannel != CHANNELID_NONE) RefreshView();
}

void MailListView::LoadThenRefresh() {
    const Callback<> refresh(this, &MailListView::RefreshView);
    // A true result leaves the refresh to the callback. Otherwise it runs here at once, so it is
    // done one way or the other.
    if (!Mails().DataController.CheckSendReadCommand(mChannel, refresh)) refresh();
}

void MailListView::RefreshView() {
    mMails = Mails().DataProvider.GetMailsByChannelID(mChannel);
    mEmptyHint->SetActive(mMails.empty());
    // Fills a short list without waiting for a scroll: with 12 mails loaded of 30 the next page is
    // requested at once, with 20 loaded only at the end of the list. A page that brings nothing
    // new leads back here through OnMoreMails, and mIsLastPageEmpty keeps that from going round in
    // circles.
    if (mMails.size() < pageSize && !mIsLastPageEmpty && HasMoreOnServer()) RequestMoreMails();
    RefreshSelection(/*forgetsDeselected=*/false);
}

void MailListView::ShowMails() {
    RowList rows;
    // Each row's function holds its own reference to its mail, so it stays valid after a refresh
    // has replaced mMails.
    for (const Ref<MailInfoModel>& mail : mMails)
        rows.Add<MailListCell>([this, mail](MailListCell& row) { BindRow(row, mail); });
    if (!mMails.empty() && HasMoreOnServer()) rows.Add<MailListMoreCell>([](MailListMoreCell&) {});
    ShowRows(mRows, rows);
}

void MailListView::BindRow(MailListCell& row, const Ref<MailInfoModel>& mail) {
    row.Binding(mail);
    row.SetEditMode(mIsEditMode);
    // A uid without an entry gets a false one here, which looks just like a box the player has
    // cleared. That is why a press on the box for all has to forget the deselected ones.
    row.SetSelected(mSelection[mail->Uid]);
    // Opening a mail ends the edit mode, and the selection with it.
    row.OnListCellClicked = {this, [this] { SetEditMode(false); }};
    const auto toggle = [this, mail, &row] {
        bool& isSelected = mSelection[mail->Uid];
        // Clearing one box leaves mAreAllSelected as it is. The false entry then outlasts
        // refreshes, while the other mails stay selected.
        isSelected = !isSelected;
        row.SetSelected(isSelected);
    };
    row.OnBtnSelectClicked = {this, toggle};
}

// ---- more of them ----

bool MailListView::HasMoreOnServer() const {
    return static_cast<int32_t>(mMails.size()) < Mails().DataProvider.MailCount.GetTotalCount(mChannel);
}

void MailListView::RequestMoreMails() {
    if (mChannel != CHANNELID_PEAK_BATTLE) return RequestMails(static_cast<int32_t>(mMails.size()), pageSize);
    // The event knows the uids of all its reports, and reads the next ones.
    const Ptr<PeakBattle::PeakBattleActivity> event = GetActivity<PeakBattle::PeakBattleActivity>();
    // The event can be missing, and then there is nobody to ask for further reports.
    if (mIsRequesting || !event) return;
    mIsRequesting = true;
    const auto show = [this] {
        mIsRequesting = true;  // no further request before this page is shown
        LoadThenRefresh();
        mIsRequesting = false;
    };
    event->Reports->SendMailReadCommand(event->Reports->GetUnReadMails(pageSize), {this, show},
                                        {this, [this] { mIsRequesting = false; }});
}

void MailListView::RequestMails(int32_t begin, int32_t count) {
    if (mIsRequesting || IsOfArena(mChannel)) return;
    mIsRequesting = true;
    Mails().DataController.SendGetMoreMails(mChannel, begin, count, {this, &MailListView::OnMoreMails},
                                            {this, [this] { mIsRequesting = false; }});
}

void MailListView::OnMoreMails() {
    // Has to come before the refresh, which replaces mMails. If 20 mails are shown and the
    // provider still has 20, the page was empty; if it has 27, the list may go on filling itself.
    mIsLastPageEmpty = Mails().DataProvider.GetMailsByChannelID(mChannel).size() <= mMails.size();
    LoadThenRefresh();
}

void MailListView::OnEndDrag() {
    if (mRows->IsContentBottom(0) && HasMoreOnServer()) RequestMoreMails();
}

// ---- several at once ----

void MailListView::OnClickedMore() { SetEditMode(!mIsEditMode); }

void MailListView::SetEditMode(bool isOn) {
    using enum EProviderType;
    mIsEditMode = isOn;
    // With this cleared, the RefreshSelection below builds an empty selection, so entering and
    // leaving the edit mode both start from nothing.
    mAreAllSelected = false;
    mEditBar->SetActive(isOn);
    EProviderType bar = isOn ? TITLE_BACK_RETURN_NORMALBG_MUTEX : TITLE_BACK_MORE_NORMALBG_MUTEX;
    if (IsOfArena(mChannel)) bar = TITLE_BACK_NORMALBG_MUTEX;  // those mails can't be edited
    SetActionBar(bar, MailTypeDefines::GetChannelName(mChannel));
    ActionProvider->SetShowSafeBound(isOn ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
    RefreshSelection(/*forgetsDeselected=*/false);
}

void MailListView::OnClickSelectAll() {
    mAreAllSelected = !mAreAllSelected;
    RefreshSelection(/*forgetsDeselected=*/true);
}

// While the box for all is ticked, new mails are selected, too. Without it, each refresh ends the selection.
void MailListView::RefreshSelection(bool forgetsDeselected) {
    ShowTick(mSelectAllTick, mAreAllSelected);
    std::map<std::string, bool> selection;
    if (mAreAllSelected)
        for (const Ref<MailInfoModel>& mail : mMails) {
            // Say all are selected, the box of B has been cleared, and C is new: a refresh keeps A
            // selected and B cleared and selects C, while a press on the box for all selects all
            // three.
            const auto before = mSelection.find(mail->Uid);
            selection[mail->Uid] = forgetsDeselected || before == mSelection.end() || before->second;
        }
    // Replaced as a whole, so uids of mails that are gone drop out. It must happen before
    // ShowMails, as BindRow reads the ticks from it.
    mSelection = std::move(selection);
    ShowMails();
}

// Goes through the mails and not through the map, so the uids come in the order of the list and
// only for mails still in it.
std::vector<std::string> MailListView::SelectedMails() const {
    std::vector<std::string> uids;
    for (const Ref<MailInfoModel>& mail : mMails)
        if (const auto found = mSelection.find(mail->Uid); found != mSelection.end() && found->second)
            uids.push_back(mail->Uid);
    if (uids.empty()) ToastOf("need_select");
    return uids;
}

void MailListView::OnClickCollect() {
    if (const std::vector<std::string> uids = SelectedMails(); !uids.empty())
        Mails().DataController.SendMailBatchRewardCommand(uids);
}

void MailListView::OnClickDelete() {
    const std::vector<std::string> uids = SelectedMails();
    if (uids.empty()) return;
    // This count only serves the alert; the command gets all selected uids. With 5 selected and 2
    // of them saved, the alert speaks of 3 mails and 5 uids are sent.
    const auto canBeDeleted = [](const std::string& uid) {
        const Ref<MailInfoModel> mail = Mails().DataProvider.GetMailByUid(uid);
        return mail && mail->Save == 0;
    };
    const auto remove = [uids] { Mails().DataController.SendMailBatchDeleteCommand(uids); };
    const auto count = std::ranges::count_if(uids, canBeDeleted);
    if (count == 0) return remove();  // the command says why none can be deleted
    // "Delete {0:N0} {0:mail|mails}? {0:It|They} can't be brought back."
    UIManager::CreateConfirmAlert(Lang::GetString(105570, count), remove);
}

// Requests the newest mails again, as unread ones among them may not be loaded yet.
void MailListView::OnRewardsCollected() {
    if (IsOfArena(mChannel)) return;
    RefreshSelection(/*forgetsDeselected=*/false);
    const int32_t unread = Mails().DataProvider.MailCount.GetUnReadCount(mChannel);
    // Never more than a page: 7 unread mails request 7 from the top of the list, 35 request 20.
    if (unread > 0) RequestMails(0, std::min(unread, pageSize));
}

void MailListView::OnMailsDeleted() {
    mAreAllSelected = false;
    // Cleared before the refresh reads it, so that a list shortened by the deletion may fill
    // itself up again.
    mIsLastPageEmpty = false;
    RefreshView();
}

}  // namespace Mail
