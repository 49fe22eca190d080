// The alliance's tasks: the bar that its members fill together with its boxes, and what each can do for that.

#include "alliance/cooperation/tasks/AllianceTaskBoxInfoView.h"
#include "alliance/views/AllianceResourceNode.h"
#include "alliance/views/AllianceViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/quests/QuestGoSpec.h"
#include "progression/quests/views/DailyQuestViewIIRewardItem.h"
#include "progression/tutorial/GuideSystem.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/FlyRewardAnimationAlert.h"
#include "ui/items/ItemCards.h"

namespace {

AllianceTaskController& AllianceTasks() { return Alliances::System().AllianceTaskController; }

// Shown while a task has an end that is still to come.
void ShowEndOfTask(const AllianceTaskModel& task, Ptr<Node> place, Ptr<CountdownLabel> label) {
    const bool hasEnd = task.EndTime >= TimeHelper::GetWorldTimestampInSec();
    place->SetActive(hasEnd);
    label->Write = &TimeSpec::SecondsToTimeString;
    hasEnd ? label->Until(task.EndTime) : label->Stop();
}

class AllianceTaskInfoView : public UIAlertBody {
public:
    AllianceTaskInfoView() { SetAsset("alliancesystem"); }

    void ShowView(const Ref<AllianceTaskModel>& task) {
        mTask = task;
        mTitle->SetText(task->GetName());
        mDescription->SetText(Format(Lang::GetString(task->Desc), task->TargetNum));
        const bool isWhole = task->IsComplete() && (task->isAllianceBOSSTask() || task->isAllianceGVETask());
        mProgress->SetText(Format(Lang::GetString(133252),
                                  isWhole ? task->TargetNum : std::min(task->CurrentNum, task->TargetNum),
                                  task->TargetNum));
        mGo->SetStyle(task->CanGetReward() ? ButtonStyleEnum::LargeButtonNormalYellow
                                           : ButtonStyleEnum::LargeButtonNormalBlue);
        mGo->SetButtonText(task->IsRewarded()   ? Lang::GetString(115053)
                           : task->IsComplete() ? Lang::GetString(137403)
                                                : Lang::GetString("newsolidermanual_goto"));
        mEnd->Pattern = Lang::GetString(133106);
        ShowEndOfTask(*task, mEndNode, mEnd);
        mRewards->SetRewards(task->Rewards);
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/Stocks", mStocks)("Content/m_descripTTF", mDescription);
        node("Content/mWeekTaskNode", mEndNode)("Content/mWeekTaskNode/mWeekTaskLabel", mEnd);
        node("Content/m_infoTTF11", mProgress)("Content/mNodeReward", mRewards);
        node("Bottom/m_goBtn", mGo, &AllianceTaskInfoView::OnClickGoBtn)("Bottom/busyIndicator", mBusy);
    }

    void OnInitializeComponent() override {
        mStocks->ShowView(Alliances::System().AllianceMgr.MyAlliance);
        auto show = [this] { ShowView(mTask); };
        AllianceTasks().TaskDataChangeObservable.ObserveChange().Subscribe({this, show}).AddTo(Disposables());
    }

    void OnClickGoBtn() {
        if (mTask->IsRewarded()) return CloseAlert();
        if (mTask->IsComplete()) {
            mBusy->SetActive(true);
            mGo->SetInteractable(false);
            return AllianceTasks().SendAllianceTaskGetItemRewardCommand(
                mTask, {this, &AllianceTaskInfoView::OnRewarded}, {this, &AllianceTaskInfoView::CloseAlert});
        }
        constexpr int32_t taskOfThisScreen = 6100001;
        const Ref<AllianceTaskModel> task = mTask;
        if (task->ID != taskOfThisScreen) UIManager::Instance().BackToUIMain(true);
        if (const auto jump = QuestGoSpec::GetAllianceTaskQuestJumper(*task)) jump->Goto();
    }

    void OnRewarded() {
        const auto& cards = mRewards->Cards();
        for (size_t i = 0; i < std::min(cards.size(), mTask->Rewards.size()); ++i) {
            const Ref<ItemPresenterInfo>& reward = mTask->Rewards[i];
            const Vector3 from = cards[i]->Root()->Position(), to = mStocks->GetNodeWorldPosition(*reward);
            UIManager::Instance()
                .CreateCustomAutonomy<FlyRewardAnimationAlert>(ViewLayer::Popup)
                ->Content->ShowItem(reward, {from.x, from.y}, {to.x, to.y});
        }
        CloseAlert();
    }

