#include "activities/alliances/alliancebattle/AllianceBattleSignUpView.h"

#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"
#include "activities/alliances/alliancebattle/AllianceBattleSignUpCell.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace AllianceBattles {

namespace {

class AllianceBattleChooseTimeCell : public UIItem {
public:
    Callback<> OnPress;

    void Binding(const AllianceBattlePeriodModel& slot, bool isChosen) {
        const auto time = [](int64_t seconds) {
            return TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(seconds));
        };
        mLbl1->SetText(Lang::GetString("guildbattle_23", slot.RId));                      // "Battle {0}"
        mLbl2->SetText(Lang::GetString("guildbattle_60", time(slot.St), time(slot.Et)));  // "{0} to {1}"
        ImageExtension::SetGrayForUI(Root(), !slot.Sta);
        mSprSelect->SetSprite(
            SpriteCollectionManager::GetSprite(isChosen ? "maillist_select_checked" : "maillist_select_unchecked"));
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPress(); });
        node("Texts/mLbl1", mLbl1)("Texts/mLbl2", mLbl2)("mSprSelect", mSprSelect);
    }

    Ref<StyledText> mLbl1, mLbl2;
    Ref<AdvancedImage> mSprSelect;
};

class AllianceBattleChooseTimeView : public UIAlertBody {
public:
    Callback<std::string> CallBack;

    void SetData(const RefList<AllianceBattlePeriodModel>& slots, const std::string& chosen) {
        mChooseRid = chosen;
        ShowRows<AllianceBattleChooseTimeCell>(
            mTableView, slots, [this, slots](AllianceBattleChooseTimeCell& cell, const auto& slot) {
                cell.OnPress = {
                    // "This time is no longer free. Choose another one."
                    this, [this, slots, slot] { slot->Sta ? SetData(slots, slot->RId) : ToastOf("guildbattle_26"); }};
                cell.Binding(*slot, slot->RId == mChooseRid);
            });
    }

private:
    void OnBind(Binder& node) override {
        node("mTableView", mTableView);
        node("Bottom/mBtn", [this] {
            if (mChooseRid.empty()) return ToastOf("guildbattle_30");  // "Choose a time first."
            CallBack(mChooseRid);
            CloseAlert();
        });
    }

    std::string mChooseRid;
    Ref<TableView> mTableView;
};

}  // namespace

AllianceBattleSignUpView::AllianceBattleSignUpView() : mActivity(GetActivity<AllianceBattleActivity>()) {}

void AllianceBattleSignUpView::OnBind(Binder& node) {
    node("Slot/Texts/mLblContent1", mLblContent1)("Slot/mBtnTime", &AllianceBattleSignUpView::BtnTimeClick);
    node("mMembers", mMembers)("Bottom/mBtn", &AllianceBattleSignUpView::BtnConfirmClick);
}

void AllianceBattleSignUpView::OnInitializeComponent() {
    mChooseRid = mActivity->Model->RId;
    UpdateTime();
    mMembers->Most = mActivity->Model->MostMembers;
    mMembers->Caption = Lang::GetString("guildbattle_18");  // "Members who fight"
    mMembers->OnFull = Lang::GetString("guildbattle_27");   // "No more members can take part."
    mActivity->SendGetMembers(
        {this, [this](const RefList<AllianceBattleMemberInfoModel>& members) { mMembers->ShowMembers(members); }});
}

void AllianceBattleSignUpView::UpdateTime() {
    const Ptr<AllianceBattlePeriodModel> slot = mActivity->Model->Period(mChooseRid);
    mLblContent1->SetText(slot ? slot->Times() : Lang::GetString("guildbattle_28"));  // "Not chosen yet"
}

void AllianceBattleSignUpView::BtnTimeClick() {
    const auto view = OpenAlert<AllianceBattleChooseTimeView>();
    view->SetData(mActivity->Model->T, mActivity->Model->RId);
    view->CallBack = {this, [this](const std::string& slot) {
                          mChooseRid = slot;
                          UpdateTime();
                      }};
}

void AllianceBattleSignUpView::BtnConfirmClick() {
    const std::vector<std::string> uids = mMembers->PickedUids();
    if (mChooseRid.empty()) return ToastOf("guildbattle_30");  // "Choose a time first."
    if (uids.empty()) return ToastOf("guildbattle_31");        // "Choose who fights."
    const auto onReply = [this](bool isDone) {
        ToastOf(isDone ? "sign_up_success" : "guildbattle_26");  // "This time is no longer free. Choose another one."
        if (isDone) CloseAlert();
    };
    mActivity->SendSignUp(mChooseRid, uids, {this, onReply});
}

}  // namespace AllianceBattles
