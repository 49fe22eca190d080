/*
 * Three dialogs share one pattern: each holds the running activity, subscribes to one of its
 * signals, then sends a request, and redraws from the activity's data when the signal fires.
 * Subscribing comes before asking, so that no answer can slip through between the two. The task
 * list and the offer dialog can also hand him over to the tab of others' offers, by closing and
 * then firing TabWanted. The offer dialog checks his choice and two limits before it asks him to
 * confirm, and only then sends the offer.
 */
#include "activities/games/ghostrichman/ActivityGhostRichmanDialogs.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace GhostRichman {

namespace {

// Others' offers are a tab of the page below. `event` is a copy, as closing may destroy the dialog.
void LeaveForOffers(UIAlertBody& dialog, Ref<ActivityGhostRichman> event) {
    dialog.CloseAlert();
    event->TabWanted.OnNext(OffersTab);
}

}  // namespace

// ---- tasks ----

ActivityGhostRichmanTaskView::ActivityGhostRichmanTaskView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanTaskView::Open() { OpenAlert<ActivityGhostRichmanTaskView>(); }

void ActivityGhostRichmanTaskView::OnBind(Binder& node) { node("mInfoList", mEntries); }

void ActivityGhostRichmanTaskView::OnInitializeComponent() {
    // Claiming is tried first, so a finished swap task pays its throws instead of sending him to
    // the offers. Of the unfinished ones, a swap task leads to the offers tab, and the others lead
    // to wherever their type is done.
    const auto onTask = [this](const ActivityTaskList::Task& row) {
        const auto task = Cast<ActivityGhostRichmanSingleTaskModel>(row);
        if (task->CanReceive()) return mActivity->CmdFinishTask(*task);
        if (!task->IsSwap()) return GoToTaskOfType(ActivitySevendayTrainGotoType{task->Type});
        LeaveForOffers(*this, mActivity);
    };
    mEntries->SetUp(*mActivity, {this, onTask});
    mActivity->TasksChanged.Subscribe({this, &ActivityGhostRichmanTaskView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetTaskPanel();
}

void ActivityGhostRichmanTaskView::RefreshView() {
    mEntries->ShowTasks(ClaimableFirst(mActivity->Tasks, &MissionModel::Number));
}

// ---- records ----

namespace {

class ActivityGhostRichmanRecordCell : public UIItem {
public:
    void Binding(const Ref<ActivityGhostRichmanSingleRecordModel>& record) {
        // ExchangeTime is in milliseconds, the helper gets whole seconds. The division is one of
        // integers, so the rest is dropped before the cast: 5999 becomes 5, not 5.999.
        mTime->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(record->ExchangeTime / 1000)));
        mContent->SetText(record->GetShowDesc());
    }

private:
    void OnBind(Binder& node) override { node("mTime", mTime)("mContent", mContent); }

    Ref<StyledText> mTime, mContent;
};

}  // namespace

ActivityGhostRichmanRecordView::ActivityGhostRichmanRecordView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanRecordView::Open() { OpenAlert<ActivityGhostRichmanRecordView>(); }

void ActivityGhostRichmanRecordView::OnBind(Binder& node) { node("mInfoList", mEntries)("mInfoList/Empty", mEmpty); }