    Ref<AllianceTaskModel> mTask;
    Ref<AllianceResourceNode> mStocks;
    Ref<StyledText> mTitle, mDescription, mProgress;
    Ref<CountdownLabel> mEnd;
    Ref<StyledButton> mGo;
    Ref<Node> mEndNode, mBusy;
    Ref<RewardCardRow> mRewards;
};

class AllianceTaskViewCell : public UIItem {
public:
    AllianceTaskViewCell() { SetAsset("alliancesystem"); }

    void Binding(const Ref<AllianceTaskModel>& task) {
        mTask = task;
        const bool isOpen = task->UnlockFlag;
        const double done =
            task->IsComplete() ? 1 : std::min(double(task->CurrentNum) / std::max(task->TargetNum, 1), 1.0);
        const TextStyleEnum locked = TextStyleEnum::KEL_White_W2_Normal_;
        mTitle->SetText(task->GetName());
        mTitle->SetStyle(isOpen ? TextStyleEnum::KEL_White_G2_Normal_ : locked);
        mPoints->SetText(Format("+{0}P", task->Point));
        mPoints->SetStyle(isOpen ? TextStyleEnum::KEL_White_Y2_Normal_ : locked);
        mProgress->SetText(isOpen ? Format("{0:0%}", done) : "0%");
        mHonor->SetText(std::to_string(task->AllianceHonor));
        Alliances::ShowIcon(mIcon, task->Icon);
        Alliances::ShowIcon(mBack, task->isAllianceForAllTask() ? "bg_alliance_task_item2" : "bg_alliance_task_item1");
        ImageExtension::SetGrayForUI(mIcon, !isOpen);
        ImageExtension::SetGrayForUI(mBack, !isOpen);
        mLock->SetActive(!isOpen);
        mClaimed->SetActive(isOpen && task->IsComplete() && task->IsRewarded());
        mFinished->SetActive(isOpen && task->CanGetReward());
        ShowEndOfTask(*task, mEndNode, mEnd);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBG", mBack, [this] { OpenAlert<AllianceTaskInfoView>()->ShowView(mTask); });
        node("m_titleTTF", mTitle)("m_icon", mIcon)("Numbers/m_numTTF", mProgress)("Numbers/m_levelTTF", mPoints);
        node("mStackPanelAllianceHonor/mLblAllianceHonor", mHonor)("m_lockNode", mLock);
        node("m_completeNode", mClaimed)("mNodeFinish", mFinished);
        node("mWeekTaskNode", mEndNode)("mWeekTaskNode/mWeekTaskLabel", mEnd);
    }

