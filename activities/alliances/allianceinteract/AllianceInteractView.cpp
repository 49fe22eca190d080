#include "activities/alliances/allianceinteract/AllianceInteractView.h"

#include "activities/alliances/allianceinteract/ActivityAllianceInteract.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace AllianceInteract {

using enum EnumAllianceInteractRwdStatus;

namespace {

class AllianceInteractHelpItem : public UIItem {
public:
    void Binding(const Ref<AllianceInteractHelpModel>& model, int index) {
        ImageExtension::SetAlpha(Root()->Get<Image>(), index % 2 == 0 ? 0.5f : 0.3f);
        // "{0}  {1} has charged it, x{2}"
        mLblName->SetText(
            Lang::GetString("AllianceInteract_14", model->Time, AsTyped(model->PlayerName), model->HelpTimes));
    }

private:
    void OnBind(Binder& node) override { node("LblName", mLblName); }

    Ref<StyledText> mLblName;
};

}  // namespace

AllianceInteractView::AllianceInteractView() : mActivity(GetActivity<ActivityAllianceInteract>()) {}

void AllianceInteractView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("FirstTab", mBtnTab);
    node("mContent1", mBatteryPage)("mContent2", mAchivementsPage)("mContent2/mTaskTableView", mTaskTableView);
    const std::string page = "mContent1/Viewport/Content/";
    node(page + "mBg/mNodeAni_Recharge", mNodeAniRecharge)(page + "mBg/mNodeAni_Full", mNodeAniFull);
    node(page + "NodeProgress/mLblTaskName", mLblTaskName);
    node(page + "NodeProgress/mProgress", mProgress)(page + "NodeProgress/mProgress/mLblProcess", mLblProcess);
    node(page + "NodeProgress/mTaskRwd", mTaskRwd);
    node(page + "NodeProgress/mBtnNode/mRechargeBtn", mRechargeBtn, &AllianceInteractView::OnClickCharge);
    node(page + "NodeProgress/mBtnNode/mRechargeBtn/mRechargeTip", mRechargeTip);
    node(page + "NodeProgress/mBtnNode/mHelpBtn", mHelpBtn, &AllianceInteractView::OnClickHelp);
    node(page + "NodeProgress/mBtnNode/mRwdBtn", mRwdBtn, [this] { mActivity->GetTaskRwd(); });
    node(page + "mTaskRefreshTimer", mTaskRefreshTimer);
    node(page + "mHelpList", mHelpList)(page + "mLblNoHelpItem", mLblNoHelpItem);
}

void AllianceInteractView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mBtnTab->InitTabs({Lang::GetString("rts_name_995237"), Lang::GetString("task_entrance_achievement")});  // "Quests"
    mBtnTab->onTabChanged.AddListener({this, &AllianceInteractView::OnTabChanged});
    mTaskRefreshTimer->Pattern = Lang::GetString("alliance_interact_next_day");
    mTaskTableView->SetUp(*mActivity, {this, &AllianceInteractView::OnClickAchivement});

    const auto effects = AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle");
    CreateRemoteEffect(effects, "E_UI_AllianceInteract_dianchichongdian", mNodeAniRecharge);
    CreateRemoteEffect(effects, "E_UI_AllianceInteract_dianchiman", mNodeAniFull);

    mActivity->ModelChanged.Subscribe({this, &AllianceInteractView::RefreshView}).AddTo(Disposables());
    mActivity->RefreshViewSubject.Subscribe({mActivity, &ActivityAllianceInteract::GetViewData}).AddTo(Disposables());
    RefreshView();
    mActivity->GetViewData();
}

// ---- what it shows ----

void AllianceInteractView::RefreshView() {
    const AllianceInteractModel& model = mActivity->ViewModel;
    ShowRedDots();
    RefreshTask();
    mLblNoHelpItem->SetActive(model.HelpList.empty());
    ShowItems<AllianceInteractHelpItem>(mHelpList, model.HelpList);
    mTaskTableView->ShowTasks(model.AchivementList);
    AskForNext(*mTaskRefreshTimer, model.TaskRefreshTime, *mActivity,
               {mActivity, &ActivityAllianceInteract::GetViewData});
}

void AllianceInteractView::ShowRedDots() {
    mBtnTab->SetRedPoint(Battery, mActivity->TaskRedPoint && mSelectTab != Battery);
    mBtnTab->SetRedPoint(Achivements, mActivity->AchivementRedPoint && mSelectTab != Achivements);
    mRechargeTip->SetActive(mActivity->TaskRedPoint);
}

void AllianceInteractView::RefreshTask() {
    constexpr size_t MaxCellNum = 5;
    const AllianceInteractAchivementModel& task = *mActivity->ViewModel.CurTask;
    mLblTaskName->SetText(Lang::GetString("AllianceInteract_3", task.Target));  // "Charge your battery {0}..."
    mLblProcess->SetText(task.AdapterProgressValue());
    mProgress->SetValue(BarFill::Share(task.Process, task.Target));
    mTaskRwd->SetRewards(task.Rwd, 88, MaxCellNum);
    mTaskRwd->SetGot(task.Status == Received);

    mNodeAniRecharge->SetActive(task.Status == CantReceive);
    mNodeAniFull->SetActive(task.Status == CanReceive);
    mRwdBtn->SetActive(task.Status == CanReceive);
    mHelpBtn->SetActive(task.Status != CanReceive);
    mRechargeBtn->SetActive(task.Status != CanReceive);
    // Until he has the task's reward, he can press it without a charge left, too: then it offers to call for help.
    mRechargeBtn->SetInteractable(task.Status != Received || mActivity->ViewModel.CanRecharge());
}

// ---- presses ----

void AllianceInteractView::OnTabChanged(int32_t tab) {
    mSelectTab = tab;
    mBatteryPage->SetActive(tab == Battery);
    mAchivementsPage->SetActive(tab == Achivements);
    ShowRedDots();
}

void AllianceInteractView::OnClickCharge() {
    const AllianceInteractModel& model = mActivity->ViewModel;
    if (model.CurTask->Status != Received || model.FirstAchivement(CantReceive)) return mActivity->RechargeSelf();
    UIManager::CreateConfirmAlert(Lang::GetString("AllianceInteract_12"));  // "Your battery has all the charges..."
}

void AllianceInteractView::OnClickHelp() {
    if (Me().IsInAlliance()) return mActivity->SendMsgToAlliance();
    UIManager::BackToUIMain();
    UIManager::CreateConfirmAlert(Lang::GetString("E100057"));  // "Join an alliance first."
}

void AllianceInteractView::OnClickAchivement(const ActivityTaskList::Task& row) {
    const Ptr<AllianceInteractAchivementModel> achivement = Cast<AllianceInteractAchivementModel>(row);
    if (achivement->Status == CanReceive) return mActivity->GetAchivementRwd(achivement->Id);
    mBtnTab->Select(Battery);
}

}  // namespace AllianceInteract
