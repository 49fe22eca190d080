/*
 * Opens a window about a daily quest or a daily box, each found by its id. ShowView subscribes to
 * the day's data, and every change looks the model up again and fills the window from it. An id
 * that is no longer found leaves the window as it was. ShowView belongs to the opening of a window
 * and is called once for each, since every call adds a subscription.
 */
#include "progression/quests/views/DailyQuestAlerts.h"

#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/quests/views/QuestParts.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/AllianceTaskBoxInfoCell.h"

namespace {

class DailyQuestItemInfoView : public UIAlertBody {
public:
    void ShowView(int32_t questId) {
        const auto show = [=, this] {
            if (const Ref<DailyQuestModel> quest = Daily().AllDailyQuestModels.Get(questId)) ShowQuest(*quest);
        };
        Daily().DataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
    }

private:
    void ShowQuest(const DailyQuestModel& quest) {
        mRow = quest.Config;
        // A quest gives its points in equal steps. With a target of 10 in 5 times, a step is 2, so
        // a progress of 7 is 3 steps done. Both values are at least 1, because they are divisors
        // below: a target of 3 in 5 times would otherwise give a step of 0.
        const int32_t times = std::max(quest.Times, 1), step = std::max(quest.TargetNum / times, 1);
        const int64_t stepsDone = quest.CurrentNum / step;
        mTitle->SetText(Lang::GetString(mRow->Name));
        mDescription->SetText(Lang::GetString(mRow->Desc, quest.TargetNum, step));
        mSteps->SetText(Lang::GetString(163851, stepsDone, times));  // "Steps done: {0}/{1}"
        // "Points: {0}/{1}"
        mPoints->SetText(Lang::GetString(163852, stepsDone * (quest.Point / times), quest.Point));
    }

    void OnBind(Binder& node) override {
        node("Title/m_titleTTF", mTitle);
        node("CCNode/m_descripTTF", mDescription);
        node("CCNode/CCStackPanel/m_infoTTF11", mSteps);
        node("CCNode/CCStackPanel/m_infoTTF12", mPoints);
        node("Bottom/m_goBtn", [this] {
            const New_Daily_QuestConfigLine& row = *mRow;  // read now, as this window closes
            UIManager::BackToUIMain();
            QuestGoSpec::GetDailyQuestJumper(row).Goto();
        });
    }

    Ref<StyledText> mTitle, mDescription, mSteps, mPoints;
    Ptr<const New_Daily_QuestConfigLine> mRow;
};

class DailyQuestBoxInfoView : public UIAlertBody {
public:
    void ShowView(int32_t boxId) {
        const auto show = [=, this] {
            const RefList<DailyQuestBoxModel>& boxes = Daily().AllDailyQuestBoxModels;
            const auto box = std::ranges::find(boxes, boxId, [](auto& each) { return each->RewardId; });
            if (box != boxes.end()) ShowBox(*box);
        };
        Daily().DataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
    }

private:
    void ShowBox(const Ref<DailyQuestBoxModel>& box) {
        // An opened box has nothing left to show, so a data change that reports it as opened
        // closes the window.
        if (box->State == BoxQuestState::BOX_QUEST_GET_REWARD) return CloseAlert();
        // Kept for the button, which needs the box after this method has returned.
        mBox = box;
        mBonusNote->SetActive(Daily().GetPrivilegeWork());
        mBonusNote->SetText(Lang::GetString(163532, "20%"));  // "Your privilege adds {0} to these rewards."
        const bool canClaim = box->State == BoxQuestState::BOX_QUEST_COMPLETE;
        if (canClaim)
            Say(Lang::GetString(Lang::WellDone), Lang::GetString(Lang::ClaimIt));
        else  // "Box {0}", "Not yet"
            Say(Lang::GetString(133267, box->RewardIndex), Lang::GetString(133268));
        // Before the box is complete, the button stays visible with its "Not yet" text but can't
        // be pressed.
        mOkButton->SetInteractable(canClaim);
        ShowRows<AllianceTaskBoxInfoCell>(mList, box->Rewards);
    }

    void OnBind(Binder& node) override {
        node("Title/m_titleTTF", mTitle);
        node("contentNode/m_listContainer", mList);
        node("contentNode/mLblBuffTip", mBonusNote);
        node("Bottom/m_okBtn", mOkButton, [this] {
            // The state is read again at the click, so the reward is asked for only if the box is
            // complete at that moment. The window closes without waiting for a reply.
            if (mBox->State == BoxQuestState::BOX_QUEST_COMPLETE) Daily().GetBoxReward(*mBox);
            CloseAlert();
        });
    }

    void Say(const std::string& title, const std::string& button) {
        mTitle->SetText(title);
        mOkButton->SetButtonText(button);
    }

    Ref<StyledText> mTitle, mBonusNote;
    Ref<TableView> mList;
    Ref<StyledButton> mOkButton;
    Ref<DailyQuestBoxModel> mBox;
};

}  // namespace

DailyQuestDataController& Daily() { return Quests().DailyQuestDataController; }

void ShowDailyQuest(int32_t questId) { OpenAlert<DailyQuestItemInfoView>()->ShowView(questId); }
void ShowDailyBox(int32_t boxId) { OpenAlert<DailyQuestBoxInfoView>()->ShowView(boxId); }