void ActivityGhostRichmanRecordView::OnInitializeComponent() {
    const auto loadMore = [this] {
        // The next page is asked for when a drag ends at the bottom of the list. It continues the
        // list, while the request at the end of this method begins it anew, so each opening starts
        // with the latest answer.
        if (mEntries->IsContentBottom(0)) mActivity->CmdGetRecord(/*isNew=*/false);
    };
    mEntries->onTableViewEndDrag.AddListener({this, loadMore});
    mActivity->Records.Changed.Subscribe({this, &ActivityGhostRichmanRecordView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetRecord(/*isNew=*/true);
}

void ActivityGhostRichmanRecordView::RefreshView() {
    mEmpty->SetActive(mActivity->Records.Models.empty());
    ShowRows<ActivityGhostRichmanRecordCell>(mEntries, mActivity->Records.Models);
}

// ---- an offer of his own ----

ActivityGhostRichmanGroundingView::ActivityGhostRichmanGroundingView()
    : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanGroundingView::OnBind(Binder& node) {
    node("mFromContent", mFrom.Content)("mToContent", mTo.Content);
    node("Bottom/mExchangeBtn", mExchangeButton, &ActivityGhostRichmanGroundingView::OnClickExchange);
}

void ActivityGhostRichmanGroundingView::OnInitializeComponent() {
    // The counts decide which cards he can press, so this row is built again whenever the board
    // changes. New cards show no selection, hence the call of Choose with the material chosen
    // before. The row of wanted materials doesn't depend on counts and is built just once.
    const auto showHeld = [this] {
        ShowMaterials(mFrom, /*isToGet=*/false);
        Choose(mFrom, mFrom.Chosen);
    };
    ShowMaterials(mTo, /*isToGet=*/true);
    showHeld();
    mActivity->BoardChanged.Subscribe({this, showHeld}).AddTo(Disposables());
    mActivity->CmdGetPanel();  // somebody may have accepted an offer of his, which makes room for another
}

// Fills one row with a card for each material. In the row to get, all cards can be chosen and show
// no number. In the row to give, a material with a count of 0 is gray and gets no select action.
void ActivityGhostRichmanGroundingView::ShowMaterials(Row& row, bool isToGet) {
    constexpr float cardSide = 104;
    const auto show = [&](ItemCardWithNumber& card, const Ref<ActivityGhostRichmanMaterial>& material) {
        const bool isHeld = isToGet || material->Count.Value() > 0;
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetContext(material);
        card.SetNumberVisible(!isToGet);
        card.SetGray(!isHeld);
        card.SetSelectCallback();
        // The row is captured by reference, which works because it is mFrom or mTo, a member of
        // the dialog, and not a local. The id is copied, as the callback runs long after this
        // call.
        if (isHeld) card.OnSelect = {this, [this, &row, id = material->Id] { Choose(row, id); }};
    };
    row.Cards = ShowItems<ItemCardWithNumber>(row.Content, mActivity->GameModel.MaterialList, show);
}

// Unselects the whole row first, so at most one card is marked. Ids begin at 1 and the cards at 0,
// so material 3 marks Cards[2]; this needs the cards to stand in the order of the ids. 0 marks
// nothing. The button depends on both rows, so a choice in one alone leaves it disabled.
void ActivityGhostRichmanGroundingView::Choose(Row& row, int32_t material) {
    row.Chosen = material;
    for (const Ref<ItemCardWithNumber>& card : row.Cards) card->PresentAsUnselected();
    if (material != 0) row.Cards[material - 1]->PresentAsSelected();
    mExchangeButton->SetInteractable(mFrom.Chosen != 0 && mTo.Chosen != 0);
}

void ActivityGhostRichmanGroundingView::OnClickExchange() {
    const ActivityGhostRichmanGameModel& game = mActivity->GameModel;
    const Quota &offersMade = game.SellRange, &openOffers = game.GroundingRange;
    // "Choose two different materials."
    if (mFrom.Chosen == mTo.Chosen) return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_48")));
    // The limit for the whole event is checked before the one for open offers: when both are used
    // up, waiting for a free place wouldn't help him. Left() stops at 0, so 6 used of 5 is caught
    // here too.
    if (offersMade.Left() == 0) {
        const auto showOffers = [this] { LeaveForOffers(*this, mActivity); };
        // "You have made all of your {0} {0:offer|offers}. See what others offer!"
        return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_27", offersMade.Most), {this, showOffers}));
    }
    // "Only {0} of your offers can stand at a time. Wait for somebody to..."
    if (openOffers.Left() == 0) return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_13", openOffers.Most)));
    // The choices are read before the dialog closes, as they are members of it and closing may
    // destroy it.
    const auto confirm = [this] {
        mActivity->CmdSellMaterial(mFrom.Chosen, mTo.Chosen);
        CloseAlert();
    };
    // "You can make {0} {0:offer|offers} during the event, and {1} of..."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("jika_26", offersMade.Most, offersMade.Left()),
                                           {this, confirm});
}

}  // namespace GhostRichman