    Ref<AllianceTaskModel> mTask;
    Ref<AdvancedImage> mBack, mIcon;
    Ref<StyledText> mTitle, mProgress, mPoints, mHonor;
    Ref<CountdownLabel> mEnd;
    Ref<Node> mLock, mClaimed, mFinished, mEndNode;
};

class AllianceTaskView : public UIActionBarBaseView {
public:
    AllianceTaskView() { SetAsset("alliancesystem"); }

private:
    static constexpr size_t boxCount = 3;

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("alliance_task_title"));
    }

    void OnBind(Binder& node) override {
        node("Stocks", mStocks)("BoxNode/Top/mLblTime2", mBoxTime)(
            "BoxNode/Top/mBtnDetail", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("alliance_task_detail")); });
        node("BoxNode/Slider", mBar)("BoxNode/Slider/Text", mBarText)("BoxNode/Boxes", mBoxes);
        node("BoxNode/Boxes/mNodeBox{0}", mSeats, boxCount)("mLblTime", mListTime)("m_listContainer", mTable);
    }

    void OnInitializeComponent() override {
        for (const auto& label : {mBoxTime, mListTime}) {
            label->Pattern = Lang::GetString(133106);
            label->Write = &TimeSpec::SecondsToTimeString;
        }
        AllianceTasks().TaskDataChangeObservable.Subscribe({this, &AllianceTaskView::RefreshView}).AddTo(Disposables());
        auto hop = [this] {
            for (const Ref<Node>& seat : mSeats)
                for (const auto& box : ItemsOf<DailyQuestViewIIRewardItem>(seat)) box->PlayPointChangeAnim();
        };
        AllianceTasks().AlliancePointCurrent.ObserveChange().Subscribe({this, hop}).AddTo(Disposables());
        auto showStocks = [this] { mStocks->ShowView(Alliances::System().AllianceMgr.MyAlliance); };
        MessageBroker::Receive<MsgAllianceUpdate>({this, showStocks}).AddTo(Disposables());
        AllianceTasks().SendGetAllianceTaskDataCommand();
        CheckShowGuide();
    }

    void RefreshView() {
        mStocks->ShowView(Alliances::System().AllianceMgr.MyAlliance);
        RefreshStages();
        RefList<AllianceTaskModel> tasks = AllianceTasks().GetAllianceTaskTableData();
        std::ranges::stable_sort(tasks, std::greater(), [](const Ref<AllianceTaskModel>& task) {
            const int32_t order =
                task->isAllianceForAllTask() * 10000 + task->CanGetReward() * 1000 - task->IsRewarded();
            return std::pair(order, task->ID);
        });
        ShowRows<AllianceTaskViewCell>(mTable, tasks);
        if (!AllianceTasks().HasData) return;
        AskAt(mBoxTime, TimeHelper::GetTomorrowTimeInSec());
        AskAt(mListTime, AllianceTasks().AllianceTaskRefreshTime);
    }

    // For a time that is over already the server isn't asked with each of its replies.
    void AskAt(const Ref<CountdownLabel>& label, int32_t time) {
        constexpr double patience = 5;
        const Callback<> ask{&AllianceTasks(), &AllianceTaskController::SendGetAllianceTaskDataCommand};
        if (time > TimeHelper::GetWorldTimestampInSec()) return label->Until(time, ask);
        label->SetText(Format(Lang::GetString(133106), 0));
        mAsksAgain = Timer::After(patience, ask);
    }

    void RefreshStages() {
        const int32_t total = AllianceTasks().AlliancePointTotal, now = AllianceTasks().AlliancePointCurrent.Value();
        const auto share = [total](int32_t points) {
            return std::clamp(double(points) / std::max(total, 1), 0.0, 1.0);
        };
        mBarText->SetText(Format("{0}/{1}P", std::min(now, total), total));
        mBar->SetValue(share(now));
        const auto& stages = AllianceTasks().StageModels;
        for (size_t i = 0; i < boxCount; ++i) {
            RemoveSubitemsFromNode(mSeats[i]);
            if (i >= stages.size()) continue;
            const Ref<AllianceTaskStageModel> stage = stages[i];
            const auto open = [stage] {
                AllianceTaskBoxInfoView::Open(Format(Lang::GetString("alliance_task_daily_reward_name"), stage->Index),
                                              stage->Rewards);
            };
            const char* icon = now >= stage->NeedPoint ? "icon_daily_quest_box_0_3" : "icon_daily_quest_box_0_1";
            AddSubitemToNode<DailyQuestViewIIRewardItem>(mSeats[i])->ShowView(
                {std::to_string(stage->NeedPoint), icon, false, open});
            const float x = (static_cast<float>(share(stage->NeedPoint)) - 0.5f) * mBoxes->Size().x;
            mSeats[i]->SetAnchoredPosition({x, mSeats[i]->AnchoredPosition().y});
        }
    }

    static void CheckShowGuide() {
        const std::string key = "AllianceTaskGuide_" + Alliances::Me().Uid;
        if (UserDefaultSecured::GetBoolForKey(key)) return;
        Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Beginner_Alliancetask);
        UserDefaultSecured::SetBoolForKey(key, true);
        UserDefaultSecured::Flush();
    }

    Ref<AllianceResourceNode> mStocks;
    Ref<CountdownLabel> mBoxTime, mListTime;
    Ref<Slider> mBar;
    Ref<StyledText> mBarText;
    Ref<Node> mBoxes;
    std::vector<Ref<Node>> mSeats;
    Ref<TableView> mTable;
    SerialDisposable mAsksAgain;
};

}  // namespace

void AllianceSystem::ShowAllianceTaskView() { Alliances::OpenView<AllianceTaskView>(); }
