/*
 * Signs the alliance up for a battle slot with the members the player picks. The page keeps the
 * chosen slot as an id, first taken from the activity's model, and turns it into text on each
 * change. A second alert lists the slots, keeps its own choice meanwhile and hands it back when it
 * is confirmed. The sign-up needs both a slot and at least one member before it is sent, and the
 * answer decides whether the page closes.
 */
#include "activities/alliances/alliancebattle/AllianceBattleSignUpView.h"

#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"
#include "activities/alliances/alliancebattle/AllianceBattleSignUpCell.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/TickBox.h"
#include "ui/effects/ImageExtension.h"

namespace AllianceBattles {

namespace {

// A slot whose Sta is false is drawn grey, but its press is still passed on: ChooseSlot answers it
// with a toast.
class AllianceBattleChooseTimeCell : public UIItem {
public:
    Callback<> OnPress;

    void Binding(const AllianceBattlePeriodModel& slot, bool isChosen) {
        const auto time = [](int64_t seconds) {
            return TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(seconds));
        };
        mName->SetText(Lang::GetString("guildbattle_23", slot.RId));                       // "Battle {0}"
        mTimes->SetText(Lang::GetString("guildbattle_60", time(slot.St), time(slot.Et)));  // "{0} to {1}"
        ImageExtension::SetGrayForUI(Root(), !slot.Sta);
        ShowTick(mCheckBox, isChosen);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPress(); });
        node("Texts/mLbl1", mName)("Texts/mLbl2", mTimes)("mSprSelect", mCheckBox);
    }

    Ref<StyledText> mName, mTimes;
    Ref<AdvancedImage> mCheckBox;
};

// The choice stays in this alert until it is confirmed, so leaving without the button doesn't
// change the page's slot.
class AllianceBattleChooseTimeView : public UIAlertBody {
public:
    Callback<std::string> OnChosen;

    void SetData(const RefList<AllianceBattlePeriodModel>& slots, const std::string& chosen) {
        mChosenSlot = chosen;
        // The rows are bound anew on each call and compare their RId with mChosenSlot. That is how
        // the tick moves: after a press on "2" with "1" chosen, row 1 is bound with false and row
        // 2 with true.
        ShowRows<AllianceBattleChooseTimeCell>(
            mSlots, slots, [this, slots](AllianceBattleChooseTimeCell& cell, const auto& slot) {
                // The list and the slot are captured by value, because the press comes long after
                // the references passed in here are gone.
                cell.OnPress = {this, [this, slots, slot] { ChooseSlot(slots, *slot); }};
                cell.Binding(*slot, slot->RId == mChosenSlot);
            });
    }

private:
    void OnBind(Binder& node) override {
        node("mTableView", mSlots);
        node("Bottom/mBtn", &AllianceBattleChooseTimeView::OnClickConfirm);
    }

    void OnClickConfirm() {
        if (mChosenSlot.empty()) return ToastOf("guildbattle_30");  // "Choose a time first."
        OnChosen(mChosenSlot);
        CloseAlert();
    }

    // A slot that isn't free leaves the earlier choice and its tick as they were.
    void ChooseSlot(const RefList<AllianceBattlePeriodModel>& slots, const AllianceBattlePeriodModel& slot) {
        if (!slot.Sta) return ToastOf("guildbattle_26");  // "This time is no longer free. Choose another one."
        SetData(slots, slot.RId);
    }

    std::string mChosenSlot;
    Ref<TableView> mSlots;
};

}  // namespace

AllianceBattleSignUpView::AllianceBattleSignUpView() : mActivity(GetActivity<AllianceBattleActivity>()) {}

void AllianceBattleSignUpView::OnBind(Binder& node) {
    node("Slot/Texts/mLblContent1", mSlot)("Slot/mBtnTime", &AllianceBattleSignUpView::ChooseTime);
    node("mMembers", mMembers)("Bottom/mBtn", &AllianceBattleSignUpView::SignUp);
}

void AllianceBattleSignUpView::OnInitializeComponent() {
    // If the model already holds a slot, it is shown and can be sent again without a new choice.
    mChosenSlot = mActivity->Model->RId;
    ShowSlot();
    mMembers->MostPicked = mActivity->Model->MostMembers;
    mMembers->Caption = Lang::GetString("guildbattle_18");   // "Members who fight"
    mMembers->FullText = Lang::GetString("guildbattle_27");  // "No more members can take part."
    // The limit and the texts are set before the request, so they are in place when the answer
    // fills the list.
    mActivity->SendGetMembers(
        {this, [this](const RefList<AllianceBattleMemberInfoModel>& members) { mMembers->ShowMembers(members); }});
}

void AllianceBattleSignUpView::ShowSlot() {
    const Ptr<AllianceBattlePeriodModel> slot = mActivity->Model->Period(mChosenSlot);
    mSlot->SetText(slot ? slot->Times() : Lang::GetString("guildbattle_28"));  // "Not chosen yet"
}

void AllianceBattleSignUpView::ChooseTime() {
    const auto onChosen = [this](const std::string& slot) {
        mChosenSlot = slot;
        ShowSlot();
    };
    const auto view = OpenAlert<AllianceBattleChooseTimeView>();
    view->SetData(mActivity->Model->T, mActivity->Model->RId);
    // Setting this after SetData is early enough, since OnChosen is called on the press of the
    // confirm button.
    view->OnChosen = {this, onChosen};
}

void AllianceBattleSignUpView::SignUp() {
    const std::vector<std::string> uids = mMembers->PickedUids();
    // The slot is checked first: if both are missing, he is told of the time, and of the members
    // on the next try.
    if (mChosenSlot.empty()) return ToastOf("guildbattle_30");  // "Choose a time first."
    if (uids.empty()) return ToastOf("guildbattle_31");         // "Choose who fights."
    const auto onAnswered = [this](bool isDone) {
        ToastOf(isDone ? "sign_up_success" : "guildbattle_26");  // "This time is no longer free. Choose another one."
        // After a refusal the page stays open with its picks, so he can choose another time and
        // send again.
        if (isDone) CloseAlert();
    };
    mActivity->SendSignUp(mChosenSlot, uids, {this, onAnswered});
}

}  // namespace AllianceBattles
